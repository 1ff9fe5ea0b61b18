/*
 * Lays changes over one shipped order and checks which actions the list and the detail page offer
 * for it, then how unknown states, parcels and times come out.
 */
import type { ShopOrder } from "@/common/api/order";
import { expect, test } from "vitest";
import {
  detailActions,
  listActions,
  orderTimes,
  showsParcel,
  statusView,
} from "./order_status";

/**
 * Every condition of tracking and receiving holds here, so a row needs to name only what differs.
 * `allEntity` is left out, which counts as not set.
 */
const goods = {
  status: 3,
  is_settle: 0,
  hasEntity: 1,
  send_time: "2026-05-01 09:00",
  express_info: { name: "顺丰速运", no: "SF1" },
  create_time: "created",
  payment_time: "paid",
  confirm_time: "",
} as ShopOrder;

// Each row holds a name, the changes to `goods`, the actions in the list and those on the order's
// own page. The partly shipped row shows the two rules for tracking apart: without a date the list
// hides it, while the parcel details still offer it on the page.
test.each<[string, object, string, string]>([
  ["unpaid", { status: 0 }, "cancel pay", "cancel pay"],
  ["to ship", { status: 1 }, "", "refund"],
  [
    "partly shipped, without a date",
    { status: 2, send_time: 0 },
    "",
    "refund track",
  ],
  ["shipped", {}, "track receive", "refund track receive"],
  [
    "codes as texts",
    { status: "3", is_settle: "0", hasEntity: "1" },
    "track receive",
    "refund track receive",
  ],
  ["settled", { is_settle: 1 }, "track receive", "track receive"],
  [
    "shipped without a parcel number",
    { express_info: "" },
    "track receive",
    "refund receive",
  ],
  [
    "received",
    { status: 4, is_comment: 0, cancomment: 1 },
    "track",
    "refund track review",
  ],
  [
    "reviewed",
    { status: 4, is_comment: 1, cancomment: 1 },
    "track",
    "refund track",
  ],
  [
    "only digital",
    { status: 4, hasEntity: 0, allEntity: 0, send_time: "0", express_info: "" },
    "",
    "",
  ],
  ["after-sale", { status: 6 }, "track", "track revoke progress"],
  ["refunded", { status: 8 }, "track", "track progress"],
  ["exchanged", { status: 9 }, "", ""],
  ["of a state to come", { status: 11 }, "", ""],
])("what an order offers: %s", (_, changes, inList, inDetail) => {
  const order = { ...goods, ...changes } as ShopOrder;
  // Joining the actions checks their order too, which is the order of the buttons.
  expect(listActions(order).join(" ")).toBe(inList);
  expect(detailActions(order).join(" ")).toBe(inDetail);
});

test("an unknown state stays without words, and times show once they are there", () => {
  expect(statusView({ status: 11 as never }).label).toBe("");
  expect(showsParcel({ ...goods, status: 9 })).toBe(false);
  // State 8 would allow a time of receipt, but `confirm_time` is empty here, so three of the four
  // remain.
  expect(orderTimes({ ...goods, status: 8 }).map(([label]) => label)) //
    .toEqual(["创建时间", "支付时间", "发货时间"]);
});
