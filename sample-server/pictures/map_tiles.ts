/** A town that goes on for ever: streets meet at the edges of the tiles, whatever their zoom. */
import { hashOf } from "../random";
import { svg } from "./svg";

const street = (path: string, width: number) =>
  `<path d="${path}" stroke="#dcdfe4" stroke-width="${width + 2}"/><path d="${path}" stroke="#fff" stroke-width="${width}"/>`;

export function drawMapTile(path: string): string | undefined {
  const [, z, x, y] = /\/map\/(\d+)\/(-?\d+)\/(-?\d+)\.png$/.exec(path) ?? [];
  if (x === undefined || y === undefined) return undefined;
  // A street belongs to its whole row or column of tiles.
  const down = 40 + (hashOf(`x${z}/${x}`) % 90);
  const across = 40 + (hashOf(`y${z}/${y}`) % 90);
  const isMain = { x: Number(x) % 3 === 0, y: Number(y) % 3 === 0 };
  const kind = hashOf(path) % 6;
  const green = kind === 0 ? "#d6ecd2" : kind === 1 ? "#cfe4f5" : undefined;
  const places = [-96, -52, 18, 62, 122, 166];
  const houses = places
    .flatMap((dx) => places.map((dy) => [down + dx, across + dy] as const))
    // The next tile knows nothing of a house on the border.
    .filter((corner) => corner.every((at) => at > 2 && at < 220))
    .map(
      ([left, top]) =>
        `<rect x="${left}" y="${top}" width="34" height="28" rx="3" fill="#e6e3dc"/>`,
    )
    .join("");
  return svg(
    256,
    256,
    `<rect width="256" height="256" fill="#f3f1ec"/>${
      green
        ? `<rect x="${down + 14}" y="${across + 14}" width="${212 - down}" height="${212 - across}" rx="14" fill="${green}"/>`
        : houses
    }<g fill="none">${street(`M${down + 106} 0V256`, 4)}${street(`M0 ${across + 104}H256`, 4)}${street(`M${down} 0V256`, isMain.x ? 16 : 9)}${street(`M0 ${across}H256`, isMain.y ? 16 : 9)}</g>`,
  );
}
