/** The pictures above rankings and of what is cheaper together. */
import { svg } from "./svg";

/**
 * Stands in for the art of a banner that brings none. The feet of its three blocks are at 360, the
 * bottom edge of a banner of the usual height.
 */
const podium = `<path d="M450 238h86v122h-86zM632 262h86v98h-86z" fill="#fff" opacity=".4"/>
    <path d="M536 196h96v164h-96z" fill="#fff" opacity=".75"/>
    <path d="M548 86h-20c0 34 12 46 34 48M620 86h20c0 34-12 46-34 48" fill="none" stroke="#ffe08a" stroke-width="9"/>
    <path d="M546 70h76v38c0 52-76 52-76 0z" fill="#ffd34d"/>
    <path d="M576 142h16v24h-16z" fill="#f0b429"/><path d="M556 166h56v16h-56z" fill="#ffd34d"/>`;

/**
 * Keyed by the file name in the address, without its ending. A banner without a height gets 360,
 * and one without art gets the podium.
 */
const banners: Record<
  string,
  {
    title: string;
    note: string;
    colors: [from: string, to: string];
    height?: number;
    art?: string;
  }
> = {
  rank_bgc: {
    title: "热销排行榜",
    note: "大家都在学什么",
    colors: ["#f0643a", "#c92a12"],
    height: 420,
  },
  discount_bgc: {
    title: "多件多折",
    note: "一起买，更划算",
    colors: ["#f0643a", "#c92a12"],
    height: 420,
    art: `<g transform="translate(150 -10) scale(.8) rotate(8 590 200)"><path d="M500 130h150v170H500z" fill="#fff" opacity=".45"/><path d="M540 160h150v170H540z" fill="#ffe7b8"/><path d="M580 160v-16a35 35 0 0 1 70 0v16" fill="none" stroke="#fff" stroke-width="9"/>
      <path d="M588 272l54-54" stroke="#c92a12" stroke-width="10" stroke-linecap="round"/><circle cx="592" cy="224" r="11" fill="#c92a12"/><circle cx="638" cy="266" r="11" fill="#c92a12"/></g>`,
  },
  practice: {
    title: "刷题排行榜",
    note: "每一题都算数",
    colors: ["#ff9a5a", "#f2532a"],
  },
  paper: {
    title: "学员得分榜",
    note: "与高手同场较量",
    colors: ["#7db4ff", "#2f6fe0"],
  },
};

export function drawRankBanner(path: string): string | undefined {
  // The name must follow rank/ or frontweb/ directly and end the address, so /rank/paper.png finds
  // the paper banner. With any other address, banner is undefined and so is the result.
  const banner =
    banners[path.match(/(?:rank|frontweb)\/(\w+)\.png$/)?.[1] ?? ""];
  if (!banner) return undefined;
  const { height = 360, art = podium } = banner;
  const [from, to] = banner.colors;
  // Tall ones lie behind the page's header, which is deep on phones with a notch.
  const lower = height > 360 ? 62 : 0;
  // Only the letters move down with lower: at 360 the title stands at 142 and the note at 194, at
  // 420 they stand at 204 and 256. The art keeps its own coordinates and is painted last, over the
  // ground and the circle.
  return svg(
    750,
    height,
    `
    <defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>
    <rect width="750" height="${height}" fill="url(#g)"/>
    <circle cx="590" cy="150" r="170" fill="#fff" opacity=".12"/>
    <text x="48" y="${lower + 142}" font-size="60" font-weight="800" fill="#fff">${banner.title}</text>
    <text x="50" y="${lower + 194}" font-size="28" fill="#fff" opacity=".85">${banner.note}</text>
${art}`,
  );
}
