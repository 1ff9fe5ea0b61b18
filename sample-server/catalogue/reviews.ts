/** What other students say of a product, and who bought it. */
import type {
  ProductComment,
  PurchaseRecord,
} from "../../src/common/api/product";
import { classmates } from "../classmates";
import { daysFromNow, timeSince, timeText } from "../dates";
import {
  schoolState,
  type SampleUser,
  type School,
  type UserCall,
} from "../school";
import type { Product } from "./products";

/**
 * Picked by product number plus position, so neighbouring products start with different remarks,
 * and a list longer than eight repeats them.
 */
const remarks: [score: number, text: string][] = [
  [5, "老师讲得很细，零基础也能跟上，已经学完一半了。"],
  [5, "性价比很高，比自己找资料省时间。"],
  [4, "内容不错，希望更新再快一点。"],
  [5, "客服回复及时，遇到问题当天就解决了。"],
  [5, "第二次买了，上次就是靠它通过的。"],
  [3, "整体可以，有两处排版小错误，已经反馈。"],
  [5, "每天学一点，坚持下来真的有进步！"],
  [4, "重点突出，适合考前冲刺。"],
];

/** Goods and classes that few have bought have no reviews yet. */
const reviewCount = ({ card }: Product) =>
  Math.min(24, Math.floor((card.virtual_sales ?? 0) / 50));

/**
 * Steps of 3 through 25 classmates meet everyone once before anyone returns. At most 24 reviews
 * therefore have different authors, while a list of 30 purchases repeats people from the 26th on.
 */
const personAt = (product: Product, i: number) =>
  classmates[(product.id + i * 3) % classmates.length]?.user ?? {
    avatar: "",
    nickname_two: "",
  };

/** What this school's students have written, by products. */
const written = schoolState(() => new Map<number, ProductComment[]>());

export function addReview(
  school: School,
  { id }: Product,
  review: ProductComment,
): void {
  // Putting the new review in front keeps the list in order without sorting. The map gets a new
  // array, so a list read earlier doesn't change.
  written(school).set(id, [review, ...(written(school).get(id) ?? [])]);
}

/** The newest first. */
export function reviewsOf(school: School, product: Product): ProductComment[] {
  // Nothing here is random, so a product shows the same people and remarks at each call. 348 sales
  // give 6 reviews, 1260 give the full 24.
  const others = Array.from({ length: reviewCount(product) }, (_, i) => {
    const [score, content] = remarks[(product.id + i) % remarks.length] ?? [
      5,
      "",
    ];
    // Review i is dated 2i + 1 days back, so they run 1, 3, 5 days ago and are already newest
    // first.
    return {
      ...personAt(product, i),
      create_time: timeText(daysFromNow(-i * 2 - 1)),
      score,
      content,
    };
  });
  return [...(written(school).get(product.id) ?? []), ...others];
}

/**
 * The buyer is kept whole, and the name is shortened only when the list is shown.
 */
interface Purchase {
  buyer: SampleUser;
  count: number;
  at: number;
}

/** What this school's students have bought, by products. */
const bought = schoolState(() => new Map<number, Purchase[]>());

export function addPurchase(
  { school, user }: UserCall,
  { id }: Product,
  count: number,
): void {
  const purchase = { buyer: user, count, at: Date.now() };
  bought(school).set(id, [purchase, ...(bought(school).get(id) ?? [])]);
}

/** The newest first. */
export function purchasesOf(
  school: School,
  product: Product,
): PurchaseRecord[] {
  const own = (bought(school).get(product.id) ?? []).map(
    ({ buyer, count, at }) => ({
      avatar: "/pictures/avatar/student.png",
      nickname: `${buyer.nickname.slice(0, 1)}**`,
      str: "购买了",
      num: count,
      time: timeSince(at),
    }),
  );
  // Missing sales count as none, so such a product lists only purchases made here.
  const count = Math.min(30, product.card.virtual_sales ?? 0);
  const others = Array.from({ length: count }, (_, i) => {
    const { avatar, nickname_two } = personAt(product, i);
    // These times are relative to the moment of asking: the first is just now, the thirtieth 203
    // minutes ago. Free products are received, not bought.
    return {
      avatar,
      nickname: `${nickname_two.slice(0, 1)}**`,
      str: product.card.sale_price > 0 ? "购买了" : "领取了",
      num: 1,
      time: i ? `${i * 7}分钟前` : "刚刚",
    };
  });
  return [...own, ...others];
}
