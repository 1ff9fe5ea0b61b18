/*
 * Fills a cart on the server before each test, then changes it by the page and compares what is
 * shown with what the server holds. Marks decide what is priced and ordered, while counts and
 * deletions are saved on the server. Some tests put a handler between, to spoil a line, to delay a
 * price or to lose an answer. Handlers are set after the cart is filled, which matters for the one
 * on adding.
 */
import { beforeEach, expect, test } from "vitest";
import type { CartLine, PriceQuote } from "../src/common/api/order";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const cartPage = "/pages/userPackage/MyCartListPage/MyCartListPage";
const cartTab = "/pages/mainPackage/CartCenterPage/CartCenterPage";
const words = "四六级核心词汇便携手册";
const exams = "英语四级历年真题详解";

/** Two pieces of the first; five of the second, which are all there are. */
beforeEach(async () => {
  // The order gives the lines their ids, 1 and 2, which the addresses of the orders below contain.
  for (const [product_id, spec_id, number] of [
    [103, 1031, 2],
    [106, 1062, 5],
  ]) {
    await journey.call("/cart/addcart", { product_id, spec_id, number });
  }
});
/**
 * Asked of the server, not read from the page, so it shows what was really saved.
 */
const counts = async () =>
  ((await journey.call("/cart/list")) as { number: number }[]).map(
    ({ number }) => number,
  );

test("the checked lines cost what the server says, and they are ordered together", async () => {
  const page = await journey.open(cartPage, { signedIn: true });
  await page.getByRole("button", { name: "结算" }).click();
  await page.getByText("请选择想要下单的商品").waitFor();
  await page.getByRole("button", { name: "确定" }).click();

  await page.getByRole("checkbox", { name: words }).check();
  // The second piece is cheaper.
  await page.getByText("¥47.50").waitFor();
  await page.getByRole("checkbox", { name: "全选" }).check();
  // 2 + 5 pieces; in the address %2C is the comma between the two lines.
  await page.getByRole("button", { name: "结算(7)" }).click();
  await page.waitForURL(
    /CreateOrderPage\?cartIds=1%2C2&type=cart&product_type=1$/,
  );
  await page.goBack();
  // Coming back to this page clears all marks, unlike on the tab, where those of the remaining
  // lines stay.
  await page.getByText("¥0.00").waitFor();
  expect(await page.getByRole("checkbox", { checked: true }).count()).toBe(0);
  await page.getByRole("button", { name: "立即领取" }).click();
  await page.waitForURL(/couponCenterPage/);
});

test.each([
  ["product", "商品已删除"],
  ["specs", "已售罄"],
])(
  "a line without its %s isn't ordered and can be taken out",
  async (field, text) => {
    // The real answer with one field emptied, and only in the line of product 103; spreading false
    // adds nothing to the other.
    journey.app.server.interfere.set("/cart/list", (_body, run) =>
      (run() as CartLine[]).map((line) => ({
        ...line,
        ...(line.gid === 103 && { [field]: null }),
      })),
    );
    const page = await journey.open(cartPage, { signedIn: true });
    await page.getByText(text).first().waitFor();
    // There is no page to open.
    if (field === "product") await page.getByText(text).click();
    // Marking all passes over the spoiled line, so 5 pieces are ordered and not 7.
    await page.getByRole("checkbox", { name: "全选" }).check();
    await page.getByRole("button", { name: "结算(5)" }).click();
    await page.waitForURL(/CreateOrderPage\?cartIds=2&/);
    await page.goBack();
    await page.getByRole("button", { name: "编辑" }).click();
    await page
      .getByRole("button", { name: "删除", exact: true })
      .first()
      .click();
    await page.getByRole("button", { name: "确定" }).click();
    await expect.poll(counts).toEqual([5]);
  },
);

test("a late price never replaces that of the latest marks", async () => {
  const { interfere } = journey.app.server;
  let release = () => {};
  const held = new Promise<void>((resolve) => (release = resolve));
  // The price is worked out at once and only its answer waits, so the first mark's price arrives
  // after that of the second.
  interfere.set("/order/calcPrice", async (body, run) => {
    const quote = run() as PriceQuote;
    if (Number(body.product_id) === 103) await held;
    return quote;
  });
  const page = await journey.open(cartPage, { signedIn: true });
  await page.getByRole("checkbox", { name: words }).check();
  await page.getByRole("checkbox", { name: words }).uncheck();
  await page.getByRole("checkbox", { name: exams }).check();
  const count = page.getByRole("button", { name: "结算(5)" });
  await count.waitFor();
  const answered = page.waitForResponse(/calcPrice/);
  release();
  await answered;
  // The page gets a frame to draw a wrong price, because the check after it doesn't wait.
  await page.evaluate(() => new Promise(requestAnimationFrame));
  expect(await count.isVisible()).toBe(true);
});

test("counts stay between one and the stock, and a refused one is not shown", async () => {
  const page = await journey.open(cartPage, { signedIn: true });
  const line = (name: string) =>
    page.getByRole("article").filter({ hasText: name });
  // Waits until the message is gone, because the same words come up several times in a row and the
  // old one could be taken for the new.
  const understood = async (text: string) => {
    const message = page.getByRole("alertdialog").filter({ hasText: text });
    await message.getByRole("button").click();
    await message.waitFor({ state: "detached" });
  };

  // Five is the whole stock, so one more is refused; the other line may go from 2 to 1 and no
  // further.
  await line(exams).getByRole("button", { name: "增加" }).click();
  await understood("超出库存数量");
  await line(words).getByRole("button", { name: "减少" }).click();
  await line(words).getByRole("button", { name: "数量1" }).waitFor();
  await line(words).getByRole("button", { name: "减少" }).click();
  await understood("数量不能再减少了哦");
  expect(await counts()).toEqual([1, 5]);

  await line(exams).getByRole("button", { name: "数量5" }).click();
  const popup = page.getByRole("dialog", { name: "修改购买数量" });
  const input = popup.getByLabel("数量");
  const save = popup.getByRole("button", { name: "确定" });
  // Nothing, zero, less than zero and a fraction get the same answer, and the popup stays open for
  // the next.
  for (const wrong of ["", "0", "-2", "1.5"]) {
    await input.fill(wrong);
    await save.click();
    await understood("数量不能再减少了哦");
  }
  await input.fill("6");
  await save.click();
  await understood("商品库存不足");
  await input.fill("3");
  await save.click();
  await popup.waitFor({ state: "hidden" });
  await line(exams).getByRole("button", { name: "数量3" }).waitFor();
  expect(await counts()).toEqual([1, 3]);
});

test("lines are deleted after a question; without any the cart is empty", async () => {
  const page = await journey.open(cartPage, { signedIn: true });
  await page.getByRole("button", { name: "编辑" }).click();
  const remove = page.getByRole("button", { name: "删除" });
  await remove.first().click();
  await page.getByText("确定要删除这个商品吗？").waitFor();
  await page.getByRole("button", { name: "取消" }).click();
  expect(await counts()).toEqual([2, 5]);

  await page.getByRole("checkbox", { name: words }).check();
  // Of the delete buttons the first belongs to a line and the last to the marked ones.
  await remove.last().click();
  await page.getByText("确定要删除选中的商品吗？").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page
    .getByRole("checkbox", { name: words })
    .waitFor({ state: "detached" });
  expect(await counts()).toEqual([5]);

  await remove.first().click();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("购物车快饿瘪啦").waitFor();
  expect(await page.getByText("全选").count()).toBe(0);
});

test("after an order the tab has only what is left, marked as before", async () => {
  const page = await journey.open(cartTab, { signedIn: true });
  await page.getByRole("checkbox", { name: "全选" }).check();
  await page.getByRole("button", { name: "结算(7)" }).click();
  await page.waitForURL(/CreateOrderPage/);
  // Done straight on the server, this stands for the order that took the first line; the page
  // learns of it only on coming back.
  await journey.call("/cart/removeCart", { cart_ids: "1" });
  await page.goBack();
  await page.getByRole("button", { name: "结算(5)" }).waitFor();
  expect(await page.getByRole("checkbox", { name: words }).count()).toBe(0);
  expect(await page.getByRole("checkbox", { name: exams }).isChecked()).toBe(
    true,
  );
});

test("the tab fills when the student signs in", async () => {
  const page = await journey.open(cartTab);
  await page.getByText("购物车快饿瘪啦").waitFor();
  // Changing the fragment keeps the app running, so the tab has to fill by itself without being
  // loaded anew.
  await page.evaluate(
    () => (location.hash = "/pages/userPackage/LoginPage/H5LoginPage"),
  );
  await page.getByRole("button", { name: "账号密码登录" }).click();
  await page.getByLabel("手机号：").fill("13800138000");
  await page.getByLabel("密码：").fill("quorvel123");
  await page.getByLabel("已阅读并同意").check();
  await page.getByRole("button", { name: "立即登录" }).click();
  await page.getByRole("checkbox", { name: words }).waitFor();
});

test("a count that was saved, with only the answer lost, is shown, and the marks stay", async () => {
  // The count is saved first and then an error is answered, so the page is told of a failure
  // though the server already has 1.
  journey.app.server.interfere.set("/cart/addcart", (_, run) => {
    run();
    throw new Refusal("网络请求异常");
  });
  const page = await journey.open(cartPage, { signedIn: true });
  const mark = page.getByRole("checkbox", { name: words });
  await mark.check();
  const line = page.getByRole("article").filter({ hasText: words });
  await line.getByRole("button", { name: "减少" }).click();
  await page.getByRole("button", { name: "确定" }).click();
  await line.getByRole("button", { name: "数量1" }).waitFor();
  expect(await mark.isChecked()).toBe(true);
});
