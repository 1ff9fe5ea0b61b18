/** Products as their own pages show them. */
import type { ExamRules, ProductDetail } from "../../src/common/api/product";
import { daysFromNow, dayText } from "../dates";
import { toCents } from "../money";
import { attemptRules } from "../question_bank/attempts";
import { examProducts } from "../question_bank/papers";
import { numberOf, type Call } from "../school";
import { assessment } from "./assessment_papers";
import { assessInfo } from "./assessments";
import { campDays } from "./clock_camps";
import { campPeriod } from "./camp_days";
import { allLessonsOf, chaptersOf, subjectOf } from "./contents";
import { descriptionOf, picturesOf } from "./descriptions";
import { couponsForProduct, usableCoupons } from "./coupons";
import { storeSettings } from "../families/shop_index";
import { isFavourite } from "./favourites";
import { sessionsOf } from "./live";
import { memberOffer, shipsFreeTo } from "./members";
import { forever } from "./holdings";
import { ownedUntil, owns } from "./owned";
import { partsOf } from "./parts";
import {
  giftsOf,
  linkedTask,
  priceOf,
  productsWithTask,
  specOf,
  tasksOf,
  type Product,
} from "./products";
import { saleOf } from "./promotions";
import { cartCount } from "../shop/cart";
import { specsNow } from "../shop/stock";

/** Members study it for nothing; nobody else may buy it. */
const membersOnly = new Set([306]);

/** Given to those who have joined a study group, and open the page from there. */
const groupProducts = new Set([1003, 1102]);

/**
 * Both must hold: the product is one of the group's, and the request carries a positive
 * `work_act_id`. The same product opened without that number is shown as an ordinary one.
 */
export const isOfGroup = ({ body }: Call, { id }: Product): boolean =>
  groupProducts.has(id) && numberOf(body, "work_act_id") > 0;

/**
 * Gives undefined when no exam paper has this product's number, and `exam_info` is then left
 * undefined.
 */
function examRules(call: Call, id: number): ExamRules | undefined {
  const exam = examProducts.find((each) => each.id === id);
  return (
    exam && {
      ...attemptRules(call, exam),
      answer_time: exam.minutes,
      question_count: exam.questionIds.length,
      score: 100,
      linked_product_ids: productsWithTask(id),
    }
  );
}

/** The buttons of exams and clock-in camps call their price one "after the coupon" whenever that has a number. */
function afterCoupon(
  call: Call,
  { id, card }: Product,
): Partial<ProductDetail> {
  // A card without a coupon is left alone. The empty result overrides nothing, so the card's own
  // price stays.
  const { coupon, sale_price: price } = card;
  if (!coupon) return {};
  // `usableCoupons` sorts by the amount taken off, so the first is the best. It finds nothing for
  // a visitor who is not signed in, which leads to the last branch below.
  const [best] = usableCoupons(call, [{ id, price }]);
  // A price of 99 with a coupon of 10 off leaves 89. If the coupon covers the whole price, nothing
  // is left and the full price is shown instead, with coupon number 0 so that the button doesn't
  // call it a price after the coupon.
  const left = toCents(price - (best?.discount_amount ?? 0));
  // Without a price the button would claim it for nothing.
  return best && left > 0
    ? {
        sale_price: left,
        coupon: {
          ...best.coupon,
          valid_end_time: String(best.coupon.valid_end_time),
        },
      }
    : { coupon: { ...coupon, id: 0 } };
}

/** What only products of some types have. */
function byType(call: Call, product: Product): Partial<ProductDetail> {
  const { school, user } = call;
  const { type, id, card } = product;
  switch (type) {
    case 1:
    case 2: {
      // Shipping is free either through the product itself or through what the caller is entitled
      // to. The flag and the fee below both follow from this one value, so they can't contradict
      // each other.
      const isFree = card.is_free_shipping || shipsFreeTo(call);
      return {
        cart_num: user ? cartCount({ school, user }) : 0,
        expect_shipping_time: card.is_presale ? dayText(daysFromNow(14)) : "",
        is_free_shipping: isFree ? 1 : 0,
        shipping_fee: isFree ? 0 : 8,
        after_sales_service: {
          seven_day_no_reason_return: 1,
        },
      };
    }
    case 3:
      return {
        is_end: 1,
        cata_number: chaptersOf(product).length,
        hot: card.virtual_sales,
        course_content_count: allLessonsOf(product).length,
      };
    case 4: {
      // Counts the parts of a class by product type, using the same type numbers as the cases of
      // this switch: 3 for courses, 6 for live courses, 8 for question sets.
      const countOf = (kind: number) =>
        partsOf(product).filter((part) => part.type === kind).length;
      return {
        class_course_number: countOf(3),
        class_tiku_number: countOf(5),
        class_live_number: countOf(6),
        class_tiji_number: countOf(8),
      };
    }
    case 6:
      return {
        // On a live course's own page 100 marks the big class.
        max_users: card.max_users || 100,
        total_live_number: sessionsOf(id).length,
        teachers: subjectOf(product).teachers.map((nickname) => ({
          nickname,
          avatar: `/pictures/avatar/${nickname}.png`,
        })),
      };
    case 8:
      // Only chapters of question sets carry `qnumber`; the default of 0 keeps the sum a number if
      // one lacks it.
      return {
        qnumber: chaptersOf(product).reduce(
          (sum, { qnumber = 0 }) => sum + qnumber,
          0,
        ),
        open_watermark: 0,
        watermark_text: "",
      };
    case 10:
      // `afterCoupon` may replace `sale_price` and `coupon`. That works because `detailOf` spreads
      // the result of this function last.
      return { ...afterCoupon(call, product), exam_info: examRules(call, id) };
    case 11:
      // The daily number is a quarter of the sales, rounded down: 1001 sales show 250. The award
      // is promised only where there is a fee to give back, so free camps have an empty text.
      return {
        ...afterCoupon(call, product),
        day_clock_user: Math.floor((card.virtual_sales ?? 0) / 4),
        clock_info: {
          task_num: campDays(product),
          way_str: "综合打卡",
          end_info: "",
          award_str: card.sale_price > 0 ? "满勤返还报名费" : "",
          linked_product_ids: productsWithTask(id),
        },
      };
    case assessment:
      return { assess_info: assessInfo(call, product) };
    default:
      return {};
  }
}

/**
 * Later entries override earlier ones: the card comes first, then shared fields, coupons and sale,
 * and `byType` last. Moving `byType` up could let card or sale values replace the price after the
 * coupon. The points in `gift_integral` still come from the card's own price, so 299 gives 29
 * whatever coupon applies.
 */
export function detailOf(call: Call, product: Product): ProductDetail {
  const { card, id } = product;
  const isOwned = owns(call, product);
  // Kept apart from `power`, since ownership without an end is reported as an empty
  // `power_end_time`, which by itself doesn't tell whether the product is owned.
  const until = ownedUntil(call, product);
  const specs = specsNow(call.school, product);
  // Offers are chosen by the dearest spec, so a coupon from 299 on is shown if at least one spec
  // costs that much, even when the cheaper ones don't reach it. `user_coupon` below instead goes
  // by the price of `specOf(product, 0)`.
  const dearest = Math.max(...specs.map(priceOf));
  return {
    ...card,
    specs: specs.map((spec) => {
      // Only specs with a `stage` have a camp period. The others pass through unchanged and get no
      // opening date or `power` of their own.
      if (!spec.stage) return spec;
      // Here `power` is set for each period, so a student may hold one period of a camp and not
      // another, apart from the `power` of the product as a whole.
      const { isHeld, opens } = campPeriod(call, spec.id);
      return {
        ...spec,
        open_start_short: opens.slice(5),
        open_start_str: opens,
        power: isHeld ? 1 : 0,
      };
    }),
    head_imgs: picturesOf(product),
    main_video: id === 101 ? "/media/unboxing.mp4" : "",
    content: descriptionOf(product),
    power: isOwned ? 1 : 0,
    power_end_time: until === forever ? "" : until,
    is_proper_product: membersOnly.has(id) ? 1 : 0,
    is_collect: isFavourite(call, product) ? 1 : 0,
    user_coupon: usableCoupons(call, [
      { id, price: priceOf(specOf(product, 0)) },
    ]),
    ...couponsForProduct(call, id, dearest),
    ...saleOf(product),
    is_member_discount: card.is_user_free ?? 0,
    vip_recommend: card.is_user_free
      ? memberOffer(call, storeSettings(call.school).member_savings_top === 2)
      : null,
    gifts: giftsOf(product),
    gift_integral: Math.floor(card.sale_price / 10),
    workchatstatus: isOfGroup(call, product) ? 1 : 0,
    workchat: isOfGroup(call, product) ? { name: card.name } : null,
    goods_detail_is_show_barrage: 1,
    goods_detail_is_show_sales_volume: 1,
    goods_detail_is_show_buy_record: 1,
    evaluate_show: 1,
    order_num: card.virtual_sales ?? 0,
    is_recommend_hot_rank: [101, 301].includes(id) ? 1 : 0,
    recommendhotNumber: 1,
    task_clock: tasksOf(id)
      .filter((task) => task >= 1100)
      .map(linkedTask),
    task_exams: tasksOf(id)
      .filter((task) => task < 1100)
      .map(linkedTask),
    is_show_userlevel: membersOnly.has(id) && !isOwned ? 1 : 0,
    show_level_id: membersOnly.has(id) ? 2 : 0,
    ...byType(call, product),
  };
}
