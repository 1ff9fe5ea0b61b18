import { expect, test } from "vitest";
import type { OwnedProduct, ProductDetail } from "../src/common/api/product";
import { products } from "./catalogue/products";
import { handlers as productHandlers } from "./families/product";
import { handlers as bankHandlers } from "./families/question_bank";
import { handlers as userHandlers } from "./families/user";
import { joinHandlers } from "./handlers";
import { createSchool } from "./school";

const handlers = joinHandlers([productHandlers, bankHandlers, userHandlers]);
const school = createSchool();
const [user] = school.users;

function ask(path: string, body: Record<string, unknown>): unknown {
  return handlers[path]?.({ school, user, body });
}

test("refuses two handlers for one address", () => {
  expect(() => joinHandlers([productHandlers, productHandlers])).toThrow(
    "Two handlers for /product/",
  );
});

test("every product has a page whose prices and promotions agree", () => {
  expect(new Set(products.map(({ type }) => type)).size).toBe(14);
  for (const { id, card } of products) {
    const detail = ask("/product/detail", { id: String(id) }) as ProductDetail;
    const [{ sale_price, activity } = { sale_price: -1, activity: undefined }] =
      detail.specs;
    expect(activity?.type ? activity.act_price : sale_price).toBe(
      card.sale_price,
    );
    expect(Boolean(detail.seckill)).toBe(card.is_seckill === 1);
    expect(Boolean(detail.discount)).toBe(card.is_discount === 1);
  }
});

test("what is claimed for nothing is owned; what costs money is not given away", () => {
  const mine = (type: number) =>
    (ask("/user/myProduct", { type }) as OwnedProduct[]).map(
      ({ product_id }) => product_id,
    );
  expect(mine(10)).not.toContain(1004);
  ask("/product/getFreePower", { product_id: 1004 });
  expect(mine(10)).toContain(1004);
  expect(() => ask("/product/getFreePower", { product_id: 502 })).toThrow(
    "需要购买",
  );
  expect(mine(5)).not.toContain(502);
});
