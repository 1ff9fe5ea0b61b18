/** Covers of courses and goods, people, and the school's campaign pictures, drawn from their addresses. */
import { svg } from "./svg";

interface Subject {
  /**
   * Its length sets the type size on the covers: more than four characters are set smaller.
   */
  name: string;
  /**
   * Printed on book covers, not on those of courses.
   */
  english: string;
  /** From light to dark. */
  colors: [string, string, string];
}

/**
 * The keys are the first piece of a cover's file name, and the campus pictures use them too. The
 * order matters as well: avatars take their colours from the first five, and campus pictures pick
 * by position.
 */
export const subjects: Record<string, Subject> = {
  teacher: {
    name: "教师资格证",
    english: "TEACHER CERTIFICATE",
    colors: ["#ffb58a", "#fa6234", "#b93510"],
  },
  accounting: {
    name: "初级会计",
    english: "JUNIOR ACCOUNTANT",
    colors: ["#7db4ff", "#2f6fe0", "#173f92"],
  },
  nurse: {
    name: "护士资格",
    english: "LICENSED NURSE",
    colors: ["#7fdcc4", "#17a589", "#0b6a59"],
  },
  english: {
    name: "英语四六级",
    english: "COLLEGE ENGLISH",
    colors: ["#b9a5ff", "#6f56d9", "#3c2b8f"],
  },
  builder: {
    name: "二级建造师",
    english: "CONSTRUCTOR",
    colors: ["#ffd37a", "#e39a12", "#8f5a00"],
  },
  middle: {
    name: "中级会计",
    english: "INTERMEDIATE ACCOUNTANT",
    colors: ["#8fc7e8", "#1f86b8", "#0d4d70"],
  },
  cpa: {
    name: "注册会计师",
    english: "PUBLIC ACCOUNTANT",
    colors: ["#a9b8d6", "#4a5f8f", "#26345a"],
  },
  senior: {
    name: "初级护师",
    english: "SENIOR NURSE",
    colors: ["#a5dcb0", "#3c9a55", "#1c5f31"],
  },
  civil: {
    name: "公务员",
    english: "CIVIL SERVICE",
    colors: ["#f3a3a3", "#cf3f45", "#862027"],
  },
  skill: {
    name: "综合素养",
    english: "LIFE SKILLS",
    colors: ["#f2b3d3", "#c9508f", "#7f2757"],
  },
  work: {
    name: "职场英语",
    english: "ENGLISH FOR WORK",
    colors: ["#a8d8e8", "#25839c", "#11495c"],
  },
};

/**
 * Keyed by the second piece of a cover's name. The text is shown when the name brings no topic of
 * its own.
 */
const kinds: Record<string, string> = {
  course: "系统精讲班",
  sprint: "考前冲刺班",
  class: "全程督学班",
  bank: "章节精选题库",
  set: "历年真题集",
  live: "名师直播课",
  small: "小班直播课",
  bundle: "通关大礼包",
  camp: "30天训练营",
  exam: "全真模拟考",
  clock: "21天打卡营",
  assess: "能力测评",
  qa: "名师答疑",
  words: "核心词汇",
  book: "应试教材",
  paper: "冲刺密卷",
  notebook: "学习计划本",
  handout: "考点讲义",
};

const hairs = ["#2b2d38", "#4a3328", "#1f2a44"];

/** Head and shoulders, 200 wide and 240 high. */
export function person(seed: number, coat: string): string {
  const hair = hairs[seed % hairs.length];
  // Even seeds have long hair, odd ones short. Together with the three hair colours that makes six
  // heads, after which they repeat: seed 4 has long hair in the second colour, and so has seed 10.
  const long = seed % 2 === 0;
  // Bare markup, for the caller to place and scale inside a picture. The order makes the layers:
  // long hair falls behind the coat, the face covers the neck, and the front hair covers the
  // forehead. The eyes are strokes .1 long that their round caps turn into dots.
  return `
    ${long ? `<path d="M48 84c0-80 104-80 104 0v64H48z" fill="${hair}"/>` : ""}
    <path d="M10 240c0-56 32-74 90-74s90 18 90 74z" fill="${coat}"/>
    <path d="M74 168l26 34 26-34-10-12H84z" fill="#fff"/>
    <path d="M84 130h32v30c0 20-32 20-32 0z" fill="#f0b58f"/>
    <ellipse cx="100" cy="96" rx="38" ry="46" fill="#ffd0b0"/>
    <path d="${long ? "M58 96c-2-66 86-66 84 0-8-14-18-26-24-34-14 14-40 18-60 34z" : "M58 88c-6-60 90-62 84 2-4-10-10-18-16-22-20 8-46 4-60-2-4 6-7 12-8 20z"}" fill="${hair}"/>
    <path d="M86 102h.1M114 102h.1" stroke="#3b2a24" stroke-width="7" stroke-linecap="round"/>
    <path d="M90 120c6 7 14 7 20 0" fill="none" stroke="#c8674c" stroke-width="4" stroke-linecap="round"/>`;
}

/**
 * To be put inside defs and used as url(#id), so ids must differ within one picture. An empty turn
 * runs the colours from the top left to the bottom right; x2="0" y2="1" runs them straight down.
 */
export function gradient(
  id: string,
  from: string,
  to: string,
  turn = "",
): string {
  return `<linearGradient id="${id}" ${turn || 'x2="1" y2="1"'}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`;
}

/** In full characters: digits are half as wide. */
function widthOf(text: string): number {
  // Two digits in "30天训练营" make its six characters count as 6 - 0.84 = 5.16. Latin letters aren't
  // discounted, so they measure wider than they are. Text without digits matches null, hence the
  // zero.
  return text.length - (text.match(/\d/g)?.length ?? 0) * 0.42;
}

/** The writing keeps clear of labels in the corners, and of the buyers that drift over the top. */
function courseCover(
  { name, colors }: Subject,
  kind: string,
  seed: number,
  /** Classes at a campus begin with higher pictures, which leave out more at the sides. */
  inset: number,
  /** Topics have their count across the foot. */
  lift: number,
) {
  const [light, middle, dark] = colors;
  // The label is as wide as its text at 30 a character, plus 18 at both ends: five characters give
  // 186. Five characters of a name at 56 end at 314, or 358 with an inset of 44, short of the
  // figure that starts at 384. That figure, scaled by 1.12, just reaches the lower edge. The lift
  // is subtracted, since y grows downwards: 64 raises the label's foot from 296 to 232.
  return svg(
    640,
    360,
    `<defs>${gradient("g", light, middle)}${gradient("s", "#ffffff", light, 'x2="0" y2="1"')}</defs>
    <rect width="640" height="360" fill="url(#g)"/>
    <circle cx="496" cy="196" r="150" fill="#fff" opacity=".2"/>
    <circle cx="496" cy="196" r="112" fill="url(#s)" opacity=".55"/>
    <path d="M0 300c140-50 260 40 640-30v90H0z" fill="${dark}" opacity=".16"/>
    <g transform="translate(384 92) scale(1.12)">${person(seed, dark)}</g>
    <g transform="translate(${inset} ${-lift})"><text x="34" y="222" font-size="${name.length > 4 ? 56 : 64}" font-weight="800" fill="#fff">${name}</text>
    <rect x="36" y="244" width="${widthOf(kind) * 30 + 36}" height="52" rx="26" fill="#fff"/>
    <text x="54" y="280" font-size="30" font-weight="700" fill="${dark}">${kind}</text></g>`,
  );
}

/**
 * Takes no seed, so a subject and a text give the same book wherever they appear.
 */
function bookCover({ name, english, colors }: Subject, kind: string) {
  const [light, middle, dark] = colors;
  // The edge of the pages comes before the cover, which overlaps it by two units so that no gap
  // shows. The smaller size lets five characters end at 410, inside the cover's right edge at 448.
  return svg(
    600,
    600,
    `<defs>${gradient("g", middle, dark)}${gradient("b", "#ffffff", light)}</defs>
    <rect width="600" height="600" fill="#f4f5f7"/><rect width="600" height="600" fill="url(#b)" opacity=".45"/>
    <ellipse cx="306" cy="520" rx="200" ry="20" fill="#1f2329" opacity=".14"/>
    <path d="M446 92l26 14v402l-26 14z" fill="#fff"/><path d="M454 98v418M462 102v410" stroke="#d5d9df" stroke-width="2"/>
    <rect x="146" y="84" width="302" height="438" rx="6" fill="url(#g)"/>
    <rect x="146" y="84" width="22" height="438" rx="6" fill="#000" opacity=".16"/>
    <text x="192" y="146" font-size="13" letter-spacing="1" fill="#fff" opacity=".75">${english}</text>
    <text x="190" y="214" font-size="${name.length > 4 ? 44 : 54}" font-weight="800" fill="#fff">${name}</text>
    <text x="192" y="262" font-size="27" fill="#fff" opacity=".92">${kind}</text>
    <circle cx="350" cy="420" r="68" fill="#fff" opacity=".14"/><circle cx="394" cy="378" r="34" fill="#fff" opacity=".18"/>
    <path d="M192 468h96" stroke="#fff" stroke-width="4" opacity=".7"/>`,
  );
}

function avatar(seed: number): string {
  // Seed 7 gives the third subject's colours. Five colours and the six heads of person make thirty
  // avatars before they repeat. The figure reaches 14 below the picture, so the shoulders are cut
  // by its edge.
  const { colors } = Object.values(subjects)[seed % 5] ?? subjects.teacher!;
  return svg(
    240,
    240,
    `<rect width="240" height="240" fill="${colors[0]}" opacity=".5"/><g transform="translate(20 14) scale(1)">${person(seed, colors[1])}</g>`,
  );
}

/** A rising sun over an open book. */
export function logo(): string {
  return svg(
    240,
    240,
    `<defs>${gradient("g", "#ff9a5a", "#f2532a")}</defs><rect width="240" height="240" fill="url(#g)"/>
    <circle cx="120" cy="104" r="34" fill="#fff3d6"/><path d="M120 44v10M70 66l8 8M170 66l-8 8M50 112h12M178 112h12" stroke="#fff3d6" stroke-width="9" stroke-linecap="round"/>
    <path d="M120 140c-20-16-46-20-74-18v62c28-2 54 2 74 18 20-16 46-20 74-18v-62c-28-2-54 2-74 18z" fill="#fff"/><path d="M120 142v56" stroke="#f2532a" stroke-width="6"/>`,
  );
}

/** The full-screen picture at the start of the app; wide enough for every phone that cuts its edges. */
function launchAdvert(): string {
  // The seeds are fixed at 2 and 1 to show one person with long hair and one with short. Their
  // scales and places differ, yet both end at 1404, just under the table top that begins at 1395
  // and is painted over them. Moving the table down would bare their lower edges.
  return svg(
    1125,
    2000,
    `<defs>${gradient("sky", "#ff8a4c", "#ffe2b8", 'x2="0" y2="1"')}${gradient("hill", "#f4683a", "#c93f1b", 'x2="0" y2="1"')}${gradient("sun", "#fff7df", "#ffd27a", 'x2="0" y2="1"')}</defs>
    <rect width="1125" height="2000" fill="url(#sky)"/>
    <circle cx="562" cy="1060" r="430" fill="#fff" opacity=".16"/><circle cx="562" cy="1060" r="320" fill="url(#sun)"/>
    <path d="M0 1290c220-150 420-90 600-10s360 40 525-80v800H0z" fill="#ff9a62"/>
    <path d="M0 1450c260-130 520-40 700 20s300 10 425-50v580H0z" fill="url(#hill)"/>
    <g transform="translate(262 852) scale(2.3)">${person(2, "#2f6fe0")}</g>
    <g transform="translate(560 900) scale(2.1)">${person(1, "#17a589")}</g>
    <path d="M150 1395h825l50 60H100z" fill="#fff4e6"/><path d="M100 1455h925v44H100z" fill="#f3c9a0"/>
    <path d="M470 1392c40-34 84-34 92-8 8-26 52-26 92 8z" fill="#fff"/><path d="M470 1392h184v8H470z" fill="#d9dde3"/>
    <g text-anchor="middle" fill="#fff">
      <text x="562" y="330" font-size="46" letter-spacing="14" opacity=".95">启明网校 · 备考季</text>
      <text x="562" y="500" font-size="148" font-weight="900" letter-spacing="6">这一次</text>
      <text x="562" y="670" font-size="148" font-weight="900" letter-spacing="6">一起上岸</text>
      <text x="562" y="1620" font-size="50" font-weight="600">教师资格 · 会计 · 护士 · 英语</text>
      <text x="562" y="1694" font-size="38" opacity=".85">名师带学　真题精练　每日打卡</text>
    </g>
    <rect x="332" y="1752" width="460" height="112" rx="56" fill="#fff"/>
    <text x="562" y="1826" font-size="46" font-weight="700" fill="#d8481d" text-anchor="middle">精选课程 5 折起</text>`,
  );
}

/**
 * Keyed by the file name in the popup folder. The subject lends its colours alone; its name isn't
 * printed.
 */
const campaigns: Record<
  string,
  [top: string, big: string, foot: string, Subject]
> = {
  coupon: ["新学员专享", "100元", "满 299 元可用", subjects.teacher!],
  camp: ["正在报名", "30天", "英语四级训练营", subjects.english!],
  gift: ["报名有礼", "好书相赠", "随课包邮到家", subjects.accounting!],
};

/** A pop-up's picture, three wide and four high. */
function campaign([top, big, foot, { colors }]: (typeof campaigns)[string]) {
  const [light, middle, dark] = colors;
  // The clip rounds the corners of the background and cuts the circles that reach past them. The
  // two small circles at 630 bite notches into the white card, at the ends of its dashed line.
  // "30天" is set at 190, but four characters at that size would need 760, more than the card's
  // 660, so longer words get 130.
  return svg(
    900,
    1200,
    `<defs>${gradient("g", light, middle, 'x2="0" y2="1"')}<clipPath id="c"><rect width="900" height="1200" rx="56"/></clipPath></defs>
    <g clip-path="url(#c)"><rect width="900" height="1200" fill="url(#g)"/>
    <circle cx="760" cy="170" r="210" fill="#fff" opacity=".16"/><circle cx="110" cy="1010" r="260" fill="#fff" opacity=".12"/></g>
    <g text-anchor="middle">
      <text x="450" y="210" font-size="82" font-weight="800" fill="#fff">${top}</text>
      <rect x="120" y="320" width="660" height="440" rx="40" fill="#fff"/>
      <path d="M160 630h580" stroke="${light}" stroke-width="5" stroke-dasharray="16 14"/>
      <circle cx="120" cy="630" r="30" fill="${middle}" opacity=".85"/><circle cx="780" cy="630" r="30" fill="${middle}" opacity=".85"/>
      <text x="450" y="550" font-size="${big.length > 3 ? 130 : 190}" font-weight="900" fill="${middle}">${big}</text>
      <text x="450" y="712" font-size="46" fill="#5c6370">${foot}</text>
      <rect x="210" y="880" width="480" height="124" rx="62" fill="${dark}"/>
      <text x="450" y="960" font-size="52" font-weight="700" fill="#fff">立即查看</text>
    </g>`,
  );
}

/** A picture for the address, or undefined when it is none of these. */
export function drawSchoolPicture(path: string, seed: number) {
  // The last two pieces of the address count, without the extension: "/a/cover/teacher-course.png"
  // gives "cover" and "teacher-course".
  const [folder = "", name = ""] = path
    .replace(/\.\w+$/, "")
    .split("/")
    .slice(-2);
  // For avatars, the logo and the launch picture the folder is enough, and the file name is not
  // looked at.
  if (folder === "avatar") return avatar(seed);
  if (folder === "logo") return logo();
  if (folder === "launch") return launchAdvert();
  // An unknown popup falls through to the next line and ends as undefined.
  if (folder === "popup" && campaigns[name]) return campaign(campaigns[name]);
  if (folder !== "cover") return undefined;
  // The topic has no default, so that a missing one can give way to the kind's text below. Pieces
  // after the third are dropped.
  const [subject = "", kind = "", topic] = name.split("-");
  // An unknown subject gives no picture, whereas an unknown kind merely gets the general text.
  if (!subjects[subject]) return undefined;
  const text = topic ?? kinds[kind] ?? "精品课程";
  // These kinds are drawn as a book lying square in the picture, the others as a wide course
  // cover. There a topic also moves the writing 44 to the right, and "qa" lifts it by 64.
  return ["book", "paper", "words", "notebook"].includes(kind)
    ? bookCover(subjects[subject], text)
    : courseCover(
        subjects[subject],
        text,
        seed,
        topic ? 44 : 0,
        kind === "qa" ? 64 : 0,
      );
}
