/** The server has done it and its answer is lost: trying again neither undoes it nor does it twice. */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { studyRecord } from "../sample-server/question_bank/access";
import { notes } from "../sample-server/question_bank/notes";
import { Refusal } from "../sample-server/school";
import { cartCount } from "../sample-server/shop/cart";
import { marks } from "../sample-server/vocabulary/marks";
import { useJourney } from "./app";

const journey = useJourney();
const exam = "/pages/examPackage";
const shop = "/pages/shopPackage";

const button = (page: Page, name: string | RegExp) =>
  page.getByRole("button", { name, exact: typeof name === "string" });

/** Of the next call. `then` happens before the app hears of the loss. */
const loseAnswer = (page: Page, path: string, then?: () => Promise<unknown>) =>
  page.route(
    `**/api${path}`,
    async (route) => {
      // The server handles the request here, and its answer is dropped. By the time the page sees
      // the failure, the change is already made.
      await route.fetch();
      // Awaited before the abort, so a route that `then` sets up is in place for whatever the app
      // asks next.
      await then?.();
      await route.abort();
    },
    { times: 1 },
  );

/**
 * Here the server never hears of the request, so nothing has changed there. `times: 1` lets the
 * next try through.
 */
const loseRequest = (page: Page, path: string) =>
  page.route(`**/api${path}`, (route) => route.abort(), { times: 1 });

/**
 * Waits until the message is gone, so that a later call cannot take it for a new one.
 */
async function closeFailure(page: Page) {
  const message = page.getByRole("alertdialog").filter({ hasText: "网络" });
  await message.getByRole("button").click();
  await message.waitFor({ state: "detached" });
}

test.each([
  {
    mark: "抗遗忘",
    marked: "已加入",
    path: "/question/preventForget",
    list: "preventForget",
    isTold: true,
  },
  {
    mark: "收藏",
    marked: "取消收藏",
    path: "/question/addCollect",
    list: "collected",
    isTold: false,
  },
] as const)(
  "a question marked by $mark stays marked, also after a look at another",
  async ({ mark, marked, path, list, isTold }) => {
    // The sample student may have marks already; after clearing, a size of 1 can only come from
    // this test.
    const record = studyRecord(journey.student())[list];
    record.clear();
    const page = await journey.open(
      `${exam}/examCenterPage/chapterPracticePage?id=50103&product_id=501&practice_type=chapter`,
      { signedIn: true },
    );
    await loseAnswer(page, path);
    await button(page, mark).click();
    if (isTold) await closeFailure(page);
    // A lost 收藏 shows no message, so the server's own record is what tells that the request has
    // been handled.
    await expect.poll(() => record.size).toBe(1);
    // Leaves for question 3 and returns to 1, so that the mark is tried again on a question that
    // was shown anew.
    for (const number of [3, 1]) {
      await button(page, /答题卡/).click();
      await button(page, new RegExp(`第${number}题`)).click();
      await button(page, `${number}/10 答题卡`).waitFor();
    }
    // The button still has its unmarked name, as strings match exactly and 取消收藏 would not do. The
    // server holds the mark already: a plain toggle would now take it away and leave a size of 0.
    await button(page, mark).click();
    await button(page, marked).waitFor();
    expect(record.size).toBe(1);
  },
);

test("a collected question that was deleted is not collected again", async () => {
  const { collected } = studyRecord(journey.student());
  const before = collected.size;
  const page = await journey.open(
    `${exam}/qustionCollectListPage/qustionCollectListPage?id=501`,
    { signedIn: true },
  );
  // Takes the topmost row. After a lost answer that has to be the same question still.
  const remove = async () => {
    await button(page, "删除").first().click();
    await button(page, "确定").click();
  };
  await loseAnswer(page, "/question/addCollect");
  await remove();
  await closeFailure(page);
  await remove();
  await page.getByText("移除成功").waitFor();
  // One less than before. Had the second try collected the question again, the size would be
  // `before`; had it removed another one, `before - 2`.
  expect(collected.size).toBe(before - 1);
});

test("a word's mark is the one that its page shows, also when the network stays away", async () => {
  const marked = marks(journey.student())[1];
  marked.clear();
  const page = await journey.open(
    "/pages/listPackage/wordExplainPage/wordExplainPage?id=10002&product_id=1401&from=search",
    { signedIn: true },
  );
  // The look at `/word/detail` is lost only once the mark has been sent, so the failure does not
  // hit the page's first load. Without that look the app cannot learn that the server has the
  // word.
  await loseAnswer(page, "/word/collect", () =>
    loseRequest(page, "/word/detail"),
  );
  await button(page, "加入单词本").click();
  await closeFailure(page);
  expect(marked.size).toBe(1);
  // The button still offers to add the word although the server has it. The second tap must end
  // with the word marked, not removed.
  await button(page, "加入单词本").click();
  await page.getByText("已添加至生词本").waitFor();
  expect(marked.size).toBe(1);
  await button(page, "移除生词本").click();
  await page.getByText("已移出生词本").waitFor();
  expect(marked.size).toBe(0);
});

test("a note is written once, as it was sent last; the same words may be noted again", async () => {
  const page = await journey.open(
    `${exam}/examCenterPage/chapterPracticePage?id=50103&product_id=501&practice_type=chapter`,
    { signedIn: true },
  );
  const list = notes(journey.app.server.school);
  const before = list.length;
  // New notes are expected at the end of the list, so whatever follows the first `before` entries
  // was written by this test.
  const written = () => list.slice(before).map(({ content }) => content);
  const save = async (text: string) => {
    await page.getByPlaceholder("写下您的笔记").fill(text);
    await button(page, "确认").click();
  };
  // Also waits for the toast to go; otherwise the next call could be content with the toast of the
  // note before.
  const isSaved = async () => {
    await page.getByText("笔记添加成功").waitFor();
    await page.getByText("笔记添加成功").waitFor({ state: "hidden" });
  };
  await loseAnswer(page, "/question/addNote");
  await button(page, "笔记").click();
  await save("先排除");
  await closeFailure(page);
  // The words are still in the sheet, so confirming again is enough, and the server must keep one
  // note only.
  await button(page, "确认").click();
  await isSaved();
  expect(written()).toEqual(["先排除"]);

  await loseRequest(page, "/question/addNote");
  await button(page, "笔记").click();
  await save("再比较");
  await closeFailure(page);
  // The first try never arrived; this one does, but its answer is lost. The server now holds 再比较
  // while the app cannot know it.
  await loseAnswer(page, "/question/addNote");
  await button(page, "确认").click();
  await closeFailure(page);
  // Changed before the third try: the new words must replace 再比较 instead of standing beside it.
  await save("再比较两项");
  await isSaved();
  expect(written()).toEqual(["先排除", "再比较两项"]);

  // The note before was confirmed, so the same words now count as a new wish and give a third
  // entry.
  await button(page, "笔记").click();
  await save("再比较两项");
  await isSaved();
  expect(written()).toEqual(["先排除", "再比较两项", "再比较两项"]);
});

test("a note is saved at the second try, also where the school lists none", async () => {
  // The list of notes refuses throughout this test, so saving again must not depend on reading it.
  journey.app.server.interfere.set("/user/myNote", () => {
    throw new Refusal("缺少参数");
  });
  const page = await journey.open(
    `${exam}/examCenterPage/chapterPracticePage?id=50103&product_id=501&practice_type=chapter`,
    { signedIn: true },
  );
  await loseRequest(page, "/question/addNote");
  await button(page, "笔记").click();
  await page.getByPlaceholder("写下您的笔记").fill("先排除");
  await button(page, "确认").click();
  await closeFailure(page);
  await button(page, "确认").click();
  await page.getByText("笔记添加成功").waitFor();
});

test("a note that was deleted leaves the list", async () => {
  const page = await journey.open(`${exam}/examCenterPage/MyNotePage?id=501`, {
    signedIn: true,
  });
  const rows = page.getByRole("listitem");
  // Ten rows first, so that the text read next belongs to a loaded list.
  await expect.poll(() => rows.count()).toBe(10);
  const first = await rows.first().innerText();
  await loseAnswer(page, "/user/deleteNote");
  await button(page, "删除").first().click();
  await button(page, "确定").click();
  await closeFailure(page);
  // The row has to go although the answer was lost; the next note then takes the first place.
  await expect.poll(() => rows.first().innerText()).not.toBe(first);
});

/**
 * Returns the function that adds from a sheet, for pages that differ only in the button that opens
 * it. The sheet closing does not tell whether the piece was added.
 */
const addFromSheet = (opener: string | RegExp) => async (page: Page) => {
  await button(page, opener).first().click();
  const sheet = page.getByRole("dialog");
  await sheet.getByText("剩余").waitFor();
  await sheet.getByRole("button", { name: "加入购物车" }).click();
  await sheet.waitFor({ state: "hidden" });
};

test.each([
  {
    place: "the goods page",
    route: async () => `${shop}/ShopDetailPage/GoodsDetailPage?id=106`,
    add: addFromSheet("加入购物车"),
    sign: (page: Page, count: number) =>
      button(page, /购物车/).getByText(`${count}`, { exact: true }),
  },
  {
    place: "the multi-item zone",
    route: async () =>
      `${shop}/moreDiscountPage/moreDiscountPage?product_id=106`,
    add: addFromSheet("选购英语四级历年真题详解"),
    sign: (page: Page, count: number) => button(page, `购物车 ${count}`),
  },
  {
    place: "an order",
    // Creates the order when the test runs, not when the table is read, because `journey.call`
    // needs the server.
    route: async () => {
      const { order_id } = (await journey.call("/order/create", {
        type: "normal",
        product_id: 102,
        attr_id: 1021,
        number: 1,
        address_id: 1,
        pay_type: "wx",
      })) as { order_id: number };
      return `/pages/userPackage/MyOrderDetailPage/MyOrderDetailPage?id=${order_id}`;
    },
    add: (page: Page) => button(page, "加入购物车").click(),
    // This page is checked by its toast and not by a count, so `count` is not used. That is why
    // the test waits for the toast to vanish before it adds again.
    sign: (page: Page) => page.getByText("加入购物车成功"),
  },
])(
  "on $place the cart gets one piece for each wish, whatever is lost",
  async ({ route, add, sign }) => {
    const page = await journey.open(await route(), { signedIn: true });
    // Read from the server's cart, whatever the page may show.
    const held = () => cartCount(journey.student());

    await loseRequest(page, "/cart/addcart");
    await add(page);
    await closeFailure(page);
    expect(held()).toBe(0);

    // The piece is in the cart and the app can still look there, so it shows 1 and no failure.
    await loseAnswer(page, "/cart/addcart");
    await add(page);
    await sign(page, 1).waitFor();
    expect(await page.getByRole("alertdialog").count()).toBe(0);
    await page.getByText("加入购物车成功").waitFor({ state: "hidden" });

    // The network stays away for the look into the cart, too.
    await loseAnswer(page, "/cart/addcart", () =>
      loseRequest(page, "/cart/list"),
    );
    await add(page);
    await closeFailure(page);
    // The server has two pieces since the lost answer. This tap repeats the same wish, so the cart
    // stays at 2 instead of going to 3.
    await add(page);
    await sign(page, 2).waitFor();
    expect(held()).toBe(2);

    // The last wish was settled, so this tap is a new one and does add a piece.
    await add(page);
    await expect.poll(held).toBe(3);
  },
);
