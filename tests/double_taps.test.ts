/*
 * Checks that the second half of a double tap does nothing on whatever the first half has brought,
 * while quick taps on a stepper still count. Taps are sent as touch events with times of their
 * own, so the gap between them doesn't depend on how fast the test runs. `fingerOn` gives the
 * function that taps and remembers the place and time of the last one, so one finger has to serve
 * for a whole test. `countClicks` has to be set up before the first tap that it should count.
 */
import type { Locator, Page } from "playwright-core";
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();
const centre = "/pages/shopPackage/couponCenterPage/couponCenterPage";
const goods = "/pages/shopPackage/ShopDetailPage/GoodsDetailPage?id=106";

const button = (page: Page, name: string) =>
  page.getByRole("button", { name }).first();

/**
 * A finger whose taps say when they were made, as a phone's do: however busy the machine is, they lie `after`
 * milliseconds apart.
 */
async function fingerOn(page: Page) {
  // Touches go through the browser's own protocol, as it lets a time be sent along with them.
  const screen = await page.context().newCDPSession(page);
  let time = Date.now();
  let place = { x: 0, y: 0 };
  /** Without a target, a little beside the tap before. */
  return async (target?: Locator, after = 300) => {
    // Until it stands still, and nothing covers it.
    await target?.hover();
    // Measured after hovering, which scrolls the target into view and waits until it stands still.
    // Without a target there is no box, and the place moves 3 pixels right and 2 up.
    const box = await target?.boundingBox();
    place = box
      ? { x: box.x + box.width / 2, y: box.y + box.height / 2 }
      : { x: place.x + 3, y: place.y - 2 };
    time += after;
    // Start and end carry the same time. No points are left at the end, as the finger is lifted;
    // the time is kept in milliseconds and sent in seconds.
    for (const type of ["touchStart", "touchEnd"] as const) {
      await screen.send("Input.dispatchTouchEvent", {
        type,
        touchPoints: type === "touchStart" ? [place] : [],
        timestamp: time / 1000,
      });
    }
  };
}

/** Counts the clicks that get through to the app. */
async function countClicks(page: Page) {
  // The handle keeps hold of the object inside the page, so each later `jsonValue()` reads the
  // count as it is then.
  const seen = await page.evaluateHandle(() => {
    const seen = { taken: 0 };
    // Listens on the way down, so a click counts even if the element that it is meant for stops it
    // from rising.
    document.addEventListener("click", () => seen.taken++, true);
    return seen;
  });
  return () => seen.jsonValue();
}

// A row holds the end of the title, the page, the button to tap and what the tap brings. That last
// one also shows where the second tap mustn't act.
test.each<[string, string, string, (page: Page) => Locator]>([
  [
    "start the exam that the first has claimed",
    "/pages/otherPackage/examDetailPage/examDetailPage?id=1004",
    "免费领取",
    (page) => button(page, "开始考试"),
  ],
  [
    "leave with the coupon that the first has claimed",
    centre,
    "立即领取",
    (page) => page.getByRole("article").nth(1).getByText("立即使用"),
  ],
  [
    "press anything on the page that the first has opened",
    "/pages/userPackage/trainCampPage/trainCampInfoPage?id=901&attr_id=9013",
    "去做作业",
    (page) => button(page, "传图片"),
  ],
  [
    "close the sheet that the first has opened",
    goods,
    "已选",
    (page) => page.getByRole("dialog"),
  ],
])("a double tap's second half doesn't %s", async (_, route, name, brought) => {
  const page = await journey.open(route, { signedIn: true });
  const tap = await fingerOn(page);
  const clicks = await countClicks(page);
  await tap(button(page, name));
  await brought(page).waitFor();
  // At 450 milliseconds, almost in the same place, it still belongs to the double tap: the count
  // stays at 1.
  await tap(undefined, 450);
  expect((await clicks()).taken).toBe(1);
  expect(await brought(page).isVisible()).toBe(true);

  // Whoever has had the time to look means it.
  await tap(undefined, 600);
  await expect.poll(async () => (await clicks()).taken).toBeGreaterThan(1);
});

test("an address is picked by a double tap, and its list stays closed", async () => {
  const page = await journey.open(
    "/pages/shopPackage/CreateOrderPage/exchangeCreateOrderPage?gid=1&count=1",
    { signedIn: true },
  );
  const tap = await fingerOn(page);
  await tap(button(page, "文三路"));
  await button(page, "添加新地址").waitFor();
  // A full second after the list was opened, so this tap is a new one and picks the address.
  await tap(button(page, "文三路"), 1000);
  await button(page, "确认兑换").waitFor();
  // The second half lands where the address was in the list. It mustn't open the list again from
  // the order page.
  await tap(undefined, 200);
  expect(await button(page, "确认兑换").isVisible()).toBe(true);
});

test("no tap of a quick row pays, from the one that has opened the payment on", async () => {
  const page = await journey.open(
    "/pages/shopPackage/ShopDetailPage/CouponDetailPage?id=2001",
    { signedIn: true },
  );
  const tap = await fingerOn(page);
  const pay = page
    .getByRole("dialog")
    .getByRole("button", { name: "立即支付" });
  await button(page, "立即抢购").hover();
  // From here the page's timers move only with `runFor`, so a slow machine can't let the payment's
  // waiting time run out. The tap's own times are separate and still go on by 300.
  await page.clock.install({ time: Date.now() });
  await page.clock.pauseAt(Date.now() + 1000);
  await tap(button(page, "立即抢购"));
  await pay.waitFor();
  await page.clock.runFor(300);
  await pay.hover();
  await tap();
  await page.clock.runFor(300);
  // 600 milliseconds have passed since the payment was opened, but just 300 since the last tap,
  // and the button still can't be used.
  expect(await pay.getAttribute("aria-disabled")).toBe("true");
});

test("quick taps all count on a stepper, in another place, and by a key", async () => {
  const page = await journey.open(goods, { signedIn: true });
  const tap = await fingerOn(page);
  await tap(button(page, "加入购物车"));
  // The sheet begins with one piece. Three taps, 100 milliseconds apart and each a little aside,
  // make four, and the Enter key on the same button makes five.
  await tap(button(page, "增加"), 100);
  await tap(undefined, 100);
  await tap(undefined, 100);
  await page.keyboard.press("Enter");
  const count = page.getByRole("dialog").getByLabel("数量");
  await expect.poll(() => count.innerText()).toBe("5");
});
