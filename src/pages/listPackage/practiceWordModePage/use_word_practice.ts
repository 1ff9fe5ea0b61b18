/*
 * Reads the student's settings for the number of words, has the server draw them and hands their
 * ids to a quiz. Chosen, written and skipped answers all pass through one log function, which
 * sends one at a time and remembers the last word accepted. A written word is judged only after
 * that, and a right one leads on after a pause.
 */
import type { Id } from "@/common/api/endpoint";
import {
  wordGetPracticeWordsIds,
  wordPracitce,
  wordUserSetting,
  wordWordFillBlank,
} from "@/common/api/word";
import { useBusy } from "@/common/composables/use_busy";
import { useShownReply } from "@/common/composables/use_shown_reply";
import { useTicker } from "@/common/composables/use_ticker";
import { merchantId } from "@/common/store/global_store";
import { authOpenPage } from "@/common/utils/navigation";
import { singleTap } from "@/common/utils/single_tap";
import { reactive, ref, shallowReactive, watch } from "vue";
import { choiceInfo, judgedFor, typedInfo } from "../words/use_word_choice";
import { useWordQuiz } from "../words/use_word_quiz";
import { fewestWords, wordCounts } from "../words/use_word_settings";
import type { WordAudioPlayer } from "../words/use_word_audio_player";
import { wordPages } from "../words/word_pages";
import {
  loadTexts,
  practiceModes,
  type SpecialPracticeMode,
} from "./practice_modes";

/** A practice that the server has drawn the words for. It keeps the first answer to each of them. */
export function useWordPractice(
  mode: SpecialPracticeMode,
  product_id: number,
  sound: WordAudioPlayer,
) {
  const { practice_type, answer } = practiceModes[mode];
  /** Words with a gap, by their ids. */
  const spellings = shallowReactive(new Map<Id, string[]>());

  // Keeps the spelling with its gap on the side and returns only the parts to choose from; false
  // is passed on before anything is stored.
  async function loadLetters(word_id: Id) {
    const reply = await wordWordFillBlank({ m_id: merchantId(), word_id });
    if (reply === false) return false;
    spellings.set(word_id, [...reply.fill_spelling]);
    return reply.sel_part;
  }
  const load = {
    choice: (word: Id) => loadTexts(mode, product_id, word),
    letters: loadLetters,
    writing: undefined,
  }[answer];

  const draw = useShownReply(
    async () => {
      const m_id = merchantId();
      const wanted = await wordUserSetting({ m_id, set_type: "get" });
      if (wanted === false) return false;
      const field = wordCounts.find((count) => count.mode === mode)?.field;
      return wordGetPracticeWordsIds({
        m_id,
        product_id,
        practice_type,
        // Students who never saved settings have none.
        count: (field && wanted?.[field]) || fewestWords,
      });
    },
    {
      once: true,
      // The quiz is declared further down, which works because this runs only after the replies
      // have been awaited.
      successCallBack: (drawn) => quiz.start(drawn?.word_list ?? []),
    },
  );

  const quiz = useWordQuiz({
    product_id,
    sound,
    load,
    log: (index, options) => log(choiceInfo(index, options)),
    end: () =>
      authOpenPage(wordPages.reviewOver, "navigateTo", {
        log_id: draw.data.value?.log_id,
        from: 1,
      }),
  });

  // The position of the last word whose answer was accepted; -1 stands for none yet.
  let logged = -1;
  let isLogging = false;
  /** False when the answer doesn't count. */
  async function log(info: string): Promise<boolean> {
    // Taken before the request, so that the reply marks the word it was sent for even if the quiz
    // has moved on.
    const { at, ids } = quiz;
    if (isLogging) return false;
    // Lets a mistake be corrected without a second answer being sent: "aple" is logged and judged
    // wrong, then "apple" gets true from here and is judged right.
    if (logged === at) return true;
    isLogging = true;
    try {
      const reply = await wordPracitce({
        m_id: merchantId(),
        word_id: ids[at] ?? 0,
        log_id: draw.data.value?.log_id ?? 0,
        type: "translate",
        info,
      });
      if (reply === false) return false;
      // Set only once the server has accepted; after false or an error the same word can be sent
      // again.
      logged = at;
      return true;
    } finally {
      isLogging = false;
    }
  }

  const text = ref("");
  const verdict = ref<"" | "right" | "wrong">("");
  // Another word, or a change between studying and answering, starts with an empty field and no
  // verdict.
  watch(
    () => [quiz.at, quiz.isStudying],
    () => (text.value = verdict.value = ""),
  );
  const pause = useTicker(judgedFor, () => {
    pause.stop();
    quiz.next();
  });

  const [confirm] = useBusy(async () => {
    const typed = text.value;
    const name = quiz.word?.name;
    if (name === undefined || verdict.value === "right") return;
    // An answer that wasn't accepted gets no verdict, and the text stays to be confirmed again.
    if (!(await log(typedInfo(typed)))) return;
    // Case and spaces count, too.
    verdict.value = typed === name ? "right" : "wrong";
    if (verdict.value !== "right") return;
    pause.start();
    quiz.expectNext();
  });

  // A right verdict stays, since it is what blocks confirming, looking and skipping during the
  // pause.
  function forgetMistake(): void {
    if (verdict.value === "wrong") verdict.value = "";
  }

  /** Not once an answer is on its way: it would lead on while the student reads, or past the next word. */
  function look(): void {
    if (!isLogging && verdict.value !== "right") quiz.study();
  }

  const [skip] = useBusy(async () => {
    const isAnswered = quiz.choice.chosen >= 0 || verdict.value === "right";
    if (isAnswered || isLogging) return;
    // The last word is left without sending anything. Elsewhere an empty answer is logged first,
    // unless a wrong one already was, and a refusal keeps the student on the word.
    if (quiz.isLast || (await log("{}"))) quiz.next();
  });

  return reactive({
    draw,
    quiz,
    spellings,
    text,
    verdict,
    confirm,
    forgetMistake,
    look,
    skip: singleTap(skip),
  });
}
