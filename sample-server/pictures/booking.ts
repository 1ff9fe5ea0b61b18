/** The art of classes at a campus. Backgrounds let the merchant's colour through. */
import { iconSvg, svg } from "./svg";

/**
 * No rectangle lies behind the circles, so the page's own colour shows through. Two of them hang
 * on the height: at 180 the last is centred at 220 with a radius of 90, so its top 50 units show.
 */
const glow = (height: number) =>
  svg(
    750,
    height,
    `<circle cx="640" cy="30" r="180" fill="#fff" opacity=".1"/><circle cx="90" cy="${height}" r="130" fill="#fff" opacity=".07"/><circle cx="400" cy="${height + 40}" r="90" fill="#fff" opacity=".06"/>`,
  );

/**
 * The drawing below has room for four: they stand at 90, 260, 430 and 600, where the dashed line
 * ends. A fifth would land at 770, outside the width of 690.
 */
const steps = ["预约课程", "到店签到", "上课学习", "课后评价"];
/**
 * The dashed line is painted first, so that the circles cover it and it shows just between them.
 */
const process = () =>
  svg(
    690,
    200,
    `<path d="M90 72h510" stroke="#ffd0bf" stroke-width="4" stroke-dasharray="10 10"/>${steps
      .map(
        (text, i) =>
          `<g transform="translate(${90 + i * 170} 72)"><circle r="42" fill="#fff1ec"/><circle r="30" fill="#fa6234"/><text y="11" font-size="30" font-weight="700" fill="#fff" text-anchor="middle">${i + 1}</text><text y="88" font-size="26" fill="#1f2329" text-anchor="middle">${text}</text></g>`,
      )
      .join("")}`,
  );

/**
 * Gives bare markup, to be wrapped by iconSvg. The disc takes the colour, the star on it stays
 * white.
 */
const star = (color: string) =>
  `<circle cx="12" cy="12" r="11" fill="${color}"/><path d="M12 5.6l2 4 4.4.6-3.2 3.1.8 4.4-4-2.1-4 2.1.8-4.4-3.2-3.1 4.4-.6z" fill="#fff"/>`;

/**
 * Measured from the middle, so the disc and tick stay centred at other sizes: at 480 by 260 the
 * tick runs from 210,132 through 232,154 to 272,110. The shapes themselves don't shrink; the pale
 * circle needs a height of 192, and the yellow scraps a width of 348.
 */
const done = (width: number, height: number) =>
  svg(
    width,
    height,
    `<circle cx="${width / 2}" cy="${height / 2}" r="96" fill="#3677d8" opacity=".12"/><circle cx="${width / 2}" cy="${height / 2}" r="68" fill="#3677d8"/><path d="M${width / 2 - 30} ${height / 2 + 2}l22 22 40-44" fill="none" stroke="#fff" stroke-width="13" stroke-linecap="round" stroke-linejoin="round"/><path d="M${width / 2 - 150} 60l26 12-12 26zM${width / 2 + 130} 46l28 6-16 24zM${width / 2 + 150} ${height - 60}l24 14-24 12z" fill="#ffd34d"/>`,
  );

/**
 * Functions rather than finished strings, so a picture is drawn when it is asked for. The keys are
 * file names without ".png", and two names may share one drawing.
 */
const art: Record<string, () => string> = {
  icon_star_1: () => iconSvg(star("#7f9cc4"), 48),
  icon_star_2: () => iconSvg(star("#3882ff"), 48),
  icon_star_3: () => iconSvg(star("#fa8c16"), 48),
  icon_star_4: () => iconSvg(star("#d4a017"), 48),
  home_top: () => glow(180),
  top: () => glow(180),
  table_top: () => glow(300),
  table_title: () =>
    svg(
      300,
      80,
      '<text x="2" y="60" font-size="58" font-weight="800" fill="#fff">我的课表</text>',
    ),
  haggle_top: () =>
    svg(
      750,
      360,
      '<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#ff5f6d"/><stop offset="1" stop-color="#ffb3ba"/></linearGradient></defs><rect width="750" height="360" fill="url(#g)"/><circle cx="640" cy="60" r="150" fill="#fff" opacity=".12"/><circle cx="80" cy="300" r="110" fill="#fff" opacity=".1"/>',
    ),
  class_process: process,
  sign_done: () => done(480, 260),
  cut_done: () => done(480, 260),
  icon_share: () =>
    iconSvg(
      '<path d="M14 5l6 6-6 6v-4C9 13 6 14.5 4 18c0-6 4-9.5 10-9.500z" fill="none" stroke="#8f959e" stroke-width="1.7" stroke-linejoin="round"/>',
    ),
  icon_hot: () =>
    iconSvg(
      '<path d="M12 2c1 4 6 6 6 12a6 6 0 0 1-12 0c0-3 1.5-4.5 2.5-6 .5 1.5 1 2 2 2.500C10.5 7 11 4.5 12 2z" fill="#fd455e"/><path d="M12 20a3 3 0 0 0 3-3c0-2-2-2.5-3-5-1 2.5-3 3-3 5a3 3 0 0 0 3 3z" fill="#ffd34d"/>',
      48,
    ),
  map_marker: () =>
    svg(
      40,
      60,
      '<path d="M20 58C12 42 2 34 2 20a18 18 0 0 1 36 0c0 14-10 22-18 38z" fill="#fa6234" stroke="#fff" stroke-width="2"/><circle cx="20" cy="20" r="7" fill="#fff"/>',
    ),
  no_avatar: () =>
    iconSvg(
      '<circle cx="12" cy="12" r="12" fill="#eceef1"/><circle cx="12" cy="9.5" r="4" fill="#b4bac4"/><path d="M4.5 20.500a8 8 0 0 1 15 0A12 12 0 0 1 12 24a12 12 0 0 1-7.5-3.500z" fill="#b4bac4"/>',
    ),
};

/** Ways into booking: white on a tile of their own colour. */
const entries: Record<string, [color: string, drawing: string]> = {
  icon_group: [
    "#fa6234",
    "M9 11a3 3 0 1 0 0-6 3 3 0 0 0 0 6zM3 19c0-7 12-7 12 0M16 5.500a3 3 0 0 1 0 5.500M17.5 14c2.5.5 3.5 2 3.5 5",
  ],
  icon_private: [
    "#3882ff",
    "M12 11a3.5 3.5 0 1 0 0-7 3.5 3.5 0 0 0 0 7zM5 20c0-8 14-8 14 0",
  ],
  icon_package: ["#1faa68", "M4 8l8-4 8 4v9l-8 4-8-4zM4 8l8 4 8-4M12 12v9"],
  icon_card: ["#e8a317", "M3 6h18v12H3zM3 10h18M7 15h4"],
  icon_activity: [
    "#7a5af8",
    "M4 10h16v10H4zM3 6h18v4H3zM12 6v14M12 6c-5-6-8 0 0 0 8 0 5-6 0 0",
  ],
};

/**
 * Looks among the coloured tiles first, then in the art, so a name present in both would come out
 * as a tile. An address of another shape, or an unknown name, gives undefined.
 */
export function drawBooking(path: string): string | undefined {
  // The name may hold letters, digits and underscores: "/yueke/icon_hot.png" gives "icon_hot",
  // while a hyphen in the name or anything after ".png" makes the match fail.
  const name = /\/yueke\/(\w+)\.png$/.exec(path)?.[1];
  if (!name) return undefined;
  if (Object.hasOwn(entries, name)) {
    // The empty pair is there for the type checker, which learns nothing from hasOwn; the check
    // above means that it isn't reached.
    const [color, drawing] = entries[name] ?? ["", ""];
    // Scaled by .65, the 24 units of the drawing become 15.6, and the shift of 4.2 leaves the same
    // margin on both sides: 4.2 + 15.6 + 4.2 = 24.
    return iconSvg(
      `<rect width="24" height="24" rx="8" fill="${color}"/><path transform="translate(4.2 4.2) scale(.65)" d="${drawing}" fill="none" stroke="#fff" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round"/>`,
    );
  }
  return Object.hasOwn(art, name) ? art[name]?.() : undefined;
}
