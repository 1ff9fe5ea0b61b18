/** The icons of a question bank's features: a white drawing on a square of the feature's own colour. */
import { iconSvg } from "./svg";

/**
 * The keys are the file names in the picture paths: chapter answers to /study/chapter.png. A
 * drawing is path data on a grid of 24 by 24, and it is stroked, not filled. The tiny v.1 at the
 * end of guess shows up as a dot through the round line caps.
 */
const features: Record<string, [from: string, to: string, drawing: string]> = {
  chapter: ["#ff9a62", "#fa6234", "M7 6h10M7 10h10M7 14h7M7 18h4"],
  mock: [
    "#6ea8ff",
    "#3882ff",
    "M12 20a7 7 0 1 0 0-14 7 7 0 0 0 0 14zM12 9.5V13l2.3 1.6M10 3.5h4",
  ],
  day: [
    "#ffc15c",
    "#f59a1b",
    "M5.5 7h13v12h-13zM5.5 10.5h13M9 4.5V7M15 4.5V7M9.5 15l1.8 1.7 3.2-3.4",
  ],
  guess: [
    "#b39bff",
    "#7a5af8",
    "M9 9.3a3 3 0 1 1 4.6 2.5c-1 .7-1.6 1.2-1.6 2.4M12 17.8v.1",
  ],
  wrong: [
    "#ff8f8f",
    "#f04b4b",
    "M6.5 4.5h11v15h-11zM9.8 9.8l4.4 4.4M14.2 9.8l-4.4 4.4",
  ],
  forget: [
    "#5fd7ae",
    "#1faa68",
    "M18.5 12a6.5 6.5 0 1 1-2-4.7M18.5 4.8v3.4H15M12 9v3.3l2 1.2",
  ],
  report: [
    "#5ccfdc",
    "#0f9aa8",
    "M6 18.5h12M8 15.5v-4M12 15.5V6.5M16 15.5V9.5",
  ],
  history: [
    "#8fb2ff",
    "#5578f0",
    "M6.5 4.5h11v15h-11zM9.5 9h5M9.5 12.5h5M9.5 16H12",
  ],
  note: [
    "#ffb37a",
    "#f5803a",
    "M6 18l1-3.8L15.4 6l2.7 2.7L9.8 17zM13.5 7.9l2.7 2.7",
  ],
  collect: [
    "#ffcb52",
    "#f2a60c",
    "M12 5l2.1 4.4 4.9.7-3.5 3.4.8 4.8-4.3-2.3-4.3 2.3.8-4.8L5 10.1l4.9-.7z",
  ],
  rank: [
    "#ff9fb5",
    "#ee5a80",
    "M8 5h8v5a4 4 0 0 1-8 0zM8 6.5H5.5a3 3 0 0 0 2.7 4M16 6.5h2.5a3 3 0 0 1-2.7 4M12 14v3M9 18.5h6",
  ],
  settings: [
    "#a9b4c6",
    "#75839b",
    "M5.5 8.5h7M16.5 8.5h2M5.5 15.5h2M11.5 15.5h7M14.5 6.5v4M9.5 13.5v4",
  ],
  paper: [
    "#74c7ff",
    "#2b95e9",
    "M7 4.5h7l3.5 3.5v11.5H7zM14 4.5V8h3.5M9.8 12.5h4.5M9.8 16h4.5",
  ],
};

/**
 * Brings its own svg element, because iconSvg fixes the grid at 24 by 24. The viewBox is 686 by
 * 240 and the picture twice that, so one unit is two pixels.
 */
function drawBanner(): string {
  return `<svg xmlns="http://www.w3.org/2000/svg" width="1372" height="480" viewBox="0 0 686 240"><linearGradient id="g" x2="1" y2=".4"><stop stop-color="#ff8d5c"/><stop offset="1" stop-color="#fa5a3c"/></linearGradient><path fill="url(#g)" d="M0 0h686v240H0z"/><g fill="#fff"><circle cx="600" cy="40" r="130" opacity=".12"/><circle cx="500" cy="250" r="90" opacity=".1"/><g font-family="sans-serif"><text x="40" y="104" font-size="46" font-weight="700">每天十题，稳稳上岸</text><text x="40" y="158" font-size="26" opacity=".9">名师直播带学，本周新课开讲</text></g><rect x="530" y="66" width="96" height="116" rx="14" transform="rotate(8 578 124)" opacity=".35"/><rect x="520" y="62" width="96" height="116" rx="14"/></g><path d="M542 98h52M542 120h52M542 142h30" stroke="#fa6234" stroke-width="7" stroke-linecap="round" opacity=".55"/></svg>`;
}

export function drawStudyIcon(path: string): string | undefined {
  // A path that does not match becomes the empty string, which is no key of features, so the
  // caller gets undefined.
  const name = /\/study\/(\w+)\.png$/.exec(path)?.[1] ?? "";
  // The banner has no entry in features and must be caught before the lookup.
  if (name === "banner") return drawBanner();
  const feature = features[name];
  if (!feature) return undefined;
  const [from, to, drawing] = feature;
  // Scaling by .8 makes the drawing 19.2 units wide, and the shift of 2.4 centres it: 12 * .8 +
  // 2.4 is 12 again. The stroke shrinks too, from 2 to 1.6 units, which at 192 pixels is 12.8
  // pixels.
  return iconSvg(
    `<linearGradient id="g" x2="1" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient><rect width="24" height="24" rx="7.5" fill="url(#g)"/><path transform="translate(2.4 2.4) scale(.8)" d="${drawing}" fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"/>`,
    192,
  );
}
