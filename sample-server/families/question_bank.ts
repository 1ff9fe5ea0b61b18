/** Banks, their chapters and the study centre's dashboard. */
import type {
  BankListItem,
  BankRange,
  ChapterNode,
} from "../../src/common/api/question";
import { takeUpBank } from "../catalogue/owned";
import { bankAccess, bankList, studyRecord } from "../question_bank/access";
import {
  banks,
  chaptersUnder,
  findBank,
  questionIdsUnder,
  type Chapter,
} from "../question_bank/banks";
import { dashboardOf } from "../question_bank/dashboard";
import { chapterOf } from "../question_bank/lookups";
import type { StudyRecord } from "../question_bank/study_record";
import { percent } from "../question_bank/wire";
import { defineHandlers } from "../handlers";
import { isMember } from "../memberships";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  signedIn,
  type Call,
} from "../school";

/**
 * Serves the banks a student has chosen and the tree of chapters below them, with figures on past
 * practice. Banks and chapters are looked up by id in the same way, so a bank's id also serves as
 * the root of its chapters. `chapterPage` finds the nodes, `chapterNode` shapes each one and
 * `figuresOf` counts the verdicts below it. All of them share the student's study record, which
 * guests don't have; their figures are simply zero.
 */
const chapterColors = ["#fa6234", "#3882ff", "#1faa68", "#e8a100", "#7a5af8"];

/**
 * Questions without a verdict drop out, but a false one stays, as `??` replaces only null and
 * undefined. Of four questions with verdicts true, false, true and none, three are practised and
 * two right. With nothing practised `percent` gets 0 and 0.
 */
function figuresOf(record: StudyRecord | undefined, chapterId: number) {
  const verdicts = questionIdsUnder(chapterId).flatMap(
    (id) => record?.practised.get(id) ?? [],
  );
  const right = verdicts.filter(Boolean).length;
  return {
    practice_number: verdicts.length,
    right_rate: percent(right, verdicts.length),
  };
}

/**
 * Lets pages that are open to guests go on without a record. The user is put back into the call
 * because only the separate variable is known to be present.
 */
function recordOf(call: Call): StudyRecord | undefined {
  const { user } = call;
  return user && studyRecord({ ...call, user });
}

function chapterNode(
  record: StudyRecord | undefined,
  { id, name, isTrial }: Chapter,
): ChapterNode {
  // The colour depends on the id alone, so a chapter keeps it on whatever page it appears: 7
  // leaves 2 when divided by 5, which picks the third. The fallback is there for the type checker,
  // as the remainder of a whole positive id stays within the list.
  return {
    id,
    name,
    qnumber: questionIdsUnder(id).length,
    ...figuresOf(record, id),
    is_trial: isTrial ? 1 : 0,
    sub_chapter_count: chaptersUnder(id).length,
    main_color: chapterColors[id % chapterColors.length] ?? "#fa6234",
  };
}

function chapterPage(call: Call): ChapterNode[] {
  const { body } = call;
  // Without a parent chapter the bank itself is the parent, which gives its top level.
  const under = numberOf(body, "pid") || requiredNumber(body, "product_id");
  const record = recordOf(call);
  // Pages of chapters always hold ten.
  return pageOf(chaptersUnder(under), { page: body.page }).map((chapter) =>
    chapterNode(record, chapter),
  );
}

function ranges(call: Call): BankRange[] {
  return banks.map(({ id, name }) => ({
    id,
    name,
    power: bankAccess(call, id),
  }));
}

/**
 * Checks entries that come straight from the request. Null needs its own test: its `typeof` is
 * "object" too, and `in` would throw on it.
 */
function isBankListItem(value: unknown): value is BankListItem {
  return (
    typeof value === "object" &&
    value !== null &&
    "id" in value &&
    findBank(Number(value.id)) !== undefined
  );
}

export const handlers = defineHandlers({
  "/question/questionNames": (call) => ({ list: bankList(call) }),

  "/question/joinQuestionLog": signedIn((call) => {
    const { content } = call.body;
    if (!Array.isArray(content)) throw new Refusal("缺少参数 content");
    const list = content.filter(isBankListItem);
    // Replaces the whole former choice, so banks missing from the request are gone from the list.
    // Entries of unknown banks were dropped without a refusal.
    studyRecord(call).banks = list;
    for (const { id, is_select } of list) if (is_select) takeUpBank(call, id);
  }),

  "/question/joinQuestionLastID": signedIn((call) => {
    const bankId = requiredNumber(call.body, "id");
    const record = studyRecord(call);
    record.lastBankId = bankId;
    takeUpBank(call, bankId);
    // A bank taken from the shop joins the ones that are shown.
    record.banks = bankList(call).map((bank) =>
      bank.id === bankId ? { ...bank, is_select: 1 } : bank,
    );
  }),

  "/user/getLastQuestionId": (call) => recordOf(call)?.lastBankId ?? 0,

  "/question/index": (call) => {
    // An id of no known bank opens the first one. The chapters get a body of their own, so the
    // request's `pid` and `page` don't affect the dashboard.
    const bank = findBank(numberOf(call.body, "id")) ?? banks[0];
    return bank
      ? dashboardOf(
          call,
          bank,
          recordOf(call),
          chapterPage({
            ...call,
            body: { product_id: bank.id },
          }),
        )
      : null;
  },

  "/question/isGoOpenLevel": signedIn((call) => {
    // Only insists on the key; the answer depends on membership alone.
    requiredNumber(call.body, "key");
    return isMember(call) ? 1 : 0;
  }),

  "/question/chapters": (call) => {
    const list = chapterPage(call);
    // Version 3 expects the bare list, others an object that also tells the caller's access to the
    // bank.
    return numberOf(call.body, "version") === 3
      ? list
      : { list, power: bankAccess(call, numberOf(call.body, "product_id")) };
  },

  "/question/getChapterStatistics": signedIn((call) => {
    const id = requiredNumber(call.body, "chapter_id");
    return { chapter_id: id, ...figuresOf(studyRecord(call), id) };
  }),

  "/question/resetChapterProcess": signedIn((call) => {
    const { practised } = studyRecord(call);
    // Forgets the verdicts of the chapter and of all it contains, so its figures fall back to
    // zero. Collected and wrong questions are separate parts of the record and stay.
    questionIdsUnder(chapterOf(call).id).forEach((id) => practised.delete(id));
  }),

  "/question/getOnlyChapter": signedIn(({ body }) =>
    chaptersUnder(requiredNumber(body, "lib_id")).map(({ id, name }) => ({
      id,
      name,
    })),
  ),
  "/question/questionAllById": signedIn((call) => {
    requiredNumber(call.body, "lib_id");
    return ranges(call);
  }),
  "/question/getAllLibs": signedIn(ranges),
});
