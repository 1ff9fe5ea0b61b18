/*
 * Checks the notes panel of one question against a mocked API: paging with a retry, reloading
 * after a saved note, and likes. `open` starts a panel inside an effect scope and waits for its
 * first page, so each test begins with loaded notes. Replies are queued one by one, in the order
 * in which the panel will ask for them.
 */
import * as api from "@/common/api/question";
import { createPinia, setActivePinia } from "pinia";
import { effectScope, type EffectScope } from "vue";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { savedNotes, useNotes } from "./notes";

vi.mock("@/common/api/question");
const questionNote = vi.mocked(api.questionNote);

/**
 * The ids run on from `from`, so two calls can be made to overlap on purpose.
 */
function rows(from: number, count: number): api.QuestionNote[] {
  return Array.from({ length: count }, (_, index) => ({
    id: from + index,
    question_id: 7,
    user: { avatar: "", nickname_two: "小林" },
    content: "笔记",
    create_time: "",
    is_public: 1,
    self: 0,
    like: 3,
    is_like: 0,
  }));
}

let scope: EffectScope;
beforeEach(() => {
  setActivePinia(createPinia());
  scope = effectScope();
});
// Stopping the scope ends the panel's watch on `savedNotes`. That counter is shared by the whole
// module, so a panel left running would load again when a later test raises it.
afterEach(() => {
  scope.stop();
  questionNote.mockReset();
});

async function open(first: api.QuestionNote[]) {
  questionNote.mockResolvedValueOnce(first);
  const panel = scope.run(() => useNotes(7))!;
  await vi.waitFor(() => expect(panel.status.value).toBe("ready"));
  return panel;
}

const pages = () => questionNote.mock.calls.map(([body]) => body.page);

test("a page that failed is asked for again, and no note comes twice", async () => {
  const panel = await open(rows(1, 10));
  expect(panel.hasMore.value).toBe(true);
  questionNote.mockRejectedValueOnce(new Error("offline"));
  await panel.loadMore();
  // Note 10 comes a second time, as if the pages had shifted. Thirteen rows become twelve notes,
  // and a reply of three is short of a full page, so nothing more is expected.
  questionNote.mockResolvedValueOnce(rows(10, 3));
  await panel.loadMore();
  // The failure did not move the page on, which is why page 2 is asked for twice.
  expect(pages()).toEqual([1, 2, 2]);
  expect(panel.notes.value.map(({ id }) => id)).toEqual(
    rows(1, 12).map(({ id }) => id),
  );
  expect(panel.hasMore.value).toBe(false);
});

test("a saved note brings the first page back", async () => {
  const panel = await open(rows(1, 10));
  questionNote.mockResolvedValueOnce(rows(0, 10));
  savedNotes.value += 1;
  await vi.waitFor(() => expect(panel.notes.value[0]?.id).toBe(0));
  // The first page replaces the list; added to it, the notes would number eleven.
  expect(panel.notes.value).toHaveLength(10);
});

test("a like counts once, and only when the server has taken it", async () => {
  const panel = await open(rows(1, 1));
  const note = panel.notes.value[0]!;
  vi.mocked(api.questionNoteLike).mockResolvedValueOnce(false);
  await panel.like(note);
  expect(note).toMatchObject({ is_like: 0, like: 3 });
  // `null` counts as success here, since only `false` means that the like was not taken.
  vi.mocked(api.questionNoteLike).mockResolvedValue(null);
  // The second call finds the first still running and does nothing; otherwise the two would cancel
  // out.
  await Promise.all([panel.like(note), panel.like(note)]);
  expect(note).toMatchObject({ is_like: 1, like: 4 });
  await panel.like(note);
  expect(note).toMatchObject({ is_like: 0, like: 3 });
});
