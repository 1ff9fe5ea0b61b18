import { wordCollect, type WordRecord } from "@/common/api/word";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import type { Ref } from "vue";

const types = { is_collect: 1, is_shuji: 2 } as const;

export type WordMark = keyof typeof types;

/** Sets the student's marks of the word on screen and takes them off. `done` runs when the word shows the new one. */
export function useWordMarks(
  word: Ref<WordRecord | undefined>,
  wordId: () => number,
  done?: (isSet: boolean) => unknown,
) {
  return useBusy(async (mark: WordMark) => {
    const word_id = wordId();
    const reply = await wordCollect({
      m_id: merchantId(),
      word_id,
      type: types[mark],
    });
    // The next word may be on screen by now, and has marks of its own.
    if (reply === false || word_id !== wordId() || !word.value) return;
    const isSet = word.value[mark] === 0;
    word.value = { ...word.value, [mark]: isSet ? 1 : 0 };
    done?.(isSet);
  });
}
