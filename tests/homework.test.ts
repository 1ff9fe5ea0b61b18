/*
 * Hands in homework in a browser as pictures, a file, a text or a quiz, and looks at how it is
 * shown afterwards. The sample server runs in the test's own process, so a test can make it refuse
 * and can move its Date with fake timers, while the browser keeps its own clock. Many cases lose
 * something on purpose, such as an upload, a login or a reply, and then check that the student's
 * work is still there.
 */
import type { Page } from "playwright-core";
import { afterEach, expect, test, vi } from "vitest";
import { Refusal } from "../sample-server/school";
import { drawFinger, useJourney, logIn, type PhoneOptions } from "./app";

const journey = useJourney();
const camp = "/pages/userPackage/trainCampCenterPage";
const homework = `${camp}/traindoHomeworkPage?id=90105`;
const clockPage = "/pages/otherPackage/clockChaptersPage/clockHomeworkPage";

// Some tests move Date for the whole process; the hook puts it back even when one of them fails.
afterEach(() => void vi.useRealTimers());

const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });
const answer = (page: Page) => page.getByRole("textbox", { name: "我的作答" });

async function choose(
  page: Page,
  way: string,
  name: string,
  buffer: Buffer = Buffer.from("GIF89a"),
): Promise<void> {
  // The wait has to start before the click, or the chooser could open unnoticed. The default
  // content is just the signature a GIF begins with, enough where nobody looks at the picture
  // itself.
  const [chooser] = await Promise.all([
    page.waitForEvent("filechooser"),
    button(page, way).click(),
  ]);
  const mimeType = name.endsWith(".jpg") ? "image/jpeg" : "image/gif";
  await chooser.setFiles({ name, mimeType, buffer });
}

async function close(page: Page, text: string): Promise<void> {
  const dialog = page.getByRole("alertdialog").filter({ hasText: text });
  await dialog.getByRole("button", { name: "确定" }).click();
  // Until the dialog is gone it could take the next click, or be mistaken for a later one with the
  // same text.
  await dialog.waitFor({ state: "detached" });
}

const sent = (path: string) =>
  journey.received(path).map(({ body }) => body as Record<string, string>);

test("pictures and a text are handed in once, and the teacher answers later", async () => {
  const page = await journey.open(homework, { signedIn: true });
  await button(page, "提交作业").click();
  await page.getByText("请提交作业内容").waitFor();
  for (const place of [1, 2, 3, 4]) {
    await choose(page, "传图片", "笔记,1.gif");
    await button(page, `删除图片${place}`).waitFor();
  }
  // Pressed directly, not through choose: at four pictures no chooser opens, and waiting for one
  // would time out.
  await button(page, "传图片").click();
  await close(page, "最多只能上传4张图片");
  await button(page, "删除图片1").click();
  await answer(page).fill("三个要点");
  await button(page, "查看图片1").click();
  await button(page, "关闭").click();
  expect(await answer(page).inputValue()).toBe("三个要点");

  await button(page, "提交作业").dblclick();
  await close(page, "提交作业成功");
  const bodies = sent("/TrainCamp/homeWorkSubmit");
  expect(bodies).toHaveLength(1);
  // The addresses travel as one string with commas between them. If the name's own comma were
  // kept, each address would fall into two parts; if equal names gave equal addresses, fewer would
  // be distinct.
  const files = bodies[0]?.file_url?.split(",") ?? [];
  // They had one name, and a comma in it.
  expect(new Set(files).size).toBe(3);

  const again = await journey.open(homework, { signedIn: true });
  await again.getByText("待老师批改").waitFor();
  await again.getByText("--分").waitFor();
  expect(await button(again, "提交作业").count()).toBe(0);
  expect(await button(again, "查看图片").count()).toBe(1 + 3);
  // Five minutes pass for the server. Faking Date alone leaves the timers running, on which the
  // waits in this test depend.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 300_000 });
  await again.reload();
  await again.getByText("老师已批改").waitFor();
});

test("a finger scrolls back in a long text, and the page stays", async () => {
  // The whole page is in sight: any finger that goes down could pull it.
  const phone = { signedIn: true, height: 1300 };
  const page = await journey.open(homework, phone);
  const field = answer(page);
  await field.fill("要点\n".repeat(40));
  const scrolled = () => field.evaluate(({ scrollTop }) => scrollTop);
  await field.evaluate((element) => (element.scrollTop = 400));
  const box = await field.boundingBox();
  if (!box) throw new Error("no field");
  // The finger goes down by 180 pixels, so a field scrolled to 400 should end near 220, clearly
  // under the 300 asked for below.
  const lift = await drawFinger(
    page,
    { x: 200, y: box.y + 20 },
    { x: 200, y: box.y + 200 },
  );
  // Looked at while the finger is still down, since a hint to release it would be gone after
  // lift().
  expect(await page.getByText("释放即可刷新").count()).toBe(0);
  await lift();
  await expect.poll(scrolled).toBeLessThan(300);
});

/**
 * A photo whose left half is red. Its camera was held sideways, so that this half belongs above. That stands where
 * cameras also write down the place.
 */
async function takePhoto(page: Page, size: { width: number; height: number }) {
  const address = await page.evaluate((size) => {
    const canvas = Object.assign(document.createElement("canvas"), size);
    const pen = canvas.getContext("2d")!;
    pen.fillStyle = "red";
    pen.fillRect(0, 0, size.width / 2, size.height);
    return canvas.toDataURL("image/jpeg", 0.1);
  }, size);
  const photo = Buffer.from(address.split(",")[1]!, "base64");
  const turned = "ffe100224578696600004d4d002a00000008000101120003000000010006";
  const mark = Buffer.from(`${turned}000000000000`, "hex");
  // The mark goes right behind the two bytes that open a JPEG; readers look for such segments
  // before the image data.
  return Buffer.concat([photo.subarray(0, 2), mark, photo.subarray(2)]);
}

test("photos go up as small as they stay readable, upright, and without what the camera wrote down", async () => {
  const page = await journey.open(homework, { signedIn: true });
  const uploaded = (place: number) =>
    button(page, `查看图片${place}`)
      .locator("img")
      .evaluate(async (shown: HTMLImageElement) => {
        await shown.decode();
        const { naturalWidth: width, naturalHeight: height } = shown;
        const canvas = document.createElement("canvas");
        const pen = canvas.getContext("2d")!;
        // Shrinking the picture to 2 by 2 pixels leaves one pixel per quarter. Upright, the upper
        // left one is red and the lower left one black, the canvas's empty part. Not turned, the
        // red half would fill both left pixels and below would be near 255.
        pen.drawImage(shown, 0, 0, 2, 2);
        const [red = 0] = pen.getImageData(0, 0, 1, 1).data;
        const [below = 0] = pen.getImageData(0, 1, 1, 1).data;
        // Browsers turn an image by its mark when showing it, so a photo passed on untouched would
        // look upright too. Searching the bytes tells the difference: the mark must be gone and
        // the pixels themselves turned.
        const bytes = await (await fetch(shown.src)).text();
        return {
          width,
          height,
          isUpright: red > 200 && below < 50,
          isMarked: bytes.includes("Exif"),
        };
      });
  // Width and height swap because the photos are turned. The first shrinks by 0.48, from 3000 by
  // 4000 to 1440 by 1920; the strip keeps all its pixels, and the third is already at its final
  // size.
  const photos = [
    { taken: { width: 4000, height: 3000 }, width: 1440, height: 1920 },
    // A long strip of writing.
    { taken: { width: 6000, height: 1000 }, width: 1000, height: 6000 },
    // As phones' own cameras hand them over.
    { taken: { width: 1920, height: 1440 }, width: 1440, height: 1920 },
  ];
  for (const [index, { taken, ...size }] of photos.entries()) {
    await choose(page, "传图片", "a.jpg", await takePhoto(page, taken));
    const seen = { ...size, isUpright: true, isMarked: false };
    expect(await uploaded(index + 1)).toEqual(seen);
  }
  // The name says JPEG but the content is six bytes of a GIF, which can't be decoded. It is
  // accepted as the fourth picture all the same.
  await choose(page, "传图片", "broken.jpg");
  await button(page, "删除图片4").waitFor();
});

test("a picture that doesn't arrive is told of, since homework is handed in once", async () => {
  const page = await journey.open(homework, { signedIn: true });
  await page.route("**/object-store", (route) => route.abort());
  await choose(page, "传图片", "a.gif");
  await close(page, "上传失败");
  await page.unroute("**/object-store");
  await choose(page, "传图片", "a.gif");
  await button(page, "删除图片1").waitFor();
});

test.each([
  ["an older browser", "tap", false, "Chrome/130", "Chrome/100"],
  [
    "an older browser on a computer",
    "click",
    false,
    "Chrome/130",
    "Chrome/100",
  ],
  ["an older iPhone", "tap", true, "OS 17_5", "OS 16_3"],
] as const)(
  "a choice that is given up in %s, which doesn't tell, keeps nobody from the next",
  async (_browser, press, ios, now, before) => {
    const page = await journey.open(homework, {
      signedIn: true,
      ios,
      prepare: async (phone) => {
        await phone.clock.install();
        // Runs before the page's own scripts, so they meet the older version from the start. The
        // values are passed as an argument because the function runs in the browser and can't see
        // this test's variables.
        await phone.addInitScript(
          ({ now, before }) =>
            Object.defineProperty(navigator, "userAgent", {
              value: navigator.userAgent.replace(now, before),
            }),
          { now, before },
        );
      },
    });
    await Promise.all([
      page.waitForEvent("filechooser"),
      button(page, "传图片")[press](),
    ]);
    await page.clock.runFor(1000);
    // Touching the page elsewhere shows that the student is back from the chooser, which was given
    // no files. runFor() moves the page's timers on without a real wait.
    await answer(page)[press]();
    // An iPhone may still be handing over a picture.
    if (ios) await page.clock.runFor(1000);
    await choose(page, "传图片", "a.gif");
    await button(page, "删除图片1").waitFor();
  },
);

test("a hand-in waits for the upload, and stops when that fails", async () => {
  // Holds the release of the upload now waiting: the route handler stores its resolve here, and
  // calling it with a status decides how that upload ends.
  let goOn = (_status: number) => {};
  const page = await journey.open(`${clockPage}?id=110104`, { signedIn: true });
  await page.route("**/object-store", async (route) => {
    const status = await new Promise<number>((resolve) => (goOn = resolve));
    await (status === 204 ? route.continue() : route.fulfill({ status }));
  });
  await answer(page).fill("错题笔记");
  for (const status of [500, 204]) {
    const request = page.waitForRequest("**/object-store");
    await choose(page, "传图片", "a.gif");
    await request;
    await button(page, "提交作业").click();
    await vi.waitFor(() => goOn(status));
    expect(sent("/Clock/homeWorkSubmit")).toHaveLength(0);
    if (status === 500) await close(page, "上传失败");
  }
  await close(page, "提交作业成功");
  expect(sent("/Clock/homeWorkSubmit")).toMatchObject([
    { content: "错题笔记", file_url: expect.stringMatching(/\.gif$/) },
  ]);
  // A missed day that is made up earns no poster.
  expect(page.url()).not.toContain(clockPage);
});

test("a file takes the place of pictures, a failed hand-in keeps it, and the day earns a poster", async () => {
  await journey.call("/Clock/info", { product_id: 1101 });
  // The date goes back one day after the first call was answered. Homework 110104, a missed day in
  // the test above, now falls on its own day and so earns the poster.
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() - 86_400_000 });
  const { interfere } = journey.app.server;
  interfere.set("/Clock/homeWorkSubmit", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await journey.open(`${clockPage}?id=110104`, { signedIn: true });
  await choose(page, "传文件", "讲解.mp4");
  await page.getByText("讲解.mp4").waitFor();
  for (const way of ["传图片", "传文件"]) {
    expect(await button(page, way).getAttribute("aria-disabled")).toBe("true");
  }
  await button(page, "提交作业").click();
  await close(page, "系统繁忙");
  interfere.clear();
  await button(page, "提交作业").click();
  await close(page, "提交作业成功");
  await page.getByRole("img", { name: "今日打卡海报" }).waitFor();
  await button(page, "关闭").click();
  await page.waitForURL((url) => !url.hash.includes(clockPage));
});

test.each([430, 431])(
  "an answer outlives a login that has ended (%i)",
  async (status) => {
    const page = await journey.open(homework, { signedIn: true });
    await answer(page).fill("写了一个小时");
    await choose(page, "传图片", "a.gif");
    await button(page, "删除图片1").waitFor();
    journey.app.server.interfere.set("/TrainCamp/homeWorkSubmit", () => {
      // The refusal removes itself first, so it hits one hand-in and the next one, after the
      // login, succeeds.
      journey.app.server.interfere.clear();
      throw new Refusal("未登录", status);
    });
    await button(page, "提交作业").click();
    // On 430 the page asks before it leads to the login; on 431 the login comes without that step.
    if (status === 430) await button(page, "去登录").click();
    await logIn(page);
    await button(page, "删除图片1").waitFor();
    expect(await answer(page).inputValue()).toBe("写了一个小时");
    await button(page, "提交作业").click();
    await close(page, "提交作业成功");
  },
);

test("handed-in files are shown by their kind, and only web addresses are opened", async () => {
  // One address for each kind, and a last one that ends like a picture but isn't a web address, so
  // a press on it has to end in the message.
  journey.app.server.interfere.set("/Clock/workInfo", () => ({
    work_content: "作业",
    img_urls: [],
    my: {
      status: 1,
      content: "",
      file_url: ["/media/a.mp3", "/media/b.mp4", "/media/c.pdf", "data:,x.JPG"],
    },
  }));
  const page = await journey.open(`${clockPage}?id=110104`, { signedIn: true });
  await page.getByText("录音文件").waitFor();
  await button(page, "播放视频").click();
  const sheet = page.getByRole("dialog", { name: "作业文件" });
  await sheet.locator('video[src="/media/b.mp4"]').waitFor();
  await sheet.getByRole("button", { name: "关闭" }).click();
  await Promise.all([
    page.waitForEvent("download"),
    page.getByText("/media/c.pdf").click(),
  ]);
  await page.getByText("data:,x.JPG").click();
  await close(page, "电子书打开失败，请联系客服获取。");
});

async function openHandedIn(
  url: string,
  options?: PhoneOptions,
): Promise<Page> {
  journey.app.server.interfere.set("/Clock/workInfo", () => ({
    work_content: "作业",
    img_urls: [],
    my: { status: 1, content: "", file_url: [url] },
  }));
  return journey.open(`${clockPage}?id=110104`, {
    signedIn: true,
    ...options,
  });
}

test("WeChat's browser, which downloads nothing, shows documents and says how a picture is saved", async () => {
  const document = "https://files.school.example/notes.pdf";
  const page = await openHandedIn(document, {
    prepare: async (phone) => {
      await phone.addInitScript(() =>
        Object.defineProperty(navigator, "userAgent", {
          value: `${navigator.userAgent} MicroMessenger/8.0.50`,
        }),
      );
      await phone.route(document, (route) => route.fulfill({ body: "笔记" }));
    },
  });
  await page.getByText(document).click();
  await page.waitForURL(document);
  await page.goBack();
  await page.getByText(document).waitFor();

  await page.goto(`${journey.app.url}#${homework}`);
  await button(page, "查看图片").click();
  await button(page, "保存图片").click();
  await page.getByText("请长按图片保存").waitFor();
});

// Columns are the address as written, the name of the saved file and the path requested. A bare %
// becomes %25; valid escapes stay as they are, while the brackets beside them are escaped; bytes
// that aren't valid UTF-8 go out unchanged.
test.each([
  ["正确率100%.pdf", "正确率100%.pdf", `${encodeURI("正确率")}100%25.pdf`],
  ["50%25%20[1].pdf", "50% [1].pdf", "50%25%20%5B1%5D.pdf"],
  ["%BD%B2.pdf", "%BD%B2.pdf", "%BD%B2.pdf"],
])("a document at %s opens", async (written, name, asked) => {
  const page = await openHandedIn(`/media/${written}`);
  const [request, download] = await Promise.all([
    page.waitForRequest(/\.pdf$/),
    page.waitForEvent("download"),
    page.getByText(written).click(),
  ]);
  expect(new URL(request.url()).pathname).toBe(`/media/${asked}`);
  expect(download.suggestedFilename()).toBe(name);
});

test("a handed-in web page doesn't run in a browser that would show it", async () => {
  const page = await openHandedIn("/media/notes.html");
  await page.route("**/notes.html", (route) =>
    route.fulfill({
      contentType: "text/html",
      body: "<script>console.log(localStorage['quorvel.token'])</script>",
    }),
  );
  await page.getByText("notes.html").waitFor();
  // With a setter that does nothing, assigning download has no effect, as in a browser without
  // that attribute.
  await page.evaluate(() =>
    Object.defineProperty(HTMLAnchorElement.prototype, "download", {
      set() {},
    }),
  );
  // Both listeners stand before the click, and the first event decides: a download, or the line
  // that the page would write if its script ran.
  const outcome = new Promise((resolve) => {
    page.on("download", () => resolve("downloaded"));
    page.on("console", (line) => resolve(line.text()));
  });
  await page.getByText("notes.html").click();
  expect(await outcome).toBe("downloaded");
});

test("a quiz is filled in, handed in and repeated", async () => {
  const page = await journey.open(`${camp}/trainStableAnswerPage?id=90102`, {
    signedIn: true,
  });
  const field = page.getByRole("textbox");
  const next = button(page, "下一空");
  await next.click();
  await page.getByRole("status").getByText("请作答#1").waitFor();
  // Markup and $&, which String.replace reads as the whole match, must both appear literally.
  await field.fill("<i>$&");
  await next.click();
  await page.getByText(/遗忘\s<i>\$&\s/).waitFor();
  await field.fill("复习");
  // Jumping to the third blank leaves 复习 typed but unconfirmed: it is sent among the answers,
  // while the text keeps the placeholder #2.
  await button(page, "第3空").click();
  await button(page, "提交").click();
  await page.getByText("请作答所有填空项").waitFor();
  await field.fill("错因");
  await button(page, "提交").click();
  await close(page, "提交成功");
  expect(sent("/TrainCamp/homeWorkSubmit")).toMatchObject([
    {
      point_input: "<i>$&,复习,错因",
      // The second was never confirmed.
      points: expect.stringMatching(/&lt;i&gt;\$&amp;.*____#2____.*错因/),
    },
  ]);

  const again = await journey.open(`${camp}/trainStableAnswerPage?id=90102`, {
    signedIn: true,
  });
  await button(again, "答案").click();
  await again.getByText("最快").waitFor();
  await button(again, "重做").click();
  await again.getByText("____#1____").waitFor();
});

test("answers outlive a failing server, and are no other student's", async () => {
  const quiz = `${camp}/trainStableAnswerPage?id=90102`;
  const page = await journey.open(quiz, { signedIn: true });
  await page.getByRole("textbox").fill("遗忘");
  const { interfere, school } = journey.app.server;
  const replies = [
    async () => ({}),
    () => {
      throw new Refusal("系统繁忙");
    },
  ];
  // An empty reply leaves just the retry button; a refusal also brings a dialog, which has to be
  // closed first.
  for (const reply of replies) {
    interfere.set("/TrainCamp/points", reply);
    await page.reload();
    await button(page, "重试").waitFor();
    if (reply === replies[1]) await close(page, "系统繁忙");
    interfere.clear();
    await button(page, "重试").click();
    expect(await page.getByRole("textbox").inputValue()).toBe("遗忘");
  }

  // Another window has its own work, and somebody else signs in there.
  const other = await page.context().newPage();
  await other.goto(`${journey.app.url}#${homework}`);
  await answer(other).fill("我的三个要点");
  await page.reload();
  expect(await page.getByRole("textbox").inputValue()).toBe("遗忘");
  interfere.set("/user/personalTalentData", () => {
    throw new Refusal("系统繁忙");
  });
  school.sessions.set("other", journey.student("13900000001").user.id);
  // The token is stored as JSON, hence the inner quotes. A change to localStorage is announced to
  // the other windows of the site, not to the one that made it, so it is the second page that has
  // to react and drop the draft.
  await page.evaluate(() => localStorage.setItem("quorvel.token", '"other"'));
  await expect.poll(() => answer(other).inputValue()).toBe("");
});
