/*
 * Follows a buyer from a product to the zone where several pieces together cost less, and from
 * another product to the ranking of what sells best. The tests steer the server through
 * `interfere`: they hold back a price, refuse a request or change a list, and then look at what
 * the page keeps and what it asks for again. An interference stays in force until it is replaced
 * or deleted, so the order of these calls is part of each test.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { ProductCard } from "../src/common/api/product";
import { Refusal, sampleLogin } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const details = "/pages/shopPackage/ShopDetailPage";
const zone =
  "/pages/shopPackage/moreDiscountPage/moreDiscountPage?product_id=106";
const exams = "英语四级历年真题详解";

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
/**
 * Waits until the message is really gone, as it would otherwise still lie over the button that is
 * tapped next.
 */
const closeMessage = async (page: Page, text: string) => {
  const message = page.getByRole("alertdialog").filter({ hasText: text });
  await message.getByRole("button").click();
  await message.waitFor({ state: "detached" });
};

test("from a product to what is cheaper with it, into the cart, and back to the zone", async () => {
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  // The price is worked out at once, and just the answer for two pieces waits for `release()`. So
  // the quote for three overtakes it.
  journey.app.server.interfere.set("/order/calcPrice", async (body, run) => {
    const quote = run();
    if (Number(body.number) === 2) await held;
    return quote;
  });
  const page = await journey.open(`${details}/GoodsDetailPage?id=106`, {
    signedIn: true,
  });
  await button(page, "更多商品").click();
  await page.getByText("第2件享9折").waitFor();
  await button(page, "规则").click();
  await page.getByText("2、第3件商品享受8折优惠").waitFor();
  await button(page, "关闭").click();

  await button(page, `选购${exams}`).click();
  const sheet = page.getByRole("dialog").filter({ hasText: "数量" });
  const add = sheet.getByRole("button", { name: "加入购物车" });
  await sheet.getByText("剩余 200 件").waitFor();
  // The price of two comes after that of three, and is neither shown nor takes its place.
  await sheet.getByRole("button", { name: "增加" }).click();
  // While the price of the chosen number is unknown, nothing can be put into the cart.
  expect(await add.isDisabled()).toBe(true);
  await sheet.getByRole("button", { name: "增加" }).click();
  await sheet.getByText("97.2", { exact: true }).waitFor();
  // Listens before letting go of the answer, which might otherwise be over before anyone waits for
  // it.
  const late = page.waitForResponse(/calcPrice/);
  release();
  await late;
  // Gives the page a frame to take in the late price. Without it the check could pass just because
  // nothing had been drawn yet.
  await page.evaluate(() => new Promise(requestAnimationFrame));
  expect(await sheet.getByText("97.2", { exact: true }).isVisible()).toBe(true);
  await add.click();
  // The cart counts pieces, not kinds: three of one product make 3.
  await button(page, "购物车 3").waitFor();

  // What was chosen is still there.
  await button(page, `选购${exams}`).click();
  await sheet.getByLabel("数量").getByText("3").waitFor();
  // Back closes the sheet and stays in the zone, whose cart button is used next.
  await page.goBack();
  await sheet.waitFor({ state: "hidden" });

  await button(page, "购物车 3").click();
  await page.getByRole("checkbox", { name: exams }).waitFor();
  await button(page, /更多商品/).click();
  await button(page, "购物车 3").waitFor();
});

test("who has to sign in first is led back to the zone", async () => {
  const page = await journey.open(zone);
  await button(page, `选购${exams}`).click();
  await page.getByText("密码登录").click();
  await page.getByLabel("手机号：").fill(sampleLogin.mobile);
  await page.getByLabel("密码：").fill(sampleLogin.password);
  await page.getByRole("checkbox").check();
  await button(page, "立即登录").click();
  // The tap that led to the login isn't repeated by the app, but the zone is there again without
  // being opened anew.
  await button(page, `选购${exams}`).click();
  await button(page, "加入购物车").click();
  await button(page, "购物车 1").waitFor();
});

test("what is refused is told, and leaves cart and goods as they were", async () => {
  const { interfere } = journey.app.server;
  // Setting a path again replaces what was set before, so a refusal lasts until `delete` or the
  // next `set` for the same path.
  const refuse = (path: string, text: string) =>
    interfere.set(path, () => {
      throw new Refusal(text);
    });
  refuse("/product/getMultiItemProduct", "活动太火爆");
  const page = await journey.open(zone, { signedIn: true });
  await closeMessage(page, "活动太火爆");
  interfere.delete("/product/getMultiItemProduct");
  await button(page, "重试").click();

  refuse("/order/checkNumber", "每人限购一件");
  await button(page, `选购${exams}`).click();
  await button(page, "加入购物车").click();
  await closeMessage(page, "每人限购一件");
  // The exact name, without a number, shows that the cart is still empty.
  await button(page, "购物车").waitFor();
  expect(journey.received("/cart/addcart")).toHaveLength(0);

  // Without versions there is nothing to choose: the product's own page sells it.
  interfere.set("/product/getMultiItemProduct", (_body, run) => {
    const { list, ...rest } = run() as { list: ProductCard[] };
    return { ...rest, list: list.map((card) => ({ ...card, specs: [] })) };
  });
  await page.reload();
  await button(page, `选购${exams}`).click();
  await page.waitForURL(/GoodsDetailPage\?id=106/);

  // Set before going back, as the zone asks for its goods again on return. That this fails may be
  // told, but mustn't take away the goods already shown.
  refuse("/product/getMultiItemProduct", "活动太火爆");
  await page.goBack();
  await closeMessage(page, "活动太火爆");
  await button(page, exams).waitFor();
});

test("the ranking marks its first five, and is asked for anew on return", async () => {
  const page = await journey.open(`${details}/ShopDetailPage?id=301`);
  await button(page, /热销榜/).click();
  const rows = page.getByRole("listitem");
  // Seven rows have to be there first, so that five marks mean a limit and not a short list.
  await rows.nth(6).waitFor();
  // Takes the latest request, as other lists may have used the same path before.
  expect(journey.received("/product/list").at(-1)?.body).toMatchObject({
    product_type: "3",
    sortType: "real_sales",
    pricesort: "desc",
    limit: 20,
  });
  expect(await page.getByText("TOP").count()).toBe(5);

  journey.app.server.interfere.set("/product/list", (_body, run) =>
    (run() as ProductCard[]).reverse().slice(0, 3),
  );
  const first = await rows.first().getByRole("button").innerText();
  await rows.nth(1).getByRole("button").click();
  // The pattern excludes 301, the product that the test began with, so it is another product's
  // page that has opened.
  await page.waitForURL(/ShopDetailPage\?id=(?!301)/);
  await page.goBack();
  // The fourth row goes when the shortened list has replaced the old one; until then the old first
  // row could still be read.
  await rows.nth(3).waitFor({ state: "detached" });
  expect(await rows.first().getByRole("button").innerText()).not.toBe(first);
  // With three rows left there are three marks: the limit of five isn't filled up.
  expect(await page.getByText("TOP").count()).toBe(3);
});
