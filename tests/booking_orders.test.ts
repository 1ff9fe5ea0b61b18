/** What becomes of a booking: given back, signed in to, reviewed; and the orders of cards and activities. */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { LessonOrder } from "../src/common/api/schedule_types";
import { bookingsOf } from "../sample-server/booking/bookings";
import { statusOf } from "../sample-server/booking/orders";
import { dayText } from "../sample-server/dates";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

/**
 * The tests reach both sides through `journey`: the pages in the browser, and the objects the
 * sample server works on in this same process.
 */
const journey = useJourney({ withBookings: true });
const folder = "/pages/schedulePackage";
const list = `${folder}/MyOrderListPage/MyOrderListPage`;
const detail = `${folder}/MyOrderDetailPage/MyOrderDetailPage`;

const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });
const confirm = (page: Page) => button(page, "确定").click();

/** The sample student's latest booking in this state, as the server has it. */
function booking(status: LessonOrder["status"], kind = 0) {
  const { school } = journey.student();
  // Lessons of a package are bookings too, with `whole` pointing at the package. They are left
  // out, so a test gets a booking that stands by itself; kind 2 asks for the package.
  const found = bookingsOf(school).findLast(
    (each) =>
      statusOf(each) === status && each.session.kind === kind && !each.whole,
  );
  if (!found) throw new Error(`no booking in status ${status}`);
  return found;
}

/**
 * `hasText` finds parts of a text, so the id must not be the beginning of another listed one.
 */
const cardOf = (page: Page, { id }: { id: number }) =>
  page.getByRole("listitem").filter({ hasText: `YK${id}` });

test("an unpaid booking is cancelled, a paid one given back and wanted again", async () => {
  const unpaid = booking(0);
  const paid = booking(1);
  const page = await journey.open(list, { signedIn: true });

  await cardOf(page, unpaid).getByRole("button", { name: "取消订单" }).click();
  await confirm(page);
  await page.getByText("订单取消成功").waitFor();
  // The card stays in the list and only changes its state, so the same locator finds it again.
  await cardOf(page, unpaid).getByText("已取消").waitFor();

  await cardOf(page, paid).getByRole("button", { name: "取消预约" }).click();
  const sheet = page.getByRole("dialog", { name: "取消预约" });
  await sheet.getByRole("radio", { name: "身体不舒服" }).click();
  await button(page, "确认取消").click();
  await confirm(page);
  await page.getByText("提交成功").waitFor();
  // `paid` was picked before the page opened and is the server's own object. Its status is worked
  // out anew here, from 1 to 6.
  expect(statusOf(paid)).toBe(6);

  // A tap on the order number leads to the order's own page, where the remaining steps take place.
  await cardOf(page, paid).getByText(`YK${paid.id}`).click();
  await button(page, "售后记录").click();
  const history = page.getByRole("dialog", { name: "售后记录" });
  await history.getByText("身体不舒服").waitFor();
  await history.getByText("商家处理中").waitFor();
  await history.getByRole("button", { name: "关闭" }).click();
  await button(page, "撤销售后").click();
  await confirm(page);
  await page.getByText("撤销成功").waitFor();
  // The button is offered again only if the booking has gone back to a state in which it can be
  // given back.
  await button(page, "取消预约").waitFor();
});

test("after signing in the lesson is reviewed, in all three parts", async () => {
  const { school } = journey.student();
  const today = bookingsOf(school).find(
    (each) => each.session.date === dayText(Date.now()) && statusOf(each) === 1,
  )!;
  const page = await journey.open(list, { signedIn: true });
  await page.getByRole("tab", { name: "待签到" }).click();
  const sign = cardOf(page, today).getByRole("button", { name: "上课签到" });

  // The first attempt is refused in the server's words. Without `clear()` further down, the second
  // would meet the same refusal.
  const { interfere } = journey.app.server;
  interfere.set("/ScheduleOrder/courseSign", () => {
    throw new Refusal("签到未开放");
  });
  await sign.click();
  await confirm(page);
  await page.getByText("签到未开放").waitFor();
  await confirm(page);
  // `count()` doesn't wait, so it comes after the refusal has been shown and confirmed.
  expect(await page.getByText("签到成功").count()).toBe(0);
  interfere.clear();

  await sign.click();
  await confirm(page);
  await page.getByRole("heading", { name: "签到成功" }).waitFor();
  await button(page, "去评价").click();

  // With nothing written yet, the page has to hold the review back itself.
  await button(page, "发布评价").click();
  await page.getByText("请填写评价内容哦").waitFor();
  await confirm(page);
  for (const whom of ["老师", "课程", "校区"]) {
    await page.getByPlaceholder(`请填写您对${whom}的评价`).fill(`${whom}很好`);
  }
  // `nth` counts from 0, so this is the third choice and gives a score of 3. The other two parts
  // aren't touched and are sent with 5.
  await page
    .getByRole("region", { name: "课程内容" })
    .getByRole("radio")
    .nth(2)
    .click();
  await page.getByText("一般啦").waitFor();
  await button(page, "发布评价").click();
  await page.getByText("订单评价成功").waitFor();
  await page.getByRole("heading", { name: "我的订单" }).waitFor();
  expect(statusOf(today)).toBe(3);
  // An array must match in length as well, so the single entry also proves that the empty attempt
  // above never reached the server.
  expect(journey.received("/ScheduleComment/add")).toMatchObject([
    {
      body: {
        order_id: `${today.id}`,
        content: [
          { type: 1, score: 5, content: "老师很好", image: [] },
          { type: 2, score: 3 },
          { type: 3, score: 5 },
        ],
      },
    },
  ]);
});

test.each([
  [detail, "/ScheduleOrder/detail", /教室.*预约席位/],
  [list, "/ScheduleOrder/list", /课程已删除.*时间/],
  [
    `${folder}/MyCourseTablePage/MyCourseTablePage`,
    "/ScheduleOrder/timetable",
    /至.*课程已删除/,
  ],
])(
  "%s keeps a lesson whose course, teachers or session are gone",
  async (route, path, text) => {
    const { id } = booking(1);
    for (const gone of [["course", "teacher", "assistant"], ["classtime"]]) {
      // The reviver visits every level of the reply and puts null wherever a property has one of
      // these names. Going through JSON also makes a copy, so the server's own bookings stay whole
      // for the second round.
      journey.app.server.interfere.set(path, (_, run) =>
        JSON.parse(JSON.stringify(run()), (name, value) =>
          gone.includes(name) ? null : value,
        ),
      );
      const page = await journey.open(`${route}?id=${id}`, { signedIn: true });
      // Line breaks are turned into spaces, because the dot in the patterns doesn't match a line
      // break.
      await expect
        .poll(async () =>
          (await page.getByRole("main").innerText()).replace(/\s+/g, " "),
        )
        .toMatch(text);
      await page.context().close();
    }
  },
);

test("a package is signed in to lesson by lesson", async () => {
  const whole = booking(1, 2);
  const { school } = journey.student();
  // Compared by identity: the lessons of a package hold the very object that `booking` found.
  const lesson = bookingsOf(school).find((each) => each.whole === whole)!;
  // The session is replaced by a copy with today's date, not changed in place, so whatever else
  // holds it keeps its day. This has to happen before the page reads the order.
  lesson.session = { ...lesson.session, date: dayText(Date.now()) };
  const page = await journey.open(`${detail}?id=${whole.id}`, {
    signedIn: true,
  });
  const row = cardOf(page, lesson);
  await row.getByRole("button", { name: "上课签到" }).click();
  await confirm(page);
  await page.getByRole("heading", { name: "签到成功" }).waitFor();
  await button(page, "关闭").click();
  await row.getByRole("button", { name: "去评价" }).waitFor();
  // The row now offers the review although the order was fetched just once, so the page updates it
  // by itself.
  expect(journey.received("/ScheduleOrder/detail")).toHaveLength(1);

  await page.getByRole("tab", { name: "待评价" }).click();
  await expect.poll(() => page.getByText(/订单编号：/).count()).toBe(1);
});

test("cards and activities show what was bought, and how it may be used", async () => {
  const page = await journey.open(
    `${folder}/MyOrderListPage/MyActivityOrdersPage`,
    { signedIn: true },
  );
  await page.getByRole("tab", { name: "砍价中" }).click();
  await page.getByRole("button", { name: "查看进度" }).waitFor();
  // The state appears as a tab, within the card's name and as a heading; the roles keep the three
  // apart.
  await page.getByRole("button", { name: /订单编号.*砍价中/ }).click();
  await page.getByRole("heading", { name: "砍价中" }).waitFor();
  const rules = page.getByRole("button", { name: /使用规则说明/ });
  await rules.first().click();
  await page.getByText("激活方式").waitFor();

  const cards = await journey.open(
    `${folder}/MyOrderListPage/MyCardOrdersPage`,
    { signedIn: true },
  );
  // Below the last card is room for what it opens.
  await cards.getByRole("button", { name: "更多" }).last().click();
  // A trial does all the checks of a click, such as whether something covers the button, but
  // doesn't press it.
  await button(cards, "咨询客服").click({ trial: true });
  await cards
    .getByRole("button", { name: /订单编号/ })
    .first()
    .click();
  await cards.getByText("下单时间").waitFor();
});
