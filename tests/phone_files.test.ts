import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { refusal, usePhone } from "./phone";

const { journey, open } = usePhone();
const homework =
  "/pages/userPackage/trainCampCenterPage/traindoHomeworkPage?id=90105";
const pack = "/pages/otherPackage/wordCenterPage/wordDetailPage?id=1";
const photo = Buffer.from("GIF89a a sheet of paper");
const dataUrl = `data:image/jpeg;base64,${photo.toString("base64")}`;

const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });
const says = (page: Page, text: string) =>
  page.getByRole("alertdialog").filter({ hasText: text });

test("homework is photographed and handed in", async () => {
  const answers = [
    refusal("User cancelled photos app"),
    refusal("User denied access to camera"),
    { dataUrl },
  ];
  const { page, asked } = await open(homework, {
    signedIn: true,
    native: {
      Camera: {
        getPhoto: () => {
          const answer = answers.shift();
          if (answer instanceof Error) throw answer;
          return answer;
        },
      },
      Phone: {
        permission: () => ({ state: "authorized" }),
        openSettings: () => undefined,
      },
    },
  });
  await button(page, "传图片").click();
  await button(page, "取消").click();
  expect(asked("Camera", "getPhoto")).toHaveLength(0);

  const takePhoto = async () => {
    await button(page, "传图片").click();
    await button(page, "拍照").click();
  };
  await takePhoto();
  await takePhoto();
  await says(page, "没有相机权限").waitFor();
  await button(page, "去设置").click();
  await expect.poll(() => asked("Phone", "openSettings")).toHaveLength(1);
  await takePhoto();
  await button(page, "删除图片1").waitFor();
  expect(asked("Camera", "getPhoto")).toMatchObject(
    Array(3).fill({ source: "CAMERA" }),
  );

  await page.getByRole("textbox", { name: "我的作答" }).fill("写在纸上");
  await button(page, "提交作业").click();
  await says(page, "提交作业成功").waitFor();
  const [handIn] = journey.received("/TrainCamp/homeWorkSubmit");
  const { file_url } = handIn?.body as { file_url: string };
  expect(file_url).toMatch(/\.jpg$/);
  const stored = await fetch(new URL(file_url, journey.app.url));
  expect(Buffer.from(await stored.arrayBuffer())).toEqual(photo);
});
