/** How assessments are sold, who has taken them, and what came out. */
import type {
  AssessDimensionResult,
  AssessPaper,
  AssessReport,
  AssessReportLogRow,
} from "../../src/common/api/assess_analysis";
import type { AssessInfo } from "../../src/common/api/product";
import type { QuestionDetail } from "../../src/common/api/question";
import { publicUser } from "../classmates";
import { isCollege } from "../families/shop_index";
import { daysFromNow, durationText, timeText } from "../dates";
import {
  Refusal,
  requiredNumber,
  sampleStudent,
  schoolState,
  type Call,
  type SampleUser,
  type School,
  type UserCall,
} from "../school";
import {
  assessment,
  dimensionsOf,
  type AssessQuestion,
  type Dimension,
} from "./assessment_papers";
import { picturesOf } from "./descriptions";
import { owns } from "./owned";
import { findProduct, specsOf, type Product } from "./products";

/** 1: bought or claimed first; 2: the report is paid for; 3: the school opens the report. */
const payModes: Record<number, number> = { 120003: 2, 120004: 3 };
/**
 * A product without an entry here has mode 1, so startAttempt asks for it to be owned before it is
 * taken.
 */
const payModeOf = ({ id }: Product) => payModes[id] ?? 1;

/** Minutes of those that end by themselves. */
const limits: Record<number, number> = { 120004: 3 };

interface Attempt {
  /** The id of the practice and of its report. */
  id: number;
  user: SampleUser;
  product: Product;
  /**
   * From question id to the keys chosen. An unanswered question has no entry, because
   * answerAttempt removes it when the answer is empty.
   */
  answers: Map<number, string[]>;
  startedAt: number;
  /** 0 until it is handed in. */
  submittedAt: number;
  /**
   * Time counted as work, which spendTime adds up. With long pauses it is less than the time
   * between startedAt and submittedAt.
   */
  seconds: number;
  lastSeenAt: number;
}

/**
 * Ids follow the place in the school's list: the 13 past attempts take 60001 to 60013, and the
 * next one started gets 60014. Taking an attempt out of the list would make a later id repeat.
 */
const firstId = 60_001;

const questionsOf = (product: Product): AssessQuestion[] =>
  dimensionsOf(product).flatMap(({ questions }) => questions);

/** The sample student has taken the school's own assessment once a week. */
function pastAttempts(school: School): Attempt[] {
  const user = sampleStudent(school);
  if (!user) return [];
  const product = findProduct(1201);
  // The lean comes from a threshold for each group of six questions. For i = 0 the first four
  // groups have thresholds 0, 2, 4 and 6: that many questions get their first option and the
  // others their last.
  return Array.from({ length: 13 }, (_, i) => {
    // From 91 days ago (i = 0) to 7 days ago (i = 12). Oldest first matters, as finishedAttempts
    // only reverses the list and doesn't sort.
    const startedAt = daysFromNow((i - 13) * 7);
    const seconds = 290 + ((i * 47) % 200);
    const submittedAt = startedAt + seconds * 1000;
    return {
      id: firstId + i,
      user,
      product,
      answers: new Map(
        questionsOf(product).map(({ id, options }, n) => [
          id,
          // Each time another lean: six questions make up a dimension.
          [
            options[
              n % 6 < (Math.floor(n / 6) * 2 + i * 3) % 7
                ? 0
                : options.length - 1
            ]!.k,
          ],
        ]),
      ),
      startedAt,
      submittedAt,
      seconds,
      lastSeenAt: submittedAt,
    };
  });
}

/**
 * One list per school, changed in place: startAttempt pushes to it, and answering or handing in
 * alters the very objects found in it.
 */
const attempts = schoolState(pastAttempts);

/** Finished ones, the latest first. */
export const finishedAttempts = (
  { school, user }: Call,
  { id }: Product,
): Attempt[] =>
  attempts(school)
    .filter(
      (attempt) =>
        attempt.user.id === user?.id &&
        attempt.product.id === id &&
        attempt.submittedAt,
    )
    .reverse();

/**
 * The count covers the caller's own finished attempts, so it is 0 for a visitor who isn't logged
 * in. A time of 0 means that no limit is set.
 */
export const assessInfo = (call: Call, product: Product): AssessInfo => ({
  pay_mode: payModeOf(product),
  answer_count: finishedAttempts(call, product).length,
  menu_count: dimensionsOf(product).length,
  answer_time: limits[product.id] ?? 0,
  question_count: questionsOf(product).length,
});

const paperRows = (product: Product) =>
  dimensionsOf(product).map(({ name, questions }) => ({
    name,
    question_ids: questions.map(({ id }) => id),
  }));

export function paperOf(product: Product): AssessPaper {
  if (product.type !== assessment) throw new Refusal("测评不存在");
  return {
    info: {
      product: { name: product.card.name },
      answer_time: limits[product.id] ?? 0,
    },
    detail: paperRows(product),
  };
}

/* ---------- taking it ---------- */

export function startAttempt(call: UserCall): number {
  const product = findProduct(requiredNumber(call.body, "product_id"));
  if (product.type !== assessment) throw new Refusal("测评不存在");
  // In a college everybody may take it.
  if (
    payModeOf(product) === 1 &&
    !isCollege(call.school) &&
    !owns(call, product)
  ) {
    // Refused before anything is stored. Modes 2 and 3 get past this check, since for them
    // reportOf holds back the result instead.
    throw new Refusal("请先获取该测评");
  }
  const all = attempts(call.school);
  // Taken before the push, and nothing is awaited in between, so two starts can't get the same id.
  const id = firstId + all.length;
  const now = Date.now();
  all.push({
    id,
    user: call.user,
    product,
    answers: new Map(),
    startedAt: now,
    submittedAt: 0,
    seconds: 0,
    lastSeenAt: now,
  });
  return id;
}

/** The student's own attempt that the body names, if it names one. */
export const attemptOf = ({ school, user, body }: UserCall) =>
  attempts(school).find(
    (attempt) =>
      attempt.id === Number(body.practice_id) && attempt.user.id === user.id,
  );

/**
 * In seconds. It caps what a single gap between two answers can add.
 */
const longestPause = 300;

/** Whoever goes away for long wasn't at work. */
function spendTime(attempt: Attempt): void {
  const now = Date.now();
  // From milliseconds to seconds; a clock that was set back counts as 0 rather than taking time
  // away. After 400 seconds away, only 300 are added below.
  const passed = Math.max(0, now - attempt.lastSeenAt) / 1000;
  attempt.seconds += Math.min(passed, longestPause);
  // Moved on even when the pause was cut short, or the rest of it would count at the next answer.
  attempt.lastSeenAt = now;
}

export function answerAttempt(
  attempt: Attempt,
  questionId: number,
  answer: string[],
): void {
  if (attempt.submittedAt) throw new Refusal("该测评已提交");
  const question = questionsOf(attempt.product).find(
    ({ id }) => id === questionId,
  );
  if (!question) throw new Refusal("该题不在本次测评中");
  // resultOf looks up each key in the poles, so an unknown one is turned away here. Type 1 takes
  // one key at most. An empty answer passes both checks and clears the question below.
  if (
    answer.some((key) => !(key in question.poles)) ||
    (question.type === 1 && answer.length > 1)
  ) {
    throw new Refusal("答案不正确");
  }
  // Only after all the checks: a refused answer changes neither the time nor the answers.
  spendTime(attempt);
  if (answer.length) attempt.answers.set(questionId, answer);
  else attempt.answers.delete(questionId);
}

/** Handing in twice changes nothing: the answer to the first time may have been lost. */
export function submitAttempt(attempt: Attempt): { id: number } {
  if (!attempt.submittedAt) {
    spendTime(attempt);
    // spendTime has just set lastSeenAt to now, so the time spent ends exactly at the moment of
    // handing in.
    attempt.submittedAt = attempt.lastSeenAt;
  }
  return { id: attempt.id };
}

/* ---------- looking at it again ---------- */

export function assessQuestionDetail(
  { id, type, stem, options, meaning }: AssessQuestion,
  attempt: Attempt | undefined,
): QuestionDetail {
  // Without an attempt, or for a question left open, this is undefined and user_answer becomes
  // null.
  const answer = attempt?.answers.get(id);
  return {
    id,
    type,
    question: stem,
    options,
    // Nothing is wrong here.
    answer: options.map(({ k }) => k),
    analyze: meaning,
    analyze_power: 1,
    power: 1,
    material_id: 0,
    user_answer: answer ? { answer } : null,
    is_collect: 0,
    is_prvent_forget: 0,
    right_rate: 100,
    answer_count: 0,
  };
}

export const attemptResult = ({ product }: Attempt) => ({
  practice_title: product.card.name,
  detail: paperRows(product),
});

/* ---------- reports ---------- */

function resultOf(
  { name, poles, questions }: Dimension,
  answers: Attempt["answers"],
): AssessDimensionResult {
  // The pole, 0 or 1, of every key chosen in this dimension. Open questions add nothing, and a
  // question with several keys adds one for each.
  const given = questions.flatMap((question) =>
    (answers.get(question.id) ?? []).map((key) => question.poles[key]),
  );
  const second = given.filter((pole) => pole === 1).length;
  // A tie goes to the first pole: with 3 of 6 for the second, 6 > 6 is false.
  const winner = second * 2 > given.length ? 1 : 0;
  // With nothing answered, an even half avoids dividing 0 by 0.
  const share = given.length ? second / given.length : 0.5;
  // The winner's share, so never below 50. With 4 of 6 for the second pole the rate is 67 and
  // other_rate 33.
  const rate = Math.round((winner ? share : 1 - share) * 100);
  // The meaning goes only into the sentence below; the rest of the pole is sent as the direction.
  const { meaning, ...direction } = poles[winner];
  return {
    catalog_name: name,
    direction_info: [
      { name: poles[0].name, mark: poles[0].mark },
      { name: poles[1].name, mark: poles[1].mark },
    ],
    direction,
    rate,
    other_rate: 100 - rate,
    anaylsis: `你更偏向“${direction.name}”：${meaning}。`,
  };
}

/** By the poles of the first two dimensions. */
const roles: Record<string, string> = {
  LJ: "组织者",
  LH: "带动者",
  DJ: "钻研者",
  DH: "探索者",
};
/**
 * By the pole of the third dimension.
 */
const manners: Record<string, string> = { T: "温暖的", Q: "清醒的" };

/**
 * A code that begins with LJT gives "温暖的组织者". Marks after the third don't affect the name, so the
 * order of the dimensions and their one-letter marks must fit both tables.
 */
const summaryOf = (code: string, dimension: AssessDimensionResult[]) => ({
  code,
  name: `${manners[code.charAt(2)]}${roles[code.slice(0, 2)]}`,
  content: `<p>四个维度合在一起，你的特点是：</p><ul>${dimension
    .map(({ anaylsis }) => `<li>${anaylsis}</li>`)
    .join(
      "",
    )}</ul><p>选择岗位和安排学习时，先发挥长处，再请身边的人补上短处。</p>`,
});

/** Anybody may read a report who has its address. */
export function reportOf(call: Call, practiceId: number): AssessReport {
  const attempt = attempts(call.school).find(({ id }) => id === practiceId);
  // An unknown id and an attempt not yet handed in get the same refusal.
  if (!attempt?.submittedAt) throw new Refusal("测评报告不存在");
  const { product, user, answers } = attempt;
  const { card } = product;
  // Worked out for a locked report too, which still carries the code and the number of directions.
  const dimension = dimensionsOf(product).map((each) =>
    resultOf(each, answers),
  );
  const code = dimension.map(({ direction }) => direction.mark).join("");
  const payMode = payModeOf(product);
  // Whoever reads it, the student who took it must have paid.
  const isOpen = payMode === 1 || owns({ ...call, user }, product);
  return {
    id: attempt.id,
    product_id: product.id,
    is_receive: isOpen ? 1 : 0,
    pay_mode: payMode,
    tip: payMode === 2 ? "支付后查看完整报告" : "联系老师查看完整报告",
    user: publicUser({ ...call, user }),
    practice: {
      exam_time: durationText(attempt.seconds),
      sub_time: timeText(attempt.submittedAt),
    },
    result: {
      user_code: code,
      // What is locked isn't sent.
      dimension: isOpen ? dimension : [],
      direction_count: dimension.length * 2,
      summary: isOpen
        ? summaryOf(code, dimension)
        : { code, name: "", content: "" },
    },
    assess: {
      product: {
        name: card.name,
        product_type: card.product_type,
        product_type_name: card.product_type_name,
        virtual_sales: card.virtual_sales,
        head_imgs: picturesOf(product)[0] ?? "",
        specs: specsOf(product),
      },
      show_analysis: 1,
      kf_qrcode: "/pictures/qr/teacher.png",
    },
  };
}

/**
 * The attempt must be the caller's own, as the user shown is taken from the call. The time is that
 * of the start, while reportOf gives that of handing in.
 */
export const reportRow = (
  call: UserCall,
  attempt: Attempt,
): AssessReportLogRow => ({
  practice_id: attempt.id,
  user: publicUser(call),
  create_time: timeText(attempt.startedAt),
  practice: { exam_time: durationText(attempt.seconds) },
});
