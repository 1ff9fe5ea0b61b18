import type { Id } from "@/common/api/endpoint";
import type { WordChoice } from "@/common/api/word";
import { alertOrLogin } from "@/common/utils/navigation";
import { useTicker } from "@/common/composables/use_ticker";
import { askAhead } from "@/common/utils/ask_ahead";
import { onScopeDispose, ref, shallowRef } from "vue";

/** Long enough to see whether it was right. */
export const judgedFor = 1000;

/** What the server keeps of a choice. It wants the options as a text within the text. */
export const choiceInfo = (
  index: number,
  options: readonly WordChoice[],
): string =>
  JSON.stringify({ chose_index: index, options: JSON.stringify(options) });

/** The same for what was typed. */
export const typedInfo = (text: string): string =>
  JSON.stringify({ chose_index: text, options: "[]" });

interface WordChoiceSetup {
  load: (word: Id) => Promise<WordChoice[] | false>;
  /** Keeps the answer, before it counts. What it throws is shown; then, and after `false`, the word is open again. */
  log?: (index: number, options: readonly WordChoice[]) => Promise<unknown>;
  /** As soon as the right answer is kept: time to get ready for `onRight`. */
  onKnown?: () => unknown;
  /** A second after the answer. */
  onRight: () => unknown;
  onWrong: () => unknown;
}

/**
 * A word and the answers to choose from, of which one may be given. The options are always those of the word that
 * was begun last; without any, nothing can be answered.
 */
export function useWordChoice({
  load,
  log,
  onKnown,
  onRight,
  onWrong,
}: WordChoiceSetup) {
  const options = shallowRef<WordChoice[]>([]);
  /** Index in the list as received, or -1. */
  const chosen = ref(-1);
  /** There are no options, and `retry` asks for them again. */
  const failed = ref(false);
  const asked = askAhead(load);
  let word: Id = "";
  let question = 0;
  let attempt = 0;
  let next: () => unknown;

  const pause = useTicker(judgedFor, () => {
    pause.stop();
    next();
  });

  /** The same word with the same options, open again. */
  function reset(): void {
    attempt++;
    pause.stop();
    chosen.value = -1;
  }

  async function begin(newWord: Id): Promise<void> {
    const mine = ++question;
    reset();
    word = newWord;
    options.value = [];
    failed.value = false;
    try {
      const reply = await asked.ask(newWord);
      if (mine !== question) return;
      options.value = Array.isArray(reply) ? reply : [];
      failed.value = !options.value.some(({ title }) => title);
    } catch (error) {
      if (mine !== question) return;
      failed.value = true;
      await alertOrLogin(error);
    }
  }

  async function choose(index: number): Promise<void> {
    const option = options.value[index];
    if (chosen.value >= 0 || !option) return;
    const mine = ++attempt;
    chosen.value = index;
    try {
      const kept = await log?.(index, options.value);
      if (mine !== attempt) return;
      if (kept === false) return reset();
    } catch (error) {
      if (mine !== attempt) return;
      reset();
      return alertOrLogin(error);
    }
    const isRight = Number(option.is_correct) === 1;
    next = isRight ? onRight : onWrong;
    pause.start();
    if (isRight) onKnown?.();
  }

  // Replies that come after the page was closed are dropped, like those for an earlier word.
  onScopeDispose(() => {
    question++;
    attempt++;
  });

  return {
    options,
    chosen,
    failed,
    begin,
    choose,
    reset,
    retry: () => begin(word),
    /** Asks for the options of the word that will probably be next, so that they are there at once. */
    prepare: asked.ahead,
  };
}
