/*
 * Mounts the question card and the question view in a DOM and checks what a student gets to see:
 * the answer only when it is open, the price as the phone's system wants it, and as many pictures
 * as the layout allows. The tests spread one shared question and change just the fields they are
 * about. The widgets reach their stores through the active Pinia, so each test starts with a new
 * one.
 */
import type { QaQuestion } from "@/common/api/paid_qa";
import { useGlobalStore } from "@/common/store/global_store";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test } from "vitest";
import { createApp, h, nextTick, type Component } from "vue";
import QaCard from "./QaCard.vue";
import QaQuestionView from "./QaQuestionView.vue";

/**
 * Answered in writing, yet with a recording too: the locked case can then look for text, picture
 * and sound at once.
 */
const question: QaQuestion = {
  id: 7,
  user: { avatar: "", nickname_two: "周小雨" },
  show_time: "刚刚",
  create_time: "",
  qa_count: 1,
  product: { cate_name: [], tags: [], attr_id: 5, watch_sale_price: 1.9 },
  product_id: 1,
  template_one: 0,
  ask_info: "怎样记单词？",
  is_anonymous: 0,
  is_show: 1,
  answerer: { id: 3, name: "陈思远", avatar: "", job_title: "", is_myself: 0 },
  status: 1,
  pay_status: 1,
  update_count: 0,
  can_reply: 0,
  answer_end_time_diff: 0,
  reply_time: "2026-03-02",
  reply_time_str: "",
  reply_way: 1,
  reply_text: "每天重复",
  reply_imgs: ["reply.png"],
  reply_audio: "reply.mp3",
  view_power: 1,
  watch_str: "",
};

/**
 * No Pinia is installed in this app; stores come from the one made active before the test. The
 * host is never attached to the document.
 */
async function mount(widget: Component, props: Record<string, unknown>) {
  const host = document.createElement("div");
  createApp(() => h(widget, props)).mount(host);
  await nextTick();
  return host;
}

// Without this, the `osName` set for the iPhone would reach the tests after it.
beforeEach(() => setActivePinia(createPinia()));

test.each([
  ["list", QaCard, { open: true }],
  ["page", QaQuestionView, {}],
])("a locked answer stays hidden in a %s", async (_, widget, unfolded) => {
  // The record still holds the whole answer, so hiding it is up to the widget.
  const locked = { ...question, view_power: 0 };
  const host = await mount(widget, { question: locked, ...unfolded });
  expect(host.textContent).toContain("¥1.9 偷偷看");
  // Searches the markup and not just the text, because `reply.png` and `reply.mp3` would stand in
  // attributes.
  expect(host.innerHTML).not.toMatch(/每天重复|reply\./);

  // The player belongs into a page.
  const spoken = { ...question, reply_audio: "" };
  const open = await mount(widget, { question: spoken, ...unfolded });
  // The counterpart: the same patterns do appear once the answer is open, so the check above can't
  // pass by looking for the wrong thing. The `s` flag lets the match run across line breaks.
  expect(open.innerHTML).toMatch(/每天重复.*reply\.png/s);
});

test("an iPhone shows the price of an answer without a currency", async () => {
  useGlobalStore().osName = "ios";
  const host = await mount(QaCard, {
    question: { ...question, view_power: 0 },
  });
  // Some character other than ¥ has to stand right before the price.
  expect(host.textContent).toMatch(/[^¥]1\.9 偷偷看/);
});

// A row draws three pictures at most and counts the rest: 9 pictures give 3 and “6张”.
test.each([
  ["row", 2, 2, ""],
  ["row", 3, 3, ""],
  ["row", 4, 3, "1张"],
  ["row", 9, 3, "6张"],
  ["tile", 3, 3, ""],
  ["tile", 5, 0, "3张"],
  ["none", 5, 0, ""],
])(
  "a card with its pictures as %s shows, of %i, %i and “%s”",
  async (pictures, count, shown, more) => {
    const ask_imgs = Array.from(
      { length: count },
      (_, index) => `${index}.png`,
    );
    const host = await mount(QaCard, {
      question: { ...question, ask_imgs },
      pictures,
    });
    // Counts every image in the card, so an avatar drawn as `img` would upset the numbers.
    expect(host.querySelectorAll("img")).toHaveLength(shown);
    expect(host.textContent?.match(/\d+张/)?.[0] ?? "").toBe(more);
  },
);
