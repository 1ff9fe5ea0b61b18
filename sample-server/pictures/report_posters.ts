/** What students send round after an assessment: who they are, in a few letters and bars. */
import type { AssessReport } from "../../src/common/api/assess_analysis";
import { svg } from "./svg";

/**
 * The content of the address, written by reportPosterAddress and read back by drawReportPoster.
 * The cast after JSON.parse checks nothing at run time, so both ends must change together.
 */
interface Poster {
  taker: string;
  assessment: string;
  code: string;
  name: string;
  /** Both poles of each dimension, and how far the bar reaches from the middle: below 0 to the left. */
  bars: [left: string, right: string, reach: number][];
}

/** Pictures are drawn from their address alone, so it says all that is on them. */
export function reportPosterAddress({
  user,
  assess,
  result,
}: AssessReport): string {
  const poster: Poster = {
    taker: user.nickname_two,
    assessment: assess.product.name,
    code: result.user_code,
    name: result.summary.name,
    bars: result.dimension.map(({ direction_info, direction, rate }) => {
      const [left, right] = direction_info;
      // The sign carries the side and the size carries the rate: a rate of 60 towards the left
      // pole becomes -60, and towards the right one 60.
      const reach = direction.mark === left.mark ? -rate : rate;
      return [left.name, right.name, reach];
    }),
  };
  // base64url writes letters, digits, "-" and "_" without padding, which is just what the pattern
  // in drawReportPoster takes. Plain base64 could put a slash or a plus into the address, and the
  // pattern would not match.
  const text = Buffer.from(JSON.stringify(poster)).toString("base64url");
  return `/pictures/assess-report/${text}.png`;
}

/** Students choose their names themselves. */
const plain = (text: string) =>
  text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * Shrinks long text by counting each character as wide as the letters are high. With a size of 30
 * and a width of 650, 20 characters stay at 30 and 26 go down to 25. Spreading counts a character
 * outside the basic plane once, and the 1 keeps an empty text from dividing by zero.
 */
const fit = (text: string, size: number, width: number) =>
  Math.min(size, width / Math.max(1, [...text].length));

/**
 * The rectangle fills whatever height the picture has, while end sets how low the second circle
 * lies.
 */
const ground = (end: number) =>
  `<defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#44e7ba"/><stop offset="1" stop-color="#16b399"/></linearGradient></defs>
    <rect width="750" height="100%" fill="url(#g)"/><circle cx="690" cy="90" r="190" fill="#fff" opacity=".16"/><circle cx="20" cy="${end}" r="230" fill="#fff" opacity=".12"/>`;

/**
 * Undoes reportPosterAddress: takes the text out of the address, decodes it, and draws from that
 * alone. An address of another form gives undefined.
 */
export function drawReportPoster(path: string): string | undefined {
  const [, text] = /\/assess-report\/([\w-]+)\.png$/.exec(path) ?? [];
  if (!text) return undefined;
  const { taker, assessment, code, name, bars } = JSON.parse(
    Buffer.from(text, "base64url").toString(),
  ) as Poster;
  const rows = bars.map(([left, right, reach], i) => {
    const y = 690 + i * 84;
    // The track is 340 wide, so each side has 170 for 100 percent, or 1.7 for each.
    const length = Math.abs(reach) * 1.7;
    // A bar to the left has to begin its own length before the middle: -60 gives a length of 102
    // and a start of 273, so it ends at 375. A reach of 0 counts as right and has no length.
    const x = reach < 0 ? 375 - length : 375;
    return `<text x="84" y="${y}" ${reach < 0 ? 'font-weight="700" fill="#0a6b5c"' : 'fill="#8a9099"'}>${plain(left)}</text>
      <text x="666" y="${y}" text-anchor="end" ${reach < 0 ? 'fill="#8a9099"' : 'font-weight="700" fill="#0a6b5c"'}>${plain(right)}</text>
      <rect x="205" y="${y - 23}" width="340" height="26" rx="13" fill="#e2f6f1"/><rect x="${x}" y="${y - 23}" width="${length}" height="26" rx="6" fill="#16b399"/>
      <text x="${reach < 0 ? 367 : 383}" y="${y - 3}" font-size="20" font-weight="700" fill="#fff" text-anchor="${reach < 0 ? "end" : "start"}">${Math.abs(reach)}%</text>`;
  });
  // Everything below the rows hangs on this, so the picture grows with them: four bars give an end
  // of 1026, a white card that stops at 1018 and a height of 1226.
  const end = 690 + bars.length * 84;
  return svg(
    750,
    end + 200,
    `${ground(end)}
    <text x="48" y="120" font-size="64" font-weight="800" fill="#073b33">测评报告</text>
    <text x="48" y="178" font-size="${fit(assessment, 30, 650)}" fill="#073b33">${plain(assessment)}</text>
    <rect x="36" y="224" width="678" height="${end - 232}" rx="36" fill="#fff"/>
    <g text-anchor="middle"><text x="375" y="300" font-size="${fit(taker, 32, 560)}" fill="#5c6370">${plain(taker)} 的测评结果</text>
    <text x="375" y="450" font-size="${fit(code, 136, 900)}" font-weight="800" fill="#0a6b5c" letter-spacing="14">${plain(code)}</text>
    <text x="375" y="540" font-size="${fit(name, 44, 600)}" font-weight="700" fill="#1f2329">${plain(name)}</text></g>
    <path d="M84 598h582" stroke="#16b399" stroke-opacity=".3" stroke-width="2"/>
    <g font-size="28">${rows.join("")}</g>
    <text x="375" y="${end + 80}" text-anchor="middle" font-size="36" font-weight="700" fill="#04302a">你是哪一种？来测一测</text>
    <text x="375" y="${end + 136}" text-anchor="middle" font-size="28" fill="#04302a">启明网校</text>`,
  );
}

/**
 * Travels in the address as Poster does, but from sizePosterAddress to drawSizePoster.
 */
interface SizePoster {
  taker: string;
  book: string;
  /** Words known, and in the whole book. */
  known: number;
  total: number;
  accuracy: number;
  level: string;
}

/**
 * The folder word-report tells these addresses from those of the assessments, since the text
 * itself is encoded in the same way.
 */
export function sizePosterAddress(poster: SizePoster): string {
  const text = Buffer.from(JSON.stringify(poster)).toString("base64url");
  return `/pictures/word-report/${text}.png`;
}

export function drawSizePoster(path: string): string | undefined {
  const [, text] = /\/word-report\/([\w-]+)\.png$/.exec(path) ?? [];
  if (!text) return undefined;
  const { taker, book, known, total, accuracy, level } = JSON.parse(
    Buffer.from(text, "base64url").toString(),
  ) as SizePoster;
  // The level must be one of these five names to the letter, or no step is coloured as reached.
  const steps = ["入门", "初级", "中级", "高级", "专家"].map((name, i) => {
    // Each step is 42 higher than the last, from 70 to 238, and all stand on 870. The third is 154
    // high, so its top lies at 716.
    const height = 70 + i * 42;
    const isReached = name === level;
    const x = 84 + i * 120;
    return `<rect x="${x}" y="${870 - height}" width="102" height="${height}" rx="14" fill="${isReached ? "#16b399" : "#e2f6f1"}"/>
      <text x="${x + 51}" y="850" font-weight="700" fill="${isReached ? "#04302a" : "#0a6b5c"}">${name}</text>`;
  });
  // The height is fixed because there are five steps whatever the report says.
  return svg(
    750,
    1130,
    `${ground(940)}
    <text x="48" y="120" font-size="64" font-weight="800" fill="#073b33">词汇量报告</text>
    <text x="48" y="178" font-size="${fit(book, 30, 650)}" fill="#073b33">${plain(book)}</text>
    <rect x="36" y="224" width="678" height="708" rx="36" fill="#fff"/>
    <g text-anchor="middle"><text x="375" y="300" font-size="${fit(taker, 32, 500)}" fill="#5c6370">${plain(taker)} 认识的单词</text>
    <text x="375" y="450" font-size="136" font-weight="800" fill="#0a6b5c">${known}</text>
    <text x="375" y="520" font-size="30" fill="#5c6370">全书 ${total} 词 · 正确率 ${accuracy}%</text>
    <path d="M84 570h582" stroke="#16b399" stroke-opacity=".3" stroke-width="2"/>
    <g font-size="28">${steps.join("")}</g>
    <text x="375" y="1020" font-size="36" font-weight="700" fill="#04302a">你认识多少个单词？来测一测</text>
    <text x="375" y="1076" font-size="28" fill="#04302a">启明网校</text></g>`,
  );
}
