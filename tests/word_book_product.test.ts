import { expect, test } from "vitest";
import { owns } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { useJourney } from "./app";

const journey = useJourney();
const book = (id: number) =>
  `/pages/listPackage/notebookCenterPage/noteBookDetailPage?id=${id}`;

test("a word book is bought for a year, and learned from on return", async () => {
  const page = await journey.open(book(1402), { signedIn: true });
  const button = (name: string) => page.getByRole("button", { name });
  await button("立即抢购").click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("选择购买时长").waitFor();
  await sheet.getByRole("button", { name: "一年有效" }).click();
  await sheet.getByText("已选：一年有效").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  await page.waitForURL(/CreateOrderPage.*specsId=14022&.*product_type=14/);
  await button("提交订单").click();
  await page.getByRole("radio", { name: "余额支付" }).click();
  await button("立即支付").click();
  await button("查看订单").waitFor();
  expect(owns(journey.student(), findProduct(1402))).toBe(true);

  await page.goBack();
  await button("继续背词").click();
  await page.waitForURL(/notebookSetPage\?id=1402/);
});

test("a free period is ordered too, and a book without any can't be bought", async () => {
  const page = await journey.open(undefined, { signedIn: true });
  let isSold = true;
  await page.route("**/api/product/detail", async (route) => {
    const response = await route.fetch();
    const reply = await response.json();
    reply.data.specs = isSold
      ? [{ ...reply.data.specs[0], sale_price: 0 }]
      : [];
    await route.fulfill({ response, json: reply });
  });
  await page.goto(`${journey.app.url}#${book(1402)}`);
  await page.getByRole("button", { name: "立即抢购" }).click();
  await page.getByRole("button", { name: "免费领取" }).click();
  await page.waitForURL(/CreateOrderPage.*gid=1402/);
  isSold = false;
  await page.goBack();
  await page.getByRole("button", { name: "暂无可购买规格" }).waitFor();
  await expect
    .poll(() => page.getByText("已选时长").count(), { timeout: 10_000 })
    .toBe(0);
});

test("a college shows no plain price, but still sells", async () => {
  await journey.call("/sample/settings", { know_store_auth_open: 3 });
  const page = await journey.open(book(1402));
  await page.getByRole("button", { name: "立即抢购" }).waitFor();
  await page.getByText("赠品").waitFor();
  await page.getByRole("heading", { name: "相关推荐" }).waitFor();
  for (const text of ["热销中", "选择", "保障", "猜你喜欢"])
    expect(await page.getByText(text, { exact: true }).count()).toBe(0);
  expect(journey.received("/product/shareInfo")).toEqual([]);
  // From one word book to the next.
  await page.getByText("大学英语核心词汇").click();
  await page.waitForURL(/noteBookDetailPage\?id=1401/);
  await page.getByText("折后价").waitFor();
});
