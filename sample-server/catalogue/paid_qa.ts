/** Paid questions: who answers them, how far each has come, and who may read its answer. */
import type { QaPayStatus, QaReplyWay } from "../../src/common/api/paid_qa";
import type { PublicUser } from "../../src/common/api/question";
import { classmates, publicUser } from "../classmates";
import { toCents } from "../money";
import { refund, sell, wallet, type Sale } from "../payments";
import {
  numberOf,
  Refusal,
  requiredNumber,
  requiredText,
  sampleStudent,
  schoolState,
  textOf,
  type Call,
  type SampleUser,
  type School,
  type UserCall,
} from "../school";
import { subjectOf } from "./contents";
import { findProduct, priceOf, products, specOf } from "./products";
import { answererSamples, questionSamples } from "./qa_samples";

/**
 * In milliseconds, the unit of Date.now(), so that ages and limits given in hours can be added to
 * a time directly.
 */
const hour = 3_600_000;
/** What nobody has answered by then is paid back. */
const hoursToAnswer = 72;
/**
 * Counted from the first answer, so a later version doesn't prolong the time.
 */
const hoursToAmend = 24;
/** Of what a listener pays, for the asker and for the answerer. */
const listenShare = 0.3;

const topicType = 13;
/**
 * The refusal in picturesIn spells this number out, and the one in writtenIn does so for the
 * letters: change both together.
 */
const mostPictures = 9;
const mostLetters = 200;

/**
 * One person in one topic. Whoever answers in two topics has two entries with the same userId and
 * different ids.
 */
export interface Answerer {
  id: number;
  name: string;
  avatar: string;
  jobTitle: string;
  intro: string;
  /** Of one question; 0 is free. */
  price: number;
  /**
   * Also decides what listeners pay: listenOffer takes the price from this product, not from the
   * answerer's own price.
   */
  topicId: number;
  /** 0 for the school's own people, who have no login. */
  userId: number;
}

/**
 * One version of a reply. A spoken one (way 2) fills voice and leaves text and pictures empty; a
 * written one (way 1) does the reverse.
 */
export interface Answer {
  at: number;
  way: QaReplyWay;
  text: string;
  pictures: string[];
  voice: string;
}

/**
 * The part that the asker writes. askAgain and edit lay a whole new one over the question, so all
 * four fields are replaced together.
 */
interface QuestionText {
  text: string;
  pictures: string[];
  isAnonymous: boolean;
  /** Others may pay to see its answer. */
  isPublic: boolean;
}

export interface Question extends QuestionText {
  id: number;
  answerer: Answerer;
  /** Classmates, who have no login, are counted back from the last of them: -1 and below. */
  askerId: number;
  askedAt: number;
  /**
   * Undefined means unpaid. The 72 hours for the answer run from here, not from askedAt.
   */
  paidAt?: number;
  /** Those from before the school opened have none. */
  sale?: Sale;
  /**
   * Counts changes after payment, of which edit allows one. Rewriting an unpaid question with
   * askAgain leaves it alone.
   */
  edits: number;
  /** Every version, the newest last. */
  answers: Answer[];
  listenerIds: Set<number>;
  /** Besides those. */
  earlierListeners: number;
}

/* ---------- the beginning ---------- */

function firstAnswerers(school: School): Answerer[] {
  // Without such a student, samples marked as the student's own fall back to userId 0.
  const student = sampleStudent(school);
  const known = answererSamples.map(({ isStudent, ...sample }) => ({
    ...sample,
    userId: isStudent && student ? student.id : 0,
  }));
  // Some topics are so new that nobody has been invited.
  const teachers = products
    .filter(({ type, id }, i) => type === topicType && id > 9999 && i % 3)
    .map((topic, i) => ({
      topicId: topic.id,
      name: subjectOf(topic).teachers[0] ?? "",
      price: [9.9, 0, 5][i % 3] ?? 0,
      jobTitle: "主讲老师",
      intro: "备考中遇到的问题，都可以问我。",
      userId: 0,
    }));
  // Ids are given after joining both lists, so they are places counted from 1. admit carries on
  // with length + 1, which stays unique as long as no entry is removed.
  return [...known, ...teachers].map((answerer, i) => ({
    ...answerer,
    id: i + 1,
    avatar: answerer.userId
      ? "/pictures/avatar/student.png"
      : `/pictures/avatar/${answerer.name}.png`,
  }));
}

const photos = ["notes-1", "plan", "notes-2", "notes-3", "notes-4", "notes-5"];
/**
 * Takes the first few photos: 2 gives notes-1 and plan, no count gives none, and more than six
 * still gives six.
 */
const picturesOf = (count = 0) =>
  photos.slice(0, count).map((name) => `/pictures/homework/${name}.png`);

function firstQuestions(school: School, answerers: Answerer[]): Question[] {
  const student = sampleStudent(school);
  // Nobody asks themselves.
  const others = classmates.flatMap(({ user }, place) =>
    answerers.some(({ name }) => name === user.nickname_two)
      ? []
      : place - classmates.length,
  );
  // Samples that aren't the student's own go round the remaining classmates by index, beginning
  // again when the list is used up.
  return questionSamples.map((sample, i) => {
    const { is, numberOf: markOf, answer } = sample;
    const answerer = answerers.find(({ name }) => name === sample.answerer);
    // A plain Error, not a Refusal: the mistake would be in the samples, not in what a caller
    // sent.
    if (!answerer) throw new Error(`Nobody is called ${sample.answerer}`);
    // Samples without hours are 35, 48, 61, 74 and so on hours old, by their index. From the
    // fourth on that is beyond 72, so a paid one without an answer starts out overdue.
    const askedAt = Date.now() - (markOf("hours") ?? 35 + i * 13) * hour;
    // Hours before now, not a time. Where it is missing, the answer is dated five hours after the
    // question.
    const answeredAt = markOf("answered");
    return {
      id: i + 1,
      answerer,
      askerId: is("mine") && student ? student.id : others[i % others.length]!,
      askedAt,
      paidAt: is("unpaid") ? undefined : askedAt,
      text: sample.text,
      pictures: picturesOf(markOf("asks")),
      isAnonymous: is("anonymous"),
      isPublic: !is("private"),
      edits: is("edited") ? 1 : 0,
      answers: answer
        ? [
            {
              at: answeredAt
                ? Date.now() - answeredAt * hour
                : askedAt + 5 * hour,
              way: is("voice") ? 2 : 1,
              text: is("voice") ? "" : answer,
              pictures: picturesOf(markOf("shows")),
              voice: is("voice") ? `/media/answer-${i + 1}.wav` : "",
            },
          ]
        : [],
      listenerIds: new Set(is("heard") && student ? [student.id] : []),
      earlierListeners: answer && !is("private") ? (i * 7) % 23 : 0,
    };
  });
}

/**
 * Answerers come first, because each question holds the very object from that list. ask and admit
 * push into these arrays, so a school must get the same ones at every call.
 */
const desk = schoolState((school) => {
  const answerers = firstAnswerers(school);
  return { answerers, questions: firstQuestions(school, answerers) };
});

/* ---------- answerers ---------- */

export const answerersOf = (school: School): Answerer[] =>
  desk(school).answerers;

export function findAnswerer(school: School, id: number): Answerer {
  const answerer = answerersOf(school).find((each) => each.id === id);
  if (!answerer) throw new Refusal("答主不存在");
  return answerer;
}

/**
 * An unknown id is refused by findProduct already; the check here turns away products of another
 * type.
 */
export function findTopic(id: number) {
  const topic = findProduct(id);
  if (topic.type !== topicType) throw new Refusal("话题不存在");
  return topic;
}

/**
 * Without a login user?.id is undefined and equals no id, so the checks built on this need no test
 * of their own.
 */
export const isUser = (user: SampleUser | undefined, id: number): boolean =>
  user?.id === id;

/** Whoever applies is an answerer at once, and has a first question to try it with. */
export function admit(
  { school, user }: UserCall,
  profile: Pick<Answerer, "name" | "avatar" | "jobTitle" | "intro" | "topicId">,
): void {
  const { answerers, questions } = desk(school);
  // Compares user and topic together: the same user may still join another topic.
  const isKnown = answerers.some(
    ({ userId, topicId }) => userId === user.id && topicId === profile.topicId,
  );
  if (isKnown) throw new Refusal("您已经是该话题的答主");
  const answerer = {
    ...profile,
    id: answerers.length + 1,
    price: 5,
    userId: user.id,
  };
  answerers.push(answerer);
  // Asked by -1, the last classmate. It counts as paid, so it can be answered at once and its 72
  // hours run, but it has no sale and so nothing to refund.
  questions.push({
    ...newQuestion(school, answerer, -1),
    paidAt: Date.now(),
    text: "欢迎新答主！刚开始准备的人，第一周应该做什么？",
  });
}

/* ---------- how far a question has come ---------- */

const isOverdue = ({ paidAt, answers }: Question): boolean =>
  paidAt !== undefined &&
  !answers.length &&
  Date.now() >= paidAt + hoursToAnswer * hour;

/**
 * 0 is unpaid, 1 is paid and 2 is out of time. Paid 71 hours ago without an answer gives 1, at 72
 * hours it gives 2. With an answer it stays 1 for good, since isOverdue asks for an empty list.
 */
export function payStatusOf(question: Question): QaPayStatus {
  if (question.paidAt === undefined) return 0;
  return isOverdue(question) ? 2 : 1;
}

/** All of them, the newest first; what nobody has answered in time has been paid back. */
export function questionsOf(school: School): Question[] {
  // No timer watches the deadline: refunds are made here, whenever questions are read. Free
  // questions and sales in another state than "paid" are passed over.
  const { questions } = desk(school);
  for (const question of questions) {
    const { sale } = question;
    if (sale?.state === "paid" && sale.price > 0 && isOverdue(question)) {
      refund(sale);
    }
  }
  // Sorts a copy, so the stored list keeps the order of creation. Of two asked in the same
  // millisecond, the one with the higher id comes first.
  return [...questions].sort((a, b) => b.askedAt - a.askedAt || b.id - a.id);
}

export const isAsker = ({ askerId }: Question, { user }: Call): boolean =>
  isUser(user, askerId);

export function askerOf(school: School, { askerId }: Question): PublicUser {
  // Users with a login are looked up by id; any other asker is a classmate, whose negative id at()
  // counts from the end: of ten, -3 is the eighth. isAnonymous plays no part here.
  const user = school.users.find(({ id }) => id === askerId);
  return user ? publicUser({ school, user }) : classmates.at(askerId)!.user;
}

export const isAnswerer = ({ answerer }: Question, { user }: Call): boolean =>
  isUser(user, answerer.userId);

export const hasHeard = ({ listenerIds }: Question, { user }: Call) =>
  !!user && listenerIds.has(user.id);

export const listenersOf = ({ listenerIds, earlierListeners }: Question) =>
  listenerIds.size + earlierListeners;

/** Nobody else learns of what is unpaid or private. */
export function maySee(question: Question, call: Call): boolean {
  // Must come before the test for payment, or askers would lose sight of their own unpaid
  // questions and couldn't pay for them again.
  if (isAsker(question, call)) return true;
  if (question.paidAt === undefined) return false;
  return (
    question.isPublic || isAnswerer(question, call) || hasHeard(question, call)
  );
}

/** Whether the answer is open to the caller, who may have paid for it. */
export const mayHear = (question: Question, call: Call): boolean =>
  isAsker(question, call) ||
  isAnswerer(question, call) ||
  hasHeard(question, call);

export function findQuestion(call: Call, id: number): Question {
  // Going through questionsOf settles overdue refunds before the caller acts on the question. A
  // hidden question gets the same refusal as a missing one, which doesn't give away that it
  // exists.
  const question = questionsOf(call.school).find((each) => each.id === id);
  if (!question || !maySee(question, call)) throw new Refusal("问题不存在");
  return question;
}

/**
 * Paid 70 hours ago, it returns about 7200. Unpaid, answered and overdue questions all give 0, so
 * 0 alone doesn't tell which of them it is.
 */
export const secondsToAnswer = ({ paidAt, answers }: Question): number =>
  paidAt === undefined || answers.length
    ? 0
    : Math.max(
        0,
        Math.floor((paidAt + hoursToAnswer * hour - Date.now()) / 1000),
      );

export function mayAnswer(question: Question, call: Call): boolean {
  if (!isAnswerer(question, call) || payStatusOf(question) !== 1) return false;
  // A first answer has to come while the status is 1, within 72 hours. After that the status no
  // longer changes, and the 24 hours from the first version decide: answered at 10:00, it can be
  // amended until 10:00 the next day.
  const [first] = question.answers;
  return !first || Date.now() < first.at + hoursToAmend * hour;
}

/* ---------- asking ---------- */

function newQuestion(
  school: School,
  answerer: Answerer,
  askerId: number,
): Question {
  // Not stored yet: the caller pushes it. The id is the next place in the list, so two questions
  // made before either is pushed would share one.
  return {
    id: desk(school).questions.length + 1,
    answerer,
    askerId,
    askedAt: Date.now(),
    text: "",
    pictures: [],
    isAnonymous: false,
    isPublic: true,
    edits: 0,
    answers: [],
    listenerIds: new Set(),
    earlierListeners: 0,
  };
}

function picturesIn(text: string): string[] {
  // Splitting an empty text gives one empty string, which the filter drops, so no pictures means
  // an empty list.
  const pictures = text.split(",").filter(Boolean);
  if (pictures.length > mostPictures) throw new Refusal("最多上传9张图片");
  return pictures;
}

function writtenIn<Body extends object>(
  body: Body,
  name: keyof Body & string,
): string {
  // Trimmed before both checks: blanks alone count as empty, and those at the ends don't use up
  // the limit.
  const text = textOf(body, name).trim();
  if (!text) throw new Refusal("请输入内容");
  if (text.length > mostLetters) throw new Refusal("内容不能超过200字");
  return text;
}

type QuestionBody = {
  [Field in "ask_info" | "ask_imgs" | "is_anonymous" | "is_show"]?: unknown;
};

/**
 * Throws before anything is changed if the text or the pictures are refused. Any other value than
 * 1 counts as no, so a question is open to others just when is_show says 1.
 */
const questionIn = (body: QuestionBody): QuestionText => ({
  text: writtenIn(body, "ask_info"),
  pictures: picturesIn(textOf(body, "ask_imgs")),
  isAnonymous: numberOf(body, "is_anonymous") === 1,
  isPublic: numberOf(body, "is_show") === 1,
});

/** Sells the asking; the ticket names the question. */
function pay(call: UserCall, question: Question) {
  const ticket = sell(call, {
    title: `向${question.answerer.name}提问`,
    price: question.answerer.price,
    phoneOnly: true,
    deliver(sale) {
      // An earlier order of the same question may be paid late.
      if (question.paidAt !== undefined) throw new Refusal("该问题已支付");
      // Starts the time for the answer and makes the question visible beyond its asker. The sale
      // is kept for a later refund.
      question.paidAt = Date.now();
      question.sale = sale;
    },
  });
  // order_id stands after the spread, so that it wins over one in the ticket.
  return { ...ticket, order_id: question.id };
}

export function ask(call: UserCall<QuestionBody & { answerer_id?: unknown }>) {
  const { school, user, body } = call;
  const answerer = findAnswerer(school, requiredNumber(body, "answerer_id"));
  if (isUser(user, answerer.userId)) throw new Refusal("不能向自己提问");
  const question = {
    ...newQuestion(school, answerer, user.id),
    ...questionIn(body),
  };
  // Comes before the push: if the sale is refused, no question is left in the list.
  const ticket = pay(call, question);
  desk(school).questions.push(question);
  return ticket;
}

function ownQuestion(call: UserCall<{ ask_id?: unknown }>): Question {
  const question = findQuestion(call, requiredNumber(call.body, "ask_id"));
  if (!isAsker(question, call)) throw new Refusal("只能修改自己的问题");
  return question;
}

export function askAgain(call: UserCall<QuestionBody & { ask_id?: unknown }>) {
  const question = ownQuestion(call);
  if (question.paidAt !== undefined) throw new Refusal("该问题已支付");
  // Read before selling, so that a text that is refused creates no order; it is applied once the
  // sale has gone through.
  const changed = questionIn(call.body);
  const ticket = pay(call, question);
  Object.assign(question, changed);
  return ticket;
}

export function edit(
  call: UserCall<QuestionBody & { ask_id?: unknown }>,
): void {
  const question = ownQuestion(call);
  // Turns away both unpaid questions, which askAgain handles, and those whose time ran out.
  if (payStatusOf(question) !== 1) throw new Refusal("该问题不能修改");
  if (question.answers.length) throw new Refusal("答主已回答，不能再修改");
  if (question.edits) throw new Refusal("仅可修改 1 次提问内容");
  // If the new text is refused this throws before the count goes up, and the one change is still
  // to be had.
  Object.assign(question, questionIn(call.body));
  question.edits++;
}

/* ---------- answering and listening ---------- */

type AnswerBody = {
  [
    Field in
      | "ask_id"
      | "reply_way"
      | "reply_text"
      | "reply_imgs"
      | "reply_audio"
      | "is_show"
  ]?: unknown;
};

export function answer(call: UserCall<AnswerBody>): void {
  const { body } = call;
  const question = findQuestion(call, requiredNumber(body, "ask_id"));
  if (!mayAnswer(question, call)) throw new Refusal("该问题现在不能回答");
  const isVoice = requiredNumber(body, "reply_way") === 2;
  // A new version is added, never put in place of the old: mayAnswer needs the time of the first.
  // Refusals while the fields are read come before the push and leave the list as it was.
  question.answers.push({
    at: Date.now(),
    way: isVoice ? 2 : 1,
    text: isVoice ? "" : writtenIn(body, "reply_text"),
    pictures: isVoice ? [] : picturesIn(textOf(body, "reply_imgs")),
    voice: isVoice ? requiredText(body, "reply_audio") : "",
  });
  // Once closed to others an answer stays so: a later version doesn't say.
  if (textOf(body, "is_show") === "0") question.isPublic = false;
}

/** What it costs to see an answer of a topic, and what that buys. */
export function listenOffer(topicId: number) {
  // Id 0 asks for the first version. Topic 1301 at 2 gives attr_id 13011 and a price of 2.
  const spec = specOf(findProduct(topicId), 0);
  return { attr_id: spec.id, watch_sale_price: priceOf(spec) };
}

/** Sells the sight of an answer, once to each listener. */
export function listen(call: UserCall<{ ask_reply_id?: unknown }>) {
  const { school, user, body } = call;
  const question = findQuestion(call, requiredNumber(body, "ask_reply_id"));
  if (!question.answers.length) throw new Refusal("该问题还没有回答");
  // Checked twice, now and on delivery: with two open orders for the same answer, the second is
  // refused once the first has been delivered.
  const requireLocked = () => {
    if (mayHear(question, call)) throw new Refusal("您已经可以查看该回答");
  };
  requireLocked();
  const { answerer, askerId } = question;
  // Fixed when the order is made; the shares are worked out from this same price later.
  const price = listenOffer(answerer.topicId).watch_sale_price;
  return sell(call, {
    title: `偷听${answerer.name}的回答`,
    price,
    phoneOnly: true,
    deliver() {
      requireLocked();
      question.listenerIds.add(user.id);
      // Looks for the asker and the answerer among those with a login. Classmates (negative ids)
      // and the school's own people (0) aren't found there and earn nothing.
      for (const earner of school.users) {
        if (![askerId, answerer.userId].includes(earner.id)) continue;
        // At a price of 1.5 each of the two gets 0.45.
        const amount = toCents(price * listenShare);
        wallet.change({ school, user: earner }, amount, "围观分成");
      }
    },
  });
}
