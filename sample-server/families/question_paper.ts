/** Papers and rankings. */
import type {
  PaperQuestions,
  PaperRankRow,
  PracticeRanking,
  PracticeRankRow,
  QuestionPaper,
} from "../../src/common/api/question";
import { paperAccess, requireBank, studyRecord } from "../question_bank/access";
import { classmates, publicUser } from "../classmates";
import {
  papers,
  paperTypes,
  sectionsOf,
  type Paper,
} from "../question_bank/papers";
import { answersOfBank, scoreOf } from "../question_bank/wire";
import { defineHandlers } from "../handlers";
import { isMember } from "../memberships";
import {
  pageOf,
  Refusal,
  requiredNumber,
  signedIn,
  textOf,
  type Call,
  type UserCall,
} from "../school";

/**
 * The caller names the body field because paperInfo sends the id as "id", while getPaperQuestion
 * and paperRank send "paper_id". An unknown id ends in a Refusal, so the handlers can use the
 * result without checking for undefined.
 */
function paperOf({ body }: Call, field: string): Paper {
  const id = requiredNumber(body, field);
  const paper = papers.find((each) => each.id === id);
  if (!paper) throw new Refusal("试卷不存在");
  return paper;
}

/**
 * A section's score counts once for the whole section, not once per question. The pass mark is 60
 * percent of the sum, rounded: sections of 40 and 45 points make 85, so 51 points pass.
 */
function paperRow(call: UserCall, paper: Paper): QuestionPaper {
  const sections = sectionsOf(paper);
  const points = sections.reduce((sum, { score }) => sum + score, 0);
  return {
    id: paper.id,
    lib_id: paper.bankId,
    title: paper.title,
    desc: paper.desc,
    total_count: sections.reduce(
      (sum, { children }) => sum + children.length,
      0,
    ),
    total_point: points,
    pass_point: Math.round(points * 0.6),
    test_time: paper.minutes,
    power: paperAccess(call, paper),
    price_type: paper.opens === "buyers" ? 2 : 1,
    price: paper.price,
    qtypes: paperTypes(paper),
  };
}

/**
 * Sorting by create_time uses the id, so a higher id counts as newer. An order_by without an entry
 * here leaves the papers in their stored order.
 */
const sortKeys: Record<string, (paper: Paper) => number> = {
  id: ({ id }) => id,
  create_time: ({ id }) => id,
  sale_number: ({ sold }) => sold,
  price: ({ price }) => price,
};

/**
 * Sorts the given array itself, highest figure first. The sort is stable, so on a tie the
 * student's own row, which both callers put in front, stays ahead.
 */
function ranked<T>(rows: T[], figure: (row: T) => number): T[] {
  return rows.sort((a, b) => figure(b) - figure(a));
}

export const handlers = defineHandlers({
  "/question/paper": signedIn((call) => {
    const { body } = call;
    const bankId = requiredNumber(body, "product_id");
    const kind = textOf(body, "type") === "practice" ? "past" : "mock";
    const keyOf = sortKeys[textOf(body, "order_by")];
    const direction = textOf(body, "sort") === "asc" ? 1 : -1;
    const found = papers.filter(
      (paper) => paper.bankId === bankId && paper.kind === kind,
    );
    // filter has already made a new array, so sorting in place does not reorder the shared papers.
    // Any sort value but "asc" means descending.
    if (keyOf) found.sort((a, b) => (keyOf(a) - keyOf(b)) * direction);
    return pageOf(found, body).map((paper) => paperRow(call, paper));
  }),

  "/question/paperInfo": signedIn((call) =>
    paperRow(call, paperOf(call, "id")),
  ),

  "/question/getPaperQuestion": signedIn((call): PaperQuestions => {
    const paper = paperOf(call, "paper_id");
    if (paperAccess(call, paper) === 3) throw new Refusal("请先购买试卷");
    // A paper with its own buyers is settled by the access check above and does not need the bank.
    // The others need the bank first, and those for members need a membership as well.
    if (paper.opens !== "buyers") requireBank(call, paper.bankId);
    if (paper.opens === "members" && !isMember(call)) {
      throw new Refusal("请先开通会员", 115);
    }
    return {
      paper_id: paper.id,
      paper: { title: paper.title, type: "exam", test_time: paper.minutes },
      index: sectionsOf(paper),
    };
  }),

  "/question/rank": signedIn((call): PracticeRanking => {
    const bankId = requiredNumber(call.body, "product_id");
    const right = answersOfBank(studyRecord(call), bankId).filter(
      ({ isRight }) => isRight,
    );
    const mine = { user: publicUser(call), correct_count: right.length };
    const others = classmates.map(({ user, correct }) => ({
      user,
      correct_count: correct,
    }));
    // The student joins the list only with at least one right answer. Ranks are given before the
    // cut to limit, so a student in place 14 still sees 14 when the list shows ten rows.
    const list: PracticeRankRow[] = ranked(
      right.length ? [mine, ...others] : others,
      ({ correct_count }) => correct_count,
    ).map((row, i) => ({ ...row, rank_number: i + 1 }));
    // The rows are copies but keep the same user object, so comparing by reference finds the
    // student's row. Rank 0 means not ranked.
    return {
      my: list.find(({ user }) => user === mine.user) ?? {
        ...mine,
        rank_number: 0,
      },
      list: list.slice(0, requiredNumber(call.body, "limit")),
    };
  }),

  "/question/paperRank": signedIn((call): PaperRankRow[] => {
    const paper = paperOf(call, "paper_id");
    const total = sectionsOf(paper).reduce((sum, { score }) => sum + score, 0);
    const scores = studyRecord(call)
      .practices.filter(
        ({ type, targetId, submittedAt }) =>
          type === "exam" && targetId === paper.id && submittedAt,
      )
      .map((practice) => scoreOf(practice).score);
    // The classmates' scores come from their rate as a percentage of the paper's points: 85 points
    // at a rate of 70 give 59.5, rounded to 60.
    const rows = classmates.slice(0, paper.sold % 25).map(({ user, rate }) => ({
      user,
      is_my: 0 as const,
      rank_score: Math.round((total * rate) / 100),
    }));
    // Only the best submitted score counts. Without one there must be no row, because Math.max of
    // nothing is -Infinity.
    const mine = scores.length
      ? [
          {
            user: publicUser(call),
            is_my: 1 as const,
            rank_score: Math.max(...scores),
          },
        ]
      : [];
    return ranked([...mine, ...rows], ({ rank_score }) => rank_score).map(
      (row, i) => ({ ...row, rank_number: i + 1 }),
    );
  }),
});
