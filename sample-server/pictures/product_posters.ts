/** Posters that students send to their friends: a product's cover, name and price. */
import { sharedItem } from "../catalogue/sharing";
import { svg } from "./svg";

function linesOf(text: string, length: number): string[] {
  // No line begins with the mark that ends the one before it.
  const lines =
    text.match(new RegExp(`.{1,${length}}[，：、）？]?`, "gu")) ?? [];
  return lines.length > 3 ? [...lines.slice(0, 2), `${lines[2]}…`] : lines;
}

/** `/pictures/share/1-5.png`: the kind, as the app asks for it, and the number. */
export function drawProductPoster(
  path: string,
  drawCover: (path: string) => string,
): string | undefined {
  const [, kind, id] = /\/share\/(\d)-(\d+)\./.exec(path) ?? [];
  if (!id) return undefined;
  const { name, img, price } = sharedItem(Number(id), Number(kind));
  const cover = drawCover(img || `/pictures/cover/${id}.png`);
  const isSquare = cover.includes('width="600"');
  const top = isSquare ? 900 : 640;
  const lines = linesOf(name, 14);
  return svg(
    750,
    top + 336,
    `<rect width="750" height="100%" fill="#fa6234"/><rect x="32" y="128" width="686" height="${top + 176}" rx="28" fill="#fff"/>
    <text x="375" y="84" font-size="36" font-weight="700" fill="#fff" text-anchor="middle">启明网校 · 邀你一起学</text>
    <g transform="translate(56 152) scale(${isSquare ? 1.063 : 0.997})">${cover}</g>
    ${lines.map((line, i) => `<text x="64" y="${top - 70 + i * 56}" font-size="40" font-weight="600" fill="#1f2329">${line}</text>`).join("")}
    <text x="64" y="${top + 140}" font-size="64" font-weight="800" fill="#d63e0a">${price}</text>
    <path d="M64 ${top + 190}h622" stroke="#eceef1" stroke-width="3"/>
    <text x="64" y="${top + 260}" font-size="30" fill="#5c6370">打开启明网校，搜索名称即可找到</text>`,
  );
}
