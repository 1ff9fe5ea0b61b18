/** The small icons of the shop, by the names that the settings give them. */
import { drawFlame, drawOnAir } from "./icons";
import { iconSvg, svg } from "./svg";

/**
 * Shared by the tables below and by drawShopIcon, so a change here recolours several icons at
 * once.
 */
const quiet = "#8f959e";
const dark = "#5c6370";
const accent = "#fa6234";
const white = "#ffffff";

/**
 * One outline for both states of collecting: the plain icon strokes it in grey, the collected one
 * also fills it with the accent.
 */
const star =
  "M12 3.8l2.5 5.2 5.7.8-4.1 4 1 5.7-5.1-2.7-5.1 2.7 1-5.7-4.1-4 5.7-.8z";
const clock =
  "M12 3.8a8.2 8.2 0 1 0 0 16.4 8.2 8.2 0 0 0 0-16.400zM12 7.600V12l3 2";
const cross = "M8.5 8.500l7 7M15.5 8.500l-7 7";
/**
 * Joined with cross into one path for the two closing icons. That works because cross starts with
 * a capital M, which places it on the grid wherever the ring ended.
 */
const ring = "M12 2.500a9.5 9.5 0 1 0 0 19 9.5 9.5 0 0 0 0-19z";

/** Lines on a grid of 24 by 24. */
const lines: Record<string, [color: string, path: string, fill?: string]> = {
  moreArrowImage: [quiet, "M9 5l7 7-7 7"],
  chapterOpenArrowImage: [quiet, "M5 15l7-7 7 7"],
  chapterClosedArrowImage: [quiet, "M5 9l7 7 7-7"],
  popupCloseImage: [white, ring + cross],
  couponWonCloseImage: [white, ring + cross],
  lessonTimeIconImage: [quiet, clock],
  lockIconImage: [
    quiet,
    "M6 10.500h12a1 1 0 0 1 1 1V19a1 1 0 0 1-1 1H6a1 1 0 0 1-1-1v-7.500a1 1 0 0 1 1-1zM8 10.500V8a4 4 0 0 1 8 0v2.500M12 14v2.5",
  ],
  homeIconImage: [
    dark,
    "M4 11.2 12 4.500l8 6.700V18a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2zM10 20v-5h4v5",
  ],
  cartIconImage: [
    dark,
    "M3 4.500h2.500l2.300 10.500h9.700l2.200-7.500H6.400M9 19.300h.1M16.500 19.300h.1",
  ],
  serviceIconImage: [
    dark,
    "M5 13v-1.500a7 7 0 0 1 14 0V13M5 12.500h2.500v5H6a1.5 1.5 0 0 1-1.5-1.500v-3M19 12.500h-2.500v5H18a1.5 1.5 0 0 0 1.5-1.500v-3M18 17.500c0 2-2 3-4.5 3",
  ],
  collectIconImage: [dark, star],
  collectedIconImage: [accent, star, accent],
  courseStatusIconImage: [
    accent,
    "M6 4.500h12a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2v-8a2 2 0 0 1 2-2zM8 20h8M10.5 8.200v4.600l4-2.300z",
    "#fff0ea",
  ],
  courseChaptersIconImage: [
    accent,
    "M12 6.500C10 5 7 4.5 4 4.700V18c3-.2 6 .3 8 1.8 2-1.5 5-2 8-1.800V4.700c-3-.2-6 .3-8 1.800zM12 6.500v13",
    "#fff0ea",
  ],
};

/** White drawings on a coloured disc. */
const discs: Record<string, [color: string, path: string]> = {
  copyLinkIconImage: [
    "#3882ff",
    "M10.5 13.500a2.6 2.6 0 0 0 3.7 0l2.3-2.300a2.6 2.6 0 0 0-3.7-3.700l-1 1M13.5 10.500a2.6 2.6 0 0 0-3.7 0l-2.3 2.300a2.6 2.6 0 0 0 3.7 3.700l1-1",
  ],
  chatIconImage: [
    "#0ba360",
    "M12 6.800c-3.300 0-6 2.100-6 4.700 0 1.500.9 2.900 2.300 3.700l-.5 2 2.400-1.200c.6.1 1.200.2 1.800.2 3.300 0 6-2.100 6-4.700s-2.700-4.700-6-4.700zM9.900 11.300h.1M14 11.300h.1",
  ],
  timelineIconImage: [
    "#e8a100",
    "M12 5.800a6.2 6.2 0 1 0 0 12.400 6.200 6.200 0 0 0 0-12.400zM12 9.500a2.500 2.500 0 1 0 0 5 2.500 2.500 0 0 0 0-5zM12 5.800l3.500 5M18.200 12l-5 3M12 18.200l-3.500-5M5.800 12l5-3",
  ],
  cart_btn: [
    accent,
    "M6 7h1.800l1.600 7.500h6.800l1.500-5.200H8.400M10.300 17.300h.1M15.300 17.300h.1",
  ],
  posterIconImage: [
    accent,
    "M7.5 6.500h9v11h-9zM7.5 14l2.5-2.5 2 2 1.7-1.7 2.8 2.700M13.7 9.200h.1",
  ],
};

/** Where else the school sells: names in words, in place of the shops' own marks. */
const channels: Record<string, string> = {
  taobaoLogoImage: "淘宝",
  jdLogoImage: "京东",
  pinduoduoLogoImage: "拼多多",
  douyinLogoImage: "抖音",
  xiaohongshuLogoImage: "小红书",
  kuaishouLogoImage: "快手",
};

/**
 * A closed outline, which drawCrown both fills and strokes.
 */
const crown = "M4 8l4.2 3.500L12 5.500l3.8 6L20 8l-1.5 9.500h-13z";

/**
 * For icons that need more than one colour or shape. They are functions, so a drawing is made when
 * its icon is asked for and not when the module loads.
 */
const drawings: Record<string, () => string> = {
  enrolHotIconImage: drawFlame,
  hotSaleIconImage: drawFlame,
  liveBannerIconImage: drawOnAir,
  studyingIconImage: drawOnAir,
  // The two crowns differ in their colours alone: first the gold of the body, then the shade of
  // the mark on it.
  memberStripIconImage: () => drawCrown("#f0b429", "#8a5200"),
  memberUpsellIconImage: () => drawCrown("#ffd98a", "#6b4413"),
  cartCouponIconImage: () =>
    iconSvg(
      '<path d="M2.500 6.500h19v3.500a2 2 0 0 0 0 4v3.500h-19V14a2 2 0 0 0 0-4z" fill="#fa6234"/><path d="M9.500 9l2.500 3 2.500-3M12 12v3.500M9.800 12.300h4.400" fill="none" stroke="#fff" stroke-width="1.3" stroke-linecap="round" stroke-linejoin="round"/>',
    ),
  savingCardIconImage: () =>
    iconSvg(
      '<rect x="2.5" y="5" width="19" height="14" rx="2.5" fill="#c9761a"/><path d="M2.5 9h19v2.800h-19z" fill="#7d430a"/><path d="M5.5 15.500h5" stroke="#ffe2b3" stroke-width="1.5" stroke-linecap="round"/><circle cx="17.5" cy="15.5" r="1.5" fill="#ffe2b3"/>',
    ),
};

/**
 * The stroke has the colour of the filling, so it shows no edge: it makes the crown a little
 * larger and rounds its corners.
 */
function drawCrown(gold: string, shade: string): string {
  return iconSvg(
    `<path d="${crown}" fill="${gold}" stroke="${gold}" stroke-width="1.5" stroke-linejoin="round"/><path d="M9.5 13.500l2.5 2.3 2.5-2.3" fill="none" stroke="${shade}" stroke-width="1.5" stroke-linecap="round" stroke-linejoin="round"/>`,
  );
}

/**
 * Strokes a path on the 24 grid. The round ends matter for more than looks: a piece such as h.1 is
 * almost without length and shows as a dot, which is how the wheels of the cart are drawn.
 */
function strokes(path: string, color: string, fill = "none", width = 1.7) {
  return `<path d="${path}" fill="${fill}" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`;
}

/**
 * Looks the name up in four tables, lines, discs, channels and drawings, and the first that has it
 * decides. No name stands in two of them now; one that did would hide the later entry.
 */
export function drawShopIcon(path: string): string | undefined {
  // The name must come directly after shop/ or common/ and end the address, so /shop/cart_btn.png
  // gives cart_btn.
  const name = /\/(?:shop|common)\/(\w+)\.png$/.exec(path)?.[1] ?? "";
  const line = lines[name];
  // Most lines have no third part. It is then undefined, which lets the default of strokes apply
  // and leaves the shape unfilled.
  if (line) return iconSvg(strokes(line[1], line[0], line[2]));
  const disc = discs[name];
  if (disc) {
    // The disc fills the whole grid and the drawing has less room within it, hence strokes of 1.4
    // in place of 1.7.
    return iconSvg(
      `<circle cx="12" cy="12" r="12" fill="${disc[0]}"/>${strokes(disc[1], white, "none", 1.4)}`,
    );
  }
  const channel = channels[name];
  if (channel) {
    // These have a grid of 96 rather than 24. A Chinese character is about as wide as its size, so
    // three at 26 take 78 and two at 30 take 60, both within the frame of 94.
    return svg(
      96,
      96,
      `<rect x="1" y="1" width="94" height="94" rx="24" fill="${white}" stroke="#e3e5e8" stroke-width="2"/><text x="48" y="57" font-size="${channel.length > 2 ? 26 : 30}" font-weight="600" fill="${dark}" text-anchor="middle">${channel}</text>`,
    );
  }
  // The last table: a name that is not here either gives undefined instead of a picture.
  return drawings[name]?.();
}
