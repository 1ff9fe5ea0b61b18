/*
 * Runs the practice modes for words, and the review of a day, against the sample server.
 * `practise` opens a quiz cut down to two words, and `at` waits until a word can be answered. The
 * quiz asks for the details of each word it shows, so the tests learn from these requests which
 * word is on screen and look up its name and meanings in the server's own books. What was answered
 * is then read from the recorded requests, and the end from the address.
 */
import { expect, test } from "vitest";
import type { Page } from "playwright-core";
import { findWord } from "../sample-server/vocabulary/books";
import { Refusal } from "../sample-server/school";
import { compose, useJourney, type PhoneOptions } from "./app";

const journey = useJourney();

/** Two words make a practice short. */
async function practise(mode: string, phone?: PhoneOptions): Promise<Page> {
  // The request is changed before the server answers it, so the server itself picks just two
  // words. This must be in place before the page opens and asks for them.
  journey.app.server.interfere.set(
    "/word/getPracticeWordsIds",
    (body, answer) => {
      body.count = 2;
      return answer();
    },
  );
  // The options of the phone come last and would win over `signedIn`.
  const page = await journey.open(
    `/pages/listPackage/practiceWordModePage/practiceWordModePage?mode=${mode}&title=练习&product_id=1401`,
    { signedIn: true, ...phone },
  );
  await at(page, "1/2");
  return page;
}

/** There, with the word: nothing can be confirmed before. */
async function at(page: Page, place: string): Promise<void> {
  // Without the exact match, "1/2" would also be found in "1/20".
  await page.getByText(place, { exact: true }).waitFor();
  const loading = page.getByText("加载中...").first();
  // This also passes at once if the text is not there at all.
  await loading.waitFor({ state: "detached" });
}

const looks = () => journey.received("/word/detail");
/**
 * Places count from 0 in the order of the requests: `wordAt(1)` is the word shown at "2/2". Call
 * it after `at` has seen that place; before, there is no id to look up.
 */
const wordAt = (place: number) =>
  findWord(Number(looks()[place]?.body.word_id));

/**
 * The answer travels as a JSON text within the body. A skipped word has no `chose_index`.
 */
const answers = () =>
  journey
    .received("/word/pracitce")
    .map(
      ({ body }) => JSON.parse(String(body.info)) as { chose_index?: unknown },
    );

const option = (page: Page, title: string) =>
  page.getByRole("listitem").getByRole("button", { name: title, exact: true });

/**
 * Options that merely contain the right text are passed over too, so the one returned is surely
 * wrong.
 */
const wrongOption = (page: Page, right: string) =>
  page
    .getByRole("listitem")
    .getByRole("button")
    .filter({ hasNotText: right })
    .first();

test("a wrong choice shows the word, the first answer alone is kept, and the end sums up", async () => {
  const page = await practise("eglishExplain");
  const word = wordAt(0);
  const right = word.explains[0] ?? "";
  await page.getByRole("heading", { name: word.name }).waitFor();
  await page.getByRole("button", { name: "点击查看提示" }).click();
  await page.getByRole("button", { name: "播放例句" }).waitFor();

  await wrongOption(page, right).click();
  await page.getByRole("img", { name: "错误" }).waitFor();
  // Only one answer at a time, be it the right one.
  await option(page, right).click();
  // This leads from the explanation back to the same word, which must still be answered rightly.
  await page.getByRole("button", { name: "继续学习" }).click();
  // The next word isn't looked at before this one is known.
  expect(looks()).toHaveLength(1);
  await option(page, right).click();
  await at(page, "2/2");
  // Three taps were made on the first word, but just the wrong one at the start is kept.
  expect(answers()).toHaveLength(1);
  expect(looks()).toHaveLength(2);

  await option(page, wordAt(1).explains[0] ?? "").click();
  // A practice ends with `from=1`, the review of a day with `from=0`.
  await page.waitForURL(/reviewOverPage\?log_id=\d+&from=1/);
  expect(answers()).toHaveLength(2);
});

// Each row holds a text for the title, the mode in the address, and the type that the server must
// be asked for. Mode and type don't share their names: "chinesechose" asks for "wordSels".
test.each([
  ["its meaning", "chinesechose", "wordSels"],
  ["its sound", "wordexplan", "dictationSels"],
])(
  "a word is chosen by %s, and the end lists what was practised",
  async (_given, mode, practice_type) => {
    const page = await practise(mode);
    for (const place of [0, 1]) {
      await at(page, `${place + 1}/2`);
      // `at` has to come first, as the word is known from the request made for this place.
      const { name } = wordAt(place);
      await option(page, name).waitFor();
      // Only the options may give the word away.
      expect(await page.getByText(name, { exact: true }).count()).toBe(1);
      await option(page, name).click();
    }

    await page.getByRole("heading", { name: /本次共学单词：\s*2个/ }).waitFor();
    const words = [wordAt(0), wordAt(1)];
    // The item is found by its meaning and its button by the name, so both must belong to the same
    // word.
    for (const { name, explains } of words) {
      await page
        .getByRole("listitem")
        .filter({ hasText: explains[0] })
        .getByRole("button", { name: `播放${name}的发音` })
        .waitFor();
    }
    // That is offered after a day's review only.
    expect(await page.getByRole("button", { name: "再来一组" }).count()).toBe(
      0,
    );

    const bodies = (path: string) => journey.bodies(`/word/${path}`);
    expect(bodies("getPracticeWordsIds")).toMatchObject([{ practice_type }]);
    // The options of both modes come from this path, once for each word and in the order shown,
    // even where the type is "dictationSels".
    expect(bodies("wordSels")).toEqual(
      words.map(({ id }) => ({ m_id: 61, product_id: 1401, word_id: id })),
    );
    // The list at the end is requested once, with the `log_id` that the first answer carried, here
    // as a text.
    expect(bodies("getPracticeWordList")).toEqual([
      { m_id: 61, log_id: String(bodies("pracitce")[0]?.log_id) },
    ]);
  },
);

test("back closes the menu of a quiz, and leaves the quiz open", async () => {
  const page = await practise("eglishExplain");
  await page.getByRole("button", { name: "更多" }).click();
  const entry = page.getByText("报错反馈");
  await entry.waitFor();
  // With the menu open, the first step back must be used up by closing it.
  await page.goBack();
  await entry.waitFor({ state: "hidden" });
  await page.getByText("1/2", { exact: true }).waitFor();
});

test("an answer that didn't arrive doesn't count, and may be given again", async () => {
  const { interfere } = journey.app.server;
  // All answers are refused until this is deleted. It doesn't disturb `practise`, which interferes
  // with another path.
  interfere.set("/word/pracitce", () => {
    throw new Refusal("系统繁忙");
  });
  const page = await practise("fillword");
  const letters = page.getByRole("listitem").getByRole("button");
  await letters.first().click();
  await page.getByText("系统繁忙").waitFor();
  interfere.delete("/word/pracitce");
  await page.getByRole("button", { name: "确定" }).click();
  // The letter must be released again, or the student couldn't repeat the answer.
  await expect
    .poll(() => letters.first().getAttribute("aria-pressed"))
    .toBe("false");
  await page.getByRole("button", { name: "跳过单词" }).click();
  await at(page, "2/2");
  // The refused answer is among those received, so the skipped word makes two; it is sent without
  // a choice, as an empty object.
  expect(answers()).toHaveLength(2);
  expect(answers()[1]).toEqual({});
});

test("a word is written exactly, its first try is kept, and haste skips none", async () => {
  const page = await practise("wordmoxie");
  const field = page.getByLabel("输入单词");
  const { name } = wordAt(0);
  // The space at the end makes it wrong: the input is compared as it is, not trimmed.
  await field.fill(`${name} `);
  await page.getByRole("button", { name: "确认" }).click();
  await expect.poll(() => field.getAttribute("aria-invalid")).toBe("true");
  await field.fill(name);
  await field.press("Enter");
  // The second Enter comes while the first may still be at work. It must neither answer the next
  // word nor pass it.
  await field.press("Enter");
  await at(page, "2/2");
  expect(await field.inputValue()).toBe("");
  // The corrected word was accepted, but the first try, with its space, is what the server gets.
  expect(answers()).toEqual([{ chose_index: `${name} `, options: "[]" }]);
  // The keyboard is still there.
  await page.keyboard.type(wordAt(1).name);
  await page.getByRole("button", { name: "确认" }).click();
  await page.waitForURL(/reviewOverPage/);
});

test("a word that the keyboard still holds in composition is answered as typed, and stays out of the next one", async () => {
  const page = await practise("wordmoxie");
  const field = page.getByLabel("输入单词");
  await field.click();
  // Unlike a locator, a handle stays with this one element, and can later tell whether it was
  // replaced.
  const before = await field.elementHandle();
  const words = [wordAt(0).name];
  await compose(page, words[0] ?? "");
  await page.getByRole("button", { name: "确认" }).click();
  await at(page, "2/2");
  // In the same field, iPhones would go on with the old letters.
  expect(await before?.evaluate((input) => input.isConnected)).toBe(false);
  // The keyboard is still there.
  words.push(wordAt(1).name);
  await compose(page, words[1] ?? "");
  await page.keyboard.press("Enter");
  await page.waitForURL(/reviewOverPage/);
  // The second answer would show any letters left over from the first word.
  expect(answers().map((answer) => answer.chose_index)).toEqual(words);
});

test("nobody can look a word up, and leave it twice, once it is written", async () => {
  // With the clock stopped, the quiz can't move on by itself between the answer and the tap on the
  // explanation.
  const page = await practise("wordmoxie", { stopClock: true });
  await page.getByLabel("输入单词").fill(wordAt(0).name);
  await page.getByRole("button", { name: "确认" }).click();
  await expect.poll(() => answers().length).toBe(1);
  await page.getByRole("button", { name: "点击查看释义" }).click();
  // This button would be a second way to leave the word, besides the move that is already due.
  expect(await page.getByRole("button", { name: "继续学习" }).count()).toBe(0);
  // The page may not have heard of its answer yet.
  await expect
    .poll(async () => {
      // A single run could come before the page has set its timer, so every round adds another
      // second. Leaving twice would go past "2/2", and the count would stay 0.
      await page.clock.runFor(1000);
      return page.getByText("2/2", { exact: true }).count();
    })
    .toBe(1);
});

test("whoever has been signed out meanwhile is led to the login", async () => {
  const page = await practise("eglishExplain");
  // The quiz is loaded by now, so the answer below is the first to meet the ended login.
  journey.app.server.school.sessions.clear();
  await page.getByRole("listitem").getByRole("button").first().click();
  await page.getByRole("button", { name: "去登录" }).click();
  await page.getByLabel("手机号").waitFor();
});

test("a mistake is forgotten when the student begins to read aloud, not when the reading ends", async () => {
  const page = await practise("followread");
  await page.clock.install();
  const field = page.getByLabel("输入单词");
  // Enters a wrong word and waits for the mark, so that each call leaves a fresh mistake behind.
  const confirm = async () => {
    await field.fill("mistake");
    await page.getByRole("button", { name: "确认" }).click();
    await expect.poll(() => field.getAttribute("aria-invalid")).toBe("true");
  };
  await confirm();
  await page.getByRole("button", { name: "点击录音" }).click();
  await expect.poll(() => field.getAttribute("aria-invalid")).toBe("false");
  // Just the mark goes; the letters stay for the student to correct.
  expect(await field.inputValue()).toBe("mistake");
  await page.getByRole("button", { name: "点击停止" }).waitFor();
  // This mistake is made while the recording runs, so stopping it must leave the mark alone.
  await confirm();
  await page.clock.fastForward(1000);
  await page.getByRole("button", { name: "点击停止" }).click();
  await page.getByRole("button", { name: "重新录制" }).waitFor();
  expect(await field.getAttribute("aria-invalid")).toBe("true");
});

test("a day's words are reviewed in their order, and nothing is told of the answers", async () => {
  const ids = [10126, 10127];
  // In the template the array becomes "10126,10127", which is the order expected below.
  const page = await journey.open(
    `/pages/listPackage/reviewWordPage/reviewWordPage?product_id=1401&date=2026-01-05&wordIds=${ids}`,
    { signedIn: true },
  );
  for (const id of ids) {
    const word = findWord(id);
    await page.getByRole("heading", { name: word.name }).waitFor();
    await option(page, word.explains[0] ?? "").click();
  }
  await page.waitForURL(
    /reviewOverPage\?product_id=1401&date=2026-01-05&from=0/,
  );
  // Both words were answered, yet nothing may have gone to the path that records a practice.
  expect(answers()).toHaveLength(0);
});
