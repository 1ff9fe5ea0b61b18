/** Photographs and art of the campuses: houses, classrooms, membership cards, posters. */
import { gradient, person, subjects } from "./covers";
import { drawCode } from "./posters";
import { svg } from "./svg";

const brand = subjects.teacher!;
/**
 * Seeds pick from this list by position, so adding or moving a subject changes which look a given
 * seed gets.
 */
const looks = Object.values(subjects);

/**
 * The size of houses and classrooms, and the usual one of posters. The coordinates of houses and
 * rooms are written out for it, so new numbers here would crop or pad those pictures, not scale
 * them.
 */
const [width, height] = [750, 502];

/** Where each of them stands: sky, and what lies in front of the house. */
const places: Record<string, [sky: string, house: string, front: string]> = {
  lake: ["#bfe3f5", "#f3e7d8", "#7fc3b4"],
  river: ["#cfe0ff", "#e8ecf5", "#6f9fd8"],
  canal: ["#ffe2c4", "#efe0d2", "#8fb6a0"],
  harbour: ["#d6e6ee", "#dfe7ee", "#4f8fb5"],
};

function building([sky, house, front]: [string, string, string]): string {
  // Three rows of five. A window is lit when row plus column divides by three, which scatters five
  // warm ones: in the top row the first and fourth, in the middle one the third, in the lowest the
  // second and fifth.
  const windows = [0, 1, 2].flatMap((row) =>
    [0, 1, 2, 3, 4].map(
      (column) =>
        `<rect x="${218 + column * 66}" y="${156 + row * 62}" width="44" height="38" rx="4" fill="${(row + column) % 3 ? "#8fb4cf" : "#ffe7a8"}"/>`,
    ),
  );
  // Painted from back to front: sky, sun, hills, side houses, main house, ground, trees. The
  // houses end at 400 and the ground starts at 396, so the overlap hides their lower edge.
  return svg(
    width,
    height,
    `<defs>${gradient("s", sky, "#ffffff", 'x2="0" y2="1"')}</defs><rect width="${width}" height="${height}" fill="url(#s)"/>
    <circle cx="630" cy="90" r="38" fill="#fff3c9"/>
    <path d="M0 300c110-90 190-70 290-10s260-80 460 0v202H0z" fill="${front}" opacity=".35"/>
    <rect x="40" y="210" width="130" height="190" rx="6" fill="${house}" opacity=".7"/><rect x="580" y="180" width="120" height="220" rx="6" fill="${house}" opacity=".7"/>
    <rect x="190" y="82" width="370" height="318" rx="8" fill="${house}"/>${windows.join("")}
    <rect x="236" y="98" width="278" height="42" rx="6" fill="#fa6234"/><text x="375" y="129" font-size="28" font-weight="800" fill="#fff" text-anchor="middle">启明 · 线下校区</text>
    <rect x="330" y="342" width="90" height="58" fill="#6b7f92"/><path d="M375 342v58" stroke="#fff" stroke-width="4"/>
    <rect y="396" width="${width}" height="106" fill="#e6e3dc"/><path d="M0 440h${width}v62H0z" fill="${front}"/>
    <g fill="#4d9a6b"><circle cx="140" cy="360" r="38"/><circle cx="610" cy="366" r="34"/></g><path d="M140 380v40M610 382v38" stroke="#7a5a44" stroke-width="9"/>`,
  );
}

/** An empty room, or one with its teacher and the students' heads from behind. */
function classroom(key: string, seed: number, withPeople: boolean): string {
  // An unknown or empty key takes its look from the seed: with eleven subjects, seed 12 gives the
  // second. The brand's look remains for a seed that yields no position, such as NaN.
  const { name, colors } = subjects[key] ?? looks[seed % looks.length] ?? brand;
  const [light, middle, dark] = colors;
  // The numbers are left edges. The top widens by 14 on both sides towards the viewer, so the desk
  // at 70 reaches from 56 to 234, and its legs run down to the picture's edge at 502.
  const desks = [70, 300, 530]
    .map(
      (x) =>
        `<path d="M${x} 400h150l14 30H${x - 14}z" fill="#e5b98a"/><path d="M${x} 430v72M${x + 150} 430v72" stroke="#b98d60" stroke-width="9"/>`,
    )
    .join("");
  // Coats go by place, while the seed shifts the hair along: with seed 1 the first head gets the
  // second colour. The shoulders come before the head in the markup, so the head lies over them.
  const heads = [110, 250, 480, 640]
    .map(
      (x, i) =>
        `<path d="M${x - 62} 502c0-66 124-66 124 0z" fill="${[dark, "#5b6b80", middle, "#8a6f5c"][i]}"/><circle cx="${x}" cy="414" r="40" fill="${["#2b2d38", "#4a3328", "#1f2a44", "#3a2a24"][(i + seed) % 4]}"/>`,
    )
    .join("");
  // With people, the writing on the board moves 75 to the left to make way for the teacher, and
  // its underlines move along. The teacher, scaled to about 235 high, ends at 365, behind the
  // table that spans 344 to 370. The students' heads then take the place of the desks.
  return svg(
    width,
    height,
    `<rect width="${width}" height="${height}" fill="#f7f1e8"/><rect y="350" width="${width}" height="152" fill="#e0cdb4"/>
    <rect x="150" y="56" width="450" height="230" rx="10" fill="#2f5d50" stroke="#b98d60" stroke-width="12"/>
    <text x="${withPeople ? 300 : 375}" y="160" font-size="42" font-weight="700" fill="#f4f7f2" text-anchor="middle">${name}</text><path d="M${withPeople ? 200 : 275} 196h200M${withPeople ? 200 : 275} 224h130" stroke="#f4f7f2" stroke-width="4" opacity=".6" stroke-linecap="round"/>
    <rect x="28" y="70" width="84" height="170" rx="6" fill="#cfe7f5"/><path d="M70 70v170M28 155h84" stroke="#fff" stroke-width="7"/>
    <rect x="640" y="90" width="76" height="96" rx="6" fill="${light}"/><circle cx="678" cy="138" r="22" fill="#fff" opacity=".7"/>
    ${withPeople ? `<g transform="translate(420 130) scale(.98)">${person(seed, middle)}</g><rect x="390" y="344" width="260" height="26" rx="6" fill="#c79a6b"/>${heads}` : desks}`,
  );
}

const cardFaces = {
  1: ["期限卡", "有效期内随心约", "#4a78d8", "#22397f"],
  2: ["次数卡", "约一次用一次", "#fb8050", "#c9401a"],
  3: ["储值卡", "充得多送得多", "#c79a4a", "#7a5518"],
} as const;

function memberCard(type: string, seed: number): string {
  // The type is a piece of the file name. The cast merely quiets the compiler: an empty type
  // becomes 0, finds no face and falls back to the second, as other unknown types do.
  const [name, note, from, to] =
    cardFaces[Number(type) as keyof typeof cardFaces] ?? cardFaces[2];
  // One of five places from 420 to 580, 40 apart: seed 7 gives 500. The second circle follows 90
  // further right.
  const x = 420 + (seed % 5) * 40;
  return svg(
    640,
    400,
    `<defs>${gradient("g", from, to)}</defs><rect width="640" height="400" fill="url(#g)"/>
    <circle cx="${x}" cy="80" r="190" fill="#fff" opacity=".1"/><circle cx="${x + 90}" cy="330" r="130" fill="#fff" opacity=".08"/>
    <text x="56" y="84" font-size="32" fill="#fff" opacity=".9">启明网校 · 会员</text>
    <text x="52" y="224" font-size="92" font-weight="800" fill="#fff">${name}</text><text x="56" y="288" font-size="34" fill="#fff" opacity=".9">${note}</text>
    <path d="M56 338h90" stroke="#fff" stroke-width="6" opacity=".6"/>`,
  );
}

/**
 * Positions and the figure follow the height, so a banner of 320 and a poster of 502 share one
 * layout. The type sizes don't, so a much lower picture would crowd its two lines.
 */
function poster(
  [title, note]: [string, string],
  seed: number,
  tall = height,
): string {
  const [light, middle, dark] = (looks[seed % looks.length] ?? brand).colors;
  // The figure is 240 high, so a scale of tall / 285 makes it .84 of the height. Starting at .16,
  // its shoulders just reach the lower edge; another scale needs another start.
  return svg(
    width,
    tall,
    `<defs>${gradient("g", middle, dark)}</defs><rect width="${width}" height="${tall}" fill="url(#g)"/>
    <circle cx="590" cy="${tall * 0.55}" r="${tall * 0.42}" fill="#fff" opacity=".14"/>
    <g transform="translate(${width - tall * 0.86} ${tall * 0.16}) scale(${tall / 285})">${person(seed, light)}</g>
    <text x="48" y="${tall * 0.46}" font-size="66" font-weight="800" fill="#fff">${title}</text>
    <text x="50" y="${tall * 0.46 + 62}" font-size="32" fill="#fff">${note}</text>`,
  );
}

const banners: [title: string, note: string][] = [
  ["新学员见面礼", "两节体验课只要29元"],
  ["周末小班课", "八个人，一位老师"],
  ["面试季集训", "每天都有模拟考场"],
];

/** To be passed on: what is offered, and a code that leads there. */
function invitation(seed: number): string {
  // The code is a picture of its own, set into this one by swapping its size for a place and a
  // smaller size: 255 + 120 puts its middle at 375, the centre. This hangs on drawCode writing its
  // size in exactly these words; otherwise nothing is replaced. No code at all leaves the spot
  // empty.
  const code = (drawCode("/qr/", seed) ?? "").replace(
    'width="580" height="580"',
    'x="255" y="740" width="240" height="240"',
  );
  // The poster fills the top 502 units, so the writing starts below it and the code sits between
  // the second and the last line.
  return svg(
    width,
    1120,
    `<rect width="${width}" height="1120" fill="#fff"/>${poster(["一起来上课", "启明网校线下校区"], seed)}
    <g text-anchor="middle"><text x="375" y="620" font-size="46" font-weight="800" fill="#1f2329">我在启明约了一节课</text><text x="375" y="684" font-size="30" fill="#5c6370">小班教学 · 当堂点评 · 到店签到</text><text x="375" y="1060" font-size="28" fill="#5c6370">长按识别，马上预约</text></g>${code}`,
  );
}

/**
 * The second piece of the name is tested before the first, so "teacher-room" is a classroom
 * whatever stands in front. An address that fits the pattern gets some picture; undefined is for
 * those that don't.
 */
export function drawCampus(path: string, seed: number): string | undefined {
  const [, name = ""] = /\/campus\/([\w-]+)\.png$/.exec(path) ?? [];
  // Pieces after the second are dropped: "card-2-7" is drawn as a card of type 2, though the
  // caller may still give it a seed of its own.
  const [kind = "", part = ""] = name.split("-");
  if (!name) return undefined;
  if (part === "room") return classroom(kind, seed, false);
  if (part === "lesson") return classroom(kind, seed, true);
  // The empty key matches no subject, so the seed picks the look. Even seeds show a lesson, odd
  // ones an empty room.
  if (kind === "review") return classroom("", seed, seed % 2 === 0);
  if (kind === "card") return memberCard(part, seed);
  if (kind === "banner") {
    // Names count from 1, so "banner-2" is the second. A missing or unknown number falls back to
    // the first.
    return poster(banners[Number(part) - 1] ?? banners[0]!, seed, 320);
  }
  if (kind === "sale") {
    // The first character decides: "sale-4" and "sale-42" both speak of haggling, any other part
    // of the card offer.
    const isHaggle = part.startsWith("4");
    return poster(
      isHaggle
        ? ["好友砍价", "邀好友，砍到底价"]
        : ["会员卡特惠", "组合购买更划算"],
      seed,
    );
  }
  if (kind === "poster") return invitation(seed);
  // What is left is taken for a campus, and an unknown one gets the house by the lake.
  return building(places[kind] ?? places.lake!);
}
