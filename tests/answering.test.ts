/*
 * Journeys of both sides of a paid question: the student who answers by voice or by text and
 * pictures, and the one who has asked. The helpers at the top build the routes and find the
 * controls, while the tests change the server's replies through interfere or break requests
 * through page.route. What was sent is read back from the requests the server has received, so a
 * lost or doubled answer shows there even when the page looks right. Drafts are the common thread:
 * they have to survive closed sheets, reloads, failed tries and logins, and stay with their own
 * question.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { Refusal } from "../sample-server/school";
import type { QaReplyVersion } from "../src/common/api/paid_qa";
import { logIn, useJourney } from "./app";

const journey = useJourney();
const folder = "/pages/otherPackage/qaCenterPage";
/**
 * With "tome" the page shows a question put to the student, with "meto" one that the student has
 * asked.
 */
const mine = (id: number, from: string) =>
  `${folder}/myAskDetailPage?id=${id}&ask_from=${from}`;
/**
 * Part 0 lists what the student has asked, part 2 what others ask of the student.
 */
const centre = (part: number) =>
  `${folder}/qaCenterPage?toptype=2&topchildtype=${part}`;

const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });
/**
 * Leaves out hidden fields with the same placeholder, since an action on a locator fails when it
 * matches several elements.
 */
const words = (page: Page) =>
  page.getByPlaceholder("请输入你的回答内容").filter({ visible: true });
const isPrivate = (page: Page) => page.getByRole("checkbox");
const sent = () => journey.bodies("/PaidQa/reply");

/**
 * Waits until the dialog is gone from the document, so that it can neither catch the next click
 * nor be taken for a later one with the same text.
 */
async function close(page: Page, text: string): Promise<void> {
  const dialog = page.getByRole("alertdialog").filter({ hasText: text });
  await dialog.getByRole("button", { name: "确定" }).click();
  await dialog.waitFor({ state: "detached" });
}

async function addPicture(page: Page): Promise<void> {
  const [chooser] = await Promise.all([
    page.waitForEvent("filechooser"),
    button(page, "添加图片").click(),
  ]);
  // Only the signature of a GIF. The tests need a file that uploads, not one that can be drawn.
  const buffer = Buffer.from("GIF89a");
  await chooser.setFiles({ name: "a.gif", mimeType: "image/gif", buffer });
}

/** Holds the button down, and leaves it held. */
async function press(page: Page, name = "长按录音"): Promise<void> {
  await button(page, name).hover();
  await page.mouse.down();
  const time = page.getByRole("progressbar");
  // Letting go too early counts as a tap and records nothing, so the bar has to pass 1 before the
  // caller goes on. A missing attribute gives Number(null), which is 0, and the poll continues.
  await expect
    .poll(async () => Number(await time.getAttribute("aria-valuenow")))
    .toBeGreaterThan(1);
}

test("a voice is recorded, sent, and heard by who asked", async () => {
  const page = await journey.open(mine(1, "tome"), { signedIn: true });
  await button(page, "回答问题").click();
  await page.getByRole("tab", { name: "语音回答" }).click();
  await button(page, "提交回答").click();
  await close(page, "请录制你的语音回答");
  // A plain click is too short for a recording: it brings the hint, and there is nothing to play
  // afterwards.
  await button(page, "长按录音").click();
  await page.getByText("请按住按钮说话").waitFor();
  expect(await button(page, "播放").count()).toBe(0);

  // The first upload fails: sending tries again.
  await page.route("**/object-store", (route) => route.abort(), { times: 1 });
  await press(page);
  await page.mouse.up();
  await button(page, "重新录制").waitFor();
  await button(page, "播放").click();
  await button(page, "暂停").waitFor();
  // The second click must not send the answer again; the check below allows exactly one request.
  await button(page, "提交回答").dblclick();
  await page.getByText("你的回答已提交成功").waitFor();
  // The whole body is compared: a voice goes out as reply_way 2, with text and pictures present
  // but empty.
  expect(sent()).toEqual([
    {
      m_id: 61,
      ask_id: 1,
      reply_way: 2,
      reply_text: "",
      reply_imgs: "",
      reply_audio: expect.stringMatching(/\.mp3$/),
    },
  ]);
  await button(page, "我知道了").click();

  // Some schools tell more of the answerer than the history needs.
  journey.app.server.interfere.set("/PaidQa/replyLog", (_, reply) =>
    (reply() as QaReplyVersion[]).map((version) => ({
      ...version,
      answerer: { ...version.answerer, id: 20, is_myself: 0 },
    })),
  );
  await button(page, "回答记录").click();
  await page.getByText(/^首次回答：/).waitFor();
  // The added id and is_myself must not bring this button into the history.
  expect(await page.getByRole("button", { name: /同问/ }).count()).toBe(0);
  const player = page.locator("audio[src$='.mp3']").last();
  // Until the metadata is loaded the duration is NaN, which is not greater than 0.4, so the poll
  // waits for a file that can really be read.
  await expect
    .poll(() => player.evaluate((audio: HTMLAudioElement) => audio.duration))
    .toBeGreaterThan(0.4);
});

test("a phone that can't read its own recordings sends them as they are", async () => {
  const page = await journey.open(mine(1, "tome"), {
    signedIn: true,
    ios: true,
    // Init scripts run before the page's own, so the app never sees the browser's original
    // recorder or decoder.
    prepare: async (page) => {
      await page.addInitScript(() => {
        const Recorder = MediaRecorder;
        window.MediaRecorder = class extends Recorder {
          constructor(stream: MediaStream, options?: MediaRecorderOptions) {
            // mimeType stands after the spread and so wins over whatever type the app asks for.
            super(stream, { ...options, mimeType: "audio/mp4" });
          }
        };
        // Being async, it rejects its promise instead of throwing at the call, as the real method
        // does for data it can't decode.
        OfflineAudioContext.prototype.decodeAudioData = async () => {
          throw new DOMException("Decoding failed", "EncodingError");
        };
      });
    },
  });
  await button(page, "回答问题").click();
  await page.getByRole("tab", { name: "语音回答" }).click();
  await press(page);
  await page.mouse.up();
  await button(page, "播放").click();
  await button(page, "暂停").waitFor();
  await button(page, "提交回答").click();
  await page.getByText("你的回答已提交成功").waitFor();
  const [answer] = sent();
  // With decoding impossible there is no mp3; the recording keeps its own format, in the file name
  // as well as in the stored content type.
  expect(answer?.reply_audio).toMatch(/\.m4a$/);
  // Resolving against the page's address works for a relative path as well as for a full one.
  const stored = await fetch(new URL(`${answer?.reply_audio}`, page.url()));
  expect(stored.headers.get("content-type")).toBe("audio/mp4");
});

test("a recording ends after a minute, with a key, or not at all without a microphone", async () => {
  const page = await journey.open(mine(1, "tome"), { signedIn: true });
  await button(page, "回答问题").click();
  // Installed before the recording starts, so that its timers belong to this clock. Time still
  // runs by itself afterwards, which press() needs to see the bar move.
  await page.clock.install();
  await page.getByRole("tab", { name: "语音回答" }).click();
  await press(page);
  // The button is still held here: the minute alone has to end the recording, and the mouse is
  // released only after that has been seen.
  await page.clock.fastForward(60_000);
  await button(page, "重新录制").waitFor();
  await page.mouse.up();

  // A key press goes to the element in focus. Space held down records like a held finger, and the
  // button changes its name until the key is released.
  await button(page, "重新录制").focus();
  await page.keyboard.down("Space");
  await button(page, "松开结束").waitFor();
  await page.clock.fastForward(3000);
  await page.keyboard.up("Space");
  await button(page, "重新录制").waitFor();

  // Replaced only now, so the recordings above had their microphone and just the next try is
  // turned down.
  await page.evaluate(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      throw new DOMException("no", "NotAllowedError");
    };
  });
  await button(page, "重新录制").click();
  await close(page, "没有麦克风权限，请在浏览器设置中允许后重试");
  // What was said before is still there.
  await button(page, "播放").waitFor();
});

test("what is said without a network outlives the app, and answers once though the school's word is lost", async () => {
  const page = await journey.open(mine(1, "tome"), { signedIn: true });
  // Listening starts before the click that sets off the loading. The file must have arrived whole
  // before the phone goes offline, as it couldn't be fetched afterwards.
  const encoder = page.waitForResponse(/mp3/);
  await button(page, "回答问题").click();
  await (await encoder).finished();
  await page.getByRole("tab", { name: "语音回答" }).click();
  await page.context().setOffline(true);
  await press(page);
  await page.mouse.up();
  // Going to the other tab and back, still offline, must not lose the recording.
  await page.getByRole("tab", { name: "图文回答" }).click();
  await page.getByRole("tab", { name: "语音回答" }).click();
  await button(page, "重新录制").waitFor();
  await page.context().setOffline(false);
  // After the reload nothing is left in memory, so what is played next was kept on the phone.
  await page.reload();
  await button(page, "回答问题").click();
  await button(page, "播放").click();
  await button(page, "暂停").waitFor();

  await page.route(
    "**/PaidQa/reply",
    async (route) => {
      // The request does reach the server, and only its reply is thrown away. The page sees a
      // failed request although the answer is stored.
      await route.fetch();
      await route.abort();
    },
    { times: 1 },
  );
  await button(page, "提交回答").click();
  await page.getByText("你的回答已提交成功").waitFor();
  // A single body means that the app reached its success message without posting the answer a
  // second time.
  expect(sent()).toEqual([
    expect.objectContaining({ reply_audio: expect.stringMatching(/\.mp3$/) }),
  ]);
});

test("a picture that is still on its way holds up no other answer", async () => {
  const page = await journey.open(centre(2), { signedIn: true });
  // A handler that neither continues nor ends the route leaves the upload pending for as long as
  // the test runs.
  await page.route("**/object-store", () => undefined);
  await button(page, "回答问题").first().click();
  await addPicture(page);
  await button(page, "上传中").waitFor();
  await button(page, "关闭").click();
  // The second question in the list has its own sheet, which the first one's unfinished upload
  // must not block.
  await button(page, "回答问题").nth(1).click();
  await words(page).fill("先练前两段");
  await button(page, "提交回答").click();
  await page.getByText("你的回答已提交成功").waitFor();
});

test("an answer outlives its sheet, its page and a failed try, and is no other question's", async () => {
  const { interfere } = journey.app.server;
  const page = await journey.open(centre(2), { signedIn: true });
  // A locator is looked up anew at each use, so this one also serves on the question's own page
  // further down, where it has to match a single button.
  const answer = button(page, "回答问题");
  await answer.first().click();
  await button(page, "提交回答").click();
  await close(page, "请输入你的回答内容");
  await words(page).fill("先练前两段");
  await isPrivate(page).check();
  await addPicture(page);
  await page.getByText("传图片(1/9)").waitFor();
  interfere.set("/PaidQa/reply", () => {
    throw new Refusal("系统繁忙");
  });
  await button(page, "提交回答").click();
  await close(page, "系统繁忙");
  // Lifts the refusal before the draft is sent again from the other page.
  interfere.clear();
  await button(page, "关闭").click();

  // Text, checkbox and pictures all start empty here, since the draft belongs to the first
  // question alone.
  await answer.nth(1).click();
  expect(await words(page).inputValue()).toBe("");
  expect(await isPrivate(page).isChecked()).toBe(false);
  await page.getByText("传图片(0/9)").waitFor();

  // Leaves the list for the page of question 1, the same question that came first there. The draft
  // has to be found by the question, not by the place where it was written.
  await page.goto(`${journey.app.url}#${mine(1, "tome")}`);
  await answer.click();
  await page.getByText("传图片(1/9)").waitFor();
  expect(await words(page).inputValue()).toBe("先练前两段");
  await button(page, "提交回答").click();
  await button(page, "我知道了").click();
  // The refused try was received as well, so only the last body counts. The ticked checkbox
  // arrives as is_show 0.
  expect(sent().at(-1)).toMatchObject({
    reply_way: 1,
    reply_text: "先练前两段",
    reply_imgs: expect.stringMatching(/\.gif$/),
    reply_audio: "",
    is_show: 0,
  });

  // From now on the school's own record is what is changed.
  await journey.call("/PaidQa/reply", {
    ask_id: 1,
    reply_way: 1,
    reply_text: "换了一台手机",
    reply_imgs: "",
    reply_audio: "",
  });
  await page.reload();
  await button(page, "重新编辑").click();
  // The text comes from the call above, which went past the app; an old draft must not cover it.
  expect(await words(page).inputValue()).toBe("换了一台手机");
});

test.each([430, 431])(
  "an answer outlives a login that has ended (%i)",
  async (status) => {
    const { interfere } = journey.app.server;
    const page = await journey.open(mine(1, "tome"), { signedIn: true });
    await button(page, "回答问题").click();
    await words(page).fill("写了很久");
    // Clears itself before it throws, so only the first try is refused and the one after the login
    // goes through.
    interfere.set("/PaidQa/reply", () => {
      interfere.clear();
      throw new Refusal("未登录", status);
    });
    await button(page, "提交回答").click();
    // Status 430 first asks in a dialog whether to log in, while 431 leads to the login page
    // without a question.
    if (status === 430) await button(page, "去登录").click();
    await logIn(page);
    await button(page, "回答问题").click();
    expect(await words(page).inputValue()).toBe("写了很久");
    await button(page, "提交回答").click();
    await page.getByText("你的回答已提交成功").waitFor();
  },
);

const change = "*在答主回答问题前仅可修改 1 次提问内容";
const waits = "提问后答主72小时内未回答将退款至原账户";
const refunded = "答主超时未回答，已退款至支付原账户";

// A row holds what differs from a paid, unanswered, unchanged question, then the badges in the
// list and on the detail page, then the notes that must show on both. An unpaid question, for
// example, reads 待支付 in the list but 待回答 on its own page.
test.each<[string, object, string[], string[]]>([
  ["unpaid", { pay_status: 0 }, ["待支付", "待回答"], [waits, change]],
  ["waiting", {}, ["待回答", "待回答"], [change]],
  ["changed once", { update_count: 1 }, ["待回答", "待回答"], []],
  ["refunded", { pay_status: 2 }, ["已退款", "待回答"], [refunded]],
  ["answered", { status: 1 }, ["已回答", "已回答"], []],
])(
  "who has asked sees a question that is %s",
  async (_, state, badges, notes) => {
    const { interfere } = journey.app.server;
    // The row's state comes last and wins: "refunded" gives pay_status 2 with status and
    // update_count still 0.
    const waiting = { pay_status: 1, status: 0, update_count: 0, ...state };
    const record = (await journey.call("/PaidQa/detail", {
      ask_id: 7,
    })) as object;
    // List and detail get the same record, so a difference between the two pages comes from the
    // app alone.
    interfere.set("/PaidQa/detail", () => ({ ...record, ...waiting }));
    interfere.set("/PaidQa/myAskReply", () => [{ ...record, ...waiting }]);
    const page = await journey.open(centre(0), { signedIn: true });
    // Place 0 is the list and place 1 the detail page, which is opened at the end of the first
    // round.
    for (const [place, badge] of badges.entries()) {
      await page
        .getByText(badge, { exact: true })
        .filter({ visible: true })
        .waitFor();
      // Goes through all three notes, so one that doesn't belong to the state fails with a count
      // of 1 instead of 0.
      for (const note of [waits, refunded, change]) {
        const count = await page
          .getByText(note)
          .filter({ visible: true })
          .count();
        // Comparing pairs puts the text of the note into the message of a failure.
        expect([note, count]).toEqual([note, notes.includes(note) ? 1 : 0]);
      }
      // The button for editing goes with the note that one change is still allowed.
      expect(
        await button(page, "重新编辑").filter({ visible: true }).count(),
      ).toBe(notes.includes(change) ? 1 : 0);
      if (place === 0) {
        await page.getByText(/^提问时间/).click();
        await page.waitForURL(/myAskDetailPage\?id=7&ask_from=meto/);
        await page.getByText("解答详情").waitFor();
      }
    }
  },
);

test("a question that was paid back can't be answered any more", async () => {
  // Takes the server's first row and makes it unanswered and paid back, so the missing button is
  // due to the refund and not to an earlier answer.
  journey.app.server.interfere.set("/PaidQa/myAskReply", async (_, run) =>
    ((await run()) as object[])
      .slice(0, 1)
      .map((row) => ({ ...row, status: 0, pay_status: 2, reply_time: "" })),
  );
  const page = await journey.open(centre(2), { signedIn: true });
  await page.getByText("已退款", { exact: true }).waitFor();
  // count() doesn't wait. The badge has to be seen first, or an empty page would pass.
  expect(await button(page, "回答问题").count()).toBe(0);
});

test("what is asked of the student can be answered for a time, and read later", async () => {
  const page = await journey.open(centre(2), { signedIn: true });
  const card = (text: string) =>
    page.getByRole("article").filter({ hasText: text });
  const fresh = card("最大的改变");
  await fresh.getByText("*首次回答提交后24小时内可重新编辑内容").waitFor();
  await fresh.getByRole("button", { name: "重新编辑" }).click();
  // The sheet opens with the answer already sent, not empty.
  expect(await words(page).inputValue()).toMatch(/^不再刷新题了/);
  await button(page, "关闭").click();
  const old = card("作文需要背模板吗");
  // For this older answer the time for changes is over, so its card offers only the details, and
  // the page behind it no button for editing.
  expect(await old.getByText("24小时").count()).toBe(0);
  await old.getByRole("button", { name: "查看详情" }).click();
  await button(page, "播放").waitFor();
  expect(await button(page, "重新编辑").filter({ visible: true }).count()).toBe(
    0,
  );
});
