import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();

const examPackage = "/pages/examPackage/examCenterPage";

/** Draws a finger across the middle of the page, as a right-hander would to turn back a leaf. */
async function swipeRight(page: Awaited<ReturnType<typeof journey.open>>) {
  const phone = await page.context().newCDPSession(page);
  const touch = (type: "touchStart" | "touchMove" | "touchEnd", x?: number) =>
    phone.send("Input.dispatchTouchEvent", {
      type,
      touchPoints: x === undefined ? [] : [{ x, y: 450 }],
    });
  await touch("touchStart", 40);
  for (let x = 70; x <= 340; x += 30) {
    await touch("touchMove", x);
    await page.waitForTimeout(12);
  }
  await touch("touchEnd");
}

test("a question missed without a network is told of once, and comes by itself", async () => {
  const page = await journey.open(
    `${examPackage}/chapterPracticePage?id=50103&product_id=501&practice_type=chapter`,
    { signedIn: true, width: 360, height: 640 },
  );
  const options = page.locator(".scroll [aria-checked]");
  await options.first().click();

  // Only the next question is there already.
  await page.context().setOffline(true);
  await page.getByRole("button", { name: /答题卡/ }).click();
  await page.getByRole("button", { name: /^第5题/ }).click();
  const message = page.getByRole("alertdialog");
  await message.getByRole("button", { name: "确定" }).click();
  await message.waitFor({ state: "hidden" });
  expect(await options.count()).toBe(0);

  await page.context().setOffline(false);
  await options.first().waitFor();
});

test("a sideways swipe that nothing takes does not leave the page", async () => {
  const page = await journey.open(
    "/pages/listPackage/StudyCenterPage/StudyCenterPage",
    { signedIn: true, width: 360, height: 640 },
  );
  await page.getByRole("button", { name: "错题巩固" }).click();
  await page.getByText("我的错题").waitFor();
  for (let swipe = 0; swipe < 3; swipe++) {
    await swipeRight(page);
    await page.waitForTimeout(400);
  }
  expect(page.url()).toContain("practiceWrongListPage");
});

test("the answer card of a long paper opens at the present question", async () => {
  const page = await journey.open(
    `${examPackage}/paperExamPage?product_id=501&id=3024&test_time=180`,
    { signedIn: true, width: 360, height: 640 },
  );
  const openCard = () => page.getByRole("button", { name: /答题卡/ }).click();
  const cell = page.getByRole("button", { name: /^第178题/ });
  await openCard();
  await cell.click();
  await cell.waitFor({ state: "hidden" });
  await openCard();
  await cell.waitFor();
  expect(
    await cell.evaluate((element) => {
      const { top, bottom } = element.getBoundingClientRect();
      return top > 0 && bottom < innerHeight;
    }),
  ).toBe(true);
});
