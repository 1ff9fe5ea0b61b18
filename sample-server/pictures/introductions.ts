/** What products show beside their covers: who teaches, and how the weeks go. */
import { gradient, person, subjects } from "./covers";
import { svg } from "./svg";

/**
 * Shades of one subject: light for grounds, middle for larger areas and dark for text.
 */
type Colors = [light: string, middle: string, dark: string];

function teachers(name: string, [light, middle, dark]: Colors): string {
  return svg(
    640,
    360,
    `<defs>${gradient("g", "#ffffff", light)}</defs>
    <rect width="640" height="360" fill="url(#g)"/>
    <circle cx="476" cy="330" r="190" fill="${middle}" opacity=".14"/>
    <g transform="translate(328 156) scale(.85)">${person(1, dark)}</g>
    <g transform="translate(458 156) scale(.85)">${person(2, middle)}</g>
    <g fill="${dark}">
      <text x="34" y="206" font-size="46" font-weight="800">${name}</text>
      <text x="34" y="256" font-size="36" font-weight="700">名师团</text>
      <text x="34" y="298" font-size="22">平均教龄 12 年，陪你学到考前</text>
    </g>`,
  );
}

/**
 * Each step stands for two weeks, which makes the eight of the heading. A fifth card would start
 * at 36 + 4 * 146 = 620 and run out of the picture, 640 wide.
 */
const steps = ["打基础", "抓重点", "刷真题", "上考场"];

function plan([light, middle, dark]: Colors): string {
  // Cards grow by 22 while their tops rise by 22, so all of them end at 316. The last, with i = 3,
  // has x 474, top 140, height 176, full opacity and weeks 7 to 8.
  const cards = steps
    .map((step, i) => {
      const x = 36 + i * 146;
      return `<rect x="${x}" y="${206 - i * 22}" width="130" height="${110 + i * 22}" rx="14" fill="${middle}" opacity="${0.55 + i * 0.15}"/>
      <text x="${x + 65}" y="${250 - i * 22}" font-size="20" fill="#fff" text-anchor="middle">第${i * 2 + 1}-${i * 2 + 2}周</text>
      <text x="${x + 65}" y="${286 - i * 22}" font-size="28" font-weight="700" fill="#fff" text-anchor="middle">${step}</text>`;
    })
    .join("");
  return svg(
    640,
    360,
    `<rect width="640" height="360" fill="#fff"/><rect width="640" height="360" fill="${light}" opacity=".28"/>
    <text x="36" y="72" font-size="40" font-weight="800" fill="${dark}">八周学习安排</text>
    <text x="36" y="108" font-size="22" fill="${dark}">每天 40 分钟，一步一步来</text>${cards}`,
  );
}

/** A picture for the address, or undefined when it is none of these. */
export function drawIntroduction(path: string): string | undefined {
  // Without a match the empty array leaves the subject at its default and the lookup below finds
  // no name or colours. A hyphen parts subject and kind, as neither may contain one.
  const [, subject = "", kind] =
    /introduction\/(\w+)-(\w+)\.png$/.exec(path) ?? [];
  const { name, colors } = subjects[subject] ?? {};
  if (!name || !colors) return undefined;
  // Every kind other than plan shows the teachers.
  return kind === "plan" ? plan(colors) : teachers(name, colors);
}
