/** What is bought: quotes, confirmations, the cart and the shop's orders. */
import type { DeliveryAddress } from "./address";
import type { Id } from "./endpoint";
import type {
  GiftItem,
  ProductCard,
  ProductSpec,
  ProductType,
  UsableCoupon,
  VipUpsell,
} from "./product_types";

/** WeChat Pay, Alipay, or the wallet's balance. */
export type PayType = "wx" | "ali" | "yue";

/** "done": nothing is left to pay. */
export type PayStatus = "done" | "paying";

/** What every call that creates an order answers. */
export interface PaymentTicket<Payment = string> {
  order_id: number;
  pay_status: PayStatus;
  /** The order string for the phone payment. */
  payment: Payment;
}

/** One version of a product, and how many. Texts come from entry parameters. */
export interface SpecChoice {
  product_id: Id;
  attr_id: Id;
  number: Id;
}

export interface BundlePartType {
  type: ProductType;
  title: string;
}

export interface BundlePart {
  product: ProductCard;
}

export interface PriceQuote {
  /** For the whole count. */
  priceData: { price: number; payAmount: number; discountAmount: number };
  /** The best first. */
  user_coupon: UsableCoupon[];
  /** Bundles: what they hold, by type. */
  product_types?: BundlePartType[];
  detail_specs?: BundlePart[];
}

/* ---------- creating an order ---------- */

/** From a product's page, from the cart, or the claim of a gift. */
export type OrderKind = "normal" | "cart" | "gift";

export interface OrderSelection extends Partial<SpecChoice> {
  type: OrderKind;
  /** Lines of the cart, joined by ",". */
  cart_ids?: string;
  coupon_id?: Id;
  /** 0 without delivery. */
  address_id?: number;
  share_id?: Id;
  /** A member level (with its duration) or a saving card bought along. */
  level_id?: number;
  card_id?: number;
  valid_date?: string;
}

export interface NewOrder extends OrderSelection {
  use_point?: 0;
  yguserid?: Id;
  customer_notes?: string;
  /** The question whose answer is bought. */
  ask_reply_id?: Id;
  pay_type: PayType;
  paymethod: PayType;
  isgzh: 0;
}

export interface ConfirmedLine extends Pick<
  ProductCard,
  "product_type" | "name" | "img" | "sub_title" | "background_color"
> {
  specs: (Pick<ProductSpec, "name" | "sale_price"> & { number: number })[];
  gift?: { img: string }[];
}

export interface OrderConfirmation {
  info: ConfirmedLine[];
  /** 0 where nothing applies. */
  priceData: {
    price: number;
    shippingFee: number;
    vipAmount: number;
    savingAmount: number;
    activityAmount: number;
    /** In tenths: 8.5. */
    vipDiscount: number;
    vipDiscountAmount: number;
    couponFee: number;
    payAmount: number;
  };
  user_coupon?: UsableCoupon[];
  /** Above 0: the coupon that the server has applied. */
  coupon_id: number;
  vip_recommend: VipUpsell | null;
  template_one: string;
}

/* ---------- the cart ---------- */

export interface CartLine {
  id: number;
  /** The product. */
  gid: number;
  spec_id: number;
  number: number;
  /** The most that can be typed, where the school sets a limit besides the stock. */
  quantity?: number;
  product: ProductCard;
  specs: ProductSpec[];
  gift?: { img: string }[];
}

/* ---------- orders ---------- */

/**
 * 0 unpaid, 1 to ship, 2 partly shipped, 3 shipped, 4 received, 5 closed, 6 after-sale asked for, 7 after-sale
 * under way, 8 refunded, 9 exchanged, 10 paid back for clocking in.
 */
export type ShopOrderStatus = 0 | 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10;

export type ShopOrderFilter =
  "all" | "unpay" | "unship" | "unrecive" | "uncomment" | "refund";

export interface OrderLine {
  id: number;
  /** By which after-sale names the line. */
  od_id: number;
  product: ProductCard & {
    open_presale?: number;
    expect_shipping_time?: string;
  };
  product_id: number;
  attr_id: number;
  specs_name: string;
  sale_price: number;
  num: number;
  order_status: ShopOrderStatus;
  cancomment: number;
  is_refund: number;
}

export interface AfterSaleRecord {
  id: number;
  /** Anything else returns the goods for money. */
  type: "REFUND" | "BARTER" | "RETURN";
  /** 1 asked for, 2 paid back, 108 to be sent back, 110 sent back, 113 arrived, 114 replacement sent. */
  refund_status: number;
  reason: string;
  money: number;
  create_time: string;
  refund_no: string;
  /** Seconds left for sending the goods back. */
  morerefundbacktime: number;
  /** Set once the school has named where to. */
  refund_address_id: number;
  back_address: string;
  back_name: string;
  back_phone: string;
  is_agree: number;
  return_shipping?: { express: string; number: string } | null;
}

export interface ShopOrder {
  id: number;
  order_no: string;
  status: ShopOrderStatus;
  /** Never empty; the first line stands for the order. */
  detail: OrderLine[];
  gifts?: GiftItem[];
  order_price: number;
  shipping_fee: number;
  vip_level_fee: number;
  card_fee: number;
  discount: number;
  pay_price: number;
  /** Seconds left to pay. */
  overtime: number;
  create_time: string;
  payment_time: string;
  /** 0 before shipping, then a text. */
  send_time: string | 0;
  confirm_time: string;
  /** Empty text when there is none. */
  express_info: { name: string; no: string } | "";
  user_address?: Pick<DeliveryAddress, "region" | "address" | "name" | "phone">;
  /** How many after-sale requests there were. */
  hasrefund: number;
  /** 1: too late for after-sale. */
  is_settle: number;
  hasEntity: number;
  allEntity: number;
  is_comment: number;
  cancomment: number;
  /** These three only for `show_refund_text` 1, the last only for 2. */
  refundtext?: string[];
  can_refund_money?: number;
  template_Ids?: string[];
  refund?: AfterSaleRecord;
}

/** One after-sale request of an order's history. */
export interface AfterSaleLogRow extends Pick<
  AfterSaleRecord,
  "refund_no" | "reason" | "money" | "create_time"
> {
  typename: string;
  /** 1: settled by the school. */
  platform: number;
  refund_status_name: string;
  refuse_reason: string;
  refund_time: string;
  refuse_time: string;
}

/** 1 money back, 2 goods back for money, 3 exchange. */
export type AfterSaleType = 1 | 2 | 3;

export interface AfterSaleRequest {
  order_id: Id;
  type: AfterSaleType;
  /** Left out where the school names none. */
  reason?: string;
  explain: string;
  money: number;
  reason_img: string[];
  /** `od_id` of the lines. */
  selids: number[];
}

export interface ExpressTrackEntry {
  status: string;
  time: string;
  content: string;
}

export interface OrderLineReview extends OrderLine {
  descscore: number;
  shippscore: number;
  servicescore: number;
  content: string;
}
