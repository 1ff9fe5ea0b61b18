import {
  wordDetail,
  wordPracitce,
  wordWordInterpretationSel,
  type WordName,
} from "@/common/api/word";
import { useShownReply } from "@/common/composables/use_shown_reply";
import { useRequest } from "@/common/composables/use_request";
import { useTicker } from "@/common/composables/use_ticker";
import { merchantId } from "@/common/store/global_store";
import { alertOrLogin } from "@/common/utils/navigation";
import { showToast } from "@/platform/dialogs";
import { onPageHide } from "@/platform/pages";
import { computed, ref } from "vue";
import { choiceInfo, useWordChoice } from "../words/use_word_choice";

/** Every word is learned, read aloud, recognised and written from memory. */
export type WordStudyStep = 0 | 1 | 2 | 3;
export const [learn, read, choose, write] = [0, 1, 2, 3] as const;
export const lessonSteps: [step: WordStudyStep, name: string][] = [
  [learn, "学"],
  [read, "读"],
  [choose, "练"],
  [write, "默"],
];

/** A lesson goes through its words one by one, and each word through four steps in any order. */
export function useWordLesson(
  product_id: number,
  list: () => Promise<WordName[] | false>,
  firstId = 0,
) {
  const at = ref(0);
  const step = ref<WordStudyStep>(learn);
  const typed = ref("");
  /** What was written: on its way to the server, or judged. */
  const writing = ref<"sending" | "right" | "wrong">();
  const isDone = ref(false);
  /** Leaves time to see whether it was right. */
  const pause = useTicker(1500, () => {
    clearWriting();
    next();
  });

  const {
    data: words,
    state: listState,
    run: loadList,
  } = useShownReply(list, {
    isList: true,
    once: true,
    successCallBack: (found) =>
      show(
        Math.max(
          0,
          found.findLastIndex(({ id }) => Number(id) === firstId),
        ),
      ),
  });
  const detail = useRequest(wordDetail, {
    auto: false,
    errorCallBack: alertOrLogin,
  });

  const word = computed(() => words.value?.[at.value]);
  const isLast = computed(() => at.value === (words.value?.length ?? 0) - 1);

  /** What is asked and answered about the word on show; its answers belong to the look that was taken at it. */
  const asked = () => ({
    m_id: merchantId(),
    product_id,
    word_id: word.value?.id ?? 0,
  });
  const answered = () => ({
    m_id: merchantId(),
    word_id: word.value?.id ?? 0,
    log_id: detail.data.value?.log_id ?? 0,
  });

  function toWriting() {
    if (step.value === choose) goStep(write);
  }
  const choice = useWordChoice({
    load: (word_id) => wordWordInterpretationSel({ ...asked(), word_id }),
    log: (index, options) =>
      wordPracitce({
        ...answered(),
        type: "translate",
        info: choiceInfo(index, options),
      }),
    onRight: toWriting,
    onWrong: toWriting,
  });

  let attempt = 0;
  function clearWriting() {
    attempt++;
    pause.stop();
    typed.value = "";
    writing.value = undefined;
  }

  function show(index: number) {
    at.value = index;
    step.value = learn;
    isDone.value = false;
    clearWriting();
    choice.reset();
    detail.data.value = undefined;
    if (word.value) void detail.run({ ...asked(), log_type: 1 });
  }

  function goStep(next: WordStudyStep) {
    if (next === step.value) return;
    step.value = next;
    if (writing.value) clearWriting();
    if (!word.value || choice.chosen.value >= 0) return;
    if (next === read) choice.prepare(word.value.id);
    if (next === choose) void choice.begin(word.value.id);
  }
  // Whoever looks the word up, as after a mistake, finds it again and may write it once more.
  onPageHide(() => writing.value && clearWriting());

  function next() {
    if (isLast.value) isDone.value = true;
    else show(at.value + 1);
  }

  /** Spelling is all that counts here: letter by letter, capitals and spaces too. */
  async function check() {
    const { value: current } = word;
    if (!current || !detail.data.value || writing.value) return;
    const text = typed.value;
    const mine = ++attempt;
    writing.value = "sending";
    try {
      const sent = await wordPracitce({
        ...answered(),
        type: "dictation",
        info: JSON.stringify({ text }),
      });
      if (mine !== attempt) return;
      if (sent === false) {
        writing.value = undefined;
        return;
      }
      writing.value = text === current.name ? "right" : "wrong";
      if (writing.value === "wrong") showToast("默写错误");
      pause.start();
    } catch (error) {
      if (mine !== attempt) return;
      writing.value = undefined;
      void alertOrLogin(error);
    }
  }

  return {
    words,
    listState,
    loadList,
    word,
    at,
    isLast,
    detail: detail.data,
    detailState: detail.state,
    /** The marks of a word may have been changed elsewhere. */
    reloadDetail: detail.refresh,
    step,
    goStep,
    choice,
    typed,
    writing,
    check,
    show,
    next,
    isDone,
  };
}
