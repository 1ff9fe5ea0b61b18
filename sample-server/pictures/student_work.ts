/*
 * Draws a page of homework as an SVG: the file name in the path picks a heading, nine ruled lines
 * with wavy handwriting go under it, and a path without a heading gives undefined.
 */
import { svg } from "./svg";

const titles: Record<string, string> = {
  plan: "备考计划",
  "notes-1": "错题整理（一）",
  "notes-2": "错题整理（二）",
  "notes-3": "章节小结",
  "notes-4": "考点清单",
  "notes-5": "冲刺安排",
};

/** A page from an exercise book, as students photograph their homework. */
export function drawStudentWork(path: string): string | undefined {
  const title = titles[/\/homework\/([\w-]+)\.png$/.exec(path)?.[1] ?? ""];
  if (!title) return undefined;
  const lines = Array.from({ length: 9 }, (_, i) => {
    const y = 190 + i * 50;
    // The strokes end between x 331 and 520, and at the same places for the same title: four
    // characters give 396 on the first line and 489 on the second.
    const end = 520 - ((i * 97 + title.length * 31) % 190);
    return `<path d="M40 ${y + 12}h520" stroke="#dbe6f5" stroke-width="2"/><path d="M64 ${y}q14-16 28 0t28 0H${end}" stroke="${i % 4 === 2 ? "#d92d2d" : "#44506a"}" stroke-width="5"/>`;
  }).join("");
  return svg(
    600,
    680,
    `<rect width="600" height="680" fill="#fffdf6"/><text x="300" y="110" font-size="52" font-weight="700" text-anchor="middle" fill="#1f2329">${title}</text>
    <g fill="none" stroke-linecap="round">${lines}</g>`,
  );
}
