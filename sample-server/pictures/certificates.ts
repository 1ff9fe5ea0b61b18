/*
 * Draws awards and clock-in posters from their addresses alone, with no seed, so an address gives
 * the same picture each time. Each of the two functions matches the address against its own
 * pattern, fills the words it finds into fixed markup and hands that to svg. Both return undefined
 * when they find nothing to print, and neither depends on the other having run.
 */
import { svg } from "./svg";

/**
 * For addresses that name no camp of their own; the key is the whole file name.
 */
const titles: Record<string, string> = {
  training: "岗前培训结业考试",
  camp: "教师资格证考前训练营",
  daily: "每日一练全勤",
};

/** What the school awards, ready to be framed. A camp's are "camp-admission-…" and "camp-graduation-…". */
export function drawCertificate(path: string): string | undefined {
  const file = /\/certificate\/(.+)\.png$/.exec(path)?.[1] ?? "";
  // The last group takes the rest, hyphens included: "camp-graduation-a-b" gives the camp "a-b",
  // which is printed as the title. Plain "camp" doesn't match and is looked up in the titles.
  const [, kind, camp] = /^camp-(admission|graduation)-(.+)$/.exec(file) ?? [];
  const title = camp ?? titles[file];
  if (!title) return undefined;
  // Without a camp the kind is undefined, so the plain titles get the wording of a certificate.
  const isAdmission = kind === "admission";
  return svg(
    720,
    1000,
    `<rect width="720" height="1000" fill="#fffaf0"/>
    <rect x="28" y="28" width="664" height="944" fill="none" stroke="#c89b4a" stroke-width="6"/>
    <rect x="44" y="44" width="632" height="912" fill="none" stroke="#e5cb94" stroke-width="2"/>
    <g text-anchor="middle" fill="#4a3312">
      <text x="360" y="230" font-size="76" font-weight="800" letter-spacing="14">${isAdmission ? "入学通知书" : "荣誉证书"}</text>
      <text x="360" y="290" font-size="24" fill="#a37d3a" letter-spacing="6">${isAdmission ? "ADMISSION" : "CERTIFICATE"}</text>
      <text x="360" y="430" font-size="32">${isAdmission ? "欢迎你加入" : "兹证明学员已完成"}</text>
      <text x="360" y="510" font-size="44" font-weight="700">${title}</text>
      <text x="360" y="580" font-size="32">${isAdmission ? "请按时上课，完成每日任务。" : "成绩合格，特发此证。"}</text>
      <text x="360" y="860" font-size="28">启明网校</text>
    </g>
    <circle cx="360" cy="720" r="62" fill="#d9534f"/><circle cx="360" cy="720" r="48" fill="none" stroke="#fff" stroke-width="3"/>
    <path d="M360 688l9.500 20 22 3-16 15 4 22-19.500-10.500-19.500 10.500 4-22-16-15 22-3z" fill="#fff"/>`,
  );
}

/** What a student shares after clocking in for a day of a camp. */
export function drawDayPoster(path: string): string | undefined {
  // The day stays text and is printed as written: "day-07" shows 07. Being text, a "0" also passes
  // the check below.
  const [, day] = /\/clock\/day-(\d+)\.png$/.exec(path) ?? [];
  if (!day) return undefined;
  return svg(
    720,
    1080,
    `<rect width="720" height="1080" fill="#3882ff"/>
    <circle cx="620" cy="120" r="240" fill="#fff" opacity=".12"/><circle cx="60" cy="980" r="280" fill="#fff" opacity=".1"/>
    <rect x="60" y="300" width="600" height="560" rx="36" fill="#fff"/>
    <g text-anchor="middle" fill="#1f2329">
      <text x="360" y="190" font-size="60" font-weight="800" fill="#fff">今日已打卡</text>
      <text x="360" y="420" font-size="32" fill="#5c6370">我在打卡营坚持到</text>
      <text x="360" y="590" font-size="130" font-weight="800" fill="#3882ff">第${day}天</text>
      <text x="360" y="730" font-size="32">每天进步一点点</text>
      <text x="360" y="960" font-size="28" fill="#fff">启明网校</text>
    </g>`,
  );
}
