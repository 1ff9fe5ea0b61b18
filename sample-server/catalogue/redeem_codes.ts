/** Redeem codes that the school has handed out, and who has used them. */
import type { RedeemLogEntry } from "../../src/common/api/user";
import { dayLength, timeText } from "../dates";
import { levelTerms } from "../memberships";
import type { Owner } from "../payments";
import {
  numberOf,
  Refusal,
  sampleStudent,
  schoolState,
  textOf,
  type School,
  type UserCall,
} from "../school";
import { forever, holdings } from "./holdings";
import {
  giveLevel,
  giveSavingCard,
  memberLevel,
  savingCardOf,
} from "./members";
import { giveProduct } from "./owned";
import { findProduct, specOf } from "./products";

/**
 * The fields for versions, a card and a level are independent, and redeem grants whichever are
 * present, so one code can bring several kinds of things.
 */
interface RedeemCode {
  code: string;
  /** Versions of products. */
  specs?: number[];
  cardId?: number;
  level?: { id: number; days: number };
  /** How many students it is for. */
  limit: number;
  hasEnded?: boolean;
  /** The one student who may use it. */
  mobile?: string;
  /** The school that has handed it out, if not this one. */
  merchant?: number;
}

/**
 * The code is held as the very object from the school's list, because uses are counted by
 * comparing objects. A copy would not count towards the limit.
 */
interface Redemption {
  code: RedeemCode;
  userId: number;
  at: number;
}

/**
 * These are version numbers, and dropping the last digit gives the product: 3022 is a version of
 * product 302.
 */
const [bookkeeping, teaching, speaking] = [3022, 3052, 6022];
const [bank, questionSet, klass] = [5022, 8012, 4022];

const handedOut: RedeemCode[] = [
  { code: "QMCOURSE", specs: [teaching], limit: 1 },
  { code: "QMSEVERAL", specs: [bookkeeping, bank, questionSet], limit: 1 },
  { code: "QMCLASS", specs: [klass], limit: 1 },
  { code: "QMCARD", cardId: 1, limit: 1 },
  { code: "QMMEMBER", level: { id: 2, days: 30 }, limit: 1 },
  { code: "QMFIRST3", specs: [speaking], limit: 3 },
  { code: "QMSOLDOUT", specs: [speaking], limit: 2 },
  { code: "QMUSED", specs: [teaching], limit: 1 },
  { code: "QMENDED", specs: [teaching], limit: 1, hasEnded: true },
  { code: "QMFRIEND", specs: [teaching], limit: 1, mobile: "13900000001" },
  { code: "QMSCHOOL", specs: [teaching], limit: 1, merchant: 62 },
];

/** How often other students have been faster. */
const usedBefore: Record<string, number> = {
  QMFIRST3: 2,
  QMSOLDOUT: 2,
  QMUSED: 1,
};

/**
 * Each school gets its own array, so codes added to one school don't reach another. Earlier uses
 * become ordinary redemptions dated a day back: QMFIRST3 starts with uses by user ids 1 and 2,
 * which leaves one of its three.
 */
export const redeemCodes = schoolState(() => ({
  codes: [...handedOut],
  redemptions: handedOut.flatMap((code): Redemption[] =>
    Array.from({ length: usedBefore[code.code] ?? 0 }, (_, i) => ({
      code,
      userId: i + 1,
      at: Date.now() - dayLength,
    })),
  ),
}));

/** Versions are numbered within their product. */
export const productOfSpec = (specId: number) =>
  findProduct(Math.floor(specId / 10));

/** Grants what the code of the body stands for, or says why not. */
export function redeem(call: UserCall<{ code?: unknown; m_id?: unknown }>) {
  const { school, user, body } = call;
  const { codes, redemptions } = redeemCodes(school);
  const typed = textOf(body, "code");
  // The text must match exactly, capitals included.
  const code = codes.find((each) => each.code === typed);
  if (!code) throw new Refusal("兑换码不存在，请核对后重新输入");
  const { specs = [], cardId, level, limit, mobile, merchant } = code;
  // Only a code with a merchant looks at m_id: QMSCHOOL is refused unless the body says 62.
  if (merchant && merchant !== numberOf(body, "m_id")) {
    throw new Refusal("该兑换码属于其他网校，不能在这里使用");
  }
  if (mobile && mobile !== user.mobile) {
    throw new Refusal("该兑换码仅限指定学员使用");
  }
  // The student's own earlier use is looked for before the limit. Otherwise someone repeating
  // their own single-use code would read that it is used up, not that they have it already.
  const uses = redemptions.filter((each) => each.code === code);
  // Also when the first answer was lost: then this says where to look.
  if (uses.some(({ userId }) => userId === user.id)) {
    throw new Refusal("您已兑换过该兑换码，可在兑换记录中查看");
  }
  // QMFIRST3 has 2 uses against a limit of 3 and passes once more; QMSOLDOUT has 2 against 2 and
  // is refused.
  if (uses.length >= limit) {
    throw new Refusal(limit > 1 ? "该兑换码已兑完" : "该兑换码已被使用");
  }
  // This comes last, so that a student who redeemed the code in time is still sent to the log.
  if (code.hasEnded) throw new Refusal("该兑换码已过期");

  const redemption = { code, userId: user.id, at: Date.now() };
  // All refusals come before this push, so a refused code leaves no entry in the log and takes up
  // no use. The same object then goes along with each product granted.
  redemptions.push(redemption);
  for (const spec of specs) {
    giveProduct(call, productOfSpec(spec), spec, redemption);
  }
  if (cardId) giveSavingCard(call, cardId);
  if (level) giveLevel(call, level.id, level.days);
}

/** 1 products, 2 saving cards, 3 memberships; the latest first. */
export function redeemLog(call: UserCall, type: number): RedeemLogEntry[] {
  // The filter makes a new array, so sorting it leaves the school's own list in the order of
  // redeeming.
  return redeemCodes(call.school)
    .redemptions.filter(({ userId }) => userId === call.user.id)
    .sort((a, b) => b.at - a.at)
    .flatMap((redemption) => entriesOf(call, redemption, type));
}

/**
 * Gives one entry or none, depending on whether the code brought something of the asked type. A
 * code with both products and a card would appear in both lists.
 */
function entriesOf(
  call: UserCall,
  { code, at }: Redemption,
  type: number,
): RedeemLogEntry[] {
  const { specs, cardId, level } = code;
  const use_time = timeText(at);
  const img = "/pictures/shop/pointsCardCoverImage.png";
  const membership = { use_time, password: code.code, img };
  if (type === 1 && specs) {
    const course = specs.map((id) => {
      const product = productOfSpec(id);
      return { name: specOf(product, id).name, product: product.card };
    });
    return [{ use_time, code: code.code, course }];
  }
  if (type === 2 && cardId) {
    // The page wants days, the card counts weeks: 4 weeks become 28 days.
    const { name, total_week } = savingCardOf(call, cardId);
    const card = { name, period_validity: total_week * 7 };
    return [{ ...membership, card_id: cardId, card }];
  }
  if (type === 3 && level) {
    // The name comes from the level, but the length from the code, as each code sets its own
    // number of days.
    const { id, name } = memberLevel(call, level.id);
    const valid_date = `${level.days}天`;
    return [{ ...membership, level_id: id, level: { name }, valid_date }];
  }
  return [];
}

/** The sample student's membership, a card that has run out, and courses held from the start: all came by codes. */
export function addSampleCodes(school: School): void {
  const user = sampleStudent(school);
  if (!user) return;
  const owner: Owner = { school, user };
  const { codes, redemptions } = redeemCodes(school);
  const year = 365 * dayLength;

  const userId = user.id;
  // Only records a code and its use, and grants nothing: what it stands for is held already. The
  // number follows the length of the list, so after the 11 codes handed out above the first is
  // QM20260012. With a limit of 1 and this use, nobody else can redeem it.
  function add(at: number, brings: Partial<RedeemCode>): Redemption {
    const code = { code: `QM${20260001 + codes.length}`, limit: 1, ...brings };
    const redemption = { code, userId, at };
    codes.push(code);
    redemptions.push(redemption);
    return redemption;
  }
  // Courses that already have a line came some other way and are left alone, as are those held
  // forever, which have no end to count back from.
  const courses = holdings(owner).filter(
    ({ productId, until, line }) =>
      !line && until !== forever && findProduct(productId).type === 3,
  );
  for (const held of courses) {
    // The redemption is dated 365 days before the course ends, at half past nine: one held until
    // 2027-03-01 was redeemed on 2026-03-01. Keeping it as the line ties the course to its log
    // entry.
    held.line = add(Date.parse(`${held.until}T09:30`) - year, {
      specs: [held.specId],
    });
  }
  // Counting back from the end by the same 365 days that the code brings keeps the log in step
  // with the membership.
  add(levelTerms.endOf(owner, 2) - year, { level: { id: 2, days: 365 } });
  add(Date.now() - 40 * dayLength, { cardId: 1 });
}
