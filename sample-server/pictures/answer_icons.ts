/** The line icons of the answering screen. */
import { iconSvg } from "./svg";

const star =
  "M12 4l2.5 5.1 5.6.8-4 3.9.900 5.6-5-2.6-5 2.6.9-5.6-4-3.9 5.6-.8z";
const shield = "M12 4l7 2.5v5c0 4.3-2.9 7.2-7 8.5-4.1-1.3-7-4.2-7-8.5v-5z";

/**
 * The drawing is the data of a single path, stroked in the colour. A true at the end fills it with
 * that colour too, which is how icon_sc_cover turns the outlined star of icon_sc into a solid one.
 */
const icons: Record<string, [color: string, drawing: string, fill?: true]> = {
  icon_sc: ["#5c6370", star],
  icon_sc_cover: ["#ffa224", star, true],
  caogao: ["#5c6370", "M5 19l1-4L16 5l3 3L9 18zM14 7l3 3M13 20h6"],
  biji: ["#8f959e", "M6 4h12v16H6zM9 8.5h6M9 12h6M9 15.5h3"],
  icon_edit: ["#8f959e", "M5 19l1-4L16 5l3 3L9 18zM14 7l3 3"],
  "no-kyw": ["#8f959e", `${shield}M9 12h6M12 9v6`],
  kangyiwang: ["#ffa224", `${shield}M8.8 12l2.3 2.3 4.2-4.6`],
  icon_notice: [
    "#fa6234",
    "M12 20a8 8 0 1 0 0-16 8 8 0 0 0 0 16zM12 8v4.5l3 1.8",
  ],
  icon_point: [
    "#fa6234",
    "M12 14a5 5 0 1 0 0-10 5 5 0 0 0 0 10zM9 13l-1 7 4-2.5 4 2.5-1-7",
  ],
  icon_circle: ["#fa6234", "M19 12a7 7 0 1 1-2.3-5.2M19 4v4h-4"],
};

/**
 * Goes by the file name alone: "a/b/icon_sc.png" becomes "icon_sc", whatever the folders. A name
 * outside the table gives undefined.
 */
export function drawAnswerIcon(path: string): string | undefined {
  const name =
    path
      .split("/")
      .at(-1)
      ?.replace(/\.\w+$/, "") ?? "";
  // Without hasOwn, a name such as "constructor" would find an inherited function, and unpacking
  // that as an array would throw.
  const icon = Object.hasOwn(icons, name) ? icons[name] : undefined;
  if (!icon) return undefined;
  const [color, drawing, filled] = icon;
  return iconSvg(
    `<path d="${drawing}" fill="${filled ? color : "none"}" stroke="${color}" stroke-width="1.7" stroke-linecap="round" stroke-linejoin="round"/>`,
  );
}
