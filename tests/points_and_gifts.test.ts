/*
 * Follows points and gifts from the goods page to the order list, with the exchange refused, its
 * answer lost, the goods sold out or the gift taken back. The page is driven through the shared
 * journey, and the requests the server received show what was really sent. Refusals are set up
 * through `interfere` and must be removed before the attempt that is meant to succeed.
 */
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const goods = "/pages/shopPackage/ShopDetailPage/ExchangeDetailPage";

test("points buy a coupon, for which the sharer is remembered and no address asked", async () => {
  const page = await journey.open(`${goods}?id=2&shareId=77`, {
    signedIn: true,
  });
  await page.getByText("满减券10元").waitFor();
  await page.getByRole("button", { name: "立即兑换" }).click();
  const exchange = page.getByRole("button", { name: "确认兑换" });
  await exchange.waitFor();
  // Read once the confirm button is there, so an address would already be on the page if the
  // coupon asked for one.
  expect(await page.getByText("文三路").count()).toBe(0);

  journey.app.server.interfere.set("/IntegralProduct/exchange", () => {
    throw new Refusal("积分不足");
  });
  await exchange.click();
  await page.getByText("积分不足").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  journey.app.server.interfere.delete("/IntegralProduct/exchange");
  await exchange.click();
  await page.getByText(/兑换成功$/).waitFor();
  await page.waitForURL(/userPackage\/MyOrderListPage/);
  // Index 1 is the second attempt, the first having been refused. The whole body is compared, so
  // an address sent along would fail the test, and 77 has to come from the page's shareId.
  expect(journey.received("/IntegralProduct/exchange")[1]?.body).toEqual({
    m_id: 61,
    id: 2,
    number: 1,
    share_id: 77,
  });
  // The refused attempt booked nothing, so the price of 50 is taken once: 320 - 50 = 270.
  expect(await journey.call("/user/personalTalentData")).toMatchObject({
    base: { integral: 270 },
  });
});

test("points are taken once when the answer to the exchange is lost", async () => {
  const page = await journey.open(
    "/pages/shopPackage/CreateOrderPage/exchangeCreateOrderPage?gid=2&count=1",
    { signedIn: true },
  );
  await page.route(/IntegralProduct\/exchange/, async (route) => {
    // The request really reaches the server and is carried out there; aborting afterwards makes
    // the page see a broken connection. It still has to find its way to the order list without a
    // second exchange.
    await route.fetch();
    await route.abort();
  });
  const exchange = page.getByRole("button", { name: "确认兑换" });
  await exchange.click();
  await page.waitForURL(/userPackage\/MyOrderListPage/);
  expect(journey.received("/IntegralProduct/exchange")).toHaveLength(1);
});

test("what has run out is not exchanged; goods that are gone lead back", async () => {
  const page = await journey.open(`${goods}?id=6`, { signedIn: true });
  await page.getByRole("button", { name: "立即兑换" }).click();
  await page.getByText("商品库存不足").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  // The second goods page is opened over the first in the running app. Confirming that the goods
  // are gone then has to lead to the shop's list.
  await page.evaluate((url) => (location.hash = url), `${goods}?id=99`);
  await page.getByText("商品不存在").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("立减5元无门槛券").first().waitFor();
});

test.each([1, 2])(
  "a gift is claimed once, and goods of type %i are sent to the student's address",
  async (type) => {
    // Buying this product is what puts a gift on the student's list, from which the ids for the
    // page are taken.
    await journey.call("/order/create", {
      type: "normal",
      product_id: 101,
      attr_id: 1011,
      number: 1,
      address_id: 1,
      pay_type: "yue",
    });
    const [gift] = (await journey.call("/user/myGift")) as {
      id: number;
      product: { id: number };
      specs: { id: number };
    }[];
    const { interfere } = journey.app.server;
    interfere.set("/user/receiveGift", () => {
      throw new Refusal("赠品已被收回");
    });
    // With this refused too, the page has to show the rules and the address without the product's
    // details. The retry fetches those once the handlers are cleared.
    interfere.set("/order/sure", () => {
      throw new Refusal("商品已下架");
    });
    const page = await journey.open(
      `/pages/shopPackage/CreateOrderPage/CreateGiftOrderPage?id=${gift?.id}&product_id=${gift?.product.id}&product_type=${type}&specsId=${gift?.specs.id}`,
      { signedIn: true },
    );
    const claim = page.getByRole("button", { name: "确认兑换" });
    await page.getByRole("heading", { name: "购物须知" }).waitFor();
    await page.getByText("文三路").waitFor();
    await claim.click();
    await page.getByText("赠品已被收回").waitFor();
    await page.getByRole("button", { name: "确定" }).click();

    interfere.clear();
    await page.getByRole("button", { name: "重试" }).click();
    await page.getByText("已选：").waitFor();
    await claim.dblclick();
    await page.waitForURL(/MyGiftPage/);
    // The first request is the refused one. Matching against a list of one also checks the length,
    // so the double click may send just one more.
    expect(journey.received("/user/receiveGift").slice(1)).toMatchObject([
      { body: { id: gift?.id, address_id: 1 } },
    ]);
    expect((await journey.call("/user/myGift")) as object[]).toContainEqual(
      expect.objectContaining({ id: gift?.id, is_receive: 1, can_receive: 0 }),
    );
  },
);
