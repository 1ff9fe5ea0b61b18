/*
 * Checks which buttons a product gets, in order, by joining their actions into one string, with
 * "-" for a button that has none.
 */
import type { ProductSpec } from "@/common/api/product";
import { expect, test } from "vitest";
import { goodsButtons } from "./goods_buttons";

/**
 * Specs carry only their stock, which is all `goodsButtons` reads of them; one with some left is
 * enough for "add buy".
 */
const stock = (...left: number[]) => ({
  specs: left.map((stock_num) => ({ stock_num }) as ProductSpec),
});
const soldOut = stock(0, 0);

test.each([
  ["goods", { product_type: 1, ...stock(0, 3) }, true, "add buy"],
  ["what has sold out", { product_type: 1, ...soldOut }, true, "- -"],
  ["materials", { product_type: "2", ...soldOut }, true, "buy"],
  [
    "a flash sale",
    { product_type: 1, is_seckill: 1, ...soldOut },
    true,
    "open",
  ],
  ["guests", { product_type: 2, ...soldOut }, false, "login login"],
])("for %s", (_, product, isLogin, expected) => {
  const actions = goodsButtons(product, isLogin).map(
    ({ action }) => action ?? "-",
  );
  expect(actions.join(" ")).toBe(expected);
});
