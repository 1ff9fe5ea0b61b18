/** What the shop gives away as coupons. Products are marked with them, so this knows no products but their numbers. */
import type { Coupon } from "../../src/common/api/coupon";
import { daysFromNow, dayText } from "../dates";

/** Name, what it takes off and from which amount on, how many a claim gives, and the numbers of its products. */
const table = `
新人见面礼 | 5 | 0 | 1 |
文具教材券 | 10 | 99 | 1 |
课程通用券 | 100 | 299 | 1 |
班课专享券 | 200 | 1000 | 1 |
听力提分专享券 | 9 | 89 | 1 | 304
题库畅练券 | 8 | 48 | 3 | 502 503
教材囤货券 | 6 | 36 | 2 | 101 103 106
会计冲刺专享券 | 30 | 199 | 1 | 302 402
教资面试一站式备考券，讲练结合更省心 | 60 | 299 | 1 | 307 401
护考加油券 | 20 | 499 | 1 | 603
词汇书立减券 | 3 | 0 | 2 | 103 1402
周年庆限量券 | 300 | 1500 | 1 |
考试打卡专享券 | 8 | 19 | 1 | 1001 1102
`;

/** From the day on which a student gets one. */
export const validDays = 30;

export const offerText = (off: number, from: number) =>
  from ? `满${from}减${off}` : `立减${off}元`;

/** `serves`: the products that it is for; without any, it is for all. */
export const couponOffers: (Coupon & { serves: number[] })[] = table
  .trim()
  .split("\n")
  .map((row, index) => {
    const [name = "", ...rest] = row.split("|").map((cell) => cell.trim());
    const serves = (rest.pop() ?? "").split(" ").filter(Boolean).map(Number);
    const [off = 0, from = 0, copies = 1] = rest.map(Number);
    return {
      id: index + 1,
      name,
      discount_type: from ? 2 : 1,
      discount_amount: off,
      min_pay_amount: from,
      range_type: serves.length ? 1 : 0,
      consume_desc: offerText(off, from),
      valid_end_time: dayText(daysFromNow(validDays)),
      is_receive: 0,
      user_receive_number: copies,
      serves,
    };
  });

/** By what it says: "满99减10". */
export function couponNamed(text: string): Coupon {
  const found = couponOffers.find(({ consume_desc }) => consume_desc === text);
  if (!found) throw new Error(`No coupon says ${text}`);
  const { serves: _, ...coupon } = found;
  return coupon;
}
