/** Where a report leads: the same practice again, with the answers given and the analyses. */
import type { FlatPracticeType, PracticeResult } from "@/common/api/question";
import { authOpenPage, type EntryParams } from "@/common/utils/navigation";

interface ReviewPage {
  page: string;
  params: (result: PracticeResult) => EntryParams;
}

const dayReview = (title: string): ReviewPage => ({
  page: "dayPracticePage",
  params: (result) => ({
    id: result.lib_id,
    exam_type: result.day,
    practice_type: result.practice_type,
    comeform: result.practice_type,
    title,
    type: result.target_id,
    practice_title: result.practice_title,
  }),
});

const chapterReview = (qtype: 0 | 1): ReviewPage => ({
  page: "chapterPracticePage",
  params: (result) => ({
    product_id: result.lib_id,
    id: result.target_id,
    practice_type: result.practice_type,
    topname: result.practice_title,
    qtype,
    // A course's questions have no report of their own to go by.
    ...(qtype === 0 && { report_id: result.id }),
  }),
});

/** Sessions that know their practice by its target. */
const targetReview = (
  page: string,
  more: ReviewPage["params"] = () => ({}),
): ReviewPage => ({
  page,
  params: (result) => ({
    ...more(result),
    target_id: result.target_id,
    practice_type: result.practice_type,
    practice_title: result.practice_title,
  }),
});

const smartReview = targetReview("forgetPracticePage");

/** Exam products have a report of their own, and papers one review for all their questions. */
const reviewPages: Record<
  Exclude<FlatPracticeType, "professional">,
  ReviewPage
> = {
  day: dayReview("每日一练"),
  fallibility: dayReview("猜你会错"),
  wrong: dayReview("错题重练"),
  chapter: chapterReview(0),
  course: chapterReview(1),
  traincamp: targetReview("campPracticePage", ({ lib_id }) => ({
    id: lib_id,
    qtype: 1,
  })),
  clockproduct: targetReview("clockPracticePage", ({ lib_id }) => ({
    id: lib_id,
  })),
  preventforget: smartReview,
  weak: smartReview,
  intelligent: smartReview,
  packquestion: targetReview("packPracticePage"),
};

const paperReview: ReviewPage = {
  page: "paperExamPage",
  params: (result) => ({
    id: result.target_id,
    product_id: result.lib_id,
    title: "智能模考",
  }),
};

export const examReview: ReviewPage = {
  page: "directExamPage",
  params: (result) => ({
    product_id: result.lib_id,
    target_id: result.target_id,
    practice_title: result.practice_title,
    // The exam page takes its title from here.
    title: result.practice_title,
  }),
};

/** The review that opens at any question; papers have none. */
export function cellReview({
  practice_type,
}: PracticeResult): ReviewPage | undefined {
  return practice_type in reviewPages
    ? reviewPages[practice_type as keyof typeof reviewPages]
    : undefined;
}

/** Shows a finished practice from one of its questions on. */
export function openReview(
  result: PracticeResult,
  index: number,
  { page, params }: ReviewPage = cellReview(result) ?? paperReview,
): void {
  authOpenPage(`/pages/examPackage/examCenterPage/${page}`, "navigateTo", {
    ...params(result),
    practice_id: result.id,
    chooseQindex: index,
    question_ids: result.question_ids.join(","),
    mode: "lianti",
    state: "complate",
    aiopen: result.is_ai_btn,
  });
}
