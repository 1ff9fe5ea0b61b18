/*
 * Checks which way a purchase takes for each kind of product, and that prices, coupons and counts
 * stay right while replies overlap or fail. Requests, navigation and error messages are replaced
 * by spies that push a short text to `steps`, so a test can compare the whole course of a
 * purchase, order included, with one list. `open` builds a purchase around a product that a test
 * can replace later, as a reload would. Tests that need late, refused or empty answers put their
 * own implementation in place of the spy's, which then logs nothing unless it does so itself.
 */
import * as orders from "@/common/api/order";
import * as products from "@/common/api/product";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import * as errors from "@/common/utils/errors";
import * as navigation from "@/common/utils/navigation";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { nextTick, shallowRef } from "vue";
import { usePurchase } from "./use_purchase";

type Detail = products.ProductDetail;
/**
 * Costs money unless a price of 0 is passed, which is what makes a version free to claim.
 */
const spec = (id: number, sale_price = 9) => ({ id, sale_price });
const coupon = (id: number) => ({ id });
/** Only what buying reads. */
const detail = (fields: object) =>
  ({
    product_type: 3,
    power: 0,
    user_coupon: [],
    ...fields,
  }) as never as Detail;
const reply = (payAmount: number, fields: object = {}) =>
  ({
    priceData: { price: payAmount, payAmount, discountAmount: 0 },
    user_coupon: [],
    ...fields,
  }) as never as orders.PriceQuote;

/** Everything that happens, in order. */
let steps: string[] = [];

// Spying again on a function that is already spied on returns the same spy, so the implementations
// set here also replace what the test before has put in.
beforeEach(() => {
  steps = [];
  setActivePinia(createPinia());
  useUserStore().token = "t";
  vi.spyOn(navigation, "goLogin").mockImplementation(() => {
    steps.push("login");
  });
  // The third argument holds the order's data: "order 1 8 3" is version 1 with coupon 8, ordered
  // as product type 3.
  vi.spyOn(navigation, "authOpenPage").mockImplementation((_url, _kind, to) => {
    steps.push(`order ${to?.specsId} ${to?.couponId} ${to?.product_type}`);
  });
  // Errors thrown while buying end here, so their messages take their place among the steps.
  vi.spyOn(errors, "alertError").mockImplementation(async (error) => {
    steps.push(errors.errorMessage(error));
  });
  // The price equals the version's id, so a figure tells which version it was asked for.
  vi.spyOn(orders, "orderCalcPrice").mockImplementation(async ({ attr_id }) => {
    steps.push(`quote ${attr_id}`);
    return reply(Number(attr_id));
  });
  vi.spyOn(products, "productGetFreePower").mockImplementation(
    async ({ attr_id }) => {
      // Only a camp's claim names a version, so "claim 2" is a camp and a bare "claim" anything
      // else.
      steps.push(attr_id ? `claim ${attr_id}` : "claim");
      return 1;
    },
  );
});

/**
 * `reload` only logs; a test that wants a newly loaded product assigns `product.value` itself.
 */
function open(fields: object) {
  const product = shallowRef<Detail | undefined>(detail(fields));
  const reload = async () => void steps.push("reload");
  return { product, purchase: usePurchase({ product, productId: 5, reload }) };
}

/**
 * Part of a price reply, not of the product: it makes the bundle an order of type 1, even where
 * the bundle is free.
 */
const goods = { detail_specs: [{ product: { product_type: 1 } }] };

// Each row has a name, the product's fields, extra fields for the price reply, and the expected
// steps. A row that ends in "quote" has opened the sheet and waits for the student. In the camp
// whose first periods are over, version 1 is dropped, version 4 is kept for its owner but sorted
// last, and so version 2 is quoted and ordered. A free bundle is quoted before it is claimed,
// since the reply decides between claim and order.
test.each<[string, object, object, string[]]>([
  ["one version", { specs: [spec(1)] }, {}, ["order 1 0 3"]],
  [
    "one version, with a coupon",
    { specs: [spec(1)], user_coupon: [coupon(8), coupon(9)] },
    {},
    ["order 1 8 3"],
  ],
  ["a free one", { specs: [spec(1, 0)] }, {}, ["claim", "reload"]],
  ["several", { specs: [spec(1), spec(2)] }, {}, ["quote 1"]],
  ["none", { specs: [] }, {}, ["quote 0"]],
  [
    "a bundle with a book",
    { product_type: 7, specs: [spec(1)] },
    goods,
    ["quote 1", "order 1 0 1"],
  ],
  [
    "a bundle without",
    { product_type: 7, specs: [spec(1)] },
    {},
    ["quote 1", "order 1 0 7"],
  ],
  [
    "a free bundle with a book, which needs an address",
    { product_type: 7, specs: [spec(1, 0)] },
    goods,
    ["quote 1", "order 1 0 1"],
  ],
  [
    "a free bundle without",
    { product_type: 7, specs: [spec(1, 0)] },
    {},
    ["quote 1", "claim", "reload"],
  ],
  ["a bank", { product_type: 5, specs: [spec(1, 0)] }, {}, ["quote 1"]],
  [
    "a class",
    { product_type: 4, specs: [spec(1, 0), spec(2)] },
    {},
    ["order 1 0 4"],
  ],
  [
    "a camp, whose first periods are over",
    {
      product_type: 9,
      // The student was in the second, too.
      specs: [
        { ...spec(1), stage: "5" },
        { ...spec(4), stage: "5", power: "1" },
        spec(2),
        spec(3),
      ],
    },
    { user_coupon: [coupon(8)] },
    ["quote 2", "order 2 8 9"],
  ],
  [
    "a free period of a camp",
    { product_type: 9, specs: [spec(2, 0), spec(3)] },
    {},
    ["claim 2", "reload"],
  ],
  [
    "a free exam without versions",
    { product_type: 10, sale_price: 0, specs: [] },
    {},
    ["claim", "reload"],
  ],
  [
    "a clock-in camp of several versions",
    { product_type: 11, sale_price: "9.90", specs: [spec(1), spec(2)] },
    {},
    ["order 1 0 11"],
  ],
  [
    "an assessment of several versions",
    { product_type: 12, specs: [spec(1), spec(2)], user_coupon: [coupon(8)] },
    {},
    ["order 1 8 12"],
  ],
  [
    "a free assessment",
    { product_type: 12, specs: [spec(1, 0)] },
    {},
    ["claim", "reload"],
  ],
  [
    "an assessment without versions",
    { product_type: 12, specs: [] },
    {},
    ["该商品暂时无法购买"],
  ],
])("buying %s", async (_, product, quoted, expected) => {
  // The price is 9 in every row, even for free versions: whether something is claimed depends on
  // the product's `sale_price`, not on the quote.
  vi.mocked(orders.orderCalcPrice).mockImplementation(async ({ attr_id }) => {
    steps.push(`quote ${attr_id}`);
    return reply(9, quoted);
  });
  await open(product).purchase.buy();
  expect(steps).toEqual(expected);
});

test("guests log in first, and a shop closed on iOS gives nothing away", async () => {
  const { purchase } = open({ specs: [spec(1, 0)] });
  // The login is looked up at each tap, so a purchase that is already open notices the change.
  useUserStore().token = undefined;
  await purchase.buy();
  await purchase.claim();
  await purchase.quote.show();
  useUserStore().token = "t";
  useGlobalStore().osName = "ios";
  useGlobalStore().systemInfos = { ios_need_address: "0" };
  // The version is free, yet the refusal comes before any claim.
  await purchase.buy();
  expect(steps).toEqual(["login", "login", "login", "IOS支付暂不可用"]);
});

// Type 1 is sold in any case, type 3 only where addresses are asked for, and types 5 and 9 not
// even then.
test.each([
  [1, "0", false],
  [3, "0", true],
  [3, "1", false],
  [5, "1", true],
  [9, "1", true],
])(
  "type %i on an iPhone without payments, addresses asked for: %s",
  (product_type, ios_need_address, refused) => {
    useGlobalStore().osName = "ios";
    useGlobalStore().systemInfos = { ios_need_address };
    const { purchase } = open({ product_type, specs: [spec(1, 0)] });
    expect(purchase.isRefused).toBe(refused);
  },
);

test("a refused claim is no success", async () => {
  vi.mocked(products.productGetFreePower).mockResolvedValue(false);
  // The missing "reload" matters too: after a refusal the product has not changed hands.
  expect(await open({ specs: [spec(1, 0)] }).purchase.claim()).toBe(false);
  expect(steps).toEqual([]);
});

test("only the price of the chosen version is ever shown", async () => {
  const specs = [spec(1), spec(2), spec(3)];
  const { purchase, product } = open({ specs, user_coupon: [coupon(8)] });
  const { quote } = purchase;
  await quote.show();
  expect(quote.isOpen).toBe(true);
  expect(quote.figures?.payAmount).toBe(1);

  // Holds the pending requests in the order they were made, so the test can answer them in
  // another.
  const replies: ((answer: orders.PriceQuote) => void)[] = [];
  vi.mocked(orders.orderCalcPrice).mockImplementation(
    () => new Promise((resolve) => replies.push(resolve)),
  );
  const [, second, third] = quote.specs;
  const picked = [second, third].map((each) => each && quote.pick(each));
  expect(quote.figures).toBeUndefined();
  // Version 3, picked last, is answered first. The late reply for version 2 must then change
  // neither the price nor the coupon.
  replies[1]?.(reply(3, { user_coupon: [coupon(9)] }));
  replies[0]?.(reply(2, { user_coupon: [coupon(10)] }));
  await Promise.all(picked);
  expect(quote.figures?.payAmount).toBe(3);
  expect(quote.couponId).toBe(9);

  // The product has loaded again while the sheet is open: the choice stays.
  product.value = detail({ specs: [spec(1), spec(3)] });
  // The replaced product is noticed by a watcher, which runs only after a tick.
  await nextTick();
  expect([quote.spec?.id, quote.figures]).toEqual([3, undefined]);
  replies[2]?.(reply(4));
  await vi.waitFor(() => expect(quote.figures?.payAmount).toBe(4));
  // This reply brings no coupons, so coupon 9 of the earlier one must not linger.
  expect(quote.couponId).toBe(0);
});

test.each([null, [], {}])(
  "a price that doesn't come is not passed over in silence: %j",
  async (answer) => {
    vi.mocked(orders.orderCalcPrice).mockResolvedValue(answer as never);
    const { purchase } = open({ specs: [spec(1), spec(2)] });
    await purchase.buy();
    expect(purchase.quote.isOpen).toBe(false);
    expect(steps).toEqual(["价格获取失败，请稍后重试"]);
  },
);

test("several pieces are priced and ordered together, never fewer than one", async () => {
  vi.mocked(orders.orderCalcPrice).mockImplementation(async ({ number }) =>
    reply(Number(number) * 9),
  );
  const { purchase, product } = open({ product_type: 1, specs: [spec(1)] });
  const { quote } = purchase;
  await purchase.buy();
  // A count of 0 leaves one piece at 9; 2 and 3 pieces cost 18 and 27.
  for (const [next, payAmount] of [
    [0, 9],
    [2, 18],
    [3, 27],
  ] as const) {
    const asked = quote.setCount(next);
    if (next) expect(quote.figures).toBeUndefined();
    await asked;
    expect(quote.figures?.payAmount).toBe(payAmount);
  }
  // Neither closing the sheet nor loading the product again may reset the three pieces.
  quote.isOpen = false;
  product.value = detail({ product_type: 1, specs: [spec(1)] });
  await purchase.confirm();
  expect(vi.mocked(navigation.authOpenPage).mock.lastCall?.[2]).toMatchObject({
    specsId: 1,
    count: 3,
  });
});

test("a count that is refused doesn't keep the sheet closed, which alone can change it", async () => {
  let limit = 3;
  vi.mocked(orders.orderCalcPrice).mockImplementation(async ({ number }) => {
    if (Number(number) > limit) throw new errors.Refused("每人限购");
    return reply(9);
  });
  const { quote, buy } = open({ product_type: 1, specs: [spec(1)] }).purchase;
  const reopen = async () => {
    quote.isOpen = false;
    await buy();
    return [quote.isOpen, quote.count];
  };
  await buy();
  await quote.setCount(3);
  await quote.setCount(4);
  // Four were refused, so the count is back at 3, the last one that got a price.
  expect(await reopen()).toEqual([true, 3]);

  // The student has bought two of them.
  limit = 1;
  // Three are now too many, and the sheet stays closed once. The next attempt starts from one
  // piece, which the limit allows.
  expect(await reopen()).toEqual([false, 3]);
  expect(await reopen()).toEqual([true, 1]);
});

test("who taps while the product loads again is not ignored", async () => {
  const fields = { product_type: 9, specs: [spec(1)] };
  const { purchase, product } = open(fields);
  const tap = purchase.buy();
  // Replaced while the quote of the tap is still under way; the tap must still lead to its order.
  product.value = detail({ ...fields, specs: [spec(1)] });
  await tap;
  expect(steps).toEqual(["quote 1", "order 1 0 9"]);
});

test("the next student gets neither the price nor the coupon of the one before", async () => {
  const { purchase } = open({ specs: [spec(1)], user_coupon: [coupon(8)] });
  await purchase.quote.show();
  useUserStore().token = "another";
  await nextTick();
  expect([purchase.quote.isOpen, purchase.quote.figures]).toEqual([
    false,
    undefined,
  ]);
  // The product still lists coupon 8 of the student before, yet the order goes out with coupon 0.
  await purchase.buy();
  expect(steps.at(-1)).toBe("order 1 0 3");
});

test("an assessment is not ordered with a coupon that is gone", async () => {
  const fields = { product_type: 12, specs: [spec(1)] };
  const { purchase, product } = open({ ...fields, user_coupon: [coupon(8)] });
  // No tick is awaited: an assessment's coupon is read from the product at the moment of ordering.
  product.value = detail(fields);
  await purchase.buy();
  expect(steps).toEqual(["order 1 0 12"]);
});

test("a claim whose answer was lost may have worked: the product is loaded again", async () => {
  vi.mocked(products.productGetFreePower).mockRejectedValue(new Error("断网"));
  await open({ specs: [spec(1, 0)] }).purchase.buy();
  // The reload starts before the error is passed on, hence this order.
  expect(steps).toEqual(["reload", "断网"]);
});
