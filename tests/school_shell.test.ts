/*
 * Drives the app in a browser page and checks the adverts over the home tab and the state that
 * tabs and a live room leave behind. The answers of the sample server are arranged before the page
 * is opened, so that the first request for adverts already meets them. Afterwards the tests look
 * both at the page and at the requests that `journey` has recorded.
 */
import { expect, test } from "vitest";
import { popups } from "../sample-server/families/shop_index";
import { openTab, sharedLink, useJourney } from "./app";

const journey = useJourney();
const home = "/pages/mainPackage/NewHomePage/NewHomePage";

test("an advert pops up over the home tab, leads to its camp, and is gone on return", async () => {
  popups(journey.app.server.school)[1] = [
    // Their pictures are gone.
    { id: 6, img: "/gone.png" },
    { id: 7, img: "/gone.png" },
    {
      id: 8,
      img: "/pictures/popup/camp.png",
      page_param: 901,
      pageInfo: {
        path_url: "/pages/shopPackage/ShopDetailPage/TrainingCampPage",
        target: "navigateTo",
      },
    },
  ];
  const page = await journey.open(home, { signedIn: true });
  await page.getByRole("button", { name: "查看活动" }).click();
  await page.waitForURL(/TrainingCampPage\?id=901/);
  // The report names the advert that was shown: 8, not 6 or 7, whose pictures cannot be loaded.
  expect(journey.received("/index/openPopup")[0]?.body.popup_id).toBe(8);
  await page.goBack();
  await page.waitForURL(/NewHomePage/);
  expect(await page.getByRole("dialog").isVisible()).toBe(false);
});

test("an advert that leads nowhere stays until it is closed", async () => {
  // `pageInfo` is an empty list here, not an object with a path. The tap on 查看活动 must neither
  // close the advert nor report it as opened.
  journey.app.server.interfere.set("/index/popup", () => [
    { id: 8, img: "/pictures/popup/camp.png", pageInfo: [] },
  ]);
  const page = await journey.open(home);
  await page.getByRole("button", { name: "查看活动" }).click();
  const advert = page.getByRole("dialog", { name: "活动" });
  await advert.getByRole("button", { name: "关闭" }).click();
  await advert.waitFor({ state: "hidden" });
  expect(await page.getByRole("alertdialog").count()).toBe(0);
  expect(journey.received("/index/openPopup")).toEqual([]);
});

test("an advert waits for the share sheet, and comes once", async () => {
  const { school, interfere } = journey.app.server;
  popups(school)[1] = [{ id: 8, img: "/pictures/popup/camp.png" }];
  let release = () => {};
  // The executor runs at once, so `release` is the real resolver before anybody can call it.
  const held = new Promise<void>((resolve) => (release = resolve));
  interfere.set("/index/popup", (_body, answer) => held.then(answer));
  const page = await journey.open(home, {
    prepare: (phone) => phone.clock.install(),
  });
  const advert = page.getByRole("dialog", { name: "活动" });
  const cancel = page.getByRole("button", { name: "取消" });
  await sharedLink(page);
  // Listening starts before the release; otherwise the picture could arrive unnoticed.
  const picture = page.waitForResponse(/popup\/camp/);
  release();
  // With the picture loaded and two seconds of timers run, an invisible advert is one that waits
  // for the sheet, not one that is still loading.
  await (await picture).finished();
  await page.clock.runFor(2000);
  expect(await advert.isVisible()).toBe(false);
  await cancel.click();
  await advert.getByRole("button", { name: "关闭" }).click();

  // The advert has been closed by now, so a second sheet that closes must not bring it back.
  await sharedLink(page);
  await cancel.click();
  await page.clock.runFor(2000);
  expect(await advert.isVisible()).toBe(false);
});

test("tabs keep what was typed, and the study centre's live room opens and closes", async () => {
  const page = await journey.open(home, { signedIn: true });
  await openTab(page, "资讯");
  await page.getByPlaceholder("输入关键词查找").fill("教资");
  await openTab(page, "首页");
  await openTab(page, "资讯");
  expect(await page.getByPlaceholder("输入关键词查找").inputValue()).toBe(
    "教资",
  );

  await openTab(page, "题库");
  await page.waitForURL(/listPackage\/StudyCenterPage/);
  await page.getByRole("button", { name: "进入直播" }).first().click();
  await page.getByRole("dialog", { name: /直播间/ }).waitFor();
  // Going back takes away the live room alone; the study centre below keeps its address.
  await page.goBack();
  await page
    .getByRole("dialog", { name: /直播间/ })
    .waitFor({ state: "detached" });
  await page.waitForURL(/listPackage\/StudyCenterPage/);
});
