import {
  accessMode,
  questionDetail,
  questionPreventForget,
} from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { sureSwitch } from "@/common/utils/sure_switch";
import type { QuestionId } from "../store/records";
import { useTestPaperStore } from "../store/testPaperStore";

/** How the marks of a question stand at the server, whatever the session shows. */
export const askMarks = (question_id: QuestionId) =>
  questionDetail({
    question_id,
    practice_id: 0,
    mode: accessMode(useTestPaperStore().practice_type),
    m_id: merchantId(),
  });

/** One for all questions: their heads are built anew whenever the student comes back to them. */
export const switchPreventForget = sureSwitch(
  (question_id: QuestionId) =>
    questionPreventForget({
      question_id,
      lib_id: useTestPaperStore().qId ?? undefined,
      m_id: merchantId(),
    }),
  async (question_id) => {
    const detail = await askMarks(question_id);
    return detail && { is_collect: detail.is_prvent_forget };
  },
);
