/*
 * Follows a word book from its product page through the order to learning, and back to being on
 * sale after a refund. Most tests work in the browser, while settings, ownership and the refund
 * are handled on the sample server, so a page shows such changes only when it asks again. Several
 * tests therefore go back in the history and check what the page has fetched afresh, or what it
 * has kept. Where an answer must be lost or altered, the request is intercepted in the browser
 * instead.
 */
import { expect, test } from "vitest";
import type { WordTodayTask } from "../src/common/api/word";
import { holdingOf } from "../sample-server/catalogue/holdings";
import { owns, takeProducts } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { useJourney } from "./app";

const journey = useJourney();
const book = (id: number) =>
  `/pages/listPackage/notebookCenterPage/noteBookDetailPage?id=${id}`;

test("a word book is bought for good, learned from on return, and closed by a refund", async () => {
  // Members learn from it without buying it.
  await journey.call("/sample/settings", { memberships_lapse: 1 });
  const page = await journey.open(book(1402), { signedIn: true });
  const button = (name: string) => page.getByRole("button", { name });
  await button("立即抢购").click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("选择购买时长").waitFor();
  await sheet.getByRole("button", { name: "永久有效" }).click();
  await sheet.getByText("已选：永久有效").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  // The chosen period travels in the address as specsId, so a wrong choice would show up here
  // before anything is paid.
  await page.waitForURL(/CreateOrderPage.*specsId=14023&.*product_type=14/);
  await button("提交订单").click();
  await page.getByRole("radio", { name: "余额支付" }).click();
  await button("立即支付").click();
  await button("查看订单").waitFor();
  expect(owns(journey.student(), findProduct(1402))).toBe(true);

  await page.goBack();
  await button("继续背词").click();
  await page.waitForURL(/notebookSetPage\?id=1402/);

  // Reads the rights for the book from the server, past anything the page may remember. Both are 1
  // while the book is owned and 2 once it has been taken back.
  const access = async () =>
    (
      (await journey.call("/word/getToday", {
        product_id: 1402,
      })) as WordTodayTask
    ).btn_power;
  expect(await access()).toEqual({ zxxl: 1, jdcs: 1 });
  // The money goes back.
  const line = holdingOf(journey.student(), 1402)?.line;
  // Takes away what the order line brought. The open page isn't told, so the button for buying
  // appears only after going back.
  takeProducts(journey.student(), line ?? {});
  expect(await access()).toEqual({ zxxl: 2, jdcs: 2 });
  await page.goBack();
  await button("立即抢购").waitFor();
});

test("a coupon whose answer was lost shows as claimed after another try", async () => {
  const page = await journey.open(book(1402), { signedIn: true });
  const ticket = page.getByRole("button", { name: /立减券减3/ });
  await page.route(
    "**/user/receiveCoupon",
    async (route) => {
      // The server stores the claim before the connection is cut. The second click therefore asks
      // for a coupon already held, and the page must show it as claimed instead of failing.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await ticket.click();
  await page.getByText(/网络连接失败/).waitFor();
  await ticket.click();
  await ticket.filter({ hasText: "已领" }).waitFor();
});

test("the chosen period outlasts a coupon and a look at another book", async () => {
  await journey.call("/sample/settings", { memberships_lapse: 1 });
  const page = await journey.open(book(1402), { signedIn: true });
  const button = (name: string | RegExp) => page.getByRole("button", { name });
  const sheet = page.getByRole("dialog");
  await button("立即抢购").click();
  await sheet.getByRole("button", { name: "永久有效" }).click();
  await button("关闭").click();
  // The sheet closes by degrees, so the test waits until it is out of sight before it uses the
  // page again.
  await sheet.waitFor({ state: "hidden" });

  await button(/立减券减3/).click();
  await button("关闭").click();
  await button(/立减券减3/)
    .filter({ hasText: "已领" })
    .waitFor();
  await page.locator(".product-card").first().click();
  // Makes sure that the first book has been left. Otherwise the wait for id=1402 after going back
  // could be met by the address that was there all along.
  await page.waitForURL((url) => !url.hash.endsWith("1402"));
  await page.goBack();
  await page.waitForURL(/id=1402$/);
  await button("立即抢购").click();
  // The period was chosen once, at the start. It is read here without another choice.
  expect(await sheet.getByText("已选：").innerText()).toBe("已选：永久有效");
});

test("a free period is ordered too, and a book without any can't be bought", async () => {
  // Read anew for each product request, so changing it affects the next answer and not the page
  // already shown.
  let isSold = true;
  const page = await journey.open(book(1402), {
    signedIn: true,
    prepare: (phone) =>
      phone
        .route("**/api/product/detail", async (route) => {
          const response = await route.fetch();
          const reply = await response.json();
          // The first period is copied with a price of 0, leaving its other fields as they are. An
          // empty list stands for a book with no period to sell.
          reply.data.specs = isSold
            ? [{ ...reply.data.specs[0], sale_price: 0 }]
            : [];
          // Passing the response along keeps its status and headers; only the body is exchanged.
          await route.fulfill({ response, json: reply });
        })
        .then(),
  });
  await page.getByRole("button", { name: "立即抢购" }).click();
  await page.getByRole("button", { name: "免费领取" }).click();
  await page.waitForURL(/CreateOrderPage.*gid=1402/);
  // Changed before going back, because the return is what fetches the product again.
  isSold = false;
  await page.goBack();
  await page.getByRole("button", { name: "暂无可购买规格" }).waitFor();
  await expect.poll(() => page.getByText("已选时长").count()).toBe(0);
});

test("a college shows no plain price, but still sells", async () => {
  // Has to be set before the page is opened, as the page must load as a college's from the start.
  await journey.call("/sample/settings", { know_store_auth_open: 3 });
  const page = await journey.open(book(1402));
  await page.getByRole("button", { name: "立即抢购" }).waitFor();
  await page.getByText("赠品").waitFor();
  // These waits show that the page is drawn. The counts of 0 below don't wait and would also hold
  // on an empty page.
  await page.getByRole("heading", { name: "相关推荐" }).waitFor();
  for (const text of ["热销中", "选择", "保障", "猜你喜欢"])
    expect(await page.getByText(text, { exact: true }).count()).toBe(0);
  // A college's page doesn't even ask for the data used for sharing.
  expect(journey.received("/product/shareInfo")).toEqual([]);
  // From one word book to the next.
  await page.getByText("大学英语核心词汇").click();
  await page.waitForURL(/noteBookDetailPage\?id=1401/);
  await page.getByText("折后价").waitFor();
});
