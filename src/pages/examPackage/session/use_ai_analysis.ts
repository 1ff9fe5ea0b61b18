import {
  questionAianalyze,
  questionAiLikeOrDislike,
  type AiAnalysis,
} from "@/common/api/question";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { offerMembership } from "@/common/utils/bank_access";
import { stayOnPage } from "@/common/utils/stay";
import { showMessage } from "@/platform/dialogs";
import { ref, shallowRef } from "vue";
import { isEmptyInput, type SessionQuestion } from "../store/records";
import { useTestPaperStore } from "../store/testPaperStore";

const paidLevel = 2;

/** The AI reading is for paying members; others are offered the membership. */
async function requirePaidMember(): Promise<boolean> {
  const user = useUserStore();
  const isPaid = () => Number(user.userInfo?.level?.level_type) === paidLevel;
  // It may have been bought since the profile was read.
  if (!isPaid() && user.isLogin) await stayOnPage()(user.getUserInfo());
  if (isPaid()) return true;
  await offerMembership();
  return false;
}

interface Options {
  /** The answer was typed: it must be there while practising, and counts as committed once it has been read. */
  readsAnswer?: boolean;
  onReply?: () => void;
}

/** The AI's reading of a question, or of the answer given to it. */
export function useAiAnalysis(
  question: SessionQuestion,
  { readsAnswer = false, onReply }: Options,
) {
  const store = useTestPaperStore();
  const reply = shallowRef<AiAnalysis>();
  const open = ref(false);
  /** Nobody can type one while answers are shown. */
  const takesAnswer = () => readsAnswer && !store.showsAnswers;

  const [request, busy] = useBusy(async (force: 0 | 1) => {
    const analysis = await questionAianalyze({
      question_id: question.id,
      practice_id: store.testResId,
      answer: (question.input ?? []).join(","),
      ...(readsAnswer ? undefined : { force }),
      m_id: merchantId(),
    });
    if (!analysis) return;
    reply.value = analysis;
    if (takesAnswer()) question.state = "COMPLETE";
    onReply?.();
  });

  const [run] = useBusy(async (force: 0 | 1) => {
    if (!(await requirePaidMember())) return;
    const isMissing =
      question.state !== "COMPLETE" &&
      isEmptyInput(question.input) &&
      store.sessionInfo.practicemode === 2;
    if (takesAnswer() && isMissing) await showMessage("请输入您的答案");
    else await request(force);
  });

  const [rate] = useBusy(async (like_type: 1 | 2) => {
    const taken = await questionAiLikeOrDislike({
      question_id: question.id,
      like_type,
      m_id: merchantId(),
    });
    if (taken !== false) question.ai_user_like_log = like_type;
  });

  return { reply, open, run, busy, rate };
}
