/*
 * Draws the large scenes for empty, failed and signed-out pages, and a few small marks, all chosen
 * by the bare file name. Names that begin with empty_ carry their colour and subject in themselves
 * and are taken apart by drawEmpty; the others must match exactly. Both ways share drawScene,
 * which gives only the inner markup: error and login show it in colour, while drawEmpty uses it in
 * black as a mask. Any other name yields undefined, so the caller can try something else.
 */
import { svg } from "./svg";

/** A sheet of paper with what it is about, in shades of one colour. */
function drawScene(glyph: string, ink: string): string {
  // All places count on a canvas of 480 by 480, which the caller has to supply. The glyph grows
  // from 24 to 96, and its middle at 184 + 48 = 232 is also the middle of the white sheet.
  return `<circle cx="240" cy="225" r="150" fill="${ink}" opacity=".1"/>
<g fill="${ink}"><circle cx="108" cy="128" r="9" opacity=".3"/><circle cx="382" cy="162" r="13" opacity=".2"/><circle cx="92" cy="286" r="6" opacity=".45"/></g>
<path d="M366 92v22M355 103h22" stroke="${ink}" stroke-width="5" stroke-linecap="round" opacity=".45"/>
<ellipse cx="240" cy="382" rx="104" ry="9" fill="${ink}" opacity=".14"/>
<rect x="168" y="112" width="160" height="214" rx="18" fill="${ink}" opacity=".22" transform="rotate(7 248 219)"/>
<rect x="152" y="112" width="160" height="214" rx="18" fill="#fff"/>
<path d="M180 268h104M180 294h64" stroke="${ink}" stroke-width="9" stroke-linecap="round" opacity=".18"/>
<path transform="translate(184 140) scale(4)" d="${glyph}" fill="none" stroke="${ink}" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round" opacity=".85"/>`;
}

/**
 * Keys are the kinds that an empty_ name may ask for; drawPageState also takes error and login
 * from here.
 */
const sceneGlyphs: Record<string, string> = {
  normal: "M11 18a7 7 0 1 0 0-14 7 7 0 0 0 0 14zM16 16l5 5",
  resource: "M3 6h6l2 3h10v10H3zM3 12h18",
  cart: "M2 4h3l2 11h11l2-8H6M8 20h.01M17 20h.01",
  coupon: "M3 6h18v4a2 2 0 0 0 0 4v4H3v-4a2 2 0 0 0 0-4zM14 6v12",
  address:
    "M12 21s7-7 7-12a7 7 0 0 0-14 0c0 5 7 12 7 12zM12 11a2 2 0 1 0 0-4 2 2 0 0 0 0 4z",
  error: "M12 3 22 20H2zM12 9v5M12 17h.01",
  login: "M12 12a4 4 0 1 0 0-8 4 4 0 0 0 0 8zM4 21a8 8 0 0 1 16 0",
};

/** An empty state covers its place with the page's colour; the theme colour shows through the drawing. */
function drawEmpty(name: string): string {
  // The name is cut at underscores, so the kind must be a whole part: empty_f5f5f5_cart_1.png
  // gives the ground f5f5f5 and the kind cart. Missing parts take the defaults.
  const [, ground = "FFFFFF", kind = "normal"] = name.split("_");
  const glyph = sceneGlyphs[kind] ?? sceneGlyphs.normal ?? "";
  // Only six hex digits pass, without a number sign; anything else turns white, so no other text
  // from the name reaches the markup.
  const color = /^[0-9a-f]{6}$/i.test(ground) ? ground : "FFFFFF";
  // In a mask white keeps the ground and black takes it away by its opacity. The large circle at
  // .1 lets about a tenth of what lies behind come through, and the white sheet stays fully
  // covered.
  return svg(
    480,
    480,
    `<mask id="scene"><path fill="#fff" d="M0 0h480v480H0z"/>${drawScene(glyph, "#000")}</mask><path fill="#${color}" mask="url(#scene)" d="M0 0h480v480H0z"/>`,
  );
}

/** Pictures that tell the state of a page, and the marks of its footer. */
export function drawPageState(name: string): string | undefined {
  if (name.startsWith("empty_")) return drawEmpty(name);
  switch (name) {
    case "error.png":
      return svg(480, 480, drawScene(sceneGlyphs.error ?? "", "#8f959e"));
    case "login.png":
      return svg(480, 480, drawScene(sceneGlyphs.login ?? "", "#fa6234"));
    case "icon115.png":
      // A quarter arc from the top to the right of the ring, turning about the centre 30, 30
      // without end.
      return svg(
        60,
        60,
        `<g fill="none" stroke-width="5"><circle cx="30" cy="30" r="23" stroke="#eceef1"/><path d="M30 7a23 23 0 0 1 23 23" stroke="#8f959e" stroke-linecap="round"><animateTransform attributeName="transform" type="rotate" from="0 30 30" to="360 30 30" dur="0.9s" repeatCount="indefinite"/></path></g>`,
      );
    case "icon114.png":
      // The dot of the exclamation mark is a line of .01, made round by its caps.
      return svg(
        60,
        60,
        `<circle cx="30" cy="30" r="25" fill="#f0f1f3"/><path d="M30 17v16M30 42h.01" stroke="#8f959e" stroke-width="5" stroke-linecap="round"/>`,
      );
    case "footer.png":
      return svg(
        160,
        60,
        `<g fill="none" stroke="#c4c9d1" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"><path d="M80 20c-6-5-14-5-22-4v26c8-1 16-1 22 4 6-5 14-5 22-4V16c-8-1-16-1-22 4zM80 20v26"/><path d="M10 30h28M122 30h28"/></g>`,
      );
    case "footer_logo.png":
      return svg(
        28,
        28,
        `<path d="M14 3 24 8.5v11L14 25 4 19.5v-11z" fill="none" stroke="#ccc" stroke-width="2.5" stroke-linejoin="round"/>`,
      );
  }
  return undefined;
}
