import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();

test("a newcomer sees the advert, signs in and stays signed in across a reload", async () => {
  const page = await journey.open();
  await page.getByText("跳过 3s").waitFor();
  await page.getByRole("button", { name: /跳过/ }).click();

  await page.getByText("欢迎来到启明网校").waitFor();
  await page.getByLabel("手机号：").fill("13800138000");
  await page.getByRole("button", { name: "获取验证码" }).click();
  await page.getByText("秒后重试").waitFor();
  await page.getByLabel("验证码：").fill("123456");
  await page.getByRole("button", { name: "立即登录" }).click();
  await page.getByText("请阅读《用户协议》《隐私协议》并勾选同意").waitFor();
  await page.getByRole("button", { name: "确定" }).click();
  await page.getByLabel("已阅读并同意").check();
  await page.getByRole("button", { name: "立即登录" }).click();

  await page.waitForURL(/NewHomePage\/NewHomePage/);
  await page.reload();
  await page.waitForURL(/NewHomePage\/NewHomePage/);
  await expect
    .poll(() => journey.received("/user/personalTalentData").length)
    .toBeGreaterThan(1);
});
