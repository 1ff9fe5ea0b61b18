/** The home page of schools with campuses, the page of a campus and what students say of it. */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const home = "/pages/mainPackage/NewHomePage/CourseHomePage";
const campus = "/pages/schedulePackage/schoolHomePage/schoolHomePage";

/**
 * Here a string matches any part of the name, in either case, as exact isn't set.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name });
const section = (page: Page, name: string) =>
  page.locator("main section", { has: page.getByRole("heading", { name }) });

test("the home page belongs to one campus, until another is chosen", async () => {
  await journey.call("/sample/settings", { scheduling: 1 });
  const page = await journey.open(`${home}?shareId=7`);
  // This button shows the campus and opens the choice of another; the locator is looked up anew
  // each time, so it follows the change.
  const name = page.locator("header").getByRole("button").first();
  await name.getByText("西湖文三校区").waitFor();
  await section(page, "优质老师")
    .getByRole("button", { name: /节/ })
    .first()
    .waitFor();
  await section(page, "会员卡").getByText("999+人开通").first().waitFor();

  // The third campus has neither cards nor teachers, and what the first one offers is not to be had there.
  await name.click();
  await page.getByRole("dialog").getByText("拱墅运河校区").click();
  await name.getByText("拱墅运河校区").waitFor();
  await section(page, "会员卡").waitFor({ state: "detached" });
  // The teachers of the first campus go only when the new answer is drawn, hence the polling.
  await expect
    .poll(() => section(page, "优质老师").getByRole("button").count())
    .toBe(1);

  // The choice has to outlast a reload: the last request for teachers must carry the id of the
  // third campus.
  await page.reload();
  await name.getByText("拱墅运河校区").waitFor();
  expect(journey.received("/ScheduleTeacher/list").at(-1)?.body).toMatchObject({
    shop_id: 3,
    limit: 6,
  });

  await name.click();
  await page.getByRole("dialog").getByText("西湖文三校区").click();
  await section(page, "热门课包")
    .getByText(/剩余\d+席位/)
    .first()
    .click();
  await button(page, "立即登录").waitFor();
});

test("without a campus there are still the other tabs, and another try", async () => {
  await journey.call("/sample/settings", { scheduling: 1 });
  const page = await journey.open();
  // Fails a single request, so that the later tries reach the server.
  await page.route("**/scheduleIndex/shopList", (route) => route.abort(), {
    times: 1,
  });
  await page.goto(`${journey.app.url}#${home}`);
  // A new fragment alone loads no document; the reload starts the app afresh.
  await page.reload();
  await page.getByRole("navigation").getByText("约课").waitFor();
  // An empty record stands for an empty list.
  const { interfere } = journey.app.server;
  interfere.set("/scheduleIndex/shopList", () => ({}));
  await button(page, "重试").click();
  await page.getByText("暂无校区~").waitFor();
  // From here the server answers for itself again, and the same button gets past the empty state.
  interfere.clear();
  await button(page, "重试").click();
  await section(page, "精选课程").waitFor();
});

test("a campus shows what it sells and who teaches there, and all its reviews", async () => {
  const page = await journey.open(`${campus}?id=1`, { ios: true });
  await page.getByRole("heading", { name: "西湖文三校区" }).first().waitFor();
  const teachers = section(page, "教师团队");
  // Counted from zero, this is the tenth teacher; the heading must give the full number, 12.
  await teachers.getByRole("button").nth(9).waitFor();
  expect(await teachers.getByRole("heading").innerText()).toContain("（12）");
  const card = section(page, "会员卡").getByRole("button", {
    name: "小班课次卡",
  });
  // Opened as on iOS, the card is offered without its price.
  expect(await card.innerText()).not.toContain("¥");

  await button(page, "地址").click();
  await page.getByRole("dialog").getByText("杭州市西湖区").waitFor();
  await page.getByRole("dialog").getByRole("button", { name: "关闭" }).click();

  const reviews = section(page, "学员评价");
  expect(await reviews.getByRole("listitem").count()).toBe(6);
  await reviews.getByRole("button", { name: "全部28条" }).click();
  const all = page.getByRole("main").filter({ hasText: "学员评价（28）" });
  await all.getByRole("listitem").nth(9).waitFor();
  // Reviews come as the list is scrolled: each step waits for its row, the tenth, the twentieth
  // and then the twenty-eighth, and scrolling there brings what follows.
  for (const last of [9, 19, 27]) {
    await all.getByRole("listitem").nth(last).scrollIntoViewIfNeeded();
  }
  await all.getByText("没有更多了啦").waitFor();
  expect(await all.getByRole("listitem").count()).toBe(28);
});

const place = { longitude: 120.2, latitude: 30.3 };
/**
 * The positions sent with the requests for campuses, oldest first, so the last entry is the
 * latest.
 */
const places = () =>
  journey
    .bodies("/scheduleIndex/shopList")
    .map(({ longitude, latitude }) => ({ longitude, latitude }));
async function allowLocation(page: Page) {
  await page.context().grantPermissions(["geolocation"]);
  await page.context().setGeolocation(place);
}

test.each([
  ["a phone that tells what is allowed", false],
  ["an older iPhone, which doesn't", true],
])("campuses nearby are asked for with leave: %s", async (_phone, isOld) => {
  const page = await journey.open(home, {
    prepare: async (page) => {
      // Without the permissions API the page can't tell that leave was given, so here it is given
      // before the page opens, and the button must still appear.
      if (!isOld) return;
      await allowLocation(page);
      // Runs before the page's own scripts, so they don't find the API.
      await page.addInitScript(() =>
        Object.defineProperty(navigator, "permissions", { value: undefined }),
      );
    },
  });
  await page.locator("header").getByRole("button").first().click();
  const allow = button(page, "去开启");
  await allow.waitFor();
  // Until the button is tapped, the request goes out with empty strings in place of a position.
  expect(places().at(-1)).toEqual({ longitude: "", latitude: "" });
  // A newer phone gives leave only now, between the first request and the tap.
  if (!isOld) await allowLocation(page);
  await allow.click();
  await allow.waitFor({ state: "detached" });
  await expect.poll(() => places().at(-1)).toEqual(place);
});

test("a phone that takes long to find itself is told of what is near at the next look", async () => {
  const page = await journey.open(home, {
    prepare: async (page) => {
      await allowLocation(page);
      await page.addInitScript(() => {
        const { geolocation } = navigator;
        // Bound, since the browser's function fails without its object, and kept, since the next
        // line replaces it.
        const find = geolocation.getCurrentPosition.bind(geolocation);
        geolocation.getCurrentPosition = (...how) =>
          void setTimeout(() => find(...how), 2000);
      });
    },
  });
  // The list doesn't wait the two seconds: its one request so far has no position.
  await expect.poll(places).toEqual([{ longitude: "", latitude: "" }]);
  await expect
    .poll(async () => {
      // Each round opens and closes the choice and looks at the latest request, until the position
      // found meanwhile has been sent.
      await page.locator("header").getByRole("button").first().click();
      await button(page, "关闭").click();
      return places().at(-1);
    })
    .toEqual(place);
});

test("the list of all campuses knows what is near, too", async () => {
  await journey.open("/pages/schedulePackage/shopCenterPage/shopCenterPage", {
    prepare: allowLocation,
  });
  // The whole list is compared: a first request without the position would fail here.
  await expect.poll(places).toEqual([place]);
});

test("a campus that can't be loaded is left again", async () => {
  const page = await journey.open(home);
  await section(page, "门店介绍").waitFor();
  // Set only when the home page is complete. Each request for the campus then fails, and closing
  // the message must lead back.
  await page.route("**/scheduleIndex/shopInfo", (route) => route.abort());
  await section(page, "门店介绍").getByText("滨江星光校区").click();
  await page.getByRole("alertdialog").getByRole("button").click();
  await section(page, "门店介绍").waitFor();
});

/** A code that reads `javascript:alert(1)`. */
const code =
  "iVBORw0KGgoAAAANSUhEUgAAAEIAAABCCAAAAADGP180AAABuElEQVR4XmP8z0ApYGIYNQIWAsMmLFhgPmJEidz/DIwMkBQDohFsZEWwFEWFsGBBmItIpyAXgXgw2xFuQlUD0UtdVzAwQMLjPwO6j5HDCVMNtV2BmuMgcQESw5+baekKmJ8ZCRYG1HYFup9h6YMBnlYZGDDDhbquQPc1JE3C8ggkpWILGSq4gmAJTjh10DIsECEBigVYGGCLI2qGBSLkEbb+R8q7EPuRyzIqluCM6GUVIuZhoQGxDeIiSFkGE6FaqQV3BcKviHT4H60cY4TnEETMMDBQM10gSmxIGKDHBiSPwkIKJgsKDeqmC1g8w2ox1HBHDytEYUb92gw1X4JsRk4nCHfRKkZANiDXoZDyEmYbckyAwgq5BKVVPQJxDXquQIQKIwOVXYGz7EQOBYR7ILU/al1CzbBA+BQUN7BQh6QTWGpBDiNEvUbLthYkXaCXXIgSDBEe1E4XkPBALk3/MyDyLSy0EHmWamUnUruTASdAhAgshSDHH63yCLpzYDUdrLWDKFWoVHaihAVmOwqRLmHlCUiEdnkE1gKHhQOspkAOB1juQc1P9GhrMRAEVHDFqBGIUB4cYQEAOZGFmCq9ooMAAAAASUVORK5CYII=";

test("whatever a scanned code says, it leads to the lessons to sign in to", async () => {
  const page = await journey.open(home, { signedIn: true });
  await button(page, "扫一扫").click();
  const scanner = page.getByRole("dialog", { name: "扫一扫" });
  const choose = (name: string, buffer: Buffer) =>
    scanner
      .getByLabel("从相册选择")
      .setInputFiles({ name, mimeType: "image/png", buffer });
  await choose("cat.png", Buffer.from("no picture"));
  await scanner.getByText("图片中没有识别到二维码").waitFor();
  // The scanner stayed open after the picture it couldn't read, so another can be chosen.
  await choose("code.png", Buffer.from(code, "base64"));
  await page.getByRole("heading", { name: "扫码签到" }).waitFor();
  await page.getByText("结果查询中").waitFor({ state: "detached" });
});
