import { expect, it } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();

it("keeps fixed bars in their place while a page is pulled down", async () => {
  const page = await journey.open("/pages/userPackage/LiveClass/LiveClass");
  const head = page.locator(".van-pull-refresh__head");
  await head.waitFor({ state: "attached" });
  const barBottom = await page.evaluateHandle(() => {
    const bar = document.createElement("div");
    bar.style.cssText = "position: fixed; bottom: 0; height: 50px";
    document.querySelector(".van-pull-refresh__track")?.append(bar);
    return () => bar.getBoundingClientRect().bottom;
  });
  const finger = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove", y: number) =>
    finger.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: [{ x: 200, y }],
    });
  await touch("touchStart", 200);
  for (const y of [220, 260, 300]) await touch("touchMove", y);
  await page.getByText("释放即可刷新").waitFor();
  expect(await barBottom.evaluate((bottom) => bottom())).toBe(844);
});

it("shows where the keyboard is, also beside the ready-made widgets", async () => {
  const page = await journey.open(
    "/pages/listPackage/StudyCenterPage/StudyCenterPage",
    { signedIn: true },
  );
  await page.locator(".van-icon").first().waitFor();
  await page.keyboard.press("Tab");
  const style = await page
    .locator(":focus")
    .evaluate((element) => getComputedStyle(element).outlineStyle);
  expect(style).toBe("solid");
});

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
    const row = page.locator("li:visible, footer:visible").last();
    const gap = async () => {
      await row.hover();
      await page.mouse.wheel(0, 5000);
      const last = await row.boundingBox();
      const bar = foot
        ? await page.getByRole("button", { name: foot }).boundingBox()
        : { y: 844 - 34 };
      return bar && last && bar.y - last.y - last.height;
    };
    await expect.poll(gap).toBeGreaterThan(0);
    expect(await gap()).toBeLessThan(50);
  },
);
