/** What the school sells as vouchers: so many of a coupon, for some days. */
import type { ProductCouponDetail } from "../../src/common/api/product_coupon";
import { Refusal } from "../school";
import { products, squarePicture } from "./products";

/** Name, cover, what one coupon takes off and from which amount on, price, buyers, how many coupons, for how many days, and the products that they are for. The first is the oldest. */
const table = `
课程通用券：全场课程可用 | teacher-course | 50 | 299 | 9.9 | 1260 | 2 | 30 |
教材抵用券 | english-course | 10 | 0 | 0 | 348 | 1 | 7 |
教资笔试面试专享券：全程班与精讲课都能用 | teacher-class | 100 | 299 | 19 | 86 | 1 | 60 | 305 307
教资备考三件套：笔试、面试、题库都能用的通用抵扣券，全年有效 | teacher-sprint | 30 | 0 | 19.9 | 999 | 3 | 365 |
会计题库八折起 | accounting-bank | 14 | 68 | 2.9 | 1000 | 1 | 30 | 502
四六级词汇书券 | english-words | 5 | 0 | 1 | 75 | 2 | 15 | 103 106
班课立减券 | teacher-class | 200 | 1000 | 39 | 212 | 1 | 90 | 401 402
会计冲刺班券 | accounting-sprint | 20 | 199 | 5 | 431 | 1 | 30 | 302
护考题库券 | nurse-bank | 8 | 48 | 0 | 527 | 1 | 14 | 503
英语听力课券 | english-course | 10 | 89 | 1.5 | 62 | 1 | 30 | 304
教资速记课券 | teacher-course | 15 | 59 | 3 | 308 | 1 | 30 | 306
会计陪跑班券 | accounting-class | 80 | 880 | 16 | 41 | 1 | 60 | 402
`;

/** No product and no points goods have these numbers: links to all of them are asked for by number alone. */
const firstId = 2001;

const cover = (name: string) => `/pictures/cover/${name}.png`;

export const vouchers: ProductCouponDetail[] = table
  .trim()
  .split("\n")
  .map((row, index) => {
    const [name = "", img = "", ...rest] = row.split("|").map((s) => s.trim());
    const served = (rest.pop() ?? "").split(" ").filter(Boolean).map(Number);
    const [off = 0, from = 0, price = 0, sales = 0, copies = 1, days = 30] =
      rest.map(Number);
    const serving = products.filter(({ id }) => served.includes(id));
    return {
      id: firstId + index,
      name,
      img: cover(img),
      head_imgs: [cover(img), ...serving.flatMap(({ card }) => card.img ?? [])],
      product_type_name: "商品券",
      discount_type: from ? 2 : 1,
      discount_amount: off,
      min_pay_amount: from,
      price,
      original_price: off * copies,
      virtual_sales: sales,
      range_type: served.length ? 1 : 0,
      /** They know what they cost now. */
      get canproduct() {
        if (!serving.length) return undefined;
        return serving.map(({ type, card }) => ({
          ...card,
          img: squarePicture(type, card.img),
        }));
      },
      user_receive_number: copies,
      valid_duration: days,
      is_member_discount: index % 2 ? 0 : 1,
      after_sales_service: price > 0 ? 1 : 0,
      vip_recommend: null,
      template_one: "",
      content: `<h3>使用说明</h3><ul><li>下单时自动抵扣，每笔订单限用一张</li><li>订单取消后，未过期的券会退回账户</li></ul>`,
    };
  });

export function findVoucher(id: number): ProductCouponDetail {
  const voucher = vouchers.find((each) => each.id === id);
  if (!voucher) throw new Refusal("商品券不存在或已下架");
  return voucher;
}
