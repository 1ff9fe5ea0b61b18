import {
  wordDetail,
  type WordChoice,
  type WordRecord,
} from "@/common/api/word";
import type { Id } from "@/common/api/endpoint";
import { alertOrLogin } from "@/common/utils/navigation";
import { merchantId } from "@/common/store/global_store";
import { askAhead } from "@/common/utils/ask_ahead";
import { hasRecord } from "@/common/utils/has_record";
import { onPageShow, topPage, useCurrentPage } from "@/platform/pages";
import { computed, onScopeDispose, reactive, ref, shallowRef } from "vue";
import { useWordChoice } from "./use_word_choice";
import type { WordAudioPlayer } from "./use_word_audio_player";

interface WordQuizSetup {
  product_id: number;
  sound: WordAudioPlayer;
  /** Without it there is nothing to choose from. */
  load?: (word: Id) => Promise<WordChoice[] | false>;
  /** As for `useWordChoice`. */
  log?: (index: number, options: readonly WordChoice[]) => Promise<unknown>;
  /** After the last word. */
  end: () => void;
}

/**
 * Leads through the words of a quiz. After a wrong choice the student studies the word, and then tries again.
 */
export function useWordQuiz({
  product_id,
  sound,
  load,
  log,
  end,
}: WordQuizSetup) {
  const page = useCurrentPage();
  const ids = shallowRef<number[]>([]);
  const at = ref(0);
  /** Of the word on screen, once it is there. */
  const word = shallowRef<WordRecord>();
  /** One of its meanings. */
  const meaning = ref("");
  const failed = ref(false);
  /** All about the word is shown in place of the question. */
  const isStudying = ref(false);
  const isLast = computed(() => at.value >= ids.value.length - 1);
  let endsOnReturn = false;
  /** An answer may be kept after the student has left; then no other word is looked at. */
  let isLeft = false;
  onScopeDispose(() => (isLeft = true));

  const records = askAhead((word_id: number) =>
    wordDetail({ m_id: merchantId(), product_id, word_id, log_type: 2 }),
  );
  const choice = useWordChoice({
    load: load ?? (async () => []),
    log,
    onKnown: expectNext,
    onRight: next,
    onWrong: study,
  });

  async function loadRecord(id: number): Promise<void> {
    const asked = at.value;
    const isOver = () => isLeft || asked !== at.value;
    failed.value = false;
    try {
      const reply = await records.ask(id);
      if (isOver()) return;
      const found = reply && hasRecord(reply) ? reply : undefined;
      const meanings = found?.explains ?? [];
      meaning.value =
        meanings[Math.floor(Math.random() * meanings.length)] ?? "";
      word.value = found;
      failed.value = !found;
    } catch (error) {
      if (isOver()) return;
      failed.value = true;
      void alertOrLogin(error);
    }
  }

  async function show(index: number): Promise<void> {
    if (isLeft) return;
    sound.stop();
    at.value = index;
    word.value = undefined;
    isStudying.value = false;
    const id = ids.value[index];
    if (id === undefined) return;
    await Promise.all([loadRecord(id), load && choice.begin(id)]);
    const following = ids.value[index + 1];
    if (index !== at.value || following === undefined) return;
    if (load) choice.prepare(following);
  }

  /** Asks for the next word. For the server this is a look at it, so only once the one on screen is done with. */
  function expectNext(): void {
    const following = ids.value[at.value + 1];
    if (!isLeft && following !== undefined) records.ahead(following);
  }

  function finish(): void {
    // The student may have gone to another page since the last answer.
    if (topPage() === page) end();
    else endsOnReturn = true;
  }
  onPageShow(() => {
    if (endsOnReturn) end();
    endsOnReturn = false;
  });

  function next(): void {
    if (isLast.value) finish();
    else void show(at.value + 1);
  }

  function study(): void {
    isStudying.value = true;
  }

  function tryAgain(): void {
    sound.stop();
    choice.reset();
    isStudying.value = false;
  }

  function start(words: number[]): void {
    ids.value = words;
    void show(0);
  }

  /** What has failed with the word is asked for with it. */
  function reload(): void {
    void loadRecord(ids.value[at.value] ?? 0);
    if (choice.failed.value) void choice.retry();
  }

  return reactive({
    ids,
    at,
    isLast,
    word,
    meaning,
    failed,
    isStudying,
    choice,
    start,
    expectNext,
    next,
    study,
    tryAgain,
    reload,
  });
}

export type WordQuiz = ReturnType<typeof useWordQuiz>;
