/*
 * Covers what follows a purchase: returning goods, the deadline for sending them back, reviewing
 * an order and tracking a parcel. Each test starts from an order made by buy() through direct
 * calls, while answer() plays the merchant's part, so the browser has just the student's side to
 * do. The merchant's acts must come in their order, since a page offers the next step only once
 * the order has reached that state. Delayed or refused answers and a controlled clock then show
 * that a request is neither sent twice nor sent with outdated values.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { ShopOrder } from "../src/common/api/order";
import { checkBooks } from "../sample-server/books";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const pages = "/pages/userPackage";
/**
 * A plain text must match the whole name. Patterns serve buttons whose name also carries the
 * chosen value, such as 物流公司 followed by the company.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });

/** Two kinds of goods in one order, paid from the wallet. */
async function buy(...acts: string[]): Promise<number> {
  for (const [product_id, spec_id] of [
    [103, 1031],
    [106, 1061],
  ]) {
    // Awaited one after the other, so the cart lines get the ids 1 and 2 that the order names
    // below.
    await journey.call("/cart/addcart", { product_id, spec_id, number: 1 });
  }
  const { order_id } = (await journey.call("/order/create", {
    type: "cart",
    cart_ids: "1,2",
    address_id: 1,
    pay_type: "yue",
  })) as { order_id: number };
  // Acts run strictly in the order given, each after the answer to the one before.
  for (const act of acts) await answer(order_id, act);
  return order_id;
}
const answer = (order_id: number, act: string) =>
  journey.call("/sample/merchant", { order_id, act });

test("goods go back for the money of just the ticked lines", async () => {
  const id = await buy("ship");
  const page = await journey.open(`${pages}/RefundPage/RefundPage?id=${id}`, {
    signedIn: true,
  });
  await page.getByRole("checkbox", { name: /词汇/ }).check();
  await page.getByRole("checkbox", { name: /真题/ }).check();
  await button(page, /售后类型/).click();
  await button(page, "退款退货").click();
  await button(page, "确定").click();
  await button(page, /退货退款/).waitFor();
  await page.getByPlaceholder(/补充描述/).fill("买多了");

  // The amount of both lines comes late, and must not be sent for the one that is left.
  const { interfere } = journey.app.server;
  // From here on every calculation takes half a second, including the one set off by unticking.
  // The submission comes sooner than that and has to wait for the amount of the remaining line.
  interfere.set("/user/chooseRefundData", async (_, reply) => {
    await new Promise((resolve) => setTimeout(resolve, 500));
    return reply();
  });
  await page.getByRole("checkbox", { name: /真题/ }).uncheck();
  await button(page, "提交").dblclick();
  await page.getByText("售后申请提交成功").waitFor();
  const [request, ...others] = journey.received("/user/applyRefund");
  expect(others).toEqual([]);
  // Line ids are built from the order's: order 7 would have 701 as its first line. The reason was
  // not chosen in this test, so it is the one the form starts with.
  expect(request?.body).toMatchObject({
    type: 2,
    reason: "不想要了",
    selids: [id * 100 + 1],
  });

  // The merchant has to agree before the page offers to enter a parcel number.
  await answer(id, "agreeReturn");
  const route = `${pages}/RefundPage/RefundInfoPage?id=${id}`;
  const progress = await journey.open(route, { signedIn: true });
  // Submitted empty at first, which must lead to a message about the company and not to a request.
  await button(progress, "提交退货单号").click();
  await progress.getByText("请输入物流公司名称").last().waitFor();
  await button(progress, "确定").click();
  await button(progress, /物流公司/).click();
  await progress.getByPlaceholder(/过滤/).fill("中通");
  // With a single company left there is nothing to turn.
  await button(progress, "确定").click();
  await button(progress, /物流公司 ?中通快递/).waitFor();
  await progress.getByPlaceholder("请输入物流单号").fill("ZT1");
  await button(progress, "提交退货单号").dblclick();
  // Polled, because no text on the page marks the moment the request arrives.
  await expect
    .poll(() => journey.received("/user/addrefundNumber").length)
    .toBe(1);

  await answer(id, "receiveReturn");
  await answer(id, "refund");
  // Opened anew, because the merchant's acts happened outside the earlier page.
  const done = await journey.open(route, { signedIn: true });
  await done.getByText("商家已处理退款，已退回支付原账户").waitFor();
  await button(done, /售后历史/).click();
  await done.getByText("退款完成").waitFor();
  // Looks over the whole school's data after money has left the wallet and part of it has come
  // back.
  checkBooks(journey.app.server.school);
});

test("an amount that got lost is asked for again, and isn't taken for a lack of goods", async () => {
  const id = await buy("ship");
  const { interfere } = journey.app.server;
  const path = "/user/chooseRefundData";
  // The amount is refused as soon as the line is ticked. On submitting, that refusal must be
  // shown, not a complaint that nothing was selected.
  interfere.set(path, () => {
    throw new Refusal("稍后再试");
  });
  const page = await journey.open(`${pages}/RefundPage/RefundPage?id=${id}`, {
    signedIn: true,
  });
  await page.getByRole("checkbox", { name: /词汇/ }).check();
  await page.getByPlaceholder(/补充描述/).fill("买多了");
  await button(page, "提交").click();
  await page.getByRole("alertdialog", { name: "稍后再试" }).waitFor();
  await button(page, "确定").click();
  interfere.delete(path);
  // The tick and the text are left as they were; submitting again must itself ask for the missing
  // amount.
  await button(page, "提交").click();
  await page.getByText("售后申请提交成功").waitFor();
});

test("a request ends by itself when nothing is sent back in time by the school's clock, but only on its own page", async () => {
  const id = await buy("ship");
  const selids = [id * 100 + 1];
  // The request carries the amount, so it is asked of the server first, as the page would do.
  const { refund_money: money } = (await journey.call(
    "/user/chooseRefundData",
    { order_id: id, selids },
  )) as { refund_money: number };
  const body = { order_id: id, type: 2, selids, money, explain: "买多了" };
  await journey.call("/user/applyRefund", body);
  await answer(id, "agreeReturn");
  const page = await journey.open(
    `${pages}/RefundPage/RefundInfoPage?id=${id}`,
    { signedIn: true, stopClock: true },
  );
  // About seven days are left. Depending on the moment, the timer begins with 6 or 7.
  const timer = page.getByRole("timer").filter({ hasText: /^[67]天/ });
  await timer.waitFor();
  await button(page, /售后历史/).click();
  await page.getByText("商家反馈").waitFor();
  // Eight days pass, more than the deadline, while the history covers the page with the timer.
  // Nothing may be revoked from there.
  await page.clock.fastForward(8 * 86_400_000);
  expect(journey.received("/user/revokeRefund")).toEqual([]);

  await page.goBack();
  await timer.waitFor();
  // The wait is set up before the clock moves, so the response cannot slip by. When the time is up
  // on the phone, the page asks the server, which still sees days left: the timer returns and
  // nothing is revoked.
  const asked = page.waitForResponse(/user.orderDetail/);
  await page.clock.fastForward(8 * 86_400_000);
  await asked;
  await timer.waitFor();
  expect(journey.received("/user/revokeRefund")).toEqual([]);

  // Now the server itself reports no time left, and the next expiry must revoke the request, once.
  journey.app.server.interfere.set("/user/orderDetail", async (_, run) => {
    const order = (await run()) as ShopOrder;
    return {
      ...order,
      refund: { ...order.refund, morerefundbacktime: 0 },
    };
  });
  await page.clock.fastForward(8 * 86_400_000);
  await expect
    .poll(() => journey.received("/user/revokeRefund").length)
    .toBe(1);
});

test("a review needs a text for every line, and is sent once", async () => {
  const id = await buy("ship");
  // The goods have to be received before the order can be reviewed.
  await journey.call("/user/confirmReceiving", { order_id: id });
  const page = await journey.open(
    `${pages}/MyCommentListPage/addCommentPage?id=${id}`,
    { signedIn: true },
  );
  const texts = page.getByPlaceholder(/您的评价/);
  // One of the two lines stays without a text, so publishing must stop at the message and send
  // nothing.
  await texts.first().fill("单词够用");
  await button(page, "发布").click();
  await page.getByText("请填写评价内容哦").waitFor();
  await button(page, "确定").click();
  expect(journey.received("/user/creatEvaluate")).toEqual([]);

  await texts.last().fill("解析很细");
  const { interfere } = journey.app.server;
  interfere.set("/user/creatEvaluate", () => {
    throw new Refusal("系统繁忙");
  });
  await button(page, "发布").click();
  await page.getByText("系统繁忙").waitFor();
  await button(page, "确定").click();
  // A refused review must not cost the student the text already written.
  expect(await texts.first().inputValue()).toBe("单词够用");

  interfere.clear();
  await button(page, "发布").dblclick();
  await page.getByText("订单评价成功").waitFor();
  // Two requests: the refused one and a single one from the double click.
  expect(journey.received("/user/creatEvaluate")).toHaveLength(2);
  const { data } = (await journey.call("/comment/list", {
    product_id: 103,
  })) as { data: { content: string; score: number }[] };
  // The score was not touched in this test; five is what the form sends by itself.
  expect(data[0]).toMatchObject({ content: "单词够用", score: 5 });
});

test("a parcel is followed anew each time, and a bank recommended beside it is shown before it is entered", async () => {
  const id = await buy("ship");
  const page = await journey.open(
    `${pages}/ShowShippingPage/ShowShippingPage?id=${id}&gid=502&product_type=5`,
    { signedIn: true },
  );
  await page.getByText("运输中").waitFor();
  await page.getByText(/^送至：/).waitFor();
  // Leads to the bank's detail page, not straight into its questions.
  await button(page, /护士执业资格题库/).click();
  await page.waitForURL(/QuestionDetailPage\?id=503/);
  await page.goBack();
  // Two queries each: one on opening the page and one on coming back to it. Showing the earlier
  // answer again would leave the count at one.
  await expect
    .poll(() => journey.received("/user/expressQuery").length)
    .toBe(2);
  await expect
    .poll(() => journey.received("/product/recommend").length)
    .toBe(2);
});
