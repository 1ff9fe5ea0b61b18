import { wordCollect, wordDetail, type WordRecord } from "@/common/api/word";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { sureOnce } from "@/common/utils/sure_once";
import type { Ref } from "vue";

const types = { is_collect: 1, is_shuji: 2 } as const;

export type WordMark = keyof typeof types;

/** Changes of which nobody knows yet whether they have arrived, by mark and word. */
const unsure = new Set<string>();

/** Sets the student's marks of the word on screen and takes them off. `done` runs when the word shows the new one. */
export function useWordMarks(
  word: Ref<WordRecord | undefined>,
  shown: () => { word_id: number; product_id: number },
  done?: (isSet: boolean) => unknown,
) {
  const once = sureOnce();
  return useBusy(async (mark: WordMark) => {
    const m_id = merchantId();
    const asked = shown();
    const { word_id } = asked;
    const before = word.value?.[mark];

    /** Every call turns the mark over: one whose answer got lost may have done so, and another would undo it. */
    async function isTurned() {
      const now = await wordDetail({ m_id, ...asked, log_type: 1 });
      return now && (now[mark] ?? before) !== before;
    }

    const change = `${mark} ${word_id}`;
    const isDone = unsure.has(change) && (await isTurned());
    unsure.add(change);
    const reply =
      isDone ||
      (await once(wordCollect({ m_id, word_id, type: types[mark] }), isTurned));
    unsure.delete(change);
    // The next word may be on screen by now, and has marks of its own.
    if (reply === false || word_id !== shown().word_id || !word.value) return;
    const isSet = !before;
    word.value = { ...word.value, [mark]: isSet ? 1 : 0 };
    done?.(isSet);
  });
}
