/*
 * Checks pages that a merchant has put together from components. Most tests replace the answer of
 * `/index/customtemplate` before they open the page, so that the sample server hands out exactly
 * the layout in question. Designed pages share one path and differ by an id, so the tests with
 * several of them put that id into the title and tell the pages apart by it. The tab bar's entries
 * are changed in the school's own data, which also has to happen before the app starts.
 */
import { expect, test } from "vitest";
import { newsBanners } from "../sample-server/catalogue/home";
import { navigation } from "../sample-server/families/shop_index";
import { logIn, useJourney } from "./app";

const journey = useJourney();
const news = "/pages/mainPackage/InformationCenterPage/InformationCenterPage";
const link = { linktype: 10, product_type: 3 };
/**
 * Makes a picture for each id, labelled "图" and the id. The one named by `missing` gets an empty
 * picture, but keeps its label and its link.
 */
const pictures = (ids: number[], missing?: number) =>
  ids.map((id) => ({
    ...link,
    text_id: id,
    textval: `图${id}`,
    src: id === missing ? "" : "/pictures/poster/teacher-350x200.png",
  }));

test("pictures stand in their layout, and what is tapped opens", async () => {
  const mosaic = (rubiksCubeType: number, missing?: number) => ({
    component: "magiccube",
    setStyle: { rubiksCubeType, imageList: pictures([1, 2, 3, 4, 5], missing) },
  });
  const courseList = "/pages/shopPackage/courseListPage/courseListPage";
  // Both first mosaics lack picture 2, to compare their layouts. The third has a layout number
  // that shows nothing, and the two components after it have empty settings; none of them may add
  // a picture or stop the page.
  journey.app.server.interfere.set("/index/customtemplate", () => ({
    customerHomePage: 1,
    templateJson: { name: "版式", headerPosition: 0 },
    component: [
      mosaic(0, 2),
      mosaic(6, 2),
      mosaic(9),
      { component: "communitydownloadapp", setStyle: {} },
      { component: "pictureads", setStyle: {} },
      {
        component: "entertheshop",
        setStyle: {
          shopName: "全部课程",
          type: 12,
          pageInfo: { path_url: courseList, default_param: 3 },
        },
      },
    ],
  }));
  const page = await journey.open(
    "/pages/mainPackage/NewHomePage/NewCustomPage",
  );
  const cells = page.getByRole("button", { name: /^图/ });
  await cells.first().waitFor();
  // In rows an empty picture leaves no gap; beside a large one its place stays.
  expect(
    await cells.evaluateAll((all) =>
      all.map((cell) => cell.getAttribute("aria-label")),
    ),
  ).toEqual(["图1", "图1", "图2", "图3", "图4"]);
  // Index 0 is the single picture of the first mosaic, so 1 to 4 are the cells of the second.
  const boxes = await Promise.all(
    [1, 2, 3, 4].map((i) => cells.nth(i).boundingBox()),
  );
  // A cell that isn't shown has no box and counts as 0 by 0, which can't match. The small cells
  // are half of 195, and 97.5 rounds to 98.
  const sizes = boxes.map((box) =>
    [box?.width ?? 0, box?.height ?? 0].map(Math.round),
  );
  expect(sizes).toEqual([
    [195, 300],
    [195, 150],
    [98, 150],
    [98, 150],
  ]);

  await page.getByRole("button", { name: "全部课程" }).click();
  // The link's `default_param` of 3 arrives as the product type, and the `$` makes sure that
  // nothing else follows it.
  await page.waitForURL(/courseListPage\?product_type=3$/);
  await page.goBack();
  await cells.first().click();
  // The picture's own id and its product type of 3 choose the page: picture 1 opens product 1.
  await page.waitForURL(/ShopDetailPage\?id=1$/);
});

test("more of what points buy is shown to guests too", async () => {
  journey.app.server.interfere.set("/index/customtemplate", () => ({
    customerHomePage: 1,
    component: [
      {
        component: "listswitchexchange",
        setStyle: { name: "积分兑换", imageList: [{ id: 1, name: "笔记本" }] },
      },
    ],
  }));
  const page = await journey.open(
    "/pages/mainPackage/NewHomePage/NewCustomPage",
  );
  await page.getByRole("button", { name: "查看更多" }).click();
  // Waits for any other page, so that a guest who is sent to the login fails at the next line with
  // the address at hand, not by running out of time.
  await page.waitForURL((url) => !url.hash.includes("NewCustomPage"));
  expect(page.url()).toContain("MyExchangeIntergal");
});

test("a list in tabs goes on without what was deleted", async () => {
  // The null stands where a product was deleted. The list has to skip it and still show the one
  // after it.
  const imageList = [null, { id: 301, name: "精讲班", product_type: 3 }];
  const commoditylisttypetab = [{ cat_id: 1, text: "热门", imageList }];
  journey.app.server.interfere.set("/index/customtemplate", () => ({
    customerHomePage: 1,
    component: [
      {
        component: "listswitching",
        setStyle: { name: "课程", commoditylisttype: 1, commoditylisttypetab },
      },
    ],
  }));
  const page = await journey.open(
    "/pages/mainPackage/NewHomePage/NewCustomPage",
  );
  await page.getByText("精讲班").click();
  await page.waitForURL(/ShopDetailPage\?id=301$/);
});

test("two designed pages in the tab bar lead to each other, and the first of all entries is home", async () => {
  const path_url = "/pages/mainPackage/NewHomePage/NewCustomPage";
  const { school, interfere } = journey.app.server;
  // Changes the school's own list, ahead of its other entries, so page 7 becomes the first of all
  // and with that the home page.
  navigation(school).unshift(
    { name: "春季", page_param: 7, page: { id: 7, path_url } },
    { name: "秋季", page_param: 8, page: { id: 8, path_url } },
  );
  // The title repeats the id that was asked for. As both pages have the same path, it is the one
  // sign of which of them is shown.
  interfere.set("/index/customtemplate", ({ id }) => ({
    customerHomePage: 1,
    templateJson: { name: `专题${id}`, headerPosition: 0 },
    component: [],
  }));
  const page = await journey.open(path_url);
  // Returns to the first page at the end, as a page kept from before could otherwise show the
  // wrong content unnoticed.
  for (const [name, title] of [
    ["春季", "专题7"],
    ["秋季", "专题8"],
    ["春季", "专题7"],
  ] as const) {
    await page.getByRole("button", { name }).click();
    await page.getByText(title).waitFor();
  }

  // After a login the student is back on the page that asked for it, and home lies below.
  await page.getByRole("button", { name: "秋季" }).click();
  await page.getByText("专题8").waitFor();
  await page.evaluate(() => {
    location.hash = "#/pages/userPackage/LoginPage/H5LoginPage";
  });
  await logIn(page);
  await page.getByText("专题8").waitFor();
  // Below page 8 lies home, which is page 7, and not the login that was just passed.
  await page.goBack();
  await page.getByText("专题7").waitFor();

  // So it is at the next start, whatever was opened last.
  await page.getByRole("button", { name: "秋季" }).click();
  await page.getByText("专题8").waitFor();
  // Leaves the app first. An address that differs only in its hash wouldn't load the document
  // again, and the app wouldn't start anew.
  await page.goto("about:blank");
  await page.goto(journey.app.url);
  await page.getByRole("button", { name: /跳过/ }).click();
  await page.getByText("专题7").waitFor();
  // Both conditions hold for one element: the button of the first entry is also the one marked as
  // current.
  await page
    .getByRole("button", { name: "春季" })
    .and(page.locator("[aria-current]"))
    .waitFor();
});

test("a banner or a link for a designed page opens that one, whichever was opened last", async () => {
  const path_url = "/pages/mainPackage/NewHomePage/NewCustomPage";
  const { school, interfere } = journey.app.server;
  navigation(school).push({
    name: "春季",
    page_param: 7,
    page: { id: 7, path_url },
  });
  // Three ways lead to three pages: the tab bar to 7, this link to 8 and the banner to 9. The
  // answer is the same for all but the title, so a mixed-up id shows at once.
  interfere.set("/index/customtemplate", ({ id }) => ({
    customerHomePage: 1,
    templateJson: { name: `专题${id}`, headerPosition: 0 },
    component: [
      {
        component: "entertheshop",
        setStyle: {
          shopName: "更多专题",
          type: 12,
          pageInfo: { id: 8, path_url },
        },
      },
    ],
  }));
  // The id stands in `page_param` here, while `pageInfo` has the path alone; in the link above it
  // is in `pageInfo`.
  interfere.set("/index/banner", () => [
    { ...newsBanners[0], page_param: 9, pageInfo: { path_url } },
  ]);
  const page = await journey.open(news);
  const spring = page.getByRole("button", { name: "春季" });
  await spring.click();
  await page.getByText("专题7").waitFor();
  await page.getByRole("button", { name: "资讯" }).click();
  await page.getByRole("button", { name: "查看活动" }).click();
  await page.getByText("专题9").waitFor();
  // After a reload nothing is left in memory, so the page has to know its id from what outlasts
  // it.
  await page.reload();
  await page.getByText("专题9").waitFor();
  await spring.click();
  await page.getByText("专题7").waitFor();
  await page.reload();
  await page.getByText("专题7").waitFor();
  await page.getByRole("button", { name: "更多专题" }).click();
  await page.getByText("专题8").waitFor();
  await page.reload();
  await page.getByText("专题8").waitFor();
  // The step below still belongs to page 7, although page 8 was opened and loaded again in
  // between.
  await page.goBack();
  await page.getByText("专题7").waitFor();
});

test("what the merchant has deleted leaves the rest of the page standing", async () => {
  // The components come as an object with gaps, not as a list: 0 is null, 1 is absent and 2 has no
  // settings. What remains has to be shown all the same, down to the picture after a null in the
  // last one.
  journey.app.server.interfere.set("/index/customtemplate", () => ({
    customerHomePage: 1,
    component: {
      0: null,
      2: { component: "follow" },
      3: {
        component: "magiccube",
        setStyle: { rubiksCubeType: 0, imageList: [null, ...pictures([7])] },
      },
    },
  }));
  const page = await journey.open(
    "/pages/mainPackage/NewHomePage/NewCustomPage",
  );
  await page.getByRole("button", { name: "关注公众号" }).waitFor();
  await page.getByRole("button", { name: "图7" }).waitFor();
});
