import { wordGetwordAudioUrl } from "@/common/api/word";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { useSoundPlayer } from "@/platform/media";
import { shallowRef } from "vue";

/** All that is heard on a page of vocabulary learning: one sound at a time, the one that was asked for last. */
export function useWordSound() {
  const { playing, play: start, stop } = useSoundPlayer();
  let newest = 0;
  const spoken = shallowRef({ word_id: 0, address: "" });

  /** Without an address it only ends what is heard. */
  async function play(address = ""): Promise<void> {
    newest++;
    await start(address).catch(alertError);
  }

  /** For words of a list, which come without their sounds. */
  async function playWord(word_id: number): Promise<void> {
    const mine = ++newest;
    try {
      const address = await wordGetwordAudioUrl({
        m_id: merchantId(),
        word_id,
      });
      if (mine !== newest || address === false) return;
      spoken.value = { word_id, address };
      await play(address);
    } catch (error) {
      if (mine === newest) await alertError(error);
    }
  }

  /** Whether this word of a list is being heard. */
  const isSpoken = (word_id: number): boolean =>
    playing.value !== "" &&
    playing.value === spoken.value.address &&
    spoken.value.word_id === word_id;

  return { playing, play, playWord, isSpoken, stop };
}

export type WordSound = ReturnType<typeof useWordSound>;
