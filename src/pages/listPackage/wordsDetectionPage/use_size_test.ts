import type { Id } from "@/common/api/endpoint";
import {
  wordCreateVocabularyTesting,
  wordGetNextWord,
  wordPracitce,
  wordWordInterpretationSel,
  type VocabularyTestStep,
} from "@/common/api/word";
import { alertOrLogin } from "@/common/utils/navigation";
import { useShownReply } from "@/common/composables/use_shown_reply";
import { merchantId } from "@/common/store/global_store";
import { askAhead } from "@/common/utils/ask_ahead";
import { hasRecord } from "@/common/utils/has_record";
import { computed, ref, shallowRef } from "vue";
import { choiceInfo, useWordChoice } from "../words/use_word_choice";

/** Without a word there is nothing to go on with, whatever else has come. */
const hasWord = (
  reply: VocabularyTestStep | false | null,
): reply is VocabularyTestStep => !!reply && hasRecord(reply.word);

/** One test: words that the server draws, each answered once, until it has seen enough. */
export function useSizeTest(product_id: Id) {
  const book = { m_id: merchantId(), product_id };
  const step = shallowRef<VocabularyTestStep>();
  const tested = ref(0);
  const isWaiting = ref(false);
  /** The next word didn't come. The one on screen has been answered and must not count twice. */
  const isStuck = ref(false);
  let sending: Promise<unknown> | undefined;

  const quiz = useWordChoice({
    load: (word_id) => wordWordInterpretationSel({ ...book, word_id }),
    async log(index, options) {
      sending = wordPracitce({
        m_id: book.m_id,
        score: options[index]?.is_correct,
        word_id: step.value?.word.id ?? 0,
        log_id: log_id.value,
        type: "VocabularyTesting",
        info: choiceInfo(index, options),
      });
      const isKept =
        (await sending.finally(() => (sending = undefined))) !== false;
      if (isKept) {
        tested.value++;
        // It is there by the time the student has seen how the answer was.
        if (!canFinish.value) nextWord.ahead(afterThis());
      }
      return isKept;
    },
    onRight: goOn,
    onWrong: goOn,
  });

  const nextWord = askAhead(
    async (body: Parameters<typeof wordGetNextWord>[0]) => {
      const reply = await wordGetNextWord(body);
      if (hasWord(reply)) quiz.prepare(reply.word.id);
      return reply;
    },
  );
  const afterThis = () => ({ ...book, word_id: step.value?.word.id ?? 0 });

  const {
    data: start,
    state,
    run,
  } = useShownReply(wordCreateVocabularyTesting, {
    once: true,
    defaultParam: book,
    successCallBack: (first) => hasWord(first) && show(first),
  });
  const log_id = computed(() => start.value?.log_id ?? "");
  const canFinish = computed(() => Number(step.value?.end_status) === 1);

  function show(next: VocabularyTestStep): void {
    step.value = next;
    void quiz.begin(next.word.id);
  }

  async function goOn(): Promise<void> {
    if (canFinish.value || isWaiting.value) return;
    isWaiting.value = true;
    isStuck.value = false;
    try {
      const next = await nextWord.ask(afterThis());
      if (hasWord(next)) show(next);
      else isStuck.value = true;
    } catch (error) {
      isStuck.value = true;
      void alertOrLogin(error);
    } finally {
      isWaiting.value = false;
    }
  }

  return {
    step,
    state,
    run,
    log_id,
    tested,
    canFinish,
    isWaiting,
    options: quiz.options,
    chosen: quiz.chosen,
    choose: quiz.choose,
    failed: computed(() => isStuck.value || quiz.failed.value),
    retry: () => (isStuck.value ? goOn() : quiz.retry()),
    /** An answer that is still on its way belongs to the result. */
    settle: async () => void (await sending),
  };
}
