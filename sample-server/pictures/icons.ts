/** Icons that need more than one line: of the tab bar, of live lessons and of rankings. */
import { iconSvg } from "./svg";

interface TabIcon {
  /** On a grid of 24 by 24. */
  shape: string;
  /** Drawn into the shape. */
  detail: string;
}

const icons: Record<string, TabIcon> = {
  home: {
    shape: "M4 11.2 12 4.5l8 6.7V18a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2z",
    detail: "M9.5 15.5c1.5 1.2 3.5 1.2 5 0",
  },
  study: {
    shape:
      "M7 4h10a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2z",
    detail: "M8.8 12.2l2.3 2.3 4.2-4.8",
  },
  shop: {
    shape:
      "M5.8 8h12.4l1 10.8A1.1 1.1 0 0 1 18 20H6a1.1 1.1 0 0 1-1.2-1.2zM8.8 8a3.2 3.6 0 0 1 6.4 0",
    detail: "M9 11.8a3 3 0 0 0 6 0",
  },
  information: {
    shape:
      "M6 5h12a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2z",
    detail: "M8 9.5h8M8 13.5h4.5",
  },
  course: {
    shape:
      "M6 5h12a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2V7a2 2 0 0 1 2-2z",
    detail: "M10.5 9.3v5.4l4.3-2.7z",
  },
  mine: {
    shape:
      "M12 11.5a3.8 3.8 0 1 0 0-7.6 3.8 3.8 0 0 0 0 7.6zM4.8 20c0-3.8 3-6 7.2-6s7.2 2.2 7.2 6z",
    detail: "M10 17.3h4",
  },
};

const line =
  'stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round"';

/** A grey outline, and for the current tab a white sheet with the shape cut out. */
function drawTabIcon(name: string): string | undefined {
  const icon = icons[name.replace(/(_cover)?\.\w+$/, "")];
  if (!icon) return undefined;
  const content = name.includes("_cover")
    ? `<mask id="m"><path fill="#fff" d="M0 0h24v24H0z"/><path d="${icon.shape}" fill="#000" stroke="#000" ${line}/><path d="${icon.detail}" fill="none" stroke="#fff" ${line}/></mask><path fill="#fff" mask="url(#m)" d="M0 0h24v24H0z"/>`
    : `<path d="${icon.shape}${icon.detail}" fill="none" stroke="#8f959e" ${line}/>`;
  return iconSvg(content);
}

/** Bars that dance while a lesson is on air. */
export function drawOnAir(): string {
  const bars = [4, 10.5, 17].map(
    (x, index) =>
      `<rect x="${x}" y="5" width="3.5" height="15" rx="1.7"><animate attributeName="height" values="15;5;15" dur="0.9s" begin="${index * 0.25}s" repeatCount="indefinite"/><animate attributeName="y" values="5;15;5" dur="0.9s" begin="${index * 0.25}s" repeatCount="indefinite"/></rect>`,
  );
  return iconSvg(`<g fill="#fff">${bars.join("")}</g>`);
}

export function drawFlame(): string {
  return iconSvg(
    '<path d="M12.5 2.5c.5 4 5.5 6 5.5 11.5a6 6 0 0 1-12 0c0-2.5 1.2-4 2.3-5 .2 1.6.8 2.6 1.8 3 .2-3.5-.4-6.5 2.4-9.5z" fill="#ff7a45"/><path d="M12.2 12c.2 1.8 2.3 2.4 2.3 4.5a2.5 2.5 0 0 1-5 0c0-2 2-2.6 2.7-4.5z" fill="#ffd9a8"/>',
  );
}

const ribbons = ["#f5a623", "#8fa3bf", "#c98a5b", "#a8b0bd"];

/** The icon for a picture's address, or undefined when it is none of these. */
export function drawSchoolIcon(path: string): string | undefined {
  const name = path.split("/").at(-1) ?? "";
  if (path.includes("/newtab/")) return drawTabIcon(name);
  if (/^(living|icon_liveing)\./.test(name)) return drawOnAir();
  if (name.startsWith("icon_unlive")) {
    return iconSvg(
      `<path d="M12 3.5a8.5 8.5 0 1 0 0 17 8.5 8.5 0 0 0 0-17zM12 7.5V12l3 2" fill="none" stroke="#fff" ${line}/>`,
    );
  }
  if (name.startsWith("icon_hot")) return drawFlame();
  const rank = /^rank_icon_(\d)/.exec(name);
  return rank
    ? iconSvg(
        `<path d="M2 0h20v23l-10-4-10 4z" fill="${ribbons[Number(rank[1]) - 1] ?? ribbons[3]}"/>`,
      )
    : undefined;
}
