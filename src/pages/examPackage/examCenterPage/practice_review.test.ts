/*
 * Follows a finished practice from its type to the page and parameters that `openReview` hands to
 * navigation. The first table compares the parameters in full, for types with a review of their
 * own; the second compares a part of them, for the default review and one passed in.
 */
import type { PracticeResult } from "@/common/api/question";
import { authOpenPage } from "@/common/utils/navigation";
import { expect, test, vi } from "vitest";
import { examReview, openReview } from "./practice_review";

// Vitest moves this above the imports, so the tested module gets the mocked `authOpenPage`, too.
vi.mock("@/common/utils/navigation");

const result = {
  id: 9,
  practice_title: "练习一",
  lib_id: 5,
  target_id: 3,
  day: "2024-05-20",
  question_ids: [11, 12],
  is_ai_btn: 1,
} as PracticeResult;

const target = { target_id: 3, practice_title: "练习一" };
/**
 * Day pages take `lib_id` 5 as `id` and `target_id` 3 as `type`; chapter pages take the same two
 * as `product_id` and `id`.
 */
const day = {
  id: 5,
  exam_type: "2024-05-20",
  type: 3,
  practice_title: "练习一",
};
const chapter = { product_id: 5, id: 3, topname: "练习一" };

test.each([
  ["day", "dayPracticePage", { ...day, comeform: "day", title: "每日一练" }],
  [
    "fallibility",
    "dayPracticePage",
    { ...day, comeform: "fallibility", title: "猜你会错" },
  ],
  [
    "wrong",
    "dayPracticePage",
    { ...day, comeform: "wrong", title: "错题重练" },
  ],
  ["chapter", "chapterPracticePage", { ...chapter, qtype: 0, report_id: 9 }],
  ["course", "chapterPracticePage", { ...chapter, qtype: 1 }],
  ["traincamp", "campPracticePage", { ...target, id: 5, qtype: 1 }],
  ["clockproduct", "clockPracticePage", { ...target, id: 5 }],
  ["weak", "forgetPracticePage", target],
  ["packquestion", "packPracticePage", target],
] as const)("a %s practice is reviewed on %s", (practice_type, page, own) => {
  openReview({ ...result, practice_type, detail: [] }, 6);
  expect(authOpenPage).toHaveBeenCalledWith(
    `/pages/examPackage/examCenterPage/${page}`,
    "navigateTo",
    {
      ...own,
      practice_type,
      practice_id: 9,
      chooseQindex: 6,
      question_ids: "11,12",
      mode: "lianti",
      state: "complate",
      aiopen: 1,
    },
  );
});

test.each([
  ["a paper", "paperExamPage", { id: 3, title: "智能模考" }, undefined],
  ["an exam product", "directExamPage", target, examReview],
])("%s is reviewed on %s", (_name, page, own, review) => {
  // `exam` has no entry among the review pages, and an undefined third argument lets the default
  // apply, which falls back to the paper's review.
  openReview({ ...result, practice_type: "exam", detail: [] }, 0, review);
  const [url, , params] = vi.mocked(authOpenPage).mock.lastCall ?? [];
  expect(url).toContain(page);
  expect(params).toMatchObject({ ...own, product_id: 5, practice_id: 9 });
});
