/*
 * Covers the product page from every side a student meets it: choosing a version, claiming what is
 * free, entering live rooms, favourites, notes, tabs and failed loads. Most setups work on the
 * server, by giving a product, changing a setting or replacing a reply, and are in place before
 * the page asks for them. Several tests then go back or change the hash, because the state of a
 * page that was left and returned to must still be right. Requests are counted where a repeated or
 * premature one would not be seen on screen.
 */
import { expect, test } from "vitest";
import type { LiveAccess } from "../src/common/api/live";
import type { ProductDetail } from "../src/common/api/product";
import { giveProduct } from "../sample-server/catalogue/owned";
import { findProduct } from "../sample-server/catalogue/products";
import { Refusal } from "../sample-server/school";
import { storeSettings } from "../sample-server/families/shop_index";
import { useJourney } from "./app";

const journey = useJourney();
const product = (id: number) =>
  `/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=${id}`;

/** A student who owns nothing yet. */
const newStudent = () => journey.student("13900000001").user.mobile;

test("a student chooses a version of a course and takes it to order confirmation", async () => {
  const page = await journey.open(product(304), { signedIn: true });
  await page.getByRole("button", { name: "立即抢购" }).click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("实付¥89").waitFor();
  await sheet.getByRole("button", { name: "永久有效" }).click();
  await sheet.getByText("实付¥134").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  await page.waitForURL(/CreateOrderPage/);
  // The route lives in the hash, where URL would not look for a query. Without the `#`,
  // `/#/pages/x?gid=304` becomes `/pages/x?gid=304` and its parameters can be read.
  const { searchParams } = new URL(page.url().replace("#", ""));
  expect(Object.fromEntries(searchParams)).toEqual({
    specsId: "3042",
    count: "1",
    gid: "304",
    couponId: "9001",
    product_type: "3",
    type: "normal",
  });
  // Each look at the page asks for the product once.
  expect(journey.received("/product/detail")).toHaveLength(1);
  await page.goBack();
  await expect.poll(() => journey.received("/product/detail")).toHaveLength(2);
});

test("a new student claims a free course and studies it", async () => {
  const page = await journey.open(product(303), { signedIn: newStudent() });
  await page.getByRole("button", { name: "免费领取" }).click();
  await page.getByText("领取成功").waitFor();
  await page.getByRole("button", { name: "去学习" }).click();
  await page.waitForURL(/MediaStudyPage\?goodsId=303/);
});

test("a live course is studied in its rooms, a bundle by what it holds", async () => {
  const live = await journey.open(product(601), { signedIn: true });
  await live.getByRole("button", { name: "去学习" }).click();
  await live.waitForURL(/MediaStudyPage/);
  await live.getByRole("button", { name: "直播中" }).click();
  await live.getByRole("dialog", { name: /直播间/ }).waitFor();

  // The bundle is put straight into the student's possession, with no order. This has to precede
  // the opening, since the page offers 去学习 only to an owner.
  giveProduct(journey.student(), findProduct(701), 0);
  const bundle = await journey.open(product(701), { signedIn: true });
  await bundle.getByRole("button", { name: "去学习" }).click();
  const part = bundle.getByRole("button", { name: "系统精讲班" });
  // The parts must be drawn before the price is counted, or a count of zero would prove nothing.
  await part.waitFor();
  const price = bundle.getByText("299").filter({ visible: true });
  expect(await price.count()).toBe(0);
  await part.click();
  await bundle.waitForURL(/ShopDetailPage\?id=301/);
});

test("a bundle with a book in it asks for an address", async () => {
  const page = await journey.open(product(701), { signedIn: true });
  await page.getByRole("button", { name: "立即抢购" }).click();
  const sheet = page.getByRole("dialog");
  await sheet.getByRole("button", { name: "实物商品" }).click();
  await sheet.getByText("教师资格证应试教材").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  // The ending `(&|$)` keeps a type such as 10 or 12 from passing as 1.
  await page.waitForURL(/CreateOrderPage.*product_type=1(&|$)/);
});

test("a live course that must be bought is not entered before", async () => {
  const page = await journey.open(product(601), { signedIn: newStudent() });
  await page.getByRole("button", { name: "直播中" }).first().click();
  await page.getByRole("dialog").getByText("选择购买时长").waitFor();
  // The purchase must be offered before anything is requested for the room itself.
  expect(journey.received("/live/getSign")).toEqual([]);
});

const lessonsOf601 =
  "/pages/shopPackage/MediaStudyPage/MediaStudyPage?goodsId=601";

test("a college sells no live course to whoever doesn't have it", async () => {
  // Written into the school's own settings, so it must happen before the page loads them.
  storeSettings(journey.app.server.school).know_store_auth_open = 3;
  const page = await journey.open(lessonsOf601, { signedIn: newStudent() });
  await page.getByRole("button", { name: "直播中" }).first().click();
  await page.getByText("您还没有该课程的学习权限").waitFor();
  expect(page.url()).toContain("MediaStudyPage");
});

// The same claim must work from the product page and from the lessons page; `%s` puts the route
// into the title of each run.
test.each([product(601), lessonsOf601])(
  "a free live course is claimed on the way into its room from %s",
  async (route) => {
    const { interfere } = journey.app.server;
    // Links two of the replies below: claiming sets it, and the access check reads it. The room
    // therefore opens only if the claim comes first and access is asked for after it.
    let isClaimed = false;
    interfere.set("/product/detail", (_, run) => {
      const detail = run() as ProductDetail;
      // One version at a price of 0 is what makes the course free here.
      return {
        ...detail,
        specs: detail.specs
          .slice(0, 1)
          .map((spec) => ({ ...spec, sale_price: 0 })),
      };
    });
    interfere.set("/product/getFreePower", () => (isClaimed = true));
    interfere.set("/live/checkAccess", (_, run) => ({
      ...(run() as LiveAccess),
      need_buy: isClaimed ? 0 : 1,
    }));
    const page = await journey.open(route, { signedIn: newStudent() });
    await page.getByRole("button", { name: "直播中" }).first().click();
    await page.getByRole("dialog", { name: /直播间/ }).waitFor();
    // Exactly one claim: none would mean a way round it, two a repeated request.
    expect(journey.received("/product/getFreePower")).toHaveLength(1);
  },
);

test("a favourite taken off on another page is off here too", async () => {
  const page = await journey.open(product(304), { signedIn: true });
  // Finds the button by its state too, so waiting for `favourite(true)` means waiting until the
  // change is shown.
  const favourite = (pressed: boolean) =>
    page.getByRole("button", { name: "收藏", pressed });
  await favourite(false).click();
  await favourite(true).waitFor();
  // Opens a second look at the same product and keeps the first in the history. The second load is
  // awaited, so that the next click lands on the new page.
  await page.evaluate(() => (location.hash += "&again=1"));
  await expect.poll(() => journey.received("/product/detail")).toHaveLength(2);
  await favourite(true).click();
  await favourite(false).waitFor();
  // The first look was left with the favourite on, and must not show that old state.
  await page.goBack();
  await favourite(false).waitFor();
});

test.each([
  ["shopPackage/ShopDetailPage/ShopDetailPage?id=301", "立即", 1],
  ["otherPackage/assessCenterPage/assessDetailPage?id=120002", "立即", 0],
  [
    "shopPackage/CreateOrderPage/CreateOrderPage?specsId=4021&gid=402&count=1&product_type=4&type=normal",
    "提交订单",
    0,
  ],
])(
  "without notes, only courses keep their heading: %s",
  async (route, action, count) => {
    // Both lists of notes are empty. The course in the first row still shows its heading, hence a
    // count of 1, while the other two rows expect 0.
    journey.app.server.interfere.set("/index/notice", () => [[], []]);
    const page = await journey.open(`/pages/${route}`, { signedIn: true });
    // The button shows that the page has been drawn; before that, a count of 0 would be reached
    // too early.
    await page.getByRole("button", { name: action }).first().waitFor();
    await expect
      .poll(() => page.getByRole("heading", { name: /须知/ }).count())
      .toBe(count);
  },
);

test("the tabs come with scrolling and lead to their sections, also a second time", async () => {
  const page = await journey.open(product(304));
  const notes = page.getByRole("heading", { name: "购课须知" });
  await notes.scrollIntoViewIfNeeded();
  const tab = page.getByRole("tab", { name: "目录" });
  const contents = page.getByRole("heading", { name: "课程目录" });
  // A heading without a box counts as 0, which is 110 away from the target and so keeps the poll
  // going.
  const top = async () => (await contents.boundingBox())?.y ?? 0;
  // The second round clicks a tab that was already used, after scrolling away from its section. It
  // must scroll again, though the same tab is chosen.
  for (let round = 0; round < 2; round++) {
    await tab.click();
    // The heading has to settle about 110 pixels from the top, between 85 and 135, which leaves
    // room for what stays fixed above it.
    await expect
      .poll(async () => Math.abs((await top()) - 110))
      .toBeLessThan(25);
    await notes.scrollIntoViewIfNeeded();
  }
  await page.getByRole("tab", { name: "课程" }).click();
  await tab.waitFor({ state: "detached" });
});

test("a failed reload says so and keeps the page; without a product the student is led away", async () => {
  const page = await journey.open(product(304), { signedIn: true });
  const buy = page.getByRole("button", { name: "立即抢购" });
  await buy.click();
  await page.getByRole("button", { name: "立即购买" }).click();
  await page.waitForURL(/CreateOrderPage/);
  // Set only after the product has been shown once. The return therefore fails to reload while the
  // page still has the earlier product to keep.
  journey.app.server.interfere.set("/product/detail", () => {
    throw new Refusal("商品已下架");
  });
  await page.goBack();
  const message = page
    .getByRole("alertdialog")
    .filter({ hasText: "商品已下架" });
  await message.getByRole("button").click();
  await buy.waitFor();

  // A reload empties the page's memory, so the same refusal now leaves no product to show, and
  // closing the message must lead elsewhere.
  await page.reload();
  await message.getByRole("button").click();
  await page.waitForURL((url) => !url.hash.includes("ShopDetailPage"));
});
