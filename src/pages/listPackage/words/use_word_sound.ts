import { wordGetwordAudioUrl } from "@/common/api/word";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { useSoundPlayer } from "@/platform/media";

/** All that is heard on a page of vocabulary learning: one sound at a time, the one that was asked for last. */
export function useWordSound() {
  const { playing, play: start, stop } = useSoundPlayer();
  let newest = 0;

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
      if (mine === newest && address !== false) await play(address);
    } catch (error) {
      if (mine === newest) await alertError(error);
    }
  }

  return { playing, play, playWord, stop };
}

export type WordSound = ReturnType<typeof useWordSound>;
