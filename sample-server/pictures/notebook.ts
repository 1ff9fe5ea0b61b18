/** The art of vocabulary learning. Backgrounds let the merchant's colour through. */
import { iconSvg, svg } from "./svg";

/**
 * The y of a place is the baseline of the letter, not its top: a letter of size 150 at y = 190
 * stands almost wholly above 190.
 */
const letters = (
  places: [x: number, y: number, size: number, text: string][],
) =>
  `<g fill="#fff" opacity=".16" font-family="Georgia,serif" font-weight="700">${places
    .map(
      ([x, y, size, text]) =>
        `<text x="${x}" y="${y}" font-size="${size}">${text}</text>`,
    )
    .join("")}</g>`;

/**
 * Only the lower circle follows the height; its centre lies on the bottom edge, so half of it
 * shows. The letters stay where they are, and the lowest baseline is at 300, so a picture less
 * high than that would cut off the b.
 */
const pageTop = (height: number) =>
  svg(
    750,
    height,
    `<circle cx="650" cy="60" r="190" fill="#fff" opacity=".09"/><circle cx="60" cy="${height}" r="150" fill="#fff" opacity=".07"/>${letters(
      [
        [560, 190, 150, "A"],
        [660, 300, 90, "b"],
        [455, 120, 70, "c"],
      ],
    )}`,
  );

/**
 * The width allows 56 for each character of size 54, which suits Chinese characters, as they are
 * about as wide as they are high. Three of them make 3 * 56 + 8 = 176. Latin letters are narrower
 * and would leave a gap on the right.
 */
const title = (text: string, color = "#fff") =>
  svg(
    text.length * 56 + 8,
    72,
    `<text x="2" y="56" font-size="54" font-weight="800" fill="${color}">${text}</text>`,
  );

/**
 * Six scraps in three colours, two of each, joined once when the module loads. Their places suit a
 * picture 750 wide; narrower ones wrap them in a group that shrinks and moves them.
 */
const confetti = [
  "M90 120l26 12-12 26z",
  "M640 90l30 4-16 26z",
  "M520 210l24 16-24 12z",
  "M210 60l12 30-30-4z",
  "M680 260l28 12-20 20z",
  "M60 300l30 0-15 26z",
]
  .map(
    (d, i) =>
      `<path d="${d}" fill="${["#ffd34d", "#ff8a5c", "#fff"][i % 3]}" opacity=".9"/>`,
  )
  .join("");

/**
 * Drawn for a canvas of 280 by 210, with its middle at x = 140. Whoever places it elsewhere has to
 * count from there.
 */
const cup = `<path d="M84 44H58c0 40 16 56 46 60M196 44h26c0 40-16 56-46 60" fill="none" stroke="#ffe08a" stroke-width="12"/>
  <path d="M80 24h120v58c0 84-120 84-120 0z" fill="#ffd34d"/><path d="M128 140h24v34h-24z" fill="#f0b429"/><path d="M96 174h88v22H96z" fill="#ffd34d"/>
  <path d="M140 48l8 17 18 2-13 13 3 18-16-9-16 9 3-18-13-13 18-2z" fill="#fff"/>`;

/** The white plate behind the tab that is open. */
function tabPlate(place: 0 | 1 | 2): string {
  // Three tabs of 230 fill the width of 690, so place 1 covers 230 to 460.
  const left = place * 230;
  const right = left + 230;
  // The faint strip starts at y = 20 and spans all tabs, while the open one rises to 0. Its feet
  // spread 24 to each side, from 206 to 484 for the middle tab. Max and min stop the outer feet at
  // the edges of the picture.
  return svg(
    690,
    96,
    `<path d="M0 96V40a20 20 0 0 1 20-20h650a20 20 0 0 1 20 20v56z" fill="#fff" opacity=".55"/>
    <path d="M${Math.max(0, left - 24)} 96C${left + 4} 96 ${left} 0 ${left + 34} 0H${right - 34}C${right} 0 ${right - 4} 96 ${Math.min(690, right + 24)} 96z" fill="#fff"/>`,
  );
}

/** What is left of a word after some days, with and without looking at it again. */
const curve = () =>
  svg(
    690,
    380,
    `<g stroke="#fff" fill="none" stroke-linecap="round"><path d="M70 40v280h560" stroke-width="3"/>
    <path d="M70 60C110 230 180 275 620 296" stroke-width="5" stroke-dasharray="2 13" opacity=".8"/>
    <path d="M70 60c20 60 40 80 66 92V66c30 46 60 62 100 72V68c50 34 90 46 130 52V70c70 22 180 30 254 32" stroke-width="6" stroke-linejoin="round"/></g>
    <g fill="#fff" font-size="24"><text x="78" y="30">记忆量</text><text x="566" y="356">天数</text><text x="124" y="356">1</text><text x="228" y="356">2</text><text x="358" y="356">4</text><text x="480" y="356">7</text>
    <text x="430" y="140">按时复习</text><text x="430" y="262">不复习</text></g>`,
  );

/**
 * Keys are file names without their ending. The values are functions, so a picture is put together
 * only when its address is asked for.
 */
const art: Record<string, () => string> = {
  study_top_bgc: () => pageTop(300),
  review_bgc: () => pageTop(560),
  exam_bgc: () => pageTop(560),
  exam_bgc_03: () => pageTop(560),
  jiance_bgc: () => pageTop(560),
  over_word_bgc: () =>
    svg(
      750,
      560,
      `<circle cx="375" cy="250" r="300" fill="#fff" opacity=".08"/><circle cx="375" cy="250" r="200" fill="#fff" opacity=".08"/>${confetti}`,
    ),
  // The colour fades to nothing at the bottom, so the page shows through there and no edge is
  // seen.
  review_word_bgc: () =>
    svg(
      750,
      600,
      '<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#e9f8f5"/><stop offset="1" stop-color="#e9f8f5" stop-opacity="0"/></linearGradient></defs><rect width="750" height="600" fill="url(#g)"/>',
    ),
  review_over_bgc: () =>
    svg(
      750,
      600,
      '<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#a4daff"/><stop offset="1" stop-color="#e4f4ff"/></linearGradient></defs><rect width="750" height="600" fill="url(#g)"/><g fill="#fff" opacity=".7"><ellipse cx="120" cy="170" rx="90" ry="28"/><ellipse cx="640" cy="240" rx="110" ry="32"/></g>',
    ),
  // The cup is centred: 280 * 1.2 = 336 wide, and 207 + 168 = 375 is half of 750.
  review_header: () =>
    svg(
      750,
      440,
      `<ellipse cx="375" cy="350" rx="300" ry="46" fill="#fff" opacity=".8"/><g transform="translate(207 60) scale(1.2)">${cup}</g>${confetti}`,
    ),
  icon_over: () => svg(280, 210, cup),
  // Here the cup keeps its size, and 160 + 140 = 300 is the middle of 600.
  study_over_ok: () =>
    svg(
      600,
      560,
      `<g transform="translate(75 -60) scale(.8)">${confetti}</g><g transform="translate(160 40)">${cup}</g><rect x="90" y="270" width="420" height="130" rx="65" fill="#fa6234"/><text x="300" y="354" font-size="56" font-weight="800" fill="#fff" text-anchor="middle">学习完成</text>`,
    ),
  // SVG applies the scale before the shift: a scrap at 640, 90 lands at about 401, 25.
  excellent: () =>
    svg(
      420,
      200,
      `<g transform="translate(-60 -40) scale(.72)">${confetti}</g><text x="210" y="110" font-size="64" font-weight="800" font-style="italic" fill="#fa6234" text-anchor="middle" font-family="Georgia,serif">Excellent!</text><path d="M70 136c90 22 190 22 280 0" stroke="#ffd34d" stroke-width="10" fill="none" stroke-linecap="round"/>`,
    ),
  icon_review: () =>
    svg(
      360,
      220,
      `<path d="M40 60c50-20 100-16 140 10 40-26 90-30 140-10v120c-50-18-100-14-140 12-40-26-90-30-140-12z" fill="#fff"/><path d="M180 70v122" stroke="#cfd6e4" stroke-width="5"/>
      <path d="M70 92c28-6 54-4 80 8M70 122c28-6 54-4 80 8M70 152c20-4 34-4 50 0" stroke="#cfd6e4" stroke-width="8" fill="none" stroke-linecap="round"/>
      <circle cx="262" cy="124" r="52" fill="#ffd34d"/><path d="M262 96v30l20 14" stroke="#fff" stroke-width="10" fill="none" stroke-linecap="round" stroke-linejoin="round"/>`,
    ),
  icon_quxian: curve,
  // The only title in a dark colour; the others take the white default and need a coloured ground.
  icon_word_top: () => title("生词本", "#1f2329"),
  word_report_title: () => title("阅读词汇量报告"),
  listen_title: () => title("听力词汇量报告"),
  exam_title: () => title("模拟测试报告"),
  // A card with round corners and a ground of its own, unlike exam_bgc and exam_bgc_03, which are
  // transparent page tops.
  exam_bgc_02: () =>
    svg(
      690,
      200,
      '<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="#5b8bff"/><stop offset="1" stop-color="#3a63e0"/></linearGradient></defs><rect width="690" height="200" rx="20" fill="url(#g)"/><path d="M560 20l70 40v80l-70 40-70-40V60z" fill="none" stroke="#fff" stroke-width="4" opacity=".35"/><path d="M560 56l40 22v44l-40 30-50-34 8-42z" fill="#fff" opacity=".25"/>',
    ),
  /** Behind the header of the student's own book of words. */
  top_bgc: () =>
    svg(
      750,
      180,
      '<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#f6efec"/><stop offset="1" stop-color="#f8f8f8"/></linearGradient></defs><rect width="750" height="180" fill="url(#g)"/>',
    ),
  // The bubble's body ends at y = 44, and its tail takes the last 12 down to a tip at x = 48,
  // under the middle of the text.
  my_hot: () =>
    svg(
      96,
      56,
      '<path d="M12 0h72a12 12 0 0 1 12 12v20a12 12 0 0 1-12 12H56l-8 12-8-12H12A12 12 0 0 1 0 32V12A12 12 0 0 1 12 0z" fill="#fa6234"/><text x="48" y="31" font-size="25" font-weight="700" fill="#fff" text-anchor="middle">我的</text>',
    ),
  icon_tab_bgc: () => tabPlate(0),
  icon_tab_mid: () => tabPlate(1),
  icon_tab_end: () => tabPlate(2),
};

const bookmark = "M7 4h10v16l-5-4-5 4z";
/**
 * drawNotebook compares a drawing with this string to decide on the spine. icon_no_collect appends
 * a plus sign to it, so it is no longer equal and gets none.
 */
const notebook = "M6 4h12v16H6zM9 4v16";
/** Line drawings; filled ones are marks that are set. */
const icons: Record<string, [color: string, drawing: string, filled?: true]> = {
  icon_shu: ["#8f959e", bookmark],
  icon_shuji_cover: ["#ffa224", bookmark, true],
  icon_no_collect: ["#8f959e", `${notebook}M12 12h4M14 10v4`],
  icon_collect_cover: ["#ffa224", notebook, true],
  icon_order_unit: ["#3882ff", "M5 6h14M5 12h14M5 18h9"],
  icon_order_random: [
    "#fa6234",
    "M4 7h4l8 10h4M4 17h4l2.5-3M13.5 10L16 7h4M18 4.5L20.5 7 18 9.5M18 14.5l2.5 2.5-2.5 2.5",
  ],
  icon_order_word: [
    "#1faa68",
    "M4 11l3-7 3 7M5 9h4M4.5 14h5l-5 6h5M17 4v15M13.5 15.5L17 19l3.5-3.5",
  ],
};

/** Entries of the study home: white on a tile of their own colour. */
const entries: Record<string, [color: string, drawing: string]> = {
  icon_mode_eglishExplain: [
    "#3882ff",
    "M5 17l4-10 4 10M6.5 14h5M16 10h4M16 14h4M16 18h4",
  ],
  icon_mode_chinesechose: ["#1faa68", "M6 8h12v6H6zM12 5v14"],
  icon_mode_wordexplan: [
    "#7a5af8",
    "M5 14v-2a7 7 0 0 1 14 0v2M5 14h3v5H5zM16 14h3v5h-3z",
  ],
  icon_mode_fillword: [
    "#fa6234",
    "M5 17h4M11 17h3M16 17h3M6 12l1.5-5L9 12M16 7v5",
  ],
  icon_mode_wordmoxie: ["#0f9aa8", "M5 19l1-4L16 5l3 3L9 18zM14 7l3 3"],
  icon_mode_followread: [
    "#e8862a",
    "M12 14a3 3 0 0 0 3-3V7a3 3 0 0 0-6 0v4a3 3 0 0 0 3 3zM18 11a6 6 0 0 1-12 0M12 17v3",
  ],
  icon_records: ["#5b6ee8", "M6 18v-6M12 18V6M18 18v-9"],
  icon_wordsDetection: [
    "#3882ff",
    "M12 7c-2-1.5-5-2-8-1.5v12c3-.5 6 0 8 1.5 2-1.5 5-2 8-1.5v-12c-3-.5-6 0-8 1.5zM12 7v12",
  ],
  icon_wordMoniExam: ["#fa6234", "M6 4h12v16H6zM9 9h6M9 13l2 2 4-4"],
  icon_listenExam: [
    "#7a5af8",
    "M4 10v4h4l5 4V6L8 10zM16 9.5a4 4 0 0 1 0 5M18.5 7a8 8 0 0 1 0 10",
  ],
};

/**
 * Keeps out names that every object inherits. With a plain lookup, a file called constructor.png
 * would find a function in the art table, and drawNotebook would call it.
 */
const own = <T>(record: Record<string, T>, name: string): T | undefined =>
  Object.hasOwn(record, name) ? record[name] : undefined;

/**
 * Looks through marks, then entries, then the larger art, and the first table that has the name
 * decides. A name should therefore stand in one table only.
 */
export function drawNotebook(path: string): string | undefined {
  // The file must lie directly in a folder called notebook or user and end in .png.
  const name = /\/(?:notebook|user)\/(\w+)\.png$/.exec(path)?.[1];
  if (!name) return undefined;
  const line = (drawing: string, color: string, fill: string) =>
    `<path d="${drawing}" fill="${fill}" stroke="${color}" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round"/>`;
  const icon = own(icons, name);
  if (icon) {
    const [color, drawing, filled] = icon;
    // A filled mark uses its colour for both area and outline. That would swallow the line of the
    // notebook's spine, so it is drawn again in white on top.
    return iconSvg(
      line(drawing, color, filled ? color : "none") +
        // The spine of a filled notebook.
        (drawing === notebook ? line("M9.5 7v10", "#fff", "none") : ""),
    );
  }
  const entry = own(entries, name);
  if (entry) {
    const [color, drawing] = entry;
    // At .65 the drawing is 15.6 wide, and a shift of 4.2 on either side centres it in 24.
    return iconSvg(
      `<rect width="24" height="24" rx="8" fill="${color}"/><g transform="translate(4.2 4.2) scale(.65)">${line(drawing, "#fff", "none")}</g>`,
    );
  }
  // The function is called only when the name is found; otherwise the result is undefined and
  // drawPicture tries its next drawer.
  return own(art, name)?.();
}
