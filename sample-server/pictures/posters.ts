/** Pictures that the merchant lays out by size, such as /pictures/poster/teacher-300x150.png, and codes to scan. */
import { gradient, person, subjects } from "./covers";
import { svg } from "./svg";

/**
 * The second line of a poster, found by the same key as the subject. A key that has a subject but
 * no entry here would print the word undefined.
 */
const offers: Record<string, string> = {
  teacher: "系统精讲",
  accounting: "考前冲刺",
  nurse: "真题精练",
  english: "每日打卡",
  builder: "全真模考",
  middle: "逐章精讲",
  cpa: "六科通关",
  senior: "考点精练",
  civil: "一战上岸",
  skill: "学点新的",
};

export function drawPoster(path: string, seed: number): string | undefined {
  const [, key = "", width, height] =
    /poster\/(\w+)-(\d+)x(\d+)/.exec(path) ?? [];
  const subject = subjects[key];
  if (!subject) return undefined;
  const [w, h] = [Number(width), Number(height)];
  const [light, middle, dark] = subject.colors;
  // At 300 by 150 this holds, since 300 is more than 180, and the figure stands beside the
  // letters. Otherwise it stands in the middle, below them.
  const wide = w > h * 1.2;
  // The smaller of two limits, one from the width and one from the height. A name of four
  // characters at 300 by 150 gets 39 from the width and 30 from the height, so 30.
  const letter = Math.min(
    (w * (wide ? 0.52 : 0.8)) / subject.name.length,
    h / (wide ? 5 : 7),
  );
  // The scale below takes a person as 240 units high. At 300 by 150 the figure is 135 high and
  // starts at 178.5 from the left.
  const figure = wide ? h * 0.9 : Math.min(w * 0.9, h * 0.6);
  const left = wide ? w - figure * 0.9 : (w - figure * 0.83) / 2;
  return svg(
    w,
    h,
    `<defs>${gradient("g", light, middle, 'x2="0" y2="1"')}</defs><rect width="${w}" height="${h}" fill="url(#g)"/>
    <circle cx="${left + figure * 0.42}" cy="${h - figure * 0.4}" r="${figure * 0.48}" fill="#fff" opacity=".25"/>
    <g transform="translate(${left} ${h - figure}) scale(${figure / 240})">${person(seed, dark)}</g>
    <text x="${w * 0.08}" y="${h * 0.12 + letter}" font-size="${letter}" font-weight="800" fill="#fff">${subject.name}</text>
    <text x="${w * 0.08}" y="${h * 0.12 + letter * 2.1}" font-size="${letter * 0.72}" fill="#fff">${offers[key]}</text>`,
  );
}

/** For whoever has seen a lesson out. */
export function drawPraise(path: string): string | undefined {
  if (!path.includes("/praise/")) return undefined;
  return svg(
    750,
    900,
    `<defs>${gradient("g", "#ffb36b", "#fa6234", 'x2="0" y2="1"')}</defs><rect width="750" height="900" fill="url(#g)"/>
    <circle cx="375" cy="330" r="150" fill="#fff"/><path d="M305 335l50 50 95-105" fill="none" stroke="#fa6234" stroke-width="28" stroke-linecap="round" stroke-linejoin="round"/>
    <g text-anchor="middle" fill="#fff"><text x="375" y="610" font-size="72" font-weight="800">学完一节</text><text x="375" y="690" font-size="36">每天进步一点点，继续加油</text><text x="375" y="830" font-size="28" opacity=".85">启明网校</text></g>`,
  );
}

/** Looks like a code to scan, and leads nowhere. */
export function drawCode(path: string, seed: number): string | undefined {
  if (!path.includes("/qr/")) return undefined;
  // 25 cells of 20 units make 500, and a margin of 40 on both sides makes the 580 of the picture.
  const size = 25;
  const corner = (x: number, y: number) =>
    `<path d="M${x} ${y}h7v7h-7zM${x + 1} ${y + 1}v5h5v-5zM${x + 2} ${y + 2}h3v3h-3z" fill-rule="evenodd"/>`;
  // Eight cells rather than the seven of a corner mark, so that a blank line parts it from the
  // dots.
  const inCorner = (x: number, y: number) =>
    (x < 8 && (y < 8 || y >= size - 8)) || (x >= size - 8 && y < 8);
  let dots = "";
  // Each number follows from the one before, so the same seed gives the same dots again.
  let state = seed;
  for (let i = 0; i < size * size; i++) {
    state = (state * 1103515245 + 12345) % 2 ** 31;
    const [x, y] = [i % size, Math.floor(i / size)];
    // The numbers stay below 2 ** 31, so this picks the upper half of their range.
    if (state > 2 ** 30 && !inCorner(x, y)) dots += `M${x} ${y}h1v1h-1z`;
  }
  return svg(
    580,
    580,
    `<rect width="580" height="580" fill="#fff"/><g transform="translate(40 40) scale(20)" fill="#1f2329">${corner(0, 0)}${corner(18, 0)}${corner(0, 18)}<path d="${dots}"/></g>`,
  );
}
