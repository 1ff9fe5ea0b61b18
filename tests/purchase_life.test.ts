/*
 * Takes purchases through their whole life against the sample server, from the cart to delivery,
 * review, return and refund, and from a bought bank to its first question. The student acts on the
 * page while the merchant acts by direct calls, and the two must take turns in the order of the
 * real process. After the steps that could move money, the server's books and the wallet are
 * checked, starting from a balance of 128.5. The wallet may change at payment and at refund, and
 * nowhere between.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { ShopOrder } from "../src/common/api/order";
import { checkBooks } from "../sample-server/books";
import { useJourney } from "./app";

const journey = useJourney();
const details = "/pages/shopPackage/ShopDetailPage";
/**
 * Text must match in full, or `提交` would also find `提交退货单号`. A pattern matches wherever it fits.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });

/** The books add up after every step, and the wallet holds what is expected. */
async function check(money: number) {
  checkBooks(journey.app.server.school);
  const wallet = await journey.call("/wallet/myWallet");
  // Prices are fractions, and subtracting them leaves tiny errors, so the amounts are compared
  // closely, not exactly.
  expect((wallet as { user_money: number }).user_money).toBeCloseTo(money);
}

/**
 * Has to start on the order confirmation page and leaves the student at the orders, with the
 * payment made.
 */
async function payFromWallet(page: Page) {
  await button(page, "提交订单").click();
  await page.getByRole("radio", { name: "余额支付" }).click();
  await button(page, "立即支付").click();
  await button(page, "查看订单").click();
}

/**
 * Relies on the list beginning with the newest order. With no orders the result is undefined,
 * which is why callers use `?.`.
 */
async function lastOrder() {
  const orders = await journey.call("/user/orderList", { status: "all" });
  return (orders as ShopOrder[])[0];
}

test("goods are bought together, followed, received and reviewed, and some of them given back", async () => {
  const goods = `${details}/GoodsDetailPage?id=`;
  const page = await journey.open(`${goods}106`, { signedIn: true });
  // The merchant's step happens on the server alone, so the page is reloaded to learn of it.
  const merchant = async (order_id: number, act: string) => {
    await journey.call("/sample/merchant", { order_id, act });
    await page.reload();
  };
  // The page and the sheet have buttons of the same name, so the second click is confined to the
  // sheet. It waits for the stock to be shown first, and for the sheet to close, which would
  // otherwise cover the next click.
  const addToCart = async () => {
    const sheet = page.getByRole("dialog");
    await button(page, "加入购物车").click();
    await sheet.getByText("剩余").waitFor();
    await sheet.getByRole("button", { name: "加入购物车" }).click();
    await sheet.waitFor({ state: "hidden" });
  };
  await addToCart();
  await page.evaluate((url) => (location.hash = url), `${goods}102`);
  // Until this heading appears the first product may still be on screen, and would be added twice.
  await page.getByRole("heading", { name: /密卷/ }).first().waitFor();
  await addToCart();
  await button(page, /购物车 ?2/).click();
  await page.getByRole("checkbox", { name: "全选" }).check();
  // Two products with one piece each, plus one more of the first, make the 3 in 结算(3).
  await button(page, "增加").first().click();
  await button(page, "结算(3)").click();
  // Filling the cart costs nothing.
  await check(128.5);

  await payFromWallet(page);
  await button(page, /真题详解/)
    .first()
    .click();
  await page.getByText("已付款等待商家发货").waitFor();
  const order = await lastOrder();
  const id = Number(order?.id);
  // Taken from what the order says was paid, so the test doesn't depend on discounts or postage.
  const left = 128.5 - Number(order?.pay_price);
  await check(left);

  await merchant(id, "ship");
  await button(page, "查看物流").first().click();
  await page.getByText("运输中").waitFor();
  await page.goBack();
  await button(page, "确认收货").click();
  await button(page, "确定").click();
  await page.getByText("交易完成").waitFor();
  await check(left);

  await button(page, "去评价").click();
  const texts = page.getByPlaceholder(/您的评价/);
  await texts.first().fill("解析很细");
  await texts.last().fill("难度合适");
  await button(page, "发布").click();
  await page.getByText("订单评价成功").waitFor();
  await button(page, "申请售后").click();
  // Just one of the two products is given back, so the refund covers a part of the order.
  await page.getByRole("checkbox", { name: /密卷/ }).check();
  await button(page, /售后类型/).click();
  await button(page, "退款退货").click();
  await button(page, "确定").click();
  await page.getByPlaceholder(/补充描述/).fill("买多了");
  await button(page, "提交").click();
  await page.getByText("售后申请提交成功").waitFor();
  await page.getByRole("alertdialog").getByRole("button").click();
  await button(page, "售后进度").waitFor();
  await check(left);

  // The return only moves on in this order: the merchant agrees, the student sends the parcel
  // number, the merchant receives the goods and then refunds. The balance stays at `left` until
  // that last step.
  await merchant(id, "agreeReturn");
  await button(page, "售后进度").click();
  await button(page, /物流公司/).click();
  await button(page, "确定").click();
  await page.getByPlaceholder("请输入物流单号").fill("SF1");
  await button(page, "提交退货单号").click();
  await button(page, "售后进度").waitFor();
  await merchant(id, "receiveReturn");
  await check(left);
  await merchant(id, "refund");
  await button(page, /售后历史/).click();
  await page.getByText("退款完成").waitFor();
  const { refund } = (await journey.call("/user/orderDetail", {
    id,
    show_refund_text: 2,
  })) as ShopOrder;
  // Makes sure that there is a real amount before it is added; a missing refund would fail here.
  expect(refund?.money).toBeGreaterThan(20);
  await check(left + Number(refund?.money));
});

test("a bank that was bought opens in the study centre", async () => {
  const page = await journey.open(`${details}/QuestionDetailPage?id=502`, {
    signedIn: true,
  });
  await button(page, "立即抢购").click();
  await page.getByRole("dialog").getByText("实付").waitFor();
  await button(page, "立即购买").click();
  await payFromWallet(page);
  const order = await lastOrder();
  await check(128.5 - Number(order?.pay_price));

  // Used twice, as a locator is looked up anew at each click: first it finds the bank among the
  // orders, then on the details of the order, where it opens the study centre.
  const bank = button(page, /初级会计实务/).first();
  await bank.click();
  await page.waitForURL(/MyOrderDetailPage/);
  await bank.click();
  await page
    .getByRole("tab", { name: "初级会计实务", selected: true })
    .waitFor();
  await button(page, "章节练习").click();
  await button(page, /练习会计要素/).click();
  await page.getByRole("radio", { name: /^A/ }).first().waitFor();
});
