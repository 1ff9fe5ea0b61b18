import { questionAddCollect, type PracticeType } from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import type { QuestionId, SessionQuestion } from "../store/records";
import { useTestPaperStore } from "../store/testPaperStore";

const running = new Set<QuestionId>();

/** Collects a question or lets it go. Nobody is bothered with a failure: the star just stays as it was. */
export async function toggleCollect(
  question: SessionQuestion,
  practiceType: PracticeType | "",
): Promise<void> {
  if (running.has(question.id)) return;
  running.add(question.id);
  const store = useTestPaperStore();
  try {
    const state = await questionAddCollect({
      question_id: question.id,
      practice_type: practiceType,
      target_id: store.setId,
      product_id: store.qId,
      practice_id: store.testResId,
      m_id: merchantId(),
    });
    if (state !== false) question.is_collect = state;
  } catch (error) {
    console.debug("collecting failed", error);
  } finally {
    running.delete(question.id);
  }
}
