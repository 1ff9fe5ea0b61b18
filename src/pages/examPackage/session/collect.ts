import { questionAddCollect, type PracticeType } from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { sureSwitch } from "@/common/utils/sure_switch";
import type { SessionQuestion } from "../store/records";
import { useTestPaperStore } from "../store/testPaperStore";
import { askMarks } from "./prevent_forget";

/** What the server is told: by the time it is sent, the store may hold another session. */
const running = new Map<
  SessionQuestion,
  Parameters<typeof questionAddCollect>[0]
>();

/** The star follows the server: on another device the question may have been collected meanwhile. */
const switchCollect = sureSwitch(
  async (question: SessionQuestion) => {
    const body = running.get(question);
    const state = !!body && (await questionAddCollect(body));
    if (state !== false) question.is_collect = state;
    return state;
  },
  async (question) => {
    const detail = await askMarks(question.id);
    if (detail) question.is_collect = detail.is_collect;
    return detail;
  },
);

/** Collects a question or lets it go. Nobody is bothered with a failure: the star just stays as it was. */
export async function toggleCollect(
  question: SessionQuestion,
  practiceType: PracticeType | "",
): Promise<void> {
  if (running.has(question)) return;
  const store = useTestPaperStore();
  running.set(question, {
    question_id: question.id,
    practice_type: practiceType,
    target_id: store.setId,
    product_id: store.qId,
    practice_id: store.testResId,
    m_id: merchantId(),
  });
  try {
    await switchCollect(Number(question.is_collect) === 1 ? 0 : 1, question);
  } catch (error) {
    console.debug("collecting failed", error);
  } finally {
    running.delete(question);
  }
}
