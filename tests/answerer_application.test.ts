/*
 * Two journeys through the form by which a student applies to be an answerer. The first meets the
 * refusals one after another, then reloads the page and applies without filling in anything again,
 * so the form has to outlive the reload, picture included. The second starts as a guest and
 * carries the form through the login. Both look at the page through its accessible names, and the
 * first ends by asking the server what the new answerer has received.
 */
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import { useJourney } from "./app";

const journey = useJourney();
const applicationPage =
  "/pages/otherPackage/AnswererInvitePage/AnswererInvitePage";

test("who applies is an answerer at once, with a question waiting", async () => {
  // Decoded, the scene reads id=1305, and the same number has to come back as product_id at the
  // end.
  const page = await journey.open(`${applicationPage}?scene=id%3D1305`, {
    signedIn: true,
  });
  const field = (name: string) => page.getByRole("textbox", { name });
  const click = (name: string) =>
    page.getByRole("button", { name, exact: true }).click();
  // Closes the message as well, so that it doesn't lie over the next step.
  const refusal = async (text: string) => {
    await page.getByText(text, { exact: true }).waitFor();
    await click("确定");
  };

  await click("申请答主");
  await refusal("请编辑答主昵称");
  await field("答主姓名").fill("小满老师");
  // Ten digits, one fewer than the refusal asks for, so no code is sent and no field for it
  // appears.
  await field("手机号码").fill("1380013800");
  await click("获取验证码");
  await refusal("请输入11位手机号");
  expect(await field("验证码").count()).toBe(0);
  await field("手机号码").fill("13800138000");
  await click("获取验证码");
  await page.getByText("秒后重试").waitFor();
  await field("验证码").fill("000000");
  await field("职位头衔").fill("行测 80 分");
  await field("答主简介").fill("边上班边考上的");
  await click("申请答主");
  await refusal("验证码错误");
  await field("验证码").fill("123456");

  // The wait has to start before the click, or the event could pass unheard.
  const [chooser] = await Promise.all([
    page.waitForEvent("filechooser"),
    click("更换头像"),
  ]);
  await chooser.setFiles({
    name: "me.gif",
    mimeType: "image/gif",
    // One dot: an avatar that can't be drawn gives way to the initial.
    buffer: Buffer.from("R0lGODlhAQABAAD/ACwAAAAAAQABAAACADs=", "base64"),
  });
  await page.locator("[src$='.gif']").waitFor();

  await page.reload();

  // A reply that the app has dealt with by itself is no success.
  const { interfere } = journey.app.server;
  // Stands in for the server's answer until it is deleted below; left in place, it would refuse
  // the second try too.
  interfere.set("/PaidQa/addAnswerer", () => {
    throw new Refusal("请先开通会员", 115);
  });
  await click("申请答主");
  await click("取消");
  expect(await page.getByText("申请成功").count()).toBe(0);
  interfere.delete("/PaidQa/addAnswerer");

  await click("申请答主");
  await page.getByText("申请成功").waitFor();
  await page.waitForURL(/otherPackage\/qaCenterPage\/qaCenterPage$/);
  expect(
    await journey.call("/PaidQa/myAskReply", { type: 3, limit: 1 }),
  ).toMatchObject([
    {
      product_id: 1305,
      answerer: { name: "小满老师", avatar: expect.stringMatching(/gif$/) },
      can_reply: 1,
    },
  ]);
});

test("what a guest has filled in is still there after the login", async () => {
  const page = await journey.open(`${applicationPage}?id=1305`);
  const field = (name: string) => page.getByRole("textbox", { name });
  await field("答主姓名").fill("小满老师");
  await field("手机号码").fill("13800138000");
  await page.getByRole("button", { name: "获取验证码" }).click();
  await field("验证码").fill("123456");
  await field("职位头衔").fill("讲师");
  await field("答主简介").fill("你好");
  await page.getByRole("button", { name: "申请答主" }).click();
  await page.getByRole("button", { name: "去登录" }).click();
  await page.waitForURL(/LoginPage/);
  // The page behind the login has fields of the same names.
  await field("手机号").fill("13800138000");
  await field("验证码").fill("123456");
  await page.getByRole("checkbox").check();
  await field("验证码").press("Enter");
  await page.waitForURL(/AnswererInvitePage/);
  // Nothing was typed again after the login, so this value can only come from what the guest
  // wrote.
  expect(await field("职位头衔").inputValue()).toBe("讲师");
  await page.getByRole("button", { name: "申请答主" }).click();
  await page.getByText("申请成功").waitFor();
});
