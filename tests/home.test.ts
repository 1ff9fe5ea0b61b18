/*
 * Opens the shop's home page in its variants, the designed one and the fixed one, and follows
 * coupons and gift packages from there. Tests shape the server by changing the school's settings
 * or by replacing a reply through interfere. As count() and received() answer at once, a check
 * that something is absent comes after a wait for something that is present.
 */
import { expect, test } from "vitest";
import { homeLayout } from "../sample-server/catalogue/home";
import { campaignRules } from "../sample-server/gift_campaigns";
import { storeSettings } from "../sample-server/families/shop_index";
import { Refusal } from "../sample-server/school";
import { openTab, useJourney } from "./app";

const journey = useJourney();
const home = "/pages/mainPackage/NewHomePage/NewHomePage";

test("a designed home page builds what lies below when the student comes near, in the merchant's order", async () => {
  const page = await journey.open(home);
  await page.getByText("限时秒杀").first().waitFor();
  const last = page.getByRole("heading", { name: "热门资讯" });
  expect(await last.count()).toBe(0);

  // Each try scrolls to the footer again, because sections built in the meantime push it further
  // down. A single scroll could stop short of the last one.
  await expect
    .poll(
      async () => {
        await page.getByText("提供技术支持").scrollIntoViewIfNeeded();
        return last.count();
      },
      { timeout: 20_000 },
    )
    .toBe(1);
  const heads = await page.getByRole("heading", { level: 2 }).allInnerTexts();
  const sections = ["最近直播", "名师直播", "精选课程", "教材好物", "热门资讯"];
  const found = sections.map((name) =>
    heads.findIndex((head) => head.startsWith(name)),
  );
  // Equality with its sorted copy means the sections stand in the listed order. The comparator is
  // needed, as sort() alone compares as text and puts 10 before 2. Missing sections give -1 and
  // are ruled out next, since several at the front would still count as sorted.
  expect(found).toEqual([...found].sort((a, b) => a - b));
  expect(found).not.toContain(-1);
});

test("a guest is asked to sign in for a coupon; a student claims it once", async () => {
  const claim = "去领取文具教材券";
  const guest = await journey.open(home);
  await guest.getByRole("button", { name: claim }).click();
  await guest.waitForURL(/H5LoginPage/);
  expect(journey.received("/user/receiveCoupon")).toEqual([]);

  const page = await journey.open(home, { signedIn: true });
  await page.getByRole("button", { name: claim }).click();
  await page.getByRole("button", { name: "已领取文具教材券" }).waitFor();
  expect(journey.received("/user/receiveCoupon")[0]?.body).toMatchObject({
    coupon_id: 2,
    number: 1,
  });
});

test("a coupon claimed on a product's page is no longer offered at home", async () => {
  const page = await journey.open(home, { signedIn: true });
  await page.getByRole("button", { name: "去领取文具教材券" }).waitFor();
  await page.getByRole("button", { name: /初级会计名师直播大课/ }).click();
  await page.getByRole("button", { name: /满99减10/ }).click();
  const won = page.getByText("恭喜您获得补贴红包");
  await won.waitFor();
  // Going back once closes the message and keeps the product's page; it takes a second step to get
  // home.
  await page.goBack();
  await won.waitFor({ state: "hidden" });
  await page.goBack();
  await page.getByRole("button", { name: "已领取文具教材券" }).waitFor();
});

test("the fixed home page of a college offers nothing for sale", async () => {
  const { school } = journey.app.server;
  homeLayout(school).mode = 2;
  storeSettings(school).know_store_auth_open = 3;
  const page = await journey.open(home);
  await page.getByRole("button", { name: "测评", exact: true }).waitFor();
  await page.getByRole("heading", { name: "精选课程" }).waitFor();
  for (const name of ["最近直播", "直播课", "商城精选"]) {
    expect(await page.getByRole("heading", { name }).count()).toBe(0);
  }
  await page.getByRole("button", { name: "打卡", exact: true }).click();
  await page.waitForURL(/clockListPage/);
});

test("the fixed home page asks again for what got lost", async () => {
  homeLayout(journey.app.server.school).mode = 2;
  let isWeak = true;
  const page = await journey.open(home, {
    prepare: async (page) => {
      // The handler looks at isWeak for each request, so setting it to false later lets requests
      // through without touching the route.
      await page.route(/index\/(index|banner)$/, (route) =>
        isWeak ? route.abort() : route.fallback(),
      );
    },
  });
  await page.getByText("提供技术支持").waitFor();
  // The failing requests have to be over before the network recovers; one still under way could
  // otherwise succeed and hide whether a return to the tab asks again.
  await page.waitForLoadState("networkidle");
  isWeak = false;
  await openTab(page, "资讯");
  await openTab(page, "首页");
  await page.getByRole("button", { name: "查看活动" }).first().waitFor();
  await page.getByRole("heading", { name: "精选课程" }).waitFor();
});

test("a gift package is claimed in the name of who has shared the page", async () => {
  campaignRules(journey.student()).push({
    rule_id: 5,
    rule_name: "备考礼包",
    left_count: 1,
    type: 2,
    order_id: 80,
    coupons: [],
  });
  // Decoded, the scene reads shareId=77, which has to arrive as share_user_id in the claim.
  const page = await journey.open(`${home}?scene=shareId%3D77`, {
    signedIn: true,
  });
  const claim = page.getByRole("button", { name: "立即领取" });
  journey.app.server.interfere.set("/PackageQrcode/recieveCoupon", () => {
    throw new Refusal("活动太火爆");
  });
  await claim.click();
  await page.getByText("活动太火爆").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  journey.app.server.interfere.clear();
  await claim.click();
  await page.getByText("成功领取：【备考礼包】").waitFor();
  // Takes the last request because the refused try came before it.
  expect(journey.received("/PackageQrcode/recieveCoupon").at(-1)?.body).toEqual(
    { m_id: 61, rule_id: 5, order_id: 80, share_user_id: 77 },
  );
  await page.getByRole("button", { name: "去使用" }).click();
  await claim.waitFor({ state: "detached" });
});

test("without a design there is a message, the footer and another try", async () => {
  journey.app.server.interfere.set("/index/customtemplate", () => {
    throw new Refusal("页面维护中");
  });
  const page = await journey.open(home);
  await page.getByText("页面维护中").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByText("提供技术支持").waitFor();
  // With no design to fill, the page must not ask for its coupons.
  expect(journey.received("/index/coupons")).toEqual([]);
  journey.app.server.interfere.clear();
  await page.getByRole("button", { name: "重试" }).click();
  await page.getByText("限时秒杀").first().waitFor();
});
