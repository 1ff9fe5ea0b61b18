/*
 * Opens one notice in a sheet and another on a page of its own, and finds both without their mark
 * afterwards. Signed out, a notice opened by its address leads to the login.
 */
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney({ withBookings: true });
const messages = "/pages/schedulePackage/messagePage";

test("a campus's notices are read in a sheet or on their page, and then no longer marked", async () => {
  const page = await journey.open(`${messages}/messagePage`, {
    signedIn: true,
  });
  const notice = (title: string) =>
    page.getByRole("button", { name: new RegExp(title) }).first();
  await notice("未读 上课提醒 今天").click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("提前10分钟到店签到").waitFor();
  // Only its own button closes it.
  await page.mouse.click(195, 20);
  await sheet.getByRole("button", { name: "关闭" }).click();
  await sheet.waitFor({ state: "hidden" });

  await notice("未读 文三校区停水通知").click();
  await page.getByText("前台备有瓶装水").last().waitFor();
  await page.goBack();
  // The caret makes the name begin with the title, so 未读 must be gone.
  await notice("^上课提醒 今天").waitFor();
  await notice("^文三校区停水通知").waitFor();
  // One request per notice read; coming back asks for none.
  expect(journey.received("/ScheduleMessage/detail")).toHaveLength(2);
});

test("signed out, a notice leads to the login", async () => {
  const page = await journey.open(`${messages}/messageDetailPage?id=112`);
  await page.getByRole("button", { name: "去登录" }).click();
  await page.waitForURL(/LoginPage/);
});
