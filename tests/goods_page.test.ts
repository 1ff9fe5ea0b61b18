/*
 * Tests a product's page in a browser: ordering, the cart and the film. Where the sample data
 * don't offer a situation, a test replaces a server reply through interfere, either by running the
 * real handler and changing a few fields of its answer or by refusing outright.
 */
import { expect, test } from "vitest";
import type { PriceQuote } from "../src/common/api/order";
import type { ProductDetail } from "../src/common/api/product";
import { Refusal } from "../sample-server/school";
import { drawFinger, useJourney } from "./app";

const journey = useJourney();
const goods = (id: number) =>
  `/pages/shopPackage/ShopDetailPage/GoodsDetailPage?id=${id}`;

test("a student orders two pieces at the price shown for two, and no more than there are", async () => {
  // Only bundles hold other products.
  journey.app.server.interfere.set("/order/calcPrice", (_, run) => ({
    ...(run() as PriceQuote),
    detail_specs: null,
  }));
  const page = await journey.open(goods(106), { signedIn: true });
  await page.getByRole("button", { name: "立即购买" }).click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("剩余").waitFor();
  // From the second piece on they are cheaper.
  await sheet.getByRole("button", { name: "增加" }).click();
  await sheet.getByText("实付¥68.4").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  await page.waitForURL(/CreateOrderPage/);
  // The route and its query stand behind the #, where URL sees a mere fragment. Without that sign
  // the query is parsed, and specsId, count and the others can be read.
  const { searchParams } = new URL(page.url().replace("#", ""));
  expect(Object.fromEntries(searchParams)).toMatchObject({
    specsId: "1061",
    count: "2",
    gid: "106",
    product_type: "1",
  });

  await page.goBack();
  // One piece is left while the price is still quoted for two, so the refusal has to come at the
  // purchase.
  journey.app.server.interfere.set("/product/detail", (_, run) => {
    const detail = run() as ProductDetail;
    return {
      ...detail,
      specs: detail.specs.map((spec) => ({ ...spec, stock_num: 1 })),
    };
  });
  await page.reload();
  await page.getByRole("button", { name: "立即购买" }).click();
  await sheet.getByRole("button", { name: "增加" }).click();
  await sheet.getByText("实付¥68.4").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  await page.getByRole("alertdialog").getByText("商品库存不足").waitFor();
  expect(page.url()).toContain("GoodsDetailPage");
});

test("the cart counts what the server has put into it, and nothing that it refuses", async () => {
  const page = await journey.open(goods(106), { signedIn: true });
  const cart = page.getByRole("button", { name: /购物车/ }).first();
  // Digits are all that is kept of the label: a label with 3 in it gives 3, and one without digits
  // gives Number(""), which is 0.
  const count = async () => Number((await cart.innerText()).replace(/\D/g, ""));
  const add = async () => {
    const bar = page.getByRole("main");
    await bar.getByRole("button", { name: "加入购物车" }).click();
    const sheet = page.getByRole("dialog");
    await sheet.getByText("剩余").waitFor();
    await sheet.getByRole("button", { name: "加入购物车" }).click();
  };
  await cart.waitFor();
  const before = await count();
  await add();
  await expect.poll(count).toBeGreaterThan(before);

  const after = await count();
  journey.app.server.interfere.set("/order/checkNumber", () => {
    throw new Refusal("每人限购一件");
  });
  await add();
  await page.getByRole("alertdialog").getByText("每人限购一件").waitFor();
  expect(await count()).toBe(after);
  // The first add made this one request; the refused number check must stop the second before it
  // gets here.
  expect(journey.received("/cart/addcart")).toHaveLength(1);
});

test("the film about a product stops when the student swipes on to its pictures", async () => {
  const page = await journey.open(goods(101));
  const film = page.locator("video");
  const isPaused = () =>
    film.evaluate((video: HTMLVideoElement) => video.paused);
  // Browsers may forbid a film with sound to start by script, hence muted. Looping matters too: a
  // film that reaches its end becomes paused by itself, and the test would pass without the swipe.
  await film.evaluate((video: HTMLVideoElement) => {
    video.muted = true;
    video.loop = true;
    return video.play();
  });
  expect(await isPaused()).toBe(false);

  const lift = await drawFinger(page, { x: 320, y: 100 }, { x: 40, y: 100 });
  await lift();
  await expect.poll(isPaused).toBe(true);
});
