/*
 * Drives a browser page through asking a question, paying for it and changing it, then compares
 * what the page shows with what the sample server has stored. The tests act through `button`,
 * `words` and `pay`, while `asked` and `paidSales` read the school behind the page. Handlers put
 * into `interfere` make a server path fail, lose its answer or return altered data. Those meant
 * for a single failure delete themselves first, so that the next request is answered normally.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { questionsOf } from "../sample-server/catalogue/paid_qa";
import { checkLedger, salesOf } from "../sample-server/payments";
import { Refusal } from "../sample-server/school";
import { goOfflineAfter, logIn, useJourney } from "./app";

const journey = useJourney();
/**
 * Leaving out the question, or passing an undefined id, gives ask_id=0, which the tests use for a
 * new question; an id opens the form of an existing one.
 */
const ask = (answerer: number, question = 0) =>
  `/pages/otherPackage/qaCenterPage/qaAskToUserPage?id=${answerer}&ask_id=${question}`;
const success = /qaAskSuccessPage\?id=/;
const askedByMe = /qaCenterPage\?toptype=2&topchildtype=0/;
const words = (page: Page) => page.getByPlaceholder("请输入您要提问的内容");
/**
 * The match must be exact because one label can begin with another: "支付成功" would otherwise also
 * find "支付成功，商家稍后到账".
 */
const button = (page: Page, name: string) =>
  page.getByRole("button", { name, exact: true });

/** What the sample student has put to somebody in these words. */
function asked(text: string) {
  const { school } = journey.app.server;
  // Looking up a question also runs the ledger check, so a broken ledger fails the test at the
  // lookup, before any expectation about the question.
  checkLedger(school);
  return questionsOf(school).filter((question) => question.text === text);
}
/**
 * Counts paid sales of the whole school, not of one question. A test expecting one therefore
 * relies on there being none at the start.
 */
const paidSales = () =>
  salesOf(journey.app.server.school).filter(({ state }) => state === "paid");

/**
 * Goes from the form through the payment sheet to its outcome; `result` is the label of the
 * outcome button. The double click stands for an impatient second tap, which must not lead to a
 * second sale.
 */
async function pay(page: Page, result: string) {
  await button(page, "¥9.9向Ta提问").click();
  await button(page, "立即支付").dblclick();
  await button(page, result).click();
}

/** The server does it, but its answer never arrives. */
function loseAnswer(path: string) {
  const { interfere } = journey.app.server;
  interfere.set(path, async (_, run) => {
    // Removed before running, so only one request loses its answer and a repeated one gets
    // through.
    interfere.delete(path);
    await run();
    throw new Refusal("网络请求异常");
  });
}

test("a question whose payment has failed is paid later, with what has changed since", async () => {
  const page = await journey.open(ask(1), { signedIn: true });
  // With no words filled in yet, the button must bring up a message instead of a payment; it is
  // closed before the form is filled.
  await button(page, "¥9.9向Ta提问").click();
  await page.getByRole("alertdialog").getByRole("button").click();
  await words(page).fill("怎么结转成本？");
  await page.getByRole("switch", { name: "匿名" }).click();
  await page.getByRole("switch", { name: "公开问题" }).click();
  await pay(page, "支付出错");
  await page.waitForURL(askedByMe);
  const [unpaid] = asked("怎么结转成本？");
  expect(unpaid).toMatchObject({ isAnonymous: true, isPublic: false });
  expect(unpaid?.paidAt).toBeUndefined();

  await page.evaluate((url) => (location.hash = url), ask(1, unpaid?.id));
  // The saved words arrive some time after the route changes, so the new text is filled in only
  // once they are there.
  await expect.poll(() => words(page).inputValue()).toBe("怎么结转成本？");
  await words(page).fill("月底怎么结转成本？");
  await pay(page, "支付成功");
  await page.waitForURL(success);
  await page.getByText("月底怎么结转成本？").waitFor();
  // The same id under the new words shows that the unpaid question was changed, and that no second
  // one was added.
  expect(asked("月底怎么结转成本？")).toEqual([
    expect.objectContaining({ id: unpaid?.id, isAnonymous: true }),
  ]);
  expect(paidSales()).toHaveLength(1);
});

test.each([
  ["with a price", 1],
  ["for free", 2],
])("a question %s is asked once, though the answer was lost", async (_, to) => {
  const page = await journey.open(ask(to), { signedIn: true });
  await words(page).fill("怎么结转成本？");
  const reconnect = await goOfflineAfter(page, "/PaidQa/add");
  const send = async () => {
    // The pattern fits the button both with the price in front and without it, so one `send`
    // serves both rows.
    await page.getByRole("button", { name: /提问$/ }).click();
    if (to === 1) await button(page, "立即支付").dblclick();
  };
  await send();
  await page.getByRole("alertdialog").getByRole("button").click();
  reconnect();
  // The words are not filled in again after the reload, so the second `send` works only if the
  // page has kept the draft.
  await page.reload();
  await send();
  if (to === 1) await button(page, "支付成功").click();
  await page.waitForURL(success);
  expect(asked("怎么结转成本？")).toHaveLength(1);
  // The free question is expected to leave one paid sale as well, so this holds for both rows.
  expect(paidSales()).toHaveLength(1);
});

test("while the school waits for the money, a question is not paid again", async () => {
  const page = await journey.open(ask(1), { signedIn: true });
  await words(page).fill("怎么结转成本？");
  await pay(page, "支付成功，商家稍后到账");
  await page.waitForURL(success);
  const [question] = asked("怎么结转成本？");
  await page.evaluate((url) => (location.hash = url), ask(1, question?.id));
  await button(page, "支付确认中").click();
  await page.getByText("正在确认支付结果").waitFor();
  // `isVisible` answers at once without waiting; the message awaited before it shows that the
  // click has already taken effect.
  expect(await button(page, "立即支付").isVisible()).toBe(false);
});

test("a paid question is changed once, and keeps what it had", async () => {
  const text = "这两道不定项我都选错了，是不是收入确认的时间点没有弄懂？";
  const [question] = asked(text);
  const { interfere } = journey.app.server;
  interfere.set("/PaidQa/detail", () => {
    interfere.delete("/PaidQa/detail");
    throw new Refusal("服务繁忙");
  });
  const page = await journey.open(ask(1, question?.id), { signedIn: true });
  // An empty form would wipe the question.
  await page.getByRole("alertdialog").getByRole("button").click();
  expect(await words(page).count()).toBe(0);
  await button(page, "重试").click();

  await expect.poll(() => words(page).inputValue()).toBe(text);
  await words(page).fill("收入什么时候确认？");
  // The unsent draft must survive the reload and win over the words the server still holds.
  await page.reload();
  await expect.poll(() => words(page).inputValue()).toBe("收入什么时候确认？");
  // The edit is stored but its answer is lost, and the button is tapped twice. The page must still
  // report success, and `edits: 1` proves that the change was counted once.
  loseAnswer("/PaidQa/edit");
  await button(page, "提交修改").dblclick();
  await page.getByText("提交成功").waitFor();
  await page.waitForURL((url) => !url.hash.includes("qaAskToUserPage"));
  expect(asked("收入什么时候确认？")).toEqual([
    expect.objectContaining({ edits: 1, pictures: question?.pictures }),
  ]);
});

test("a question outlives its topic, whose answers nobody can buy any more", async () => {
  for (const path of ["/PaidQa/myAskReply", "/PaidQa/detail"]) {
    // The reviver visits each key at any depth, so nested products are emptied too. It works on a
    // parsed copy, which leaves the school's own objects as they were. `run()` has to give its
    // result directly here, since a promise would turn into an empty object.
    journey.app.server.interfere.set(path, (_, run) =>
      JSON.parse(JSON.stringify(run()), (name, value) =>
        name === "product"
          ? null
          : name === "view_power"
            ? 0
            : name === "reply_time"
              ? "2026-03-02"
              : value,
      ),
    );
  }
  const page = await journey.open(
    "/pages/otherPackage/qaCenterPage/qaCenterPage?toptype=2&topchildtype=1",
    { signedIn: true },
  );
  await page.getByText("话题已删除").first().click();
  await page.waitForURL(/qaDetailPage/);
  await page.getByRole("heading", { name: "解答详情" }).waitFor();
  expect(await page.getByText("偷偷看").count()).toBe(0);
});

test("a change that another window has made is not taken for this one", async () => {
  const page = await journey.open(ask(1, 7), { signedIn: true });
  await words(page).fill("这里改的");
  // The one permitted change is used up elsewhere with other words. Unlike an edit whose answer
  // was lost, the refusal must be shown here, and the typed text must stay.
  await journey.call("/PaidQa/edit", { ask_id: 7, ask_info: "那里改的" });
  await button(page, "提交修改").click();
  await page.getByRole("alertdialog").getByText("仅可修改 1 次").waitFor();
  expect(await words(page).inputValue()).toBe("这里改的");
});

test("whoever is signed out can ask after the login", async () => {
  const page = await journey.open(ask(1));
  await button(page, "去登录").click();
  await logIn(page);
  await page.getByText("陈思远").waitFor();
  await words(page).waitFor();
});

test("nine pictures are the most", async () => {
  const page = await journey.open(ask(1), { signedIn: true });
  const file = {
    name: "a.png",
    mimeType: "image/png",
    buffer: Buffer.from(""),
  };
  for (let count = 1; count <= 9; count++) {
    // Listening starts before the click, since the event could otherwise pass unnoticed. Waiting
    // for the counter, from 1/9 to 9/9, keeps the uploads from overlapping.
    const chosen = page.waitForEvent("filechooser");
    await button(page, "添加图片").click();
    await (await chosen).setFiles(file);
    await page.getByText(`传图片(${count}/9)`).waitFor();
  }
  expect(await button(page, "添加图片").count()).toBe(0);
  await button(page, "删除图片1").click();
  await button(page, "添加图片").waitFor();
});
