/** Gifts for those who bought the school's products in other shops: they come for the number of the order. */
import type { GiftCoupon } from "../../src/common/api/coupon";
import type {
  GiftGrant,
  GiftPackage,
  GiftMaterial,
  GiftRule,
} from "../../src/common/api/package_qrcode";
import { startCampaign } from "../gift_campaigns";
import { sumOf } from "../money";
import { points } from "../payments";
import { Refusal, schoolState, type Call, type UserCall } from "../school";
import { giveCoupons, grant } from "./coupons";
import { giveLevel, memberLevel } from "./members";
import { giveProduct } from "./owned";
import { findProduct, specOf, squarePicture } from "./products";

/**
 * One step of a package. A tier gives coupons in every case; points, gold days and products are
 * optional, and both `tierOnWire` and `hand` have to cope with their absence.
 */
interface Tier {
  id: number;
  name: string;
  /** What the order must have cost. */
  from: number;
  /**
   * Each entry carries its own number of pieces: `tierOnWire` multiplies by `num` when it adds up
   * the value.
   */
  coupons: GiftCoupon[];
  points?: number;
  /** Of the gold level. */
  memberDays?: number;
  /**
   * Product numbers, which `findProduct` turns into products both for showing and for giving.
   */
  products?: number[];
}

/**
 * Texts and tiers of one package. The order of the tiers matters: `exchangeOrder` takes the last
 * one that the order reaches and names the first one as the minimum.
 */
interface Package {
  useNotes: string;
  findingOrder: string;
  /** The cheapest first. */
  tiers: Tier[];
}

const goldLevel = 2;

/**
 * By the number of the package. The ids of the tiers go out as `rule_id` and into the campaign, so
 * they are not positions in the list.
 */
const packages: Record<number, Package> = {
  1: {
    useNotes:
      "<ol><li>优惠券在“我的-优惠券”中查看，下单时自动抵扣</li><li>积分和会员即时到账</li><li>助学资料在“我的学习”中打开</li></ol>",
    findingOrder:
      "<h3>在购物软件里</h3><p>打开“我的订单”，点开所购商品的订单，在订单信息中复制订单编号。</p><h3>在包裹上</h3><p>快递面单的备注栏印有订单编号。</p><p>一个订单号只能领取一次，退款的订单不能领取。</p>",
    tiers: [
      { id: 11, name: "入门礼包", from: 39, coupons: [grant("立减5元", 1)] },
      {
        id: 12,
        name: "进阶礼包",
        from: 99,
        coupons: [grant("立减5元", 1), grant("满99减10", 2)],
        points: 100,
        products: [802],
      },
      {
        id: 13,
        name: "全能备考礼包",
        from: 199,
        coupons: [
          grant("立减5元", 2),
          grant("满99减10", 3),
          grant(
            "满299减100",
            1,
            [301, 305, 401].map((id) => findProduct(id).card),
          ),
        ],
        points: 300,
        memberDays: 30,
        products: [307, 306, 802],
      },
    ],
  },
  2: {
    useNotes: "",
    findingOrder: "",
    tiers: [
      { id: 21, name: "随书礼包", from: 59, coupons: [grant("满99减10", 2)] },
    ],
  },
};

/**
 * Shared by showing and exchanging, so that an unknown number ends in the same refusal both times.
 */
function findPackage(id: number): Package {
  const found = packages[id];
  if (!found) throw new Refusal("礼包不存在或已下架");
  return found;
}

/**
 * Describes a product as a gift, with the version that `specOf` finds for 0. Missing pictures and
 * type names become empty texts. The sale price is kept because `tierOnWire` adds it to the total.
 */
const materialOf = (id: number): GiftMaterial => {
  const product = findProduct(id);
  const { name, img, product_type_name = "" } = product.card;
  return {
    product_id: id,
    product_type: product.type,
    product_type_name,
    product_name: name,
    img: squarePicture(product.type, img) ?? "",
    attr_name: specOf(product, 0).name,
    sale_price: product.card.sale_price,
  };
};

/**
 * Turns a tier into what the app shows. The total adds the coupons (pieces times discount), the
 * sale prices of the products and, if there are gold days, the first price of that level, or 0 if
 * it has none. Points are not counted in it.
 */
function tierOnWire(call: Call, tier: Tier): GiftRule {
  const { name, from, coupons, memberDays } = tier;
  // Looked up for every tier, but used only where `memberDays` is set; otherwise `vip` is null.
  const level = memberLevel(call, goldLevel);
  const product = (tier.products ?? []).map(materialOf);
  return {
    name,
    min_price: from,
    total_value: sumOf([
      ...coupons.map(({ num, detail }) => num * detail.discount_amount),
      ...product.map(({ sale_price }) => sale_price),
      memberDays ? (level.pay_rules[0]?.price ?? 0) : 0,
    ]),
    coupons,
    gift_integral: tier.points ?? 0,
    vip: memberDays
      ? {
          name: level.name,
          valid_name: `${memberDays}天`,
          privilege_count: 7,
          discount: level.discount,
          is_free_shipping: Number(level.is_free_shipping),
          question_analysis: [1, 2, 4, 5, 6],
        }
      : null,
    product,
  };
}

/**
 * Only shows what there is: nothing is handed out or marked as used here.
 */
export function giftPackage(call: Call, id: number): GiftPackage {
  const { useNotes, findingOrder, tiers } = findPackage(id);
  return {
    package_qcode_use_explain: useNotes,
    gain_order_explain: findingOrder,
    rules: tiers.map((tier) => tierOnWire(call, tier)),
  };
}

/* ---------- order numbers ---------- */

interface OutsideOrder {
  id: number;
  paid: number;
  /** The phone number of the buyer, where the other shop tells it. */
  buyer?: string;
  isRefunded?: boolean;
}

/**
 * By the number that the student types in. The keys are texts, and `id` is a different number,
 * which goes out as `order_id`.
 */
const orders: Record<string, OutsideOrder> = {
  "26010029": { id: 8201, paid: 29 },
  "26010049": { id: 8202, paid: 49 },
  "26010129": { id: 8203, paid: 129 },
  "26010299": { id: 8204, paid: 299 },
  "26010399": { id: 8205, paid: 399 },
  "26010066": { id: 8206, paid: 299, isRefunded: true },
  "26010077": { id: 8207, paid: 299, buyer: "13900139000" },
  "26010088": { id: 8208, paid: 299 },
};

/** The numbers of orders whose gifts have been handed out. */
const usedOrders = schoolState(() => new Set(["26010088"]));

/** Finds the best gifts that the order pays for, and hands them out once. */
export function exchangeOrder(
  call: UserCall,
  packageId: number,
  code: string,
): GiftGrant {
  // Comes first, so that a wrong package is refused before anything is said about the order.
  const { tiers } = findPackage(packageId);
  // `hasOwn` keeps inherited names such as "toString" from being found as orders.
  const order = Object.hasOwn(orders, code) ? orders[code] : undefined;
  if (!order) throw new Refusal("订单号不存在，请核对后重新输入");
  // An order without a `buyer` can be redeemed by whoever enters its number.
  if (order.buyer && order.buyer !== call.user.mobile) {
    throw new Refusal("该订单属于其他学员，请用下单的手机号登录后领取");
  }
  if (order.isRefunded) throw new Refusal("该订单已退款，不能领取礼包");
  // One set for the whole school, not for each package: an order redeemed for package 1 is also
  // used up for package 2.
  const used = usedOrders(call.school);
  if (used.has(code)) throw new Refusal("该订单号已领取过礼包");
  // The tiers rise in price, so the last that fits is the best. 129 paid in package 1 passes 39
  // and 99 but not 199, which gives tier 12.
  const tier = tiers.findLast(({ from }) => order.paid >= from);
  // An order that is too small is refused before it is marked, so its number stays unused. 29 paid
  // in package 1 names 39 as the minimum.
  if (!tier) {
    throw new Refusal(`订单金额未达到${tiers[0]?.from}元，不能领取礼包`);
  }
  used.add(code);
  hand(call, tier);
  const { id: ruleId, name, coupons } = tier;
  startCampaign(call, { packageId, ruleId, orderId: order.id, name, coupons });
  return { name, rule_id: ruleId, order_id: order.id };
}

/**
 * Gives every part of the tier to the student. It checks nothing itself: `exchangeOrder` must have
 * accepted and marked the order before.
 */
function hand(call: UserCall, tier: Tier): void {
  giveCoupons(call, tier.coupons);
  if (tier.points) points.change(call, tier.points, `礼包：${tier.name}`);
  if (tier.memberDays) giveLevel(call, goldLevel, tier.memberDays);
  for (const id of tier.products ?? []) giveProduct(call, findProduct(id), 0);
}
