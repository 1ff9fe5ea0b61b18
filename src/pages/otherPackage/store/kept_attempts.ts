/**
 * Assessments under way, each kept on the phone until it is handed in. What the student has chosen stands here first:
 * the page shows it, and the server is told from here, whether or not the page is still open.
 */
import type { Id } from "@/common/api/endpoint";
import { questionAnswer } from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { keptRecords } from "@/common/utils/kept_records";
import { sameValue } from "@/common/utils/same_value";
import { saveNewest } from "@/common/utils/save_newest";
import { PageLeft } from "@/common/utils/stay";
import { onStoredChange } from "@/platform/storage";
import { ref } from "vue";

interface KeptAttempt {
  /** Whose it is; another student may have signed in on this phone. */
  student: Id;
  practice: number;
  /** The questions of the paper: with others the answers mean nothing. */
  paper: string;
  current: number;
  secondsLeft: number;
  answers: Record<string, { input: string[]; sent: boolean }>;
}

const storageKey = "assess_attempts";
const attempts = keptRecords<KeptAttempt>(storageKey);
export const {
  read: keptAttempt,
  keep: keepAttempt,
  forget: dropAttempt,
} = attempts;

/** Rises when another window of the app has gone on with an attempt. */
export const changesElsewhere = ref(0);
onStoredChange(storageKey, () => (changesElsewhere.value += 1));

export const attemptKey = (student: Id, product: Id) => `${student}/${product}`;

/** Does nothing once the attempt has been handed in. */
export function changeAttempt(key: string, change: Partial<KeptAttempt>): void {
  const attempt = keptAttempt(key);
  if (attempt) keepAttempt(key, { ...attempt, ...change });
}

const nextUnsent = ({ answers }: KeptAttempt) =>
  Object.entries(answers).find(([, { sent }]) => !sent);

export function forgetAttempt(key: string): void {
  const over = keptAttempt(key);
  // Opened once more while it was handed in, it may have got another answer.
  if (!over || !nextUnsent(over)) attempts.forget(key);
}

export function keepAnswer(key: string, question: Id, input: string[]): void {
  const answers = keptAttempt(key)?.answers;
  changeAttempt(key, {
    answers: { ...answers, [question]: { input, sent: false } },
  });
}

/* ---------- sending ---------- */

/** False when the request layer has dealt with a refusal. */
async function sendAll(key: string): Promise<boolean> {
  for (;;) {
    const attempt = keptAttempt(key);
    const unsent = attempt && nextUnsent(attempt);
    if (!unsent) return true;
    const [question, answer] = unsent;
    const student = useUserStore().userInfo?.id;
    if (student && !sameValue(student, attempt.student)) throw new PageLeft();
    const reply = await questionAnswer({
      answer: answer.input,
      question_id: Number(question),
      practice_id: attempt.practice,
      m_id: merchantId(),
    });
    if (reply === false) return false;
    const now = keptAttempt(key);
    const present = now?.answers[question];
    // The student may have changed it meanwhile.
    if (
      now?.practice === attempt.practice &&
      present?.input.join() === answer.input.join()
    ) {
      changeAttempt(key, {
        answers: { ...now.answers, [question]: { ...present, sent: true } },
      });
    }
  }
}

const queues = new Map<string, () => Promise<boolean>>();

/** One after the other, so that an older answer never arrives last. */
export function sendAnswers(key: string): Promise<boolean> {
  const send = queues.get(key) ?? saveNewest(() => sendAll(key));
  queues.set(key, send);
  return send();
}
