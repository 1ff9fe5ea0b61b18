/** The pictures above the rankings: a podium with a cup. */
import { svg } from "./svg";

const banners: Record<
  string,
  { title: string; note: string; colors: [from: string, to: string] }
> = {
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
  const banner = banners[path.match(/rank\/(\w+)\.png$/)?.[1] ?? ""];
  if (!banner) return undefined;
  const [from, to] = banner.colors;
  return svg(
    750,
    360,
    `
    <defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient></defs>
    <rect width="750" height="360" fill="url(#g)"/>
    <circle cx="590" cy="150" r="170" fill="#fff" opacity=".12"/>
    <text x="48" y="142" font-size="60" font-weight="800" fill="#fff">${banner.title}</text>
    <text x="50" y="194" font-size="28" fill="#fff" opacity=".85">${banner.note}</text>
    <path d="M450 238h86v122h-86zM632 262h86v98h-86z" fill="#fff" opacity=".4"/>
    <path d="M536 196h96v164h-96z" fill="#fff" opacity=".75"/>
    <path d="M548 86h-20c0 34 12 46 34 48M620 86h20c0 34-12 46-34 48" fill="none" stroke="#ffe08a" stroke-width="9"/>
    <path d="M546 70h76v38c0 52-76 52-76 0z" fill="#ffd34d"/>
    <path d="M576 142h16v24h-16z" fill="#f0b429"/><path d="M556 166h56v16h-56z" fill="#ffd34d"/>`,
  );
}
