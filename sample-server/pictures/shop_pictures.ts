/** The larger pictures of the shop: grounds to write on, covers and title pictures. */
import { gradient, logo, person } from "./covers";
import { svg } from "./svg";

/** Grounds take the shape of whatever stands on them. */
function ground(width: number, height: number, content: string): string {
  // Without this attribute an SVG keeps its proportions and leaves bare strips in a box of another
  // shape; with "none" it stretches to fill it. A string as the pattern replaces the first match
  // alone, so just the outer tag changes. It relies on svg writing "<svg " with a space.
  return svg(width, height, content).replace(
    "<svg ",
    '<svg preserveAspectRatio="none" ',
  );
}

/** White letters stand at its top, where the colour is deep enough for them; below it is that of the school. */
function panel(height: number): string {
  // The gradient begins at .3 of the height, so the first colour stays even above that. The pale
  // wave starts at 0.6 of the height, at 300 for a panel of 500 and at 198 for one of 330, and so
  // keeps its place in both.
  return ground(
    690,
    height,
    `<defs>${gradient("g", "#d63e0a", "#fa6234", 'y1=".3" x2="0" y2="1"')}</defs>
    <rect width="690" height="${height}" rx="20" fill="url(#g)"/>
    <path d="M0 ${height}V${height * 0.6}c180-60 420 60 690-30V${height}z" fill="#fff" opacity=".1"/>`,
  );
}

/** Slanted letters beside a mark, for a coloured ground. */
function title(text: string, mark: string): string {
  // The mark has the first 52 units, and four characters of 48 reach to 244 of the 264, so a
  // longer text would not fit. The text sits at 0 and is moved by the transform, so that the slant
  // turns about the start of its baseline and does not shift it sideways.
  return svg(
    264,
    60,
    `<path d="${mark}" fill="#ffe27a"/><text x="0" y="0" transform="translate(52 46) skewX(-8)" font-size="48" font-weight="900" fill="#fff">${text}</text>`,
  );
}

/**
 * The radius of 48 is half the height, which makes both ends round.
 */
function button(): string {
  return ground(
    560,
    96,
    `<defs>${gradient("g", "#e2440f", "#c92a12")}</defs><rect width="560" height="96" rx="48" fill="url(#g)"/>`,
  );
}

/** Rays over a warm ground; white letters stand at the top, white cards below. */
function campaign(height: number): string {
  // Six rays, 24 degrees apart and even on both sides of the vertical. Each is a triangle with its
  // tip at 375 250 and its base far above the picture, so that no end of a ray shows.
  const rays = [-60, -36, -12, 12, 36, 60]
    .map(
      (turn) =>
        `<path d="M375 250 320-420h110z" transform="rotate(${turn} 375 250)"/>`,
    )
    .join("");
  // The clip rounds the two upper corners by 40 and leaves the lower ones square. Its right side
  // runs down by the height less those 40: 820 for a height of 860. The rays lie inside the same
  // clip, or they would spill over the corners.
  return ground(
    750,
    height,
    `<defs>${gradient("g", "#d8391a", "#b81f24", 'x2="0" y2="1"')}<clipPath id="c"><path d="M0 ${height}V40Q0 0 40 0h670q40 0 40 40v${height - 40}z"/></clipPath></defs>
    <g clip-path="url(#c)"><rect width="750" height="${height}" fill="url(#g)"/><g fill="#fff" opacity=".06">${rays}</g></g>`,
  );
}

/** Only a hint of what the tile is for: letters stand over it. */
function tile(drawing: string): string {
  // Takes a path on the grid of 24 and enlarges it 3.4 times from 72 72, so a point at 20 lands on
  // 140, still inside the 150. The strokes grow along with it, from 1.6 to about 5.4.
  return svg(
    150,
    150,
    `<circle cx="128" cy="128" r="62" fill="#fff" opacity=".12"/><g transform="translate(72 72) scale(3.4)" fill="none" stroke="#fff" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round" opacity=".3"><path d="${drawing}"/></g>`,
  );
}

/**
 * The colours run from left to right, and two slanted bands in the colour of shine lie faintly
 * over them.
 */
function memberBanner(from: string, to: string, shine: string): string {
  return ground(
    690,
    130,
    `<defs>${gradient("g", from, to, 'x2="1" y2="0"')}</defs><rect width="690" height="130" rx="16" fill="url(#g)"/>
    <path d="M470 0h90L490 130h-90zM590 0h34L554 130h-34z" fill="${shine}" opacity=".14"/>`,
  );
}

/** Red, with a coin on its flap. */
function envelope(x: number, y: number, width: number): string {
  // Drawn 80 wide and 108 high, then scaled to the width asked for; the height follows. A width of
  // 160 gives 216, and one of 48 gives about 65. x and y are the upper left corner.
  return `<g transform="translate(${x} ${y}) scale(${width / 80})"><rect width="80" height="108" rx="9" fill="#e2341d"/><path d="M0 9q0-9 9-9h62q9 0 9 9v30q-40 26-80 0z" fill="#ff6a4d"/><circle cx="40" cy="52" r="15" fill="#ffd666"/><path d="M34 44l6 7 6-7M40 51v10M34 54h12" fill="none" stroke="#b4531c" stroke-width="3" stroke-linecap="round"/></g>`;
}

/**
 * Used at three sizes: as it is beside a title, at .75 on the small disc and at 3.4 on the banner.
 * A change to its outline shows in all of them.
 */
const bolt = "M26 4 6 34h14l-6 24 26-34H25l8-20z";
/**
 * The small circle runs against the direction of the outline, so the usual fill rule leaves it
 * open as the hole of the tag.
 */
const tag = "M6 12h20l16 18-18 20L6 32zM16 18a4 4 0 1 0 0 8 4 4 0 0 0 0-8z";

/**
 * Every picture by its file name without the ending. The values are functions, so nothing is drawn
 * before drawShopPicture calls one. Those made with ground stretch to their box, and those made
 * with svg alone keep their proportions.
 */
const pictures: Record<string, () => string> = {
  flashSaleTitleImage: () => title("限时秒杀", bolt),
  discountTitleImage: () => title("限时折扣", tag),
  // The same picture as the one above under a second name, so the two should change together.
  icon_zk: () => title("限时折扣", tag),
  // The bolt is moved as well as shrunk, which brings it to about the middle of the disc.
  icon_ms: () =>
    svg(
      60,
      60,
      `<circle cx="30" cy="30" r="30" fill="#fa6234"/><path transform="translate(9 7) scale(.75)" d="${bolt}" fill="#fff"/>`,
    ),
  // The four characters of 92 end near 432, and the enlarged bolt begins at about 540, so the two
  // stay apart.
  flashSaleBannerImage: () =>
    svg(
      750,
      420,
      `<defs>${gradient("g", "#e8402f", "#fd5a51", 'x2="0" y2="1"')}</defs><rect width="750" height="420" fill="url(#g)"/>
      <path d="M450 0h150L380 420H230zM660 0h40L480 420h-40z" fill="#fff" opacity=".07"/>
      <path transform="translate(520 110) scale(3.4)" d="${bolt}" fill="#ffe27a"/>
      <text transform="translate(64 228) skewX(-8)" font-size="92" font-weight="900" fill="#fff">限时秒杀</text>
      <text x="56" y="296" font-size="34" fill="#fff">爆款好物，超值秒杀</text>`,
    ),
  // The drawing keeps to the right, from 424 on, and leaves the left side free of shapes.
  topicBannerImage: () =>
    svg(
      750,
      420,
      `<defs>${gradient("g", "#c93a0a", "#e2561f", 'x2="0" y2="1"')}</defs><rect width="750" height="420" fill="url(#g)"/>
      <g fill="#fff" opacity=".14"><path d="M540 96h130a28 28 0 0 1 28 28v70a28 28 0 0 1-28 28h-84l-40 34v-34h-6a28 28 0 0 1-28-28v-70a28 28 0 0 1 28-28z"/><circle cx="470" cy="250" r="46"/></g>
      <text x="605" y="192" font-size="92" font-weight="900" fill="#fff" opacity=".5" text-anchor="middle">?</text>`,
    ),
  more_discount: () =>
    svg(
      152,
      44,
      '<rect width="152" height="44" rx="8" fill="#d92d2d"/><text x="76" y="31" font-size="26" font-weight="600" fill="#fff" text-anchor="middle">多件优惠</text>',
    ),
  // Strip and single differ in height alone, 500 against 330, and flash sales and discounts share
  // both panels.
  flashSaleStripBackgroundImage: () => panel(500),
  flashSaleSingleBackgroundImage: () => panel(330),
  discountStripBackgroundImage: () => panel(500),
  discountSingleBackgroundImage: () => panel(330),
  promotionPriceBackgroundImage: () =>
    ground(
      220,
      56,
      `<defs>${gradient("g", "#d63e0a", "#c13709", 'x2="1" y2="0"')}</defs><rect width="220" height="56" rx="12" fill="url(#g)"/>`,
    ),

  // The notches in both sides run from 132 to 152, and the dashed line at 142 joins their middles.
  // Whoever moves one must move the other. The outline keeps 1 unit from the edges, so that its
  // stroke of 2 is not cut off.
  couponTileBackgroundImage: () =>
    ground(
      220,
      220,
      `<defs>${gradient("g", "#fff6f0", "#ffdfd2", 'x2="0" y2="1"')}</defs>
      <path d="M16 1h188q15 0 15 15v116a10 10 0 0 0 0 20v52q0 15-15 15H16q-15 0-15-15v-52a10 10 0 0 0 0-20V16Q1 1 16 1z" fill="url(#g)" stroke="#ffc4ae" stroke-width="2"/><path d="M20 142h180" stroke="#ffb59b" stroke-width="2" stroke-dasharray="7 7"/>`,
    ),
  // Two gradients live in one picture and need different ids: "g" colours the ground and "t" the
  // ticket. The rays, 30 degrees apart, and the tilt of the ticket all turn about 375 210, the
  // height at which its notches are centred, so the light seems to come from behind it.
  couponPosterBackgroundImage: () =>
    svg(
      750,
      1500,
      `<defs>${gradient("g", "#fa6234", "#c01f24", 'x2="0" y2="1"')}${gradient("t", "#fff3d0", "#ffc95e", 'x2="0" y2="1"')}</defs><rect width="750" height="1500" fill="url(#g)"/>
      <g fill="#fff" opacity=".07">${[-75, -45, -15, 15, 45, 75].map((turn) => `<path d="M375 210 290-500h170z" transform="rotate(${turn} 375 210)"/>`).join("")}</g>
      <g transform="rotate(-7 375 210)"><path d="M175 110h400q16 0 16 16v52a32 32 0 0 0 0 64v52q0 16-16 16H175q-16 0-16-16v-52a32 32 0 0 0 0-64v-52q0-16 16-16z" fill="url(#t)"/><path d="M445 130v160" stroke="#d96a1c" stroke-width="4" stroke-dasharray="10 10"/>
      <text x="318" y="234" font-size="68" font-weight="900" fill="#c1301c" text-anchor="middle">优惠券</text><text x="517" y="229" font-size="54" font-weight="900" fill="#c1301c" text-anchor="middle">领</text></g>
      <g fill="#ffe27a"><circle cx="96" cy="96" r="10"/><circle cx="664" cy="72" r="8"/><circle cx="680" cy="340" r="12"/><path d="M70 330l26 10-18 18zM610 34l24 4-14 20z"/></g>`,
    ),
  campaignBackgroundImage: () => campaign(860),
  // The rays keep their size and place in the taller one; the extra 240 units are added below.
  campaignTallBackgroundImage: () => campaign(1100),
  // The eyes are strokes of almost no length, which round ends of 11 turn into dots.
  campaignStarImage: () =>
    svg(
      200,
      200,
      `<defs>${gradient("g", "#fff0a8", "#ffb41f", 'x2="0" y2="1"')}</defs><path d="M100 22l24 49 54 8-39 38 9 54-48-25-48 25 9-54-39-38 54-8z" fill="url(#g)" stroke="#ffe58a" stroke-width="10" stroke-linejoin="round"/>
      <path d="M82 96h.1M118 96h.1" stroke="#a85400" stroke-width="11" stroke-linecap="round"/><path d="M86 115c8 9 20 9 28 0" fill="none" stroke="#a85400" stroke-width="6" stroke-linecap="round"/>
      <path d="M22 40v18M13 49h18M178 26v14M171 33h14" stroke="#fff" stroke-width="5" stroke-linecap="round"/>`,
    ),
  campaignClaimButtonImage: button,
  workchatButtonImage: button,
  // The gift and its shadow end at 274, and the rest of the 640 stays empty, fading into white.
  // Later shapes cover earlier ones, so the shadow comes before the box and the ribbon after it.
  claimSuccessBackgroundImage: () =>
    ground(
      600,
      640,
      `<defs>${gradient("g", "#ffe2cf", "#ffffff", 'x2="0" y2="1"')}</defs><rect width="600" height="640" rx="32" fill="url(#g)"/>
      <ellipse cx="300" cy="262" rx="120" ry="12" fill="#c5401a" opacity=".14"/>
      <path d="M212 140h176v118H212z" fill="#fa6234"/><path d="M200 112h200v38H200z" fill="#ff8a5c"/><path d="M284 112h32v146h-32z" fill="#ffe27a"/>
      <path d="M300 110c-70-6-78-60-40-58 26 2 36 30 40 58 4-28 14-56 40-58 38-2 30 52-40 58z" fill="none" stroke="#ffc83d" stroke-width="13" stroke-linejoin="round"/>
      <g fill="#ffb41f"><circle cx="130" cy="120" r="9"/><circle cx="478" cy="86" r="7"/></g><g fill="#fa6234"><path d="M112 208l22 8-14 16zM462 190l24-2-8 22zM172 54l18 2-10 16z"/></g>`,
    ),

  storeAvatarImage: logo,
  // Painted from back to front: sky and sun, hill, house, windows and door, trees, and last the
  // ground. That last strip covers the feet of the house and of the trees, so it has to stay at
  // the end.
  storeBackgroundImage: () =>
    svg(
      750,
      476,
      `<defs>${gradient("g", "#ffb98a", "#e9683c", 'x2="0" y2="1"')}</defs><rect width="750" height="476" fill="url(#g)"/><circle cx="590" cy="120" r="66" fill="#fff1cf"/>
      <path d="M0 300c160-90 300-50 420-10s220 30 330-40v226H0z" fill="#d9532a"/>
      <g fill="#ffe9d8"><path d="M230 220h290v150H230z"/><path d="M375 118 520 196v24H230v-24z" fill="#fff6ee"/></g>
      <g fill="#c4532d"><path d="M256 246h26v34h-26zM308 246h26v34h-26zM416 246h26v34h-26zM468 246h26v34h-26zM256 304h26v34h-26zM308 304h26v34h-26zM416 304h26v34h-26zM468 304h26v34h-26zM356 290h38v80h-38z"/><circle cx="375" cy="182" r="16"/></g>
      <g fill="#a83a18"><circle cx="150" cy="320" r="46"/><circle cx="604" cy="316" r="52"/><path d="M144 340h12v60h-12zM598 340h12v60h-12z"/></g><path d="M0 376c240-20 500-20 750 0v100H0z" fill="#b5431f"/>`,
    ),

  examTileImage: () => tile("M5 4h10l4 4v12H5zM15 4v4h4M8.5 12.500l2 2 4-4.5"),
  // In spite of the name this draws a page of a calendar: a frame, a line under its head, two
  // rings on top and a tick.
  clockTileImage: () =>
    tile("M4 6h16v14H4zM4 10h16M8 3.500V7M16 3.500V7M9 15l2 2 4-4"),
  // No ground is painted, so what lies behind shows around the sheets. The rear one turns by 10
  // degrees about its own middle, 123 86.
  dayPosterBannerImage: () =>
    svg(
      200,
      180,
      `<rect x="70" y="16" width="106" height="140" rx="12" fill="#fff" opacity=".6" transform="rotate(10 123 86)"/>
      <rect x="34" y="22" width="110" height="140" rx="12" fill="#fff"/><path d="M34 34a12 12 0 0 1 12-12h86a12 12 0 0 1 12 12v22H34z" fill="#3882ff"/>
      <path d="M62 108l18 18 36-38" fill="none" stroke="#1faa68" stroke-width="12" stroke-linecap="round" stroke-linejoin="round"/>`,
    ),
  // "g" colours the card, and "y" both the crown and the letters on it. Card, crown and letters
  // share one group, so that they tilt together.
  pointsCardCoverImage: () =>
    svg(
      400,
      400,
      `<defs>${gradient("g", "#4a4358", "#242031")}${gradient("y", "#ffe9bd", "#e9b25a")}</defs><rect width="400" height="400" fill="#fbf1e0"/>
      <g transform="rotate(-6 200 200)"><rect x="44" y="104" width="312" height="196" rx="22" fill="url(#g)"/><path d="M250 104h70L210 300h-70z" fill="#fff" opacity=".05"/>
      <path d="M72 148l15 12 15-24 15 24 15-12-6 36H78z" fill="url(#y)"/><text x="148" y="178" font-size="40" font-weight="800" fill="url(#y)">会员卡</text><path d="M74 254h120M74 274h70" stroke="#e9b25a" stroke-width="6" stroke-linecap="round" opacity=".55"/></g>`,
    ),
  // The notches are centred at 200, the middle of the picture. Three characters of 56 from 80 on
  // end at 248, short of the dashed line at 276 where the stub begins.
  pointsCouponCoverImage: () =>
    svg(
      400,
      400,
      `<defs>${gradient("g", "#ff8a5c", "#e2440f")}</defs><rect width="400" height="400" fill="#fff0e8"/>
      <g transform="rotate(-6 200 200)"><path d="M62 112h276q18 0 18 18v44a26 26 0 0 0 0 52v44q0 18-18 18H62q-18 0-18-18v-44a26 26 0 0 0 0-52v-44q0-18 18-18z" fill="url(#g)"/>
      <path d="M276 128v144" stroke="#fff" stroke-width="5" stroke-dasharray="10 11" opacity=".7"/><text x="80" y="218" font-size="56" font-weight="800" fill="#fff">优惠券</text><circle cx="316" cy="200" r="17" fill="#ffe27a"/></g>`,
    ),

  // The lower edge is a curve from 440 at the sides to 520 in the middle, and below it the picture
  // is clear. The gradient runs upwards, from y1 at 1 to y2 at 0. The envelope, 48 wide, turns
  // about its own middle, near 668 44.
  referralBackgroundImage: () =>
    svg(
      750,
      560,
      `<defs>${gradient("g", "#ff7a45", "#d8391a", 'y1="1" x2="0" y2="0"')}</defs><path d="M0 0h750v440q-375 160-750 0z" fill="url(#g)"/>
      <g fill="#fff" opacity=".08"><circle cx="640" cy="90" r="150"/><circle cx="70" cy="400" r="110"/></g>
      <g transform="rotate(12 668 44)">${envelope(644, 12, 48)}</g><g fill="#ffe27a"><circle cx="600" cy="26" r="7"/><path d="M584 62l16 4-12 11z"/></g>`,
    ),
  packTileImage: () => tile("M4 7h6l2 2.500h8V19H4zM8 13h8M8 16h5"),
  /** A code stands on its white field. */
  classGroupBackgroundImage: () =>
    ground(
      750,
      1334,
      `<defs>${gradient("g", "#ff9a5a", "#d63e0a", 'x2="0" y2="1"')}</defs><rect width="750" height="1334" fill="url(#g)"/>
      <g fill="#fff" opacity=".1"><circle cx="660" cy="150" r="220"/><circle cx="60" cy="1180" r="260"/></g>
      <g text-anchor="middle"><text x="375" y="210" font-size="76" font-weight="800" fill="#fff">加入班群</text><text x="375" y="290" font-size="36" fill="#fff">班主任督学 · 同学互助 · 资料共享</text></g>
      <g transform="translate(108 330) scale(1.2)">${person(2, "#8f2a08")}</g><g transform="translate(396 330) scale(1.2)">${person(1, "#2f6fe0")}</g>
      <rect x="134" y="620" width="460" height="620" rx="36" fill="#fff"/><text x="364" y="700" font-size="38" font-weight="700" fill="#1f2329" text-anchor="middle">微信扫码进群</text><text x="364" y="1190" font-size="28" fill="#686e78" text-anchor="middle">保存图片，用微信识别也可以</text>`,
    ),
  // The envelope at twice its drawn size: 160 wide from 70 leaves 70 on the right as well, so it
  // stands in the middle.
  referralShareImage: () =>
    svg(
      300,
      300,
      `<rect width="300" height="300" fill="#fff0e8"/>${envelope(70, 40, 160)}`,
    ),
  // The three dots in the white bubble are strokes of almost no length with round ends. The second
  // bubble is shaped to go around the first one's right and lower side.
  workchatBackgroundImage: () =>
    svg(
      600,
      260,
      `<defs>${gradient("g", "#ffa36e", "#f2532a")}</defs><path d="M0 0h600v260H0z" fill="url(#g)"/><circle cx="510" cy="50" r="120" fill="#fff" opacity=".12"/>
      <path d="M206 62h168q24 0 24 24v64q0 24-24 24H262l-40 32v-32h-16q-24 0-24-24V86q0-24 24-24z" fill="#fff"/><path d="M232 118h.1M290 118h.1M348 118h.1" stroke="#fa6234" stroke-width="20" stroke-linecap="round"/>
      <path d="M418 128h14q20 0 20 20v42q0 20-20 20h-6v24l-30-24h-62q-16 0-20-14h60q44 0 44-44z" fill="#ffe27a"/>`,
    ),
  // A dark banner with a golden shine; the one for the saving card is pale with a white shine.
  // Both have the same size and bands.
  memberUpsellBackgroundImage: () =>
    memberBanner("#3a3346", "#241f2e", "#ffd98a"),
  savingCardBackgroundImage: () =>
    memberBanner("#ffeccb", "#ffd79a", "#ffffff"),
};

/**
 * Finds the name after shop/ or frontweb/ at the end of the address and calls its function:
 * /shop/icon_ms.png draws the bolt on its disc. A name without an entry gives undefined, as the
 * call is skipped.
 */
export function drawShopPicture(path: string): string | undefined {
  return pictures[/\/(?:shop|frontweb)\/(\w+)\.png$/.exec(path)?.[1] ?? ""]?.();
}
