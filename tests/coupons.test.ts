/*
 * Follows coupons through the app in a browser, from being claimed to being spent, against the
 * sample server. A test opens a page through the shared `journey`, acts on what can be seen by
 * role or text, and then checks the page or the server's side: its sales, its books or the
 * requests it received. Cases the catalogue doesn't hold are made by setting an answer for a route
 * before the page that asks for it is opened. Waiting calls come before the ones that read at
 * once, such as `count()`, so that these don't look at a page still loading.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { UserCoupon } from "../src/common/api/coupon";
import { checkBooks } from "../sample-server/books";
import { coupons, giveCoupon } from "../sample-server/catalogue/coupons";
import { findProduct } from "../sample-server/catalogue/products";
import { salesOf } from "../sample-server/payments";
import { sharedLink, useJourney } from "./app";

const journey = useJourney();
const centre = "/pages/shopPackage/couponCenterPage/couponCenterPage";
const poster = "/pages/shopPackage/couponCenterPage/couponInfoPage";
const mine = "/pages/userPackage/MyCouponPage/MyCouponPage";
const orders = "/pages/userPackage/MyOrderListPage/MyOrderListPage";

/**
 * A string has to be the whole name, so "取消" doesn't also find "取消订单"; a pattern may match a part
 * of it.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });
/**
 * Matches the name anywhere in the article's text. If two coupons share a name, it finds both, and
 * a click on them fails for being ambiguous.
 */
const ticket = (page: Page, name: string) =>
  page.getByRole("article").filter({ hasText: name });
/**
 * A change of the hash keeps the running app and adds a step to the history, which the later
 * `goBack()` calls count on.
 */
const go = (page: Page, route: string) =>
  page.evaluate((url) => (location.hash = url), route);
/**
 * Keeps digits and the point only: "应付 ¥80.00" becomes 80. A text without digits gives 0, not an
 * error. It reads once, so the price has to be there already.
 */
const toPay = async (page: Page) =>
  Number((await page.getByText("应付").innerText()).replace(/[^\d.]/g, ""));

test("a coupon is claimed, pays its part of an order, and comes back when that is cancelled", async () => {
  const { school } = journey.app.server;
  const name = "听力提分专享券";
  const page = await journey.open(centre, { signedIn: true });
  await ticket(page, name).getByRole("button", { name: "立即领取" }).click();
  await page.getByText("领券成功").waitFor();
  await ticket(page, name).getByText("立即使用").waitFor();
  await ticket(page, name)
    .getByRole("button", { name: /查看适用商品/ })
    .click();
  await button(page, /英语四级听力提分课/).click();

  // The claim made in the centre has to be known on the product's page too, before anything is
  // bought.
  await button(page, "满89减9 已领").waitFor();
  await button(page, "立即抢购").click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("实付").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  // The coupon's line has to show its ¥9 before `toPay` reads, or the sum might still be the one
  // of 89 without it.
  await button(page, /^优惠券.*- ¥9$/).waitFor();
  expect(await toPay(page)).toBe(89 - 9);
  await button(page, "提交订单").click();
  await button(page, "立即支付").click();
  // Giving up the payment leaves the order standing as unpaid, with the coupon already taken off
  // its price: 89 - 9 = 80.
  await button(page, "取消支付").first().click();
  await page.waitForURL(/MyOrderListPage/);
  expect(salesOf(school)).toMatchObject([{ state: "unpaid", price: 80 }]);
  checkBooks(school);

  // An order that is merely unpaid already uses up its coupon, so the coupon lies under the used
  // ones until the order is cancelled.
  await go(page, mine);
  await page.getByRole("tab", { name: "已使用" }).click();
  await ticket(page, name).waitFor();
  await page.getByRole("tab", { name: "待使用" }).click();
  // This other coupon shows that the list has arrived. Without the wait, the count of zero below
  // would also pass on a list still empty.
  await ticket(page, "新人见面礼").waitFor();
  expect(await ticket(page, name).count()).toBe(0);

  await go(page, `${orders}?status=unpay`);
  await button(page, "取消订单").click();
  await page.getByRole("radio", { name: "其他原因" }).click();
  await button(page, "确认取消").click();
  await button(page, "确定").click();
  await page.getByText("取消成功").waitFor();
  checkBooks(school);
  // Going back leads from the orders to the coupons, where the cancelled order's coupon has to be
  // listed again.
  await page.goBack();
  await ticket(page, name).waitFor();
});

test("the centre pages on, gives several copies at once, and says what is gone", async () => {
  const page = await journey.open(centre, { signedIn: true });
  const bank = ticket(page, "题库畅练券");
  await bank.getByText("含3张").waitFor();
  await bank.getByRole("button", { name: "立即领取" }).click();
  // The wait for the label to go marks the claim as done; asking the server before that could find
  // none of the three copies.
  await bank.getByText("含3张").waitFor({ state: "hidden" });
  const held = (await journey.call("/user/myCoupon", {
    status: "wait",
  })) as UserCoupon[];
  // One claim has given three separate coupons. The comparison minds the order too: the new ones
  // stand before the one the student had already.
  expect(held.map(({ coupon_name }) => coupon_name)).toEqual([
    ...Array<string>(3).fill("题库畅练券"),
    "新人见面礼",
  ]);

  // Scrolling to the foot of the page brings the next coupons, among them the one that has run
  // out.
  await page.getByText("提供技术支持").scrollIntoViewIfNeeded();
  const gone = ticket(page, "周年庆限量券");
  await gone.getByRole("button", { name: "立即领取" }).click();
  await page.getByRole("alertdialog").getByText("优惠券已领完").waitFor();
  await button(page, "确定").click();
  // After the refusal the button still offers the claim, rather than showing the coupon as held.
  await gone.getByText("立即领取").waitFor();
  await bank.getByRole("button", { name: "立即使用" }).click();
  await page.waitForURL(/NewHomePage/);
});

test("a held coupon leads to products of every kind", async () => {
  // Pairs a product's id with the page that has to open for it. `as const` keeps them pairs, so
  // that `id` is a number and `there` a pattern in the loop.
  const pages = [
    [102, /GoodsDetailPage/],
    [502, /QuestionDetailPage/],
    [601, /ShopDetailPage/],
    [901, /TrainingCampPage/],
    [1001, /examDetailPage/],
    [1101, /clockDetailPage/],
    [1201, /assessDetailPage/],
    [1401, /noteBookDetailPage/],
  ] as const;
  const products = pages.map(([id]) => findProduct(id).card);
  // `run()` gives the server's own answer. It is cut down to one coupon, so that there is a single
  // button for its products, and that coupon gets one product of each kind above.
  journey.app.server.interfere.set("/user/myCoupon", (_, run) =>
    (run() as UserCoupon[]).slice(0, 1).map((held) => ({ ...held, products })),
  );
  const page = await journey.open(mine, { signedIn: true });
  await button(page, /查看适用商品/).click();
  // The sheet is opened once, before the loop. Going back has to show it again, or the next
  // product couldn't be found.
  for (const [id, there] of pages) {
    await page.getByRole("dialog").getByText(findProduct(id).card.name).click();
    await page.waitForURL(there);
    expect(page.url()).toContain(`id=${id}`);
    await page.goBack();
  }
});

test("coupons tapped while one is being claimed are claimed too, each once", async () => {
  // A promise runs its function at once, so `answer` is the real `resolve` before any claim can
  // arrive. Until it is called the claims get no answer; after that, later ones pass without
  // waiting.
  let answer = () => {};
  const tapped = new Promise<void>((resolve) => (answer = resolve));
  journey.app.server.interfere.set("/user/receiveCoupon", (_, run) =>
    tapped.then(run),
  );
  const page = await journey.open(centre, { signedIn: true });
  const names = ["听力提分专享券", "题库畅练券", "教材囤货券"];
  // Six taps on three coupons, all while the first claim is still unanswered. The second round
  // finds "立即领取" on them still, as nothing has been confirmed yet.
  for (const name of [...names, ...names]) {
    await ticket(page, name).getByText("立即领取").click();
  }
  answer();
  for (const name of names) {
    await ticket(page, name).getByText("立即使用").waitFor();
  }
  // Three requests for six taps: the repeated ones were dropped, and those made during another
  // claim weren't lost.
  expect(journey.received("/user/receiveCoupon")).toHaveLength(3);
});

test("a guest looks at goods, and signs in for all else", async () => {
  const page = await journey.open(centre);
  const choose = async (coupon: string, product: RegExp) => {
    await ticket(page, coupon)
      .getByRole("button", { name: /查看适用商品/ })
      .click();
    await button(page, product).click();
  };
  await choose("教材囤货券", /教师资格证应试教材/);
  await page.waitForURL(/GoodsDetailPage\?id=101/);
  await page.goBack();
  // On return the sheet with the products is open again and would cover the next coupon.
  await page.getByRole("dialog").getByRole("button", { name: "关闭" }).click();
  // A guest may see goods, as above, but a question bank asks for the login first.
  await choose("题库畅练券", /护士执业资格题库/);
  await page.waitForURL(/H5LoginPage/);

  const other = await journey.open(centre);
  await ticket(other, "教材囤货券").getByText("立即领取").click();
  await other.waitForURL(/H5LoginPage/);
  // The guest is sent to the login before anything is asked of the server, so no claim may have
  // arrived from either page.
  expect(journey.received("/user/receiveCoupon")).toEqual([]);
});

test("a claim after the session has ended leads to the login", async () => {
  const page = await journey.open(centre, { signedIn: true });
  await ticket(page, "文具教材券").waitFor();
  // The coupons have to be there before the sessions go. Otherwise loading the page could meet the
  // ended session, and not the claim.
  journey.app.server.school.sessions.clear();
  await ticket(page, "文具教材券").getByText("立即领取").click();
  await page.getByRole("alertdialog").getByText("去登录").click();
  await page.waitForURL(/LoginPage/);
});

test("a shared poster gives its coupon, and leads home", async () => {
  // The scene holds `&` and `=` of its own. Unencoded, only "id=6" would stay in it, and the rest
  // would become parameters of the page.
  const scene = encodeURIComponent("id=6&shareId=77&yguserid=5");
  const page = await journey.open(`${poster}?scene=${scene}`, {
    signedIn: true,
  });
  await page.getByRole("heading", { name: "题库畅练券" }).waitFor();
  // The link that is passed on names 1001 as its sharer and no longer the 77 that the page was
  // opened with.
  expect(await sharedLink(page)).toContain(`${poster}?shareId=1001&id=6`);
  await button(page, "取消").click();
  await button(page, "立即领取").click();
  const done = page.getByRole("alertdialog").filter({ hasText: "领取成功" });
  await done.getByRole("button").click();
  await page.waitForURL(/NewHomePage/);
  // Opened again without a scene, by its plain id, the poster knows that the coupon is held, and
  // its button leads home.
  await go(page, `${poster}?id=6`);
  await button(page, "已领取").click();
  await page.waitForURL(/NewHomePage/);

  await go(page, `${poster}?id=12`);
  await button(page, "立即领取").click();
  await page.getByText("优惠券已领完").waitFor();
  // Here the refusal is a passing message and not a dialog to be closed. The wait above makes sure
  // that it has come before dialogs are counted.
  expect(await page.getByRole("alertdialog").count()).toBe(0);
});

test("a bought coupon leads to its order, and one for certain products to these", async () => {
  const student = journey.student();
  // Skips four coupons and takes the fifth and sixth, so the order of the catalogue matters here.
  const [, , , , listening, banks] = coupons;
  if (!listening || !banks) throw new Error("nothing to give");
  giveCoupon(student, banks);
  const held = giveCoupon(student, listening, { orderId: 70 });
  // Ends at this very moment, so it has expired by the time the page opens. The same coupon was
  // given above without an order, and that one stays usable.
  giveCoupon(student, banks, { orderId: 71, endsAt: Date.now() });
  const page = await journey.open(mine, { signedIn: true });
  const bought = ticket(page, listening.name);
  await bought.getByRole("button", { name: "立即使用" }).click();
  await button(page, /英语四级听力提分课/).click();
  await page.waitForURL(/ShopDetailPage\?id=304/);
  await page.goBack();
  await page.getByRole("dialog").getByRole("button", { name: "关闭" }).click();
  await bought.getByText("满89 ¥ 可用").click();
  await page.waitForURL(/MyCouponOrderDetailPage\?id=70/);
  await page.goBack();

  // Once it is spent, its list of products doesn't become that of the next coupon.
  await bought.getByRole("button", { name: "立即使用" }).click();
  await button(page, /英语四级听力提分课/).click();
  await page.waitForURL(/ShopDetailPage\?id=304/);
  // The server has to keep this same object, as changing it here is what makes the coupon spent
  // when the page asks again on return.
  held.isUsed = true;
  await page.goBack();
  await bought.waitFor({ state: "detached" });
  await page.getByRole("dialog").waitFor({ state: "detached" });

  await page.getByRole("tab", { name: "已过期" }).click();
  const missed = ticket(page, banks.name);
  // Forced, as these taps have to be made even if the page doesn't let them through. Neither may
  // leave the list; the ticket's name, below, still leads to the order.
  await missed.getByText("已过期").click({ force: true });
  await missed.getByText("查看适用商品").click({ force: true });
  expect(page.url()).toContain(mine);
  await missed.getByRole("button", { name: banks.name }).click();
  await page.waitForURL(/MyCouponOrderDetailPage\?id=71/);
});

test("coupons with long words can be claimed on a narrow phone", async () => {
  // Two coupons with doubled texts and a wide amount, to press on the button from both sides.
  journey.app.server.interfere.set("/index/coupons", () =>
    coupons.slice(1, 3).map((coupon) => ({
      ...coupon,
      discount_amount: 8888.88,
      name: "教师资格笔试面试全程班与精讲课通用券".repeat(2),
      consume_desc: "每笔订单限用一张，订单取消后退回账户".repeat(2),
    })),
  );
  const page = await journey.open(centre, { signedIn: true, width: 360 });
  const claim = await button(page, "立即领取").first().boundingBox();
  // The right edge of the button has to lie within the 360 pixels. Without a box the sum is 0 +
  // 360, which isn't less, so a missing button fails as well.
  expect((claim?.x ?? 0) + (claim?.width ?? 360)).toBeLessThan(360);
});
