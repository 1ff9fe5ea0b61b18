/** Carries the answers of a practice session to the server. */
import { questionAnswer } from "@/common/api/question";
import { alertError } from "@/common/utils/errors";
import {
  isEmptyInput,
  materialType,
  type SessionQuestion,
  type TestPaperStore,
} from "./testPaperStore";
import { forgetUnsent, keepUnsent, unsentAnswers } from "./unsent_answers";

/* ---------- what the server has ---------- */

/** The last answer that the server has taken, by practice and question. */
const taken = new Map<string, string>();
/** Posts under way. */
const running = new Map<string, Promise<unknown>>();

/** Where an answer goes. Taken when a post is asked for: the session may have ended when its turn comes. */
type Address = Pick<TestPaperStore, "testResId" | "store_id" | "sessionInfo">;

type Input = SessionQuestion["input"];

function keyOf(
  address: Pick<Address, "testResId">,
  question: SessionQuestion,
): string {
  return `${address.testResId}:${question.id}`;
}

function textOf(input: Input): string {
  return JSON.stringify((input ?? []).map(String));
}

/** The server holds an answer to the question from an earlier visit: the present one, unless told otherwise. */
export function markTaken(
  store: TestPaperStore,
  question: SessionQuestion,
  input = question.input,
): void {
  taken.set(keyOf(store, question), textOf(input));
}

/** An answer that the server lacks. A question the student never touched is none. */
export function isUnsent(
  address: Pick<Address, "testResId">,
  question: SessionQuestion,
): boolean {
  if (question.type === materialType) return false;
  const known = taken.get(keyOf(address, question));
  return known === undefined
    ? !isEmptyInput(question.input)
    : known !== textOf(question.input);
}

/** Keeps the answer on the device for as long as the server lacks it. */
export function keepAnswer(
  address: Pick<Address, "testResId">,
  question: SessionQuestion,
): void {
  const { testResId } = address;
  if (!testResId) return;
  if (!isUnsent(address, question)) forgetUnsent(testResId, question.id);
  else keepUnsent(testResId, question.id, question.input ?? []);
}

/**
 * Posts the question's present answer; `false` when the request layer has dealt with a refusal. Posts of one
 * question follow one another, so that an older answer never arrives last. In practise mode the verdict colours
 * the answer sheet.
 */
async function post(
  { testResId: practice_id, store_id: m_id, sessionInfo }: Address,
  question: SessionQuestion,
) {
  const address = { testResId: practice_id };
  const key = keyOf(address, question);
  const before = running.get(key);
  const mine = (async () => {
    await before?.catch(() => undefined);
    const answer = [...(question.input ?? [])];
    const sent = textOf(answer);
    const reply = await questionAnswer({
      question_id: question.id,
      practice_id,
      m_id,
      answer,
    });
    warned = false;
    if (reply !== false) {
      taken.set(key, sent);
      keepAnswer(address, question);
      if (sessionInfo.practicemode === 2) {
        question.is_correct = reply.is_correct;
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

/**
 * An empty answer must not replace one that was recorded earlier and not brought back to the screen. Of the parts
 * of a material question a continued practice cannot tell.
 */
function wouldErase(store: TestPaperStore, question: SessionQuestion): boolean {
  const isPart = !!question.material_id && question.type !== materialType;
  return (
    isEmptyInput(question.input) &&
    question.state !== "DOING" &&
    (question.is_correct !== undefined || (store.isContinued && isPart))
  );
}

/** Brings back what a closed app or a failed network has left unsent when a practice is continued. */
export function restoreUnsent(store: TestPaperStore): void {
  const answers = unsentAnswers(store.testResId);
  for (const question of store.rawList) {
    const input = answers[question.id];
    if (!Array.isArray(input)) continue;
    question.input = input;
    question.has_input = 1;
    noteInPaper(store, question);
  }
}

/* ---------- recording ---------- */

/** On a failing network one warning is enough; the answers stay on the device until they are sent. */
let warned = false;

async function reportFailure(error: unknown): Promise<void> {
  if (warned) return;
  warned = true;
  await alertError(error);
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
  if (!question || store.isReview) return;
  noteInPaper(store, question);
  if (wouldErase(store, question)) return;
  const recites = store.sessionInfo.practicemode === 1;
  try {
    const reply = await post(store, question);
    if (reply && recites && how === "committed") question.has_input = 1;
  } catch (error) {
    await reportFailure(error);
  }
}

const postsAtOnce = 4;

/**
 * Sends every answer that the server lacks and waits for those under way. False when the request layer has
 * refused one; a failed post is thrown.
 */
export async function sendUnsent(
  store: TestPaperStore,
  alsoSend?: SessionQuestion,
): Promise<boolean> {
  if (store.isReview || !store.testResId) return true;
  const { testResId, store_id, sessionInfo } = store;
  const address = { testResId, store_id, sessionInfo };
  const questions = store.rawList.flatMap((question) => [
    question,
    ...(question.materials ?? []),
  ]);
  // Now: the store may hold another session once the posts have settled. What was sent is noted already.
  for (const question of questions) {
    if (isUnsent(address, question)) noteInPaper(store, question);
  }
  await Promise.allSettled(
    questions.map((question) => running.get(keyOf(address, question))),
  );
  const waiting = questions.filter(
    (question) =>
      (question === alsoSend && !wouldErase(store, question)) ||
      isUnsent(address, question),
  );
  let accepted = true;
  async function work(): Promise<void> {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      if ((await post(address, next)) === false) accepted = false;
    }
  }
  await Promise.all(Array.from({ length: postsAtOnce }, work));
  return accepted;
}
