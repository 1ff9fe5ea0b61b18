import { wordGetwordAudioUrl } from "@/common/api/word";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { useSoundPlayer } from "@/platform/media";
import { onPageHide } from "@/platform/pages";
import { shallowRef } from "vue";

/** All that is heard on a page of vocabulary learning: one sound at a time, the one that was asked for last. */
export function useWordAudioPlayer() {
  const player = useSoundPlayer();
  let newest = 0;
  const spoken = shallowRef({ word_id: 0, address: "" });

  /** Also for a word that is still on its way. */
  function stop(): void {
    newest++;
    player.stop();
  }
  // It would speak on top of another page. What is heard already is the player's concern.
  onPageHide(() => newest++);

  /** Without an address it only ends what is heard. */
  async function play(address = ""): Promise<void> {
    newest++;
    await player.play(address).catch(alertError);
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

  const isHeard = (address?: string): boolean =>
    !!address && player.playing.value === address;

  /** Whether this word of a list is being heard. */
  const isSpoken = (word_id: number): boolean =>
    spoken.value.word_id === word_id && isHeard(spoken.value.address);

  return { play, playWord, isHeard, isSpoken, stop };
}

export type WordAudioPlayer = ReturnType<typeof useWordAudioPlayer>;
