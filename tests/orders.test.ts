/*
 * Takes orders through cancelling, paying, shipping, receiving and running out of time, on the
 * order list and the order page in a browser. Each test makes its own orders by asking the sample
 * server directly, works on them in the page, and then compares what the page shows with what the
 * server received or now answers. Where a test needs a refusal or another state, it replaces the
 * answer to one path through `interfere`, and deletes the entry when the real answer is wanted
 * again.
 */
import { expect, test } from "vitest";
import type { ShopOrder } from "../src/common/api/order";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const list = "/pages/userPackage/MyOrderListPage/MyOrderListPage";
const detail = "/pages/userPackage/MyOrderDetailPage/MyOrderDetailPage?id=";

/** An unpaid order for a book; answers its id. */
async function order(): Promise<number> {
  // The last test finds this `attr_id` again in the cart as `spec_id` 1021, so the two numbers
  // have to change together.
  const ticket = await journey.call("/order/create", {
    type: "normal",
    product_id: 102,
    attr_id: 1021,
    number: 1,
    address_id: 1,
    pay_type: "wx",
  });
  return (ticket as { order_id: number }).order_id;
}
/**
 * Asks the server and not the page, so a status is checked as the server has it.
 */
const read = async (id: number) =>
  (await journey.call("/user/orderDetail", { id })) as ShopOrder;

test("a student cancels one order, pays another and receives it", async () => {
  const paid = await order();
  const cancelled = await order();
  // Both orders exist before the page opens, so its first load can hold them. With `status=unpay`
  // a row goes away as soon as its order is cancelled or paid.
  const page = await journey.open(`${list}?status=unpay`, { signedIn: true });
  // Without `exact`, Playwright would also accept a button whose name merely contains these words.
  const button = (name: string) =>
    page.getByRole("button", { name, exact: true });
  // A row is known by its order number, which ends in the id: for id 12 the text sought is
  // QV2026012.
  const row = (id: number) =>
    page.getByRole("listitem").filter({ hasText: `QV20260${id}` });

  await row(cancelled).getByRole("button", { name: "取消订单" }).click();
  await page.getByRole("radio", { name: "其他原因" }).click();
  // The first attempt is refused. The sheet has to outlive that with its choice intact, as the
  // second attempt presses 确认取消 without choosing a reason again.
  journey.app.server.interfere.set("/user/cancelOrder", () => {
    throw new Refusal("暂时不能取消");
  });
  await button("确认取消").click();
  await page.getByText("确认取消订单？").waitFor();
  await button("确定").click();
  await page.getByText("暂时不能取消").waitFor();
  await button("确定").click();
  // The question and the message both have a button 确定. Waiting until the message is gone keeps
  // the next presses from meeting the old one.
  await page.getByText("暂时不能取消").waitFor({ state: "hidden" });
  journey.app.server.interfere.delete("/user/cancelOrder");
  await button("确认取消").click();
  await page.getByText("确认取消订单？").waitFor();
  await button("确定").click();
  await page.getByText("取消成功").waitFor();
  await row(cancelled).waitFor({ state: "hidden" });
  // The refused request was received as well, so only the latest is compared.
  expect(journey.received("/user/cancelOrder").at(-1)?.body).toMatchObject({
    order_id: cancelled,
    text: "其他原因",
  });

  await row(paid).getByRole("button", { name: "继续支付" }).click();
  await button("立即支付").click();
  // For what is sent, iPhones may pay by other ways than the wallet, too.
  expect(journey.bodies("/index/getAppPayMethod").at(-1)).toMatchObject({
    is_recharge: true,
  });
  await button("支付成功").click();
  await button("确定").click();
  await row(paid).waitFor({ state: "hidden" });
  // Status 1 is a paid order; the tests below meet 0 for an unpaid one and 5 for a cancelled one.
  expect((await read(paid)).status).toBe(1);

  // The merchant's part has no button in the app. It must be done before the tab is opened, since
  // the order is then looked for among those to be received.
  await journey.call("/sample/merchant", { order_id: paid, act: "ship" });
  await page.getByRole("tab", { name: "待收货/使用" }).click();
  await row(paid).getByRole("button", { name: "初级会计冲刺密卷" }).click();
  await page.getByText("SF10").waitFor();
  await button("确认收货").click();
  await button("确定").click();
  await page.getByText("交易完成").waitFor();
  // The list underneath was loaded before the receipt, and still has to drop the row on return.
  await page.goBack();
  await row(paid).waitFor({ state: "hidden" });
});

// Twice the page knows less than the server: first the order was paid elsewhere, then a receipt
// was confirmed but its answer never came.
test("what was done though its answer got lost is not offered again", async () => {
  const id = await order();
  const page = await journey.open(detail + id, { signedIn: true });
  await page.getByRole("button", { name: "取消订单" }).click();
  // Paid in another window meanwhile: the refusal shows how things stand.
  await journey.call("/order/payAgainOrder", { orderid: id, pay_type: "yue" });
  await page.getByRole("button", { name: "确认取消" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("订单已支付").waitFor();
  // The new state has to show while the message is still open, as 确定 is pressed only afterwards.
  await page.getByText("已付款等待商家发货").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  // The refusal leaves the sheet with the reasons open, so it is closed by hand.
  await page.getByRole("button", { name: "我再想想" }).click();

  await journey.call("/sample/merchant", { order_id: id, act: "ship" });
  // Changing the hash opens the list without loading the document anew.
  await page.evaluate((url) => (location.hash = url), list);
  // `fetch` lets the request reach the server, and `abort` then withholds its answer from the
  // page. With `abort` alone the order would not be received at all.
  await page.route(/confirmReceiving/, async (route) => {
    await route.fetch();
    await route.abort();
  });
  await page.getByRole("button", { name: "确认收货" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("网络连接失败").waitFor();
  // The request failed as far as the page can tell, so it can learn this state only by asking the
  // server again.
  await page.getByText("已完成", { exact: true }).waitFor();
});

test("two fingers on two orders cancel the first of them", async () => {
  const [other, cancelled] = [await order(), await order()];
  const page = await journey.open(list, { signedIn: true });
  const row = (id: number) =>
    page.getByRole("listitem").filter({ hasText: `QV20260${id}` });
  // This opens the sheet. The press on the other row is dispatched as an event, because `click()`
  // would wait for the button to be uncovered and steady.
  await row(cancelled).getByRole("button", { name: "取消订单" }).click();
  // The sheet has yet to cover it.
  await row(other)
    .getByRole("button", { name: "继续支付" })
    .dispatchEvent("click");
  await page.getByRole("button", { name: "确认取消" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("取消成功").waitFor();
  // Had the second press taken over the sheet, the two statuses would be the other way round.
  expect((await read(cancelled)).status).toBe(5);
  expect((await read(other)).status).toBe(0);
});

test("an order whose time is up is closed, unless it has been paid elsewhere", async () => {
  const { interfere } = journey.app.server;
  const [left, paid] = [await order(), await order()];
  // Counts the questions about `paid` only: for `left` the comparison before `&&` fails, and the
  // counter stays as it is.
  let asked = 0;
  // `run()` gets the real answer, which is then changed. For `paid` the first question makes
  // `asked` 1 and yields `overtime` 0, the second makes it 2 and yields status 1.
  interfere.set("/user/orderDetail", (_, run) => {
    const now = run() as ShopOrder;
    // The second of them is paid between the page's two questions.
    if (now.id === paid && ++asked > 1) return { ...now, status: 1 };
    return { ...now, overtime: 0 };
  });
  // Removes itself before refusing, so the first attempt fails and the next one reaches the
  // server.
  interfere.set("/user/cancelOrder", () => {
    interfere.delete("/user/cancelOrder");
    throw new Refusal("暂时不能取消");
  });
  const page = await journey.open(detail + left, { signedIn: true });
  await expect.poll(() => journey.received("/user/cancelOrder").length).toBe(1);
  // Leaving for the product and coming back is what makes the page try again after the refusal.
  await page.getByRole("button", { name: "初级会计冲刺密卷" }).first().click();
  await page.getByText("立即购买").waitFor();
  await page.goBack();
  await page.getByText("交易关闭").waitFor();
  expect(journey.received("/user/cancelOrder")).toHaveLength(2);

  const other = await journey.open(detail + paid, { signedIn: true });
  await other.getByText("已付款等待商家发货").waitFor();
  // Still the two requests for `left`: the page asked once more about `paid`, found it paid and
  // cancelled nothing.
  expect(journey.received("/user/cancelOrder")).toHaveLength(2);
});

test("the time to pay runs on the page, and what was bought goes into the cart again", async () => {
  const id = await order();
  // 360125 seconds are 100 hours, 2 minutes and 5 seconds. One minute later 100:01:05 is left,
  // less the time that loading took, which is why the seconds are left open below. Hours above 99
  // must not be cut.
  journey.app.server.interfere.set("/user/orderDetail", (_, run) => ({
    ...(run() as ShopOrder),
    overtime: 360_125,
  }));
  const page = await journey.open(detail + id, {
    signedIn: true,
    stopClock: true,
  });
  await page.clock.resume();
  const timer = page.getByRole("timer");
  await timer.waitFor();
  // Jumps ahead and fires due timers at most once, so a display that merely counted its ticks
  // would be wrong here.
  await page.clock.pauseAt(Date.now() + 60_000);
  expect(await timer.textContent()).toMatch(/^100:01:\d\d$/);

  // The page's timers stand still while the clock is paused, so it has to run again before the
  // next presses.
  await page.clock.resume();
  await page.getByRole("button", { name: "加入购物车" }).click();
  await page.getByText("加入购物车成功").waitFor();
  expect(await journey.call("/cart/list")).toMatchObject([{ spec_id: 1021 }]);
});
