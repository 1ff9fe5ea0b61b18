/*
 * Checks what surrounds the content of a page: the pull-down gesture, lists that load until the
 * screen is full, the keyboard's outline, the room above the home bar and enlarging with two
 * fingers. Several tests measure positions, which rest on a screen 844 pixels high unless another
 * height is asked for. For lists, serveRows() sets how many rows each page has and returns a
 * function that tells which pages were requested so far.
 */
import { expect, it } from "vitest";
import { Refusal } from "../sample-server/school";
import { drawFinger, useJourney } from "./app";

const journey = useJourney();

it("keeps fixed bars in their place while a page is pulled down", async () => {
  const page = await journey.open("/pages/userPackage/LiveClass/LiveClass");
  const head = page.locator(".van-pull-refresh__head");
  // The head is out of sight until somebody pulls, so the wait is for its presence and not for its
  // visibility.
  await head.waitFor({ state: "attached" });
  // A transform on an element makes fixed elements inside it move along with it. The bar is
  // therefore put into the track that the gesture moves. What comes back is a handle to a function
  // living in the page, which can measure later, during the pull.
  const barBottom = await page.evaluateHandle(() => {
    const bar = document.createElement("div");
    bar.style.cssText = "position: fixed; bottom: 0; height: 50px";
    document.querySelector(".van-pull-refresh__track")?.append(bar);
    return () => bar.getBoundingClientRect().bottom;
  });
  await drawFinger(page, { x: 200, y: 200 }, { x: 200, y: 300 });
  // This text asks the student to let go, so the bar is measured while the page is still pulled
  // down.
  await page.getByText("释放即可刷新").waitFor();
  // The lower edge of the screen; a bar that moved with the track would end further down.
  expect(await barBottom.evaluate((bottom) => bottom())).toBe(844);
});

const walletLog = "/pages/userPackage/MyWalletLogPage/MyWalletLogPage";

/** The server has these numbers of rows on its pages; another page fails. */
function serveRows(path: string, pages: number[]) {
  // With [10, 3], page 1 gets ids 10 to 19, page 2 gets 20 to 22 and page 3 is refused. Ids stay
  // distinct as long as a page has at most 10 rows.
  journey.app.server.interfere.set(path, ({ page }) => {
    const length = pages[Number(page) - 1];
    // Only a page beyond the end of `pages` fails; a 0 in it is an empty page.
    if (length === undefined) throw new Refusal("稍后再试");
    const data = Array.from({ length }, (_, at) => ({
      id: Number(page) * 10 + at,
      remark: "签到",
      name: "证书",
      amount: 1,
    }));
    // Certificates come wrapped with a total. It is fixed at 13 and thus fits [10, 3] only.
    return path === "/user/myCertificate" ? { total: 13, data } : data;
  });
  // Reads the record at each call, so the function from an earlier serveRows() also sees requests
  // made after a later one.
  return () => journey.received(path).map(({ body }) => body.page);
}

it.each([
  [walletLog, "/wallet/log", 844],
  [
    "/pages/userPackage/MyExchangeIntergal/myExchangeLogPage",
    "/user/integralLog",
    915,
  ],
  ["/pages/userPackage/MyCertsPage/MyCertsPage", "/user/myCertificate", 915],
])(
  "goes on with a list too short to scroll: %s",
  async (route, path, height) => {
    // Where the first ten rows leave nothing to scroll, no scroll event can ask for page 2, so the
    // list has to do it unprompted.
    serveRows(path, [10, 3]);
    const page = await journey.open(route, { signedIn: true, height });
    await expect.poll(() => page.getByRole("listitem").count()).toBe(13);
  },
);

it("fills a tall screen page by page, and leaves one that fails to the student", async () => {
  const asked = serveRows("/wallet/log", [10, 10]);
  const page = await journey.open(walletLog, { signedIn: true, height: 2400 });
  const more = page.getByRole("button", { name: "点击加载更多" });
  await more.waitFor();
  // Each page was asked for once, and the failed one was not repeated without a press.
  expect(asked()).toEqual([1, 2, 3]);
  // Page 3 now succeeds with no rows, which ends the list.
  serveRows("/wallet/log", [10, 10, 0]);
  await more.click();
  await page.getByText("已经到底了").waitFor();
  // The press repeats page 3 alone; the rows of the first two pages are kept.
  expect(asked()).toEqual([1, 2, 3, 3]);
});

it("offers another try when the pull-down gesture could not be fetched", async () => {
  const gesture = "**/assets/pull_refresh*.js";
  const page = await journey.open("/pages/userPackage/LiveClass/LiveClass", {
    // The block has to be in place before the page loads, or the script would already be there.
    prepare: (page) => page.route(gesture, (route) => route.abort()).then(),
  });
  await page.getByText("页面加载失败，请检查网络").waitFor();
  await page.unroute(gesture);
  await page.getByRole("button", { name: "重试" }).click();
  await expect
    .poll(() =>
      page
        .locator(".pull-refresh")
        .evaluate((element) => getComputedStyle(element).overflow),
    )
    .toBe("clip");
});

it("shows where the keyboard is, also beside the ready-made widgets", async () => {
  const page = await journey.open(
    "/pages/listPackage/StudyCenterPage/StudyCenterPage",
    { signedIn: true },
  );
  await page.locator(".van-icon").first().waitFor();
  // Browsers may show an outline for the keyboard but not for a press or a script, so the focus is
  // moved with Tab.
  await page.keyboard.press("Tab");
  const style = await page
    .locator(":focus")
    .evaluate((element) => getComputedStyle(element).outlineStyle);
  expect(style).toBe("solid");
});

// The optional third entry names a button at the foot of the page. Without it, the row is measured
// against the home bar.
it.each([
  ["of a list", "examPackage/EverydayStudyPage/EverydayStudyPage?id=501"],
  [
    "of a list that can be pulled down",
    "userPackage/trainCampCenterPage/trainStablePage?attr_id=9013",
  ],
  ["above the navigation", "mainPackage/examCenterPage/examCenterPage", "首页"],
  [
    "above a button",
    "listPackage/notebookCenterPage/studyingPage?id=1401",
    "去背单词",
  ],
])(
  "keeps the last row %s clear of the phone's home bar",
  async (_, route, foot?: string) => {
    const page = await journey.open(`/pages/${route}`, {
      signedIn: true,
      edgeToEdge: true,
    });
    // Hidden pages may hold rows as well, so only visible ones count.
    const row = page.locator("li:visible, footer:visible").last();
    const gap = async () => {
      // The wheel scrolls what lies under the mouse. Scrolling is part of the measurement because
      // a list may grow between two polls.
      await row.hover();
      await page.mouse.wheel(0, 5000);
      const last = await row.boundingBox();
      // The home bar takes the lowest 34 pixels, so the limit is 844 - 34 = 810. A row that begins
      // at 700 and is 80 high then has a gap of 30.
      const bar = foot
        ? await page.getByRole("button", { name: foot }).boundingBox()
        : { y: 844 - 34 };
      return bar && last && bar.y - last.y - last.height;
    };
    await expect.poll(gap).toBeGreaterThan(0);
    // The upper limit catches room that was reserved twice.
    expect(await gap()).toBeLessThan(50);
  },
);

const iPhone =
  "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko)";

it("lets two fingers enlarge it in the apps that iPhones open links in", async () => {
  // The value tells whether the page may carry `maximum-scale=1`, which forbids enlarging where a
  // browser obeys it. Safari on iPhones lets people enlarge regardless.
  const agents = {
    [`${iPhone} Version/17.5 Mobile/15E148 Safari/604.1`]: true,
    // The school's own app.
    [`${iPhone} Mobile/15E148`]: true,
    [`${iPhone} Mobile/15E148 MicroMessenger/8.0.49(0x18003137) NetType/WIFI`]: false,
    [`${iPhone} Mobile/15E148 QQ/9.0.60.620 V1_IPH_SQ_9.0.60_1_APP_A`]: false,
    [`${iPhone} Mobile/21F79 AliApp(DingTalk/7.5.20) com.laiwang.DingTalk`]: false,
    [`${iPhone} Version/17.0 MQQBrowser/15.1 Mobile/15E148 Safari/604.1 QBWebViewUA/2`]: false,
  };
  const page = await journey.open();
  const phone = await page.context().newCDPSession(page);
  const kept: Record<string, boolean> = {};
  for (const userAgent of Object.keys(agents)) {
    // The new name must be set before the reload, as the page reads it while starting.
    await phone.send("Emulation.setUserAgentOverride", { userAgent });
    await page.reload();
    const content = await page
      .locator("meta[name=viewport]")
      .getAttribute("content");
    kept[userAgent] = /maximum-scale=1/.test(content ?? "");
  }
  // Comparing the whole record shows every agent that differs at once.
  expect(kept).toEqual(agents);
});
