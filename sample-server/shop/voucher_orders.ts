/** Vouchers that students have bought. Their copies are held like all other coupons. */
import type { Coupon } from "../../src/common/api/coupon";
import type { PaymentTicket } from "../../src/common/api/order";
import type {
  ProductCouponDetail,
  ProductCouponOrder,
} from "../../src/common/api/product_coupon";
import { offerText } from "../catalogue/coupon_offers";
import { giveCoupon, isExpired, type HeldCoupon } from "../catalogue/coupons";
import { heldLevel } from "../catalogue/members";
import { squarePicture } from "../catalogue/products";
import { findVoucher } from "../catalogue/vouchers";
import { daysFromNow, dayText, timeText, endOfDay } from "../dates";
import { toCents } from "../money";
import { findSale, sell, type Owner, type Sale } from "../payments";
import { Refusal, requiredNumber, userState, type UserCall } from "../school";

/**
 * Ties the voucher to its sale. The state is kept in the sale alone; times holds only what the
 * sale's callbacks below record.
 */
export interface VoucherOrder {
  voucher: ProductCouponDetail;
  sale: Sale;
  times: { made: number; paid?: number; refunded?: number };
}

export const voucherOrders = userState((): VoucherOrder[] => []);

/** Valid to the end of the day that the coupon names. */
function giveCopies(sale: Sale, voucher: ProductCouponDetail): HeldCoupon[] {
  // Both dates come from the same duration, so the printed day and the real expiry cannot drift
  // apart.
  const lastDay = daysFromNow(voucher.valid_duration);
  const endsAt = endOfDay(voucher.valid_duration);
  const { discount_amount: off, min_pay_amount: from } = voucher;
  // Describes a single copy, hence the receive number of 1. A range_type of 0 leaves products
  // undefined; any other gives a list, empty if the voucher names none.
  const coupon: Coupon = {
    id: voucher.id,
    name: voucher.name,
    discount_type: voucher.discount_type,
    discount_amount: off,
    min_pay_amount: from,
    range_type: voucher.range_type,
    products: voucher.range_type ? (voucher.canproduct ?? []) : undefined,
    consume_desc: offerText(off, from),
    valid_end_time: dayText(lastDay),
    is_receive: 1,
    user_receive_number: 1,
  };
  // One giveCoupon call for each copy: a user_receive_number of 3 hands out three coupons, all
  // carrying the sale's id.
  return Array.from({ length: voucher.user_receive_number }, () =>
    giveCoupon(sale, coupon, { endsAt, orderId: sale.id }),
  );
}

/** Copies of a refunded order are worth nothing from now on, not even those that a cancelled order gives back. */
function voidCopies(copies: HeldCoupon[]): void {
  for (const held of copies) {
    // Copies that have already run out keep their earlier end.
    if (!isExpired(held)) held.endsAt = Date.now();
  }
}

/**
 * Registers the sale with its two callbacks and files the order. No coupon is handed out here;
 * that waits for deliver.
 */
export function buyVoucher(
  call: UserCall<{ coupon_id?: unknown; pay_type?: unknown }>,
): PaymentTicket {
  const voucher = findVoucher(requiredNumber(call.body, "coupon_id"));
  // Tenths of the price: with a discount of 9, a voucher at 20 costs 18. A missing level or a
  // discount of 0 falls back to 10, the full price.
  const tenths = voucher.is_member_discount
    ? heldLevel(call)?.discount || 10
    : 10;
  const times: VoucherOrder["times"] = { made: Date.now() };
  // Shared by the two callbacks, so takeBack voids just what deliver handed out, and nothing if it
  // never ran.
  let copies: HeldCoupon[] = [];
  const ticket = sell(call, {
    title: voucher.name,
    price: toCents((voucher.price * tenths) / 10),
    deliver(sale) {
      times.paid = Date.now();
      copies = giveCopies(sale, voucher);
    },
    takeBack() {
      times.refunded = Date.now();
      voidCopies(copies);
    },
  });
  // The ticket carries only the order's id, while the list needs the sale itself.
  const sale = findSale(call, ticket.order_id);
  voucherOrders(call).push({ voucher, sale, times });
  return ticket;
}

/** Vouchers have covers like those of courses. */
const asCourse = 3;

/**
 * Keyed by the sale's state type, so a new state fails to compile until it has a number here.
 */
const statuses: Record<Sale["state"], number> = {
  unpaid: 0,
  paid: 1,
  closed: 2,
  refunded: 3,
};

/**
 * Searches the owner's list only, so an id that is not in it is refused as nonexistent.
 */
export function voucherOrder(owner: Owner, id: number): ProductCouponOrder {
  const order = voucherOrders(owner).find(({ sale }) => sale.id === id);
  if (!order) throw new Refusal("订单不存在");
  const { voucher, sale, times } = order;
  const textOf = (time: number | undefined) => (time ? timeText(time) : "");
  // Status and price are read from the sale at each call. For a voucher at 20 sold for 18, price
  // is 20, pay_price 18 and discount_price 2.
  return {
    status: statuses[sale.state],
    detail: [{ ...voucher, img: squarePicture(asCourse, voucher.img) ?? "" }],
    price: voucher.price,
    discount_price: toCents(voucher.price - sale.price),
    pay_price: sale.price,
    order_no: `QV20268${sale.id}`,
    create_time: timeText(times.made),
    payment_time: textOf(times.paid),
    refund_time: textOf(times.refunded),
  };
}
