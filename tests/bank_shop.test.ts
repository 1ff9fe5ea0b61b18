/*
 * Follows students from shop categories to lists of banks, and checks how those lists look under
 * different store settings. The settings and any replaced answers are put in place on the sample
 * server before the page opens, then the cards shown and the /product/list bodies are compared
 * with them. One test also carries a shared link into a fresh page load.
 */
import { expect, test } from "vitest";
import type { ProductCard } from "../src/common/api/product";
import {
  designStyle,
  storeSettings,
} from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const banks = "/pages/shopPackage/QuestionCenterPage";

const asked = () => journey.bodies("/product/list");

test("a category leads to its banks, and a bank to the study centre", async () => {
  designStyle(journey.app.server.school).cate_style = 0;
  const page = await journey.open(
    "/pages/mainPackage/ShopCenterPage/ShopCenterPage",
    { signedIn: true },
  );
  await page.locator(".product-card").first().waitFor();
  // Changing the hash from within keeps the app running and leaves the shop page beneath in the
  // history. The way back further down depends on that entry.
  await page.evaluate((route) => {
    location.hash = route;
  }, `${banks}/QuestioncatPage`);
  await page.getByRole("button", { name: "财会考试" }).click();
  await page.getByRole("button", { name: "初级会计" }).click();
  await page.getByRole("heading", { name: "初级会计" }).waitFor();
  // Cards of a page that is hidden but still in the document must not be taken, hence :visible.
  const bank = page.locator(".product-card:visible").first();
  await bank.waitFor();
  expect(asked().at(-1)).toMatchObject({ product_type: 5, sub_cate_id: 21 });

  // The picker has made room for the list.
  await page.goBack();
  await page.waitForURL(/ShopCenterPage/);
  await page.goForward();
  await bank.click();
  await page.waitForURL(/StudyCenterPage/);
  expect(journey.received("/question/joinQuestionLastID")).toHaveLength(1);
});

test("banks are listed and shared although the live sessions fail", async () => {
  journey.app.server.interfere.set("/live/recentLiveList", () => {
    throw new Refusal("直播暂不可用");
  });
  // Unencoded, the ampersand would end the title and the percent sign would be a broken escape.
  // The heading after opening the shared link proves that both survive the round trip.
  const title = encodeURIComponent("会计&税务 100%");
  const page = await journey.open(
    `${banks}/QuestionListPage?id=21&title=${title}`,
  );
  await page.getByRole("alertdialog", { name: "直播暂不可用" }).waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.locator(".product-card").first().waitFor();

  const link = await sharedLink(page);
  // Leaving for an empty page first forces a full load of the link, as if someone else had
  // received it.
  await page.goto("about:blank");
  await page.goto(link);
  await page.getByRole("heading", { name: "会计&税务 100%" }).waitFor();
  await page.locator(".product-card").first().waitFor();
  expect(asked().at(-1)).toMatchObject({ sub_cate_id: 21 });
});

// Rows appear in just one of the three cases, without covers and with design 1. Covers or design 0
// lead to the grid, and the tags come with design 0.
test.each([
  { question_has_img: 0, cate_style: 1, shows: "rows", tags: 0 },
  { question_has_img: 1, cate_style: 1, shows: "grid", tags: 0 },
  { question_has_img: 0, cate_style: 0, shows: "grid", tags: 1 },
])(
  "banks with covers $question_has_img, design $cate_style: $shows",
  async ({ question_has_img, cate_style, shows, tags }) => {
    const { school, interfere } = journey.app.server;
    // Nothing is said about promotions.
    interfere.set("/product/list", (_, run) =>
      (run() as ProductCard[]).map((card) => ({ ...card, is_gift: undefined })),
    );
    Object.assign(storeSettings(school), { question_has_img });
    Object.assign(designStyle(school), { cate_style, show_goods_type: 2 });
    const page = await journey.open(`${banks}/QuestionListPage`);
    const card = page.locator(".product-card").first();
    await card.waitFor();
    expect(await card.getAttribute("class")).toContain(
      shows === "rows" ? "cover-beside" : "cover-above",
    );
    // The setting doubles as the expected number of pictures on the card: 0 without covers, 1 with
    // them.
    expect(await card.locator("img.picture").count()).toBe(question_has_img);
    expect(await card.getByText("历年真题").count()).toBe(tags);
  },
);
