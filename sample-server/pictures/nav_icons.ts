/** The bright icons of the home page's navigation. */
import { iconSvg } from "./svg";

/**
 * Two stops of a gradient, the light one first: drawNavIcon takes them apart by position, and the
 * light one lands in the top left corner.
 */
const orange = ["#ffa46b", "#f9622f"];
const blue = ["#7ab6ff", "#3a76f0"];
const green = ["#6fdcae", "#1aa271"];
const violet = ["#b5a0ff", "#7656e0"];
const red = ["#ff8d84", "#ec3f3f"];
const yellow = ["#ffd073", "#f29a12"];

/**
 * The key is the file name without its ending, so a new icon needs only an entry here. Drawings
 * keep to about 5.5 to 19 on the grid of 24, which leaves a margin inside the coloured tile. They
 * are stroked and never filled, so closed shapes show as outlines. Very short lines, such as the
 * last one of paidqa, become dots through the round caps. The small circles of discount end .1
 * beside their start, because SVG leaves out an arc whose two ends are the same point.
 */
const icons: Record<string, [colors: string[], path: string]> = {
  course: [orange, "M6.5 7h11v8h-11zM9.5 18h5M11 9.300v3.400l2.8-1.700z"],
  live: [red, "M6 8h8.500v8H6zM14.5 11l3.5-2v6l-3.5-2"],
  question: [
    blue,
    "M7.5 6h9v12h-9zM9.8 9.500h4.400M9.8 12h4.400M9.8 14.500h2.5",
  ],
  class: [
    green,
    "M12 6.500l6.5 3-6.5 3-6.5-3zM8.3 11.200v3.600c2 1.9 5.4 1.9 7.4 0v-3.600M18.5 9.500v4",
  ],
  traincamp: [violet, "M7.5 18.500v-12.500M7.5 6.500h9.300l-2.2 3 2.2 3H7.5"],
  exam: [
    yellow,
    "M12 8a5 5 0 1 0 0 10 5 5 0 0 0 0-10zM12 10.800V13l1.5 1M10.5 5.800h3",
  ],
  clock: [
    green,
    "M6.5 7.500h11v10.500h-11zM9 6v2.500M15 6v2.500M9.5 13l1.9 1.9 3.3-3.4",
  ],
  assess: [blue, "M7 17.500v-5M12 17.500V6.500M17 17.500v-8"],
  paidqa: [
    violet,
    "M6.500 7h11v8h-5.500l-3 2.800V15H6.500zM10.400 9.700a1.600 1.600 0 1 1 1.600 1.700v.6M12 13.300v.1",
  ],
  notebook: [orange, "M7.300 17l4.700-10.500 4.700 10.500M9.200 13.300h5.600"],
  seckill: [red, "M13 5.500l-5 7.200h3.600L11 18.500l5-7.300h-3.600z"],
  coupon: [
    orange,
    "M5.8 8h12.400v2.500a1.5 1.5 0 0 0 0 3V16H5.800v-2.500a1.5 1.5 0 0 0 0-3zM13.8 10v4",
  ],
  bundle: [violet, "M12 6l6 3-6 3-6-3zM6 12l6 3 6-3M6 15l6 3 6-3"],
  discount: [
    yellow,
    "M16 8l-8 8M8.800 7.500a1.300 1.300 0 1 0 .1 0zM15.200 14a1.300 1.300 0 1 0 .1 0z",
  ],
  category: [
    blue,
    "M7 7h4v4H7zM13.500 7h4v4h-4zM7 13.500h4v4H7zM13.500 13.500h4v4h-4z",
  ],
  book: [
    green,
    "M12 8c-1.500-1.200-3.500-1.500-5.500-1.300v9.600c2-.2 4 .1 5.500 1.300 1.500-1.200 3.500-1.500 5.500-1.300V6.700C15.500 6.500 13.500 6.800 12 8zM12 8v9.600",
  ],
  favourite: [
    red,
    "M12 6.500l1.700 3.500 3.900.5-2.800 2.700.7 3.800-3.500-1.800-3.500 1.800.7-3.800-2.800-2.700 3.900-.5z",
  ],
  timetable: [
    blue,
    "M6.5 7h11v10.500h-11zM6.500 10.500h11M6.500 14h11M10.500 7v10.500",
  ],
  card: [orange, "M6 8h12v8.500H6zM6 11h12M8.500 14h2.500"],
  booking: [
    green,
    "M12 6a6 6 0 1 0 0 12 6 6 0 0 0 0-12zM12 9v3.200l2.200 1.400",
  ],
  member: [
    violet,
    "M7.500 16.500L6 8.500l3.500 2.500L12 7l2.500 4L18 8.500l-1.500 8z",
  ],
  certificate: [
    yellow,
    "M6.5 6.500h11v7.500h-11zM9 9h6M12 12.500a2 2 0 1 0 .1 0zM11 16.500v2.500l1-.7 1 .7v-2.500",
  ],
  correction: [
    blue,
    "M7 17.500l.7-3 7-7a1.600 1.600 0 0 1 2.300 2.300l-7 7zM13.5 8.700l2.3 2.300",
  ],
  promotion: [
    violet,
    "M7 10.500h2.500l5-3v9l-5-3H7zM9 13.700l.8 3.300M16.7 10.500a2.500 2.500 0 0 1 0 3",
  ],
  income: [
    orange,
    "M12 6a6 6 0 1 0 0 12 6 6 0 0 0 0-12zM9.800 9.200l2.200 2.600 2.200-2.600M12 11.800v3.400M10 12.500h4",
  ],
  partner: [
    green,
    "M10.5 11.500a2.300 2.300 0 1 0 0-4.600 2.300 2.300 0 0 0 0 4.600zM6.500 17a4 4 0 0 1 8 0M16.5 9.500v4M14.500 11.500h4",
  ],
  download: [blue, "M12 6.500v7M9 11l3 3 3-3M7 17h10"],
};

/**
 * Accepts only a .png directly inside a nav folder; a name with a hyphen does not match. For
 * /nav/coupon.png the key is coupon, which gives a tile from #ffa46b to #f9622f with the ticket in
 * white lines.
 */
export function drawNavIcon(path: string): string | undefined {
  // A path that does not match falls back to a key the table does not have, so it ends as
  // undefined just like an unknown name, and drawPicture goes on to its next drawer.
  const icon = icons[/\/nav\/(\w+)\.png$/.exec(path)?.[1] ?? ""];
  if (!icon) return undefined;
  const [[light, deep], lines] = icon;
  // The id g serves for every icon, which works as long as each one is a document of its own.
  // Several of them inlined in one page would share the first gradient.
  return iconSvg(
    `<defs><linearGradient id="g" x2="1" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient></defs>
    <rect width="24" height="24" rx="8" fill="url(#g)"/><path d="${lines}" fill="none" stroke="#fff" stroke-width="1.6" stroke-linecap="round" stroke-linejoin="round"/>`,
  );
}
