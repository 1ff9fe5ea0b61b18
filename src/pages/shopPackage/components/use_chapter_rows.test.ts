/*
 * Pins down which chapter opens by itself and whose lessons are shown. The mocked chapters come in
 * two pages, ids 1 to 10 and then 11 and 12. A request for a chapter's lessons stays open until a
 * test calls its entry in `asked`, so the tests choose the order of the answers, and the keys of
 * the map tell which chapters were requested.
 */
import * as api from "@/common/api/product";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { effectScope } from "vue";
import type { CatalogProps } from "./catalog_props";
import { useChapterRows } from "./use_chapter_rows";

vi.mock("@/common/composables/use_page_return", () => ({
  onPageReturn: vi.fn(),
}));

/**
 * A timer runs after the promise callbacks already queued, so answers given before this have
 * reached the lists.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));
const chaptersFrom = (first: number, count: number): api.CatalogChapter[] =>
  Array.from({ length: count }, (_, i) => ({ id: first + i, name: "章" }));
/**
 * The lesson takes the id of its chapter, so a list shows whose lessons it holds.
 */
const lessonOf = (chapter: unknown) =>
  ({ id: Number(chapter), file_type: "text" }) as api.CourseLesson;

/** Chapters whose lessons have been asked for, and what answers them. */
let asked: Map<unknown, () => void>;

beforeEach(() => {
  setActivePinia(createPinia());
  asked = new Map();
  vi.spyOn(api, "productCourseCata").mockImplementation(async ({ page }) =>
    page === 1 ? chaptersFrom(1, 10) : chaptersFrom(11, 2),
  );
  // The endpoint answers in several forms, of which a mock can have but one.
  const source = vi.spyOn(api, "productSourceList") as unknown as {
    mockImplementation: (
      answer: (body: { cata_id?: number }) => Promise<api.CourseLesson[]>,
    ) => void;
  };
  // Without a chapter the request is for the course as a whole; it is answered at once and leaves
  // no trace in `asked`.
  source.mockImplementation(({ cata_id }) =>
    cata_id
      ? new Promise((resolve) =>
          asked.set(cata_id, () => resolve([lessonOf(cata_id)])),
        )
      : Promise.resolve([]),
  );
});

async function open(props: Partial<CatalogProps> = {}) {
  const contents = effectScope().run(() =>
    useChapterRows<api.CourseLesson>(
      { goodsId: 301, specs: [], product_type: 3, ...props },
      { isRow: (row) => "file_type" in row },
    ),
  )!;
  await settle();
  return contents;
}

// Places count from 0 and ids from 1, so place 2 is chapter 3, which wins over the id 5. Place 40
// is beyond the ten loaded, and the text "5" is then matched as a number. No chapter has the id 0,
// so the first case opens none.
test.each<[string, Partial<CatalogProps>, number | undefined]>([
  ["none on the product's page", { from: 1, p_cat_id: 0 }, undefined],
  ["the one at the given place", { topindex: 2, p_cat_id: 5 }, 3],
  [
    "the one named, when the place is beyond",
    { topindex: 40, p_cat_id: "5" },
    5,
  ],
])("opens %s", async (_name, props, id) => {
  const { openId } = await open(props);
  expect(openId.value).toBe(id);
  expect([...asked.keys()]).toEqual(id ? [id] : []);
});

test("more chapters leave the student's choice alone", async () => {
  const { openId, toggle, chapters } = await open({ topindex: 0 });
  toggle({ id: 4, name: "章" });
  // Loads the second page, which runs `openFirst` again; chapter 4 must stay open.
  await chapters.run();
  expect(chapters.list.value).toHaveLength(12);
  expect(openId.value).toBe(4);
  toggle({ id: 4, name: "章" });
  expect(openId.value).toBeUndefined();
  // Folding chapter 4 requests nothing, hence just one entry for it.
  expect([...asked.keys()]).toEqual([1, 4]);
});

test("a chapter of a later page opens with it, unless the student has chosen", async () => {
  // Chapter 12 is not among the first ten, so the choice stays pending until the second page or
  // the student settles it.
  const waiting = await open({ p_cat_id: 12 });
  await waiting.chapters.run();
  expect(waiting.openId.value).toBe(12);

  const chosen = await open({ p_cat_id: 12 });
  chosen.toggle({ id: 4, name: "章" });
  await chosen.chapters.run();
  expect(chosen.openId.value).toBe(4);
});

test("lessons that come late never stand under another chapter", async () => {
  const { toggle, ofChapter } = await open({ topindex: 0 });
  toggle({ id: 2, name: "章" });
  // Chapter 2 answers first although chapter 1 was asked before it; the late answer must not
  // replace its lessons.
  asked.get(2)?.();
  await settle();
  asked.get(1)?.();
  await settle();
  expect(ofChapter.list.value).toEqual([lessonOf(2)]);
});
