/** Draws neutral pictures for every address, so that nothing looks broken without the picture server. */
import { hashOf } from "../random";
import { drawSchoolPicture } from "./covers";
import { drawCertificate, drawDayPoster } from "./certificates";
import { drawIntroduction } from "./introductions";
import { drawPageState } from "./page_states";
import { drawAnswerIcon } from "./answer_icons";
import { drawSchoolIcon } from "./icons";
import { drawProductPoster } from "./product_posters";
import { drawNavIcon } from "./nav_icons";
import { drawBooking } from "./booking";
import { drawCampus } from "./campuses";
import { drawMapTile } from "./map_tiles";
import { drawNotebook } from "./notebook";
import { drawCode, drawPoster, drawPraise } from "./posters";
import { drawRankBanner } from "./rank_banners";
import { drawReportPoster, drawSizePoster } from "./report_posters";
import { drawShopIcon } from "./shop_icons";
import { drawShopPicture } from "./shop_pictures";
import { drawStudentWork } from "./student_work";
import { svg } from "./svg";

/**
 * Each pair holds a pale ground and a strong ink of the same hue, read in that order by drawCover.
 * A new pair changes the divisor there, so most addresses would then get other colours.
 */
const palettes = [
  ["#ffe3d8", "#fa6234"],
  ["#dcebff", "#3882ff"],
  ["#dcf5e8", "#1faa68"],
  ["#fff1cf", "#e8a100"],
  ["#ece6ff", "#7a5af8"],
  ["#dff5f7", "#0f9aa8"],
] as const;

/** Line drawings on a 24 by 24 grid, by a word in the file's name. */
const glyphs: [word: RegExp, path: string][] = [
  [/order_done/, "M12 3a9 9 0 1 0 0 18 9 9 0 0 0 0-18zM8 12l3 3 5-6"],
  [
    /order_shippinging/,
    "M3 6h11v10H3zM14 9h4l3 4v3h-7M7 19a2 2 0 1 0 0-4 2 2 0 0 0 0 4zM17 19a2 2 0 1 0 0-4 2 2 0 0 0 0 4z",
  ],
  [/order_unshipping/, "M4 8l8-4 8 4v9l-8 4-8-4zM4 8l8 4 8-4M12 12v9"],
  [/home/, "M4 11 12 4l8 7v9h-5v-6H9v6H4z"],
  [/study|question|exam/, "M5 4h14v16H5zM8 9h8M8 13h8M8 17h5"],
  [/shop|mall/, "M5 8h14l-1 12H6zM9 8a3 3 0 0 1 6 0"],
  [/information|news/, "M4 5h13v14H4zM17 9h3v10h-3M7 9h7M7 13h7"],
  [
    /mine|user|member/,
    "M12 12a4 4 0 1 0 0-8 4 4 0 0 0 0 8zM4 21a8 8 0 0 1 16 0",
  ],
  [
    /hot/,
    "M12 3c1 4 5 6 5 11a5 5 0 0 1-10 0c0-2 1-3 2-4 0 2 1 3 2 3 1-3-1-6 1-10z",
  ],
  [
    /tel/,
    "M6 4h3l2 5-2 1a11 11 0 0 0 5 5l1-2 5 2v3a2 2 0 0 1-2 2A15 15 0 0 1 4 6a2 2 0 0 1 2-2z",
  ],
  [/cart/, "M3 5h3l2 10h10l2-7H7M9 20h.01M17 20h.01"],
  [
    /loc/,
    "M12 21s7-7 7-12a7 7 0 0 0-14 0c0 5 7 12 7 12zM12 11a2 2 0 1 0 0-4 2 2 0 0 0 0 4z",
  ],
  [/icon_23/, "M5 7h14M10 7V4h4v3M7 7l1 13h8l1-13M10.5 11v5M13.5 11v5"],
  [/close/, "M6 6l12 12M18 6 6 18"],
  [/icon96|back/, "M15 5l-7 7 7 7"],
  [/living|live/, "M6 10v8M12 5v13M18 8v10"],
];

/**
 * The glyph is drawn on a grid of 24 and doubled to fill 48. The scale applies to the stroke as
 * well, so 1.8 comes out 3.6 wide.
 */
function drawIcon(glyph: string, name: string): string {
  const light = /icon96/.test(name);
  // White is tested first and wins over orange: a name with both icon96 and live stays white. With
  // neither match the line is grey.
  const color = light
    ? "#ffffff"
    : /hot|living|live|cover|order/.test(name)
      ? "#fa6234"
      : "#8f959e";
  return svg(
    48,
    48,
    `<path transform="scale(2)" d="${glyph}" fill="none" stroke="${color}" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round"/>`,
  );
}

/**
 * Nothing but the path goes in, through its hash and the test for a square, so colours and circles
 * need no stored state. A hash of 20 takes pair 20 % 6 = 2, the green one, and puts the large
 * circle at 80 + 6 * 70 = 500.
 */
function drawCover(path: string): string {
  const hash = hashOf(path);
  const [ground, ink] = palettes[hash % palettes.length] ?? palettes[0];
  // The whole path is tested, so a folder called goods makes its pictures square too.
  const square = /goods|avatar|logo/.test(path);
  const width = square ? 600 : 640;
  const height = square ? 600 : 360;
  // One of seven places from 80 to 500. The small circle moves the opposite way at half the pace:
  // with x = 500 on a wide cover it sits at 640 - 250 = 390.
  const x = 80 + (hash % 7) * 70;
  return svg(
    width,
    height,
    `<rect width="100%" height="100%" fill="${ground}"/><circle cx="${x}" cy="${height * 0.75}" r="${height * 0.55}" fill="${ink}" opacity=".16"/><circle cx="${width - x / 2}" cy="${height * 0.2}" r="${height * 0.32}" fill="${ink}" opacity=".22"/><path d="M${width / 2 - 60} ${height / 2 + 40}v-80l60-20 60 20v80l-60 20z" fill="#fff" opacity=".85"/>`,
  );
}

/**
 * The first drawer that returns a picture wins, so a new one must stand before any that would also
 * accept its addresses. Some take the bare file name and others the whole path. drawProductPoster
 * also receives this function, which lets it ask for the picture of another address.
 */
export function drawPicture(path: string): string {
  const name = path.split("/").at(-1) ?? "";
  const known =
    drawBooking(path) ||
    drawCampus(path, hashOf(path)) ||
    drawMapTile(path) ||
    drawNotebook(path) ||
    drawShopIcon(path) ||
    drawShopPicture(path) ||
    drawPageState(name) ||
    drawAnswerIcon(path) ||
    drawSchoolIcon(path) ||
    drawNavIcon(path) ||
    drawRankBanner(path) ||
    drawProductPoster(path, drawPicture) ||
    drawReportPoster(path) ||
    drawSizePoster(path) ||
    drawIntroduction(path) ||
    drawCertificate(path) ||
    drawDayPoster(path) ||
    drawPraise(path) ||
    drawStudentWork(path) ||
    drawCode(path, hashOf(path)) ||
    drawPoster(path, hashOf(path)) ||
    drawSchoolPicture(path, hashOf(path));
  if (known) return known;
  // The folder may qualify an address for a glyph, but only the file name chooses which. The first
  // match in the list counts: a name with both shop and cart gets the shop.
  const glyph = /icon|living|newtab/.test(path)
    ? glyphs.find(([word]) => word.test(name))?.[1]
    : undefined;
  return glyph ? drawIcon(glyph, name) : drawCover(path);
}
