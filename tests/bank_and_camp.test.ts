/*
 * Buys question banks and training camps in the browser and follows the student from the detail
 * page to the order or to studying. The chosen variant is the thread: its id must reach the order
 * address, the claim or the study page, and survive a login or a return. `enrolThree` replaces the
 * camp's periods with a known set, and `orderIn` reads the order out of the address.
 */
import { expect, test } from "vitest";
import type { CampSpec, ProductDetail } from "../src/common/api/product";
import { logIn, useJourney } from "./app";

const journey = useJourney();
const details = "/pages/shopPackage/ShopDetailPage";

function orderIn(url: string) {
  // The order's query stands behind the "#"; without that sign it is parsed as the query of an
  // ordinary address.
  const { searchParams } = new URL(url.replace("#", ""));
  return Object.fromEntries(searchParams);
}

/** The camp is enrolling for three more periods. */
function enrolThree(changes: Partial<CampSpec> = {}) {
  journey.app.server.interfere.set("/product/detail", (_, run) => {
    const detail = run() as ProductDetail;
    const [first] = detail.specs;
    // The three periods are copies of the first one with ids 9021 to 9023, so 第 3 期 is 9023.
    // `changes` is spread last and wins over the copied values. Calling the function again
    // replaces the earlier answer.
    return {
      ...detail,
      specs: [1, 2, 3].map((number) => ({
        ...first,
        id: 9020 + number,
        name: `第 ${number} 期`,
        ...changes,
      })),
    };
  });
}

test("a student buys a bank for as long as they choose, and studies that very bank", async () => {
  const page = await journey.open(`${details}/QuestionDetailPage?id=502`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: "立即抢购" }).click();
  const sheet = page.getByRole("dialog");
  await sheet.getByRole("button", { name: "永久有效" }).click();
  await sheet.getByText("实付¥102").waitFor();
  await sheet.getByRole("button", { name: "立即购买" }).click();
  await page.waitForURL(/CreateOrderPage/);
  expect(orderIn(page.url())).toMatchObject({
    specsId: "5022",
    count: "1",
    gid: "502",
    product_type: "5",
  });

  // The purchase is completed directly on the server, so the detail page offers studying once the
  // browser goes back to it.
  await journey.call("/order/create", {
    product_id: 502,
    attr_id: 5022,
    number: 1,
    type: "normal",
    pay_type: "yue",
  });
  // The server remembers another bank.
  await journey.call("/question/joinQuestionLastID", { id: 501 });
  await page.goBack();
  await page.getByRole("button", { name: "去学习" }).click();
  await page.waitForURL(/listPackage\/StudyCenterPage/);
  await page
    .getByRole("tab", { name: "初级会计实务", selected: true })
    .waitFor();
  await expect.poll(() => journey.call("/user/getLastQuestionId")).toBe(502);
});

test("a bank that is not among the student's tabs joins them", async () => {
  const page = await journey.open(`${details}/QuestionDetailPage?id=504`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: "去学习" }).click();
  await page
    .getByRole("tab", { name: "公务员常识题海", selected: true })
    .waitFor();
});

test("the chosen period of a camp stays chosen, and is the one that is ordered", async () => {
  enrolThree();
  const { interfere } = journey.app.server;
  // A single coupon is offered, so couponId=7 in the order shows that it was taken from this
  // answer.
  interfere.set("/order/calcPrice", () => ({ user_coupon: [{ id: 7 }] }));
  const page = await journey.open(`${details}/TrainingCampPage?id=902`, {
    signedIn: true,
  });
  const third = page.getByRole("button", { name: /第 3 期/ });
  await third.click();
  for (let round = 1; round <= 2; round++) {
    await page.getByRole("button", { name: "立即购买¥199" }).click();
    await page.waitForURL(/CreateOrderPage/);
    expect(orderIn(page.url())).toMatchObject({
      specsId: "9023",
      gid: "902",
      couponId: "7",
    });
    await page.goBack();
    // The first opening makes one request and each return another, so round 1 waits for 2 and
    // round 2 for 3. Without the wait, the pressed button could still be the one from before the
    // reload.
    await expect
      .poll(() => journey.received("/product/detail"))
      .toHaveLength(round + 1);
    await page
      .getByRole("button", { name: /第 3 期/, pressed: true })
      .waitFor();
  }
});

test("a camp opens with the student's own period, or the one chosen before the login", async () => {
  const camp = `${details}/TrainingCampPage?id=901`;
  const own = await journey.open(camp, { signedIn: true });
  await own.getByRole("button", { name: /第 11 期/, pressed: true }).waitFor();
  await own.getByRole("button", { name: "去学习" }).click();
  // The id 9013 belongs to 第 11 期, the student's own period; the number in the name and the id are
  // unrelated.
  await own.waitForURL(/trainCampInfoPage\?id=901&attr_id=9013/);

  const guest = await journey.open(camp);
  // A guest has no period of their own, and the choice must outlast the trip to the login page and
  // back.
  await guest.getByRole("button", { name: /第 13 期/ }).click();
  await guest.getByRole("button", { name: "立即抢购" }).click();
  await logIn(guest);
  await guest.waitForURL(/TrainingCampPage/);
  await guest
    .getByRole("button", { name: /第 13 期/, pressed: true })
    .waitFor();
});

// The last column is the button shown to a student who was not in the camp: over in a shop, but
// still open in a college. The student who was in it can study in both.
test.each([
  ["a shop", 1, "已结束"],
  ["a college", 3, "去学习"],
] as const)(
  "in %s a camp that is over stays open to those who were in it",
  async (_, mode, others) => {
    await journey.call("/sample/settings", { know_store_auth_open: mode });
    journey.app.server.interfere.set("/product/detail", (_, run) => {
      const detail = run() as ProductDetail;
      const over = { stage: 5, stage_str: "已结束" };
      return {
        ...detail,
        specs: detail.specs.map((spec) => ({ ...spec, ...over })),
      };
    });
    const camp = `${details}/TrainingCampPage?id=901`;
    const page = await journey.open(camp, { signedIn: true });
    await page.getByRole("button", { name: "第 11 期 已结束" }).waitFor();
    await page.getByRole("button", { name: "去学习" }).click();
    await page.waitForURL(/trainCampInfoPage\?id=901&attr_id=9013/);
    await page.getByRole("button", { name: "展开" }).waitFor();

    // The result is not used; the call is there for its effect, before the page is opened under
    // the same number.
    journey.student("13900139000");
    const other = await journey.open(camp, { signedIn: "13900139000" });
    await other.getByRole("button", { name: others }).waitFor();
    // The button awaited above shows that the camp has loaded, so the absence of periods is not
    // merely an empty page.
    expect(await other.getByRole("button", { name: /期/ }).count()).toBe(0);
  },
);

test("a free period is claimed by itself", async () => {
  enrolThree({ sale_price: 0 });
  const { interfere } = journey.app.server;
  interfere.set("/product/getFreePower", () => {
    // The claim itself is replaced, so ownership is shown by answering later detail requests with
    // `power: 1`. Without this the page would go on offering the period.
    enrolThree({ sale_price: 0, power: 1 });
    return 1;
  });
  const page = await journey.open(`${details}/TrainingCampPage?id=902`, {
    signedIn: true,
  });
  await page.getByRole("button", { name: /第 2 期/ }).click();
  await page.getByRole("button", { name: "立即购买" }).click();
  await page.getByText("领取成功").waitFor();
  await page.getByRole("button", { name: "去学习" }).click();
  await page.waitForURL(/trainCampInfoPage\?id=902&attr_id=9022/);
  // Matching against an array also fixes its length, so the period must be claimed exactly once,
  // with the id of 第 2 期, 9020 + 2.
  expect(journey.bodies("/product/getFreePower")).toMatchObject([
    { product_id: 902, attr_id: 9022 },
  ]);
});

test("the courses of a camp's period come page by page", async () => {
  const page = await journey.open(`${details}/TrainingCampPage?id=901`, {
    signedIn: true,
  });
  await page.getByRole("tab", { name: "课程列表" }).click();
  // Limited to the main part of the page, so list items elsewhere don't count among the 12
  // courses.
  const courses = page.locator("main").getByRole("listitem");
  await page.getByRole("button", { name: "点击加载更多" }).click();
  await expect.poll(() => courses.count()).toBe(12);
  await expect
    .poll(() => page.getByRole("button", { name: "点击加载更多" }).count())
    .toBe(0);
  // The second button leads to currentIndex=1, as positions are counted from 0.
  await page.getByRole("button", { name: "试学" }).nth(1).click();
  await page.waitForURL(
    /MediaStudyCampPage.*currentIndex=1&attr_id=9013&type=audio/,
  );
});
