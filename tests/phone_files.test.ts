/*
 * Plays the app in a browser page against a sample school server and checks how files travel both
 * ways: photos, videos and album pictures go up with a piece of work, documents and a poster come
 * down to the phone. A test hands `open` its own answers for the phone's plugins, drives the page
 * by its visible buttons, then looks at what the plugins were asked, what lies in `files` and what
 * the server received. Answers often hang on a local variable that the test changes between two
 * steps, so the order of those steps matters.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { refusal, send, usePhone } from "./phone";

const { journey, open } = usePhone();
const homework =
  "/pages/userPackage/trainCampCenterPage/traindoHomeworkPage?id=90105";
const clockHomework =
  "/pages/otherPackage/clockChaptersPage/clockHomeworkPage?id=110104";
const pack = "/pages/otherPackage/wordCenterPage/wordDetailPage?id=1";
const photo = Buffer.from("GIF89a a sheet of paper");
const dataUrl = `data:image/jpeg;base64,${photo.toString("base64")}`;

/**
 * `exact` counts for names given as strings only; Playwright ignores it for a regular expression,
 * which may match a part of the name.
 */
const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: true });
const says = (page: Page, text: string) =>
  page.getByRole("alertdialog").filter({ hasText: text });
/**
 * Waits for the dialog with this very text first, so that the click can't confirm a different one.
 */
async function close(page: Page, text: string): Promise<void> {
  await says(page, text).waitFor();
  await button(page, "确定").click();
}

/** The file that the school has got with the homework. */
async function handedIn(page: Page): Promise<Buffer> {
  await page.getByRole("textbox", { name: "我的作答" }).fill("见附件");
  await button(page, "提交作业").click();
  await says(page, "提交作业成功").waitFor();
  // The default keeps an empty list from throwing here. The address then ends in "undefined", and
  // the comparison of the contents fails instead.
  const [{ body } = {}] = journey.received("/TrainCamp/homeWorkSubmit");
  const stored = await fetch(new URL(`${body?.file_url}`, journey.app.url));
  return Buffer.from(await stored.arrayBuffer());
}

test("homework is photographed and handed in", async () => {
  // Taken from the front, one for each call of the camera: cancelled, denied, then a picture.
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
          // What `refusal` makes is an Error, so it lies in the same queue as the picture and is
          // thrown when its turn comes.
          if (answer instanceof Error) throw answer;
          return answer;
        },
      },
    },
  });
  await button(page, "传图片").click();
  // The button below hands in.
  await button(page, "取消").dblclick();
  expect(asked("Camera", "getPhoto")).toHaveLength(0);

  const takePhoto = async () => {
    await button(page, "传图片").click();
    await button(page, "拍照").click();
  };
  // The first attempt is cancelled, which must leave the page free for the second; only that one,
  // denied, brings up the dialog.
  await takePhoto();
  await takePhoto();
  await says(page, "权限不足，请联系系统管理员").waitFor();
  await button(page, "去设置").click();
  await expect.poll(() => asked("Phone", "openSettings")).toHaveLength(1);
  await takePhoto();
  await button(page, "删除图片1").waitFor();
  // Matching against an array also compares its length: exactly three calls, the two failed ones
  // included.
  expect(asked("Camera", "getPhoto")).toMatchObject(
    Array(3).fill({ source: "CAMERA" }),
  );

  // `handedIn` reads the first entry received. Had the double click above handed in the homework,
  // that entry would lack the photo.
  expect((await handedIn(page)).equals(photo)).toBe(true);
});

async function chooseVideo(page: Page, buffer: Buffer): Promise<void> {
  // Listening starts before the click, since a chooser that opens earlier than the listener would
  // be missed.
  const [chooser] = await Promise.all([
    page.waitForEvent("filechooser"),
    button(page, "传文件").click(),
  ]);
  await chooser.setFiles({ name: "讲解.mp4", mimeType: "video/mp4", buffer });
}

test("a video arrives whole however slowly, and nothing of it stays in the cache", async () => {
  const { page, asked, files } = await open(homework, {
    signedIn: true,
    native: {
      Phone: {
        async send(request) {
          // Lets 130 seconds pass on the page's clock while the upload is under way, so a shorter
          // time limit in the page would give it up. Requests without a file are not delayed.
          if (request.file) await page.clock.fastForward(130_000);
          return send(request, journey.app.url, files);
        },
      },
    },
  });
  // Has to come before the video is chosen, because the fast-forward during the upload works on
  // this clock.
  await page.clock.install();
  const video = Buffer.alloc(7_000_000, "moving pictures ");
  await chooseVideo(page, video);
  await page.getByText("讲解.mp4").waitFor();
  expect((await handedIn(page)).equals(video)).toBe(true);
  // The count depends on the size of the video and on that of the pieces in which the page writes
  // it; changing either changes the 2.
  expect(asked("Filesystem", "appendFile")).toHaveLength(2);
  expect(files.size).toBe(0);
});

test("a video for which the phone has no room takes up none", async () => {
  const { page, files } = await open(homework, {
    signedIn: true,
    native: {
      Filesystem: {
        // Fails only once writing is under way, so what was stored before it has to be removed
        // again. The video must stay large enough to need an append.
        appendFile: () => {
          throw refusal("no space left on device");
        },
      },
    },
  });
  await chooseVideo(page, Buffer.alloc(7_000_000));
  await close(page, "上传失败");
  expect(files.size).toBe(0);
});

test("several pictures of the album at once, and none more than there is room for", async () => {
  // One more than the limit of 3 asked for below, as from a phone that doesn't keep to it.
  const photos = ["one", "two", "three", "four"].map((name) => ({
    webPath: `/pictures/${name}.png`,
    path: `file:///cache/${name}.jpeg`,
  }));
  const { page, asked } = await open(
    "/pages/userPackage/MyFeedbackPage/MyFeedformPage",
    {
      signedIn: true,
      native: {
        Camera: { pickImages: () => ({ photos }) },
      },
    },
  );
  await button(page, "添加图片").click();
  await button(page, "从相册选择").click();
  await button(page, "删除图片3").waitFor();
  expect(asked("Camera", "pickImages")).toMatchObject([{ limit: 3 }]);
  // They are copies, which nobody else would clear away.
  for (const { path } of photos) {
    // The fourth copy, which finds no place in the form, has to go as well.
    expect(asked("Filesystem", "deleteFile")).toContainEqual({ path });
  }
});

test("a document of a resource pack opens in the phone's app for it", async () => {
  let hasApp = true;
  const { page, asked, files } = await open(pack, {
    signedIn: true,
    native: {
      FileViewer: {
        openDocumentFromLocalPath: () => {
          if (!hasApp) throw refusal("no app", "OS-PLUG-FLVW-0010");
        },
      },
    },
  });
  const openDocument = () => button(page, /职业理念：考点速记表/).click();
  await openDocument();
  const path = "file:///cache/opened/1/file.pdf";
  await expect
    .poll(() => asked("FileViewer", "openDocumentFromLocalPath"))
    .toEqual([{ path }]);
  // Shows that the file was complete in its place when the viewer was asked, and no error page.
  expect(files.get(path)?.toString()).toMatch(/^%PDF/);
  // On its way through the page a large one would be too much for the memory.
  expect(asked("CapacitorHttp", "get")).toEqual([]);
  expect(asked("Filesystem", "writeFile")).toEqual([]);
  hasApp = false;
  await openDocument();
  await close(page, "手机上没有能打开这种文件的应用");
  // The second opening gets a folder of its own, and the file of the first is gone by then.
  expect([...files.keys()]).toEqual(["file:///cache/opened/2/file.pdf"]);
});

test("a document that is still on its way outlasts a tap on another", async () => {
  journey.app.server.interfere.set("/Clock/workInfo", () => ({
    work_content: "作业",
    img_urls: [],
    my: { status: 1, content: "", file_url: ["/slow.pdf", "/quick.pdf"] },
  }));
  // Set as soon as the first download begins, which makes it both the sign that it has begun and
  // the means to end it. Later downloads find it set and return at once.
  let finish: (() => void) | undefined;
  const shown: unknown[] = [];
  const { page, files } = await open(clockHomework, {
    signedIn: true,
    native: {
      Phone: {
        // As Android does it: the file lies in its place from the first byte on.
        async download({ url, path }) {
          const file = `file:///cache/${path}`;
          // The content is the last part of the address, so `shown` tells which file the viewer
          // really found: "slow.pdf" or "quick.pdf".
          files.set(file, Buffer.from(`${url}`.split("/").at(-1)!));
          if (!finish) await new Promise<void>((done) => (finish = done));
          return { file };
        },
      },
      FileViewer: {
        openDocumentFromLocalPath: ({ path }) =>
          void shown.push(files.get(`${path}`)?.toString()),
      },
    },
  });
  await page.clock.install();
  await page.getByText("slow.pdf").click();
  // Without this wait the quick one could come first and be the one held back.
  await expect.poll(() => finish).toBeDefined();
  await page.getByText("quick.pdf").click();
  await expect.poll(() => shown).toHaveLength(1);
  // Five minutes on, the slow download must neither be given up nor have lost its file to a
  // clean-up.
  await page.clock.fastForward(300_000);
  finish?.();
  await expect.poll(() => shown).toHaveLength(2);
  expect(shown).toEqual(["quick.pdf", "slow.pdf"]);
});

test.each([
  ["/media/words/none.mp3", "文件下载失败，请稍后重试"],
  ["http://127.0.0.1:1/a.pdf", "网络连接失败，请检查网络后重试"],
])("a document that doesn't come from %s says so", async (url, text) => {
  journey.app.server.interfere.set("/ResourcePack/sourceDetail", () => ({
    url,
  }));
  const { page } = await open(pack, { signedIn: true });
  await button(page, /职业理念：考点速记表/).click();
  await close(page, text);
});

test("pictures and sounds with http: addresses are fetched over https:, and not told who asks", async () => {
  // Without a scheme, so that the same list gives the http: addresses handed out and the https:
  // ones expected.
  const files = ["a.png", "b.mp3"].map((name) => `//files.example/${name}`);
  journey.app.server.interfere.set("/Clock/workInfo", () => ({
    work_content: "作业",
    img_urls: [],
    my: { status: 1, content: "", file_url: files.map((at) => `http:${at}`) },
  }));
  const fetched = new Set<string>();
  await open(clockHomework, {
    signedIn: true,
    // The route has to be in place before the app loads, or early requests would slip past it.
    prepare: async (page) => {
      await page.route(/files\.example/, (route) => {
        const { referer } = route.request().headers();
        // A referer would stand in front of the address and spoil the comparison; so would a
        // request over http:. The set swallows repeated requests.
        fetched.add((referer ?? "") + route.request().url());
        return route.abort();
      });
    },
  });
  await expect
    .poll(() => [...fetched].sort())
    .toEqual(files.map((at) => `https:${at}`));
});

test("a poster is added to the album, unless that is refused", async () => {
  let refused = true;
  const { page, asked } = await open(
    "/pages/shopPackage/ShopDetailPage/ShopDetailPage?id=304",
    {
      signedIn: true,
      native: {
        Phone: {
          savePicture: () => {
            if (refused) throw refusal("not allowed", "DENIED");
          },
        },
      },
    },
  );
  await button(page, "分享").click();
  await button(page, "生成海报").click();
  await button(page, "保存图片").click();
  await says(page, "没有相册权限").waitFor();
  await button(page, "去设置").click();
  refused = false;
  await button(page, "保存图片").click();
  await page.getByText("图片已保存到相册").waitFor();
  // The last call is the one that was allowed. `atob` would throw on a whole data: address, so
  // `data` has to be bare base64.
  const [saved] = asked("Phone", "savePicture").slice(-1) as { data: string }[];
  expect(atob(saved?.data ?? "")).toContain("<svg");
});
