/** Carries the answers of a practice session to the server. */
import { muteAnswers } from "@/common/api/install_http";
import {
  accessMode,
  questionAnswer,
  questionDetailAhead,
  questionGetAnswerResult,
} from "@/common/api/question";
import { useUserStore } from "@/common/store/user_store";
import { Refused } from "@/common/utils/errors";
import { sameValue } from "@/common/utils/same_value";
import { currentVisit } from "@/platform/pages";
import { tellFailure } from "./failures";
import { isEmptyInput, materialType, type SessionQuestion } from "./records";
import type { TestPaperStore } from "./testPaperStore";
import { keepOnDevice, keptAnswers } from "./unsent_answers";

/** Posts under way. */
const running = new Map<string, Promise<unknown>>();

/** Where an answer goes. Taken when a post is asked for: the session may have ended when its turn comes. */
type Address = Pick<
  TestPaperStore,
  "testResId" | "store_id" | "practice_type" | "sessionInfo" | "student"
>;

type Input = SessionQuestion["input"];

function addressOf(store: Address): Address {
  const { testResId, store_id, practice_type, sessionInfo, student } = store;
  return { testResId, store_id, practice_type, sessionInfo, student };
}

function keyOf({ testResId }: Address, question: SessionQuestion): string {
  return `${testResId}:${question.id}`;
}

function isSame(one: Input, other: Input): boolean {
  const text = (input: Input) =>
    isEmptyInput(input) ? "" : JSON.stringify(input?.map(String));
  return text(one) === text(other);
}

/* ---------- what the server and the device have ---------- */

/** An answer that the server lacks. What the student has not touched is none. */
export function isUnsent(question: SessionQuestion): boolean {
  return (
    question.given === true &&
    question.type !== materialType &&
    (!!question.posted || !isSame(question.recorded, question.input))
  );
}

/** Keeps the answer on the device for as long as the server lacks it. */
export function keepAnswer(
  { testResId, student }: Pick<Address, "testResId" | "student">,
  question: SessionQuestion,
  isHalf = false,
): void {
  if (!testResId) return;
  keepOnDevice(testResId, question.id, {
    input: question.input ?? [],
    blanks: question.blanks,
    sent: !isUnsent(question),
    isHalf,
    student,
  });
}

/**
 * What is kept here and just what the school tells has arrived, though the reply was lost: brought back at a later
 * visit, it would take the place of a newer answer from another device.
 */
export function settleKept(
  store: TestPaperStore,
  questions = store.rawList,
): void {
  const { testResId } = store;
  const answers = keptAnswers(testResId);
  for (const question of questions) {
    const kept = answers[question.id];
    if (!Array.isArray(kept?.input) || kept.sent) continue;
    // An older answer may still be on its way, and replace it there.
    if (running.has(keyOf(store, question))) continue;
    if (isSame(question.recorded, kept.input)) {
      keepOnDevice(testResId, question.id, { ...kept, sent: true });
    }
  }
}

/** Brings back what a closed app or a failed network has left on the device. */
export function restoreKept(
  store: TestPaperStore,
  questions = withParts(store),
): void {
  const answers = keptAnswers(store.testResId);
  for (const question of questions) {
    const kept = answers[question.id];
    // What was given here and no longer waits has been sent, though the page has ended before it knew.
    if (question.given && (!kept || kept.sent)) {
      question.recorded = question.input;
      question.posted = false;
    }
    if (!Array.isArray(kept?.input)) continue;
    question.blanks = kept.blanks;
    if (kept.sent || (kept.isHeld && !isEmptyInput(question.recorded)))
      continue;
    question.input = kept.input;
    question.given = true;
    question.has_input = 1;
    noteInPaper(store, question);
  }
}

/** Holds back what the student is still at; for `sendUnsent`. */
export function holdHalfAnswers(
  store: TestPaperStore,
): (question: SessionQuestion) => boolean {
  const { testResId } = store;
  const answers = keptAnswers(testResId);
  for (const { id, recorded, posted } of withParts(store)) {
    const kept = answers[id];
    if (kept?.isHalf && !posted && isEmptyInput(recorded)) {
      keepOnDevice(testResId, id, { ...kept, isHeld: true });
    }
  }
  return ({ id }) => !!answers[id]?.isHalf;
}

/** Half an answer that was held back here gives way to the one that was completed on another phone. */
export function yieldHalfAnswer(
  { testResId }: TestPaperStore,
  question: SessionQuestion,
  recorded: Input,
): void {
  if (isEmptyInput(recorded) || !isEmptyInput(question.recorded)) return;
  if (!keptAnswers(testResId)[question.id]?.isHeld) return;
  Object.assign(question, { given: false, input: [], state: undefined });
}

/** Reciting hides the answers of an earlier visit; whoever practises again finds them in their questions. */
export function showRecorded(store: TestPaperStore): void {
  for (const question of withParts(store)) {
    if (question.given || !isEmptyInput(question.input)) continue;
    if (isEmptyInput(question.recorded)) continue;
    question.input = question.recorded;
    question.has_input = 1;
    if (question.state) question.state = "COMPLETE";
  }
}

function withParts(store: TestPaperStore): SessionQuestion[] {
  return store.rawList.flatMap((question) => [
    question,
    ...(question.materials ?? []),
  ]);
}

/* ---------- sending ---------- */

/** Another student may have signed in, in this window or another. */
function isOthers(student: Address["student"]): boolean {
  const present = useUserStore().userInfo?.id;
  return !!student && !!present && !sameValue(present, student);
}

function checkStudent({ student }: Address): void {
  if (isOthers(student)) throw new Error("登录异常");
}

/** The student may have answered it on another device meanwhile. */
async function isOpenAtSchool(
  { testResId: practice_id, store_id: m_id, practice_type }: Address,
  { id: question_id }: SessionQuestion,
): Promise<boolean> {
  const detail = await questionDetailAhead({
    question_id,
    practice_id,
    m_id,
    mode: accessMode(practice_type),
  }).catch(() => undefined);
  // A refusal may bring anything.
  return (
    !!detail &&
    sameValue(detail.id, question_id) &&
    isEmptyInput(detail.user_answer?.answer)
  );
}

/**
 * Posts the question's present answer; `false` when the request layer has dealt with a refusal. Posts of one
 * question follow one another, so that an older answer never arrives last. In practise mode the verdict colours
 * the answer sheet.
 */
async function post(
  address: Address,
  question: SessionQuestion,
  onlyIfOpen = false,
) {
  const { testResId: practice_id, store_id: m_id, sessionInfo } = address;
  const key = keyOf(address, question);
  const before = running.get(key);
  const visit = currentVisit();
  const mine = (async () => {
    await before?.catch(() => undefined);
    checkStudent(address);
    if (onlyIfOpen) {
      const isOpen = await isOpenAtSchool(address, question);
      // An answer begun meanwhile waits until the student is done with it, and no other page is to hear of a refusal.
      const isStale = !isEmptyInput(question.input) || visit !== currentVisit();
      if (!isOpen || isStale) return null;
    }
    const answer = [...(question.input ?? [])];
    const { posted } = question;
    question.posted = true;
    const reply = await questionAnswer({
      question_id: question.id,
      practice_id,
      m_id,
      answer,
    }).catch((error: unknown) => {
      if (error instanceof Refused) question.posted = posted;
      throw error;
    });
    warned = false;
    question.posted = reply === false && posted;
    if (reply === false) muteAnswers(practice_id);
    else {
      question.recorded = answer;
      // A later visit may have given another answer meanwhile.
      const kept = keptAnswers(practice_id)[question.id];
      if (kept && isSame(kept.input, answer)) {
        keepOnDevice(practice_id, question.id, { ...kept, sent: true });
      }
      if (sessionInfo.practicemode === 2) {
        question.is_correct = reply?.is_correct;
      }
    }
    return reply;
  })();
  running.set(key, mine);
  try {
    return await mine;
  } finally {
    if (running.get(key) === mine) running.delete(key);
  }
}

/** Parts that the school has refused once. */
const refused = new Set<string>();

/**
 * Posts what only the device knows of. It is looked up when its turn comes: the student may have opened the question
 * and changed the answer by then.
 */
async function postKept(address: Address, id: string) {
  const key = keyOf(address, { id });
  await running.get(key)?.catch(() => undefined);
  const kept = keptAnswers(address.testResId)[id];
  if (!kept || kept.sent || isOthers(kept.student)) return;
  try {
    return await post(address, { id, input: kept.input });
  } catch (error) {
    // The school may have removed the question since: it must not keep the student from handing in for good.
    const isRefused = error instanceof Refused;
    if (isRefused && refused.has(key)) return;
    if (isRefused) refused.add(key);
    throw error;
  }
}

/** What the student has not touched must not replace a recorded answer that the screen doesn't show. */
function wouldErase(question: SessionQuestion): boolean {
  return (
    !question.given &&
    !isEmptyInput(question.recorded) &&
    !isSame(question.recorded, question.input)
  );
}

/** On a failing network one warning is enough; the answers stay on the device until they are sent. */
let warned = false;

async function reportFailure(error: unknown): Promise<void> {
  if (warned) return;
  warned = true;
  await tellFailure(error);
}

function noteInPaper(store: TestPaperStore, question: SessionQuestion): void {
  for (const slot of store.slotsOf(question)) {
    slot.input = question.input;
    slot.has_input = isEmptyInput(question.input) ? 0 : 1;
  }
}

/** Records one answer: "committed" by the student, or of a question or sub-question just "left". */
export async function recordAnswer(
  store: TestPaperStore,
  question: SessionQuestion | undefined,
  how: "committed" | "left",
): Promise<void> {
  if (!question || question.isGone || store.isReview) return;
  noteInPaper(store, question);
  if (isUnsent(question)) keepAnswer(store, question);
  // A practice that may be closed is asked about first, by the next hand-in or on leaving.
  if (wouldErase(question) || store.mayBeClosed) return;
  const address = addressOf(store);
  const recites = store.sessionInfo.practicemode === 1;
  const isKnown =
    !isUnsent(question) && isSame(question.recorded, question.input);
  if (isKnown && !isEmptyInput(question.input)) return;
  try {
    // An empty answer only tells the school how far the student has got.
    const reply = await post(address, question, isKnown);
    if (reply === false) return;
    if (recites && how === "committed") question.has_input = 1;
  } catch (error) {
    await reportFailure(error);
  }
}

const postsAtOnce = 4;

/**
 * Sends every answer that the server lacks, but for what `mayWait`, and waits for those under way. "refused" when the
 * request layer has dealt with a refusal, "closed" when an earlier hand-in has arrived after all; a failed post is
 * thrown.
 */
export async function sendUnsent(
  store: TestPaperStore,
  mayWait = (_question: SessionQuestion): boolean => false,
): Promise<"sent" | "refused" | "closed"> {
  if (store.isReview || !store.testResId) return "sent";
  const { testResId, store_id, mayBeClosed } = store;
  const address = addressOf(store);
  checkStudent(address);
  const questions = withParts(store).filter(({ isGone }) => !isGone);
  // Now: the store may hold another session once the posts have settled. What was sent is noted already.
  for (const question of questions) {
    if (isUnsent(question)) noteInPaper(store, question);
  }
  if (mayBeClosed) {
    const result = await questionGetAnswerResult({
      practice_id: testResId,
      m_id: store_id,
    });
    if (!result) return "refused";
    if (result.sub_time) return "closed";
  }
  await Promise.allSettled(
    questions.map((question) => running.get(keyOf(address, question))),
  );
  const waiting = questions.filter(
    (question) => isUnsent(question) && !mayWait(question),
  );
  // The parts of a material question that hasn't been opened at this visit.
  const known = new Set(questions.map(({ id }) => String(id)));
  const others = Object.keys(keptAnswers(testResId)).filter(
    (id) => !known.has(id) && !mayWait({ id }),
  );
  const posts = [
    ...waiting.map((question) => () => post(address, question)),
    ...others.map((id) => () => postKept(address, id)),
  ];
  let accepted = true;
  async function work(): Promise<void> {
    for (let next = posts.shift(); next; next = posts.shift()) {
      if ((await next()) === false) accepted = false;
    }
  }
  await Promise.all(Array.from({ length: postsAtOnce }, work));
  return accepted ? "sent" : "refused";
}
