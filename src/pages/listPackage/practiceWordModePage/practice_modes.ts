import type { Id } from "@/common/api/endpoint";
import { wordWordInterpretationSel, wordWordSels } from "@/common/api/word";
import { merchantId } from "@/common/store/global_store";
import { wordCounts } from "../words/use_word_settings";

export type SpecialPracticeMode = (typeof wordCounts)[number]["mode"];

interface PracticeMode {
  /** The server's name for it. */
  practice_type: string;
  /** Texts to choose from, letters to fill a gap, or a word to write. */
  answer: "choice" | "letters" | "writing";
  /** What is given of the word; its meaning where nothing else is. */
  gives?: "word" | "sound";
  /** The exercise has a speaker of its own, and the header none. */
  silent?: true;
}

export const practiceModes: Record<SpecialPracticeMode, PracticeMode> = {
  eglishExplain: {
    practice_type: "translateSels",
    answer: "choice",
    gives: "word",
  },
  chinesechose: { practice_type: "wordSels", answer: "choice" },
  wordexplan: {
    practice_type: "dictationSels",
    answer: "choice",
    gives: "sound",
    silent: true,
  },
  fillword: { practice_type: "blankSpelling", answer: "letters" },
  wordmoxie: { practice_type: "wordDictation", answer: "writing" },
  followread: {
    practice_type: "followFillIn",
    answer: "writing",
    silent: true,
  },
};

/** Links may name a mode that this app doesn't know. */
export const knownMode = (mode: string): SpecialPracticeMode =>
  wordCounts.find((known) => known.mode === mode)?.mode ?? "eglishExplain";

/** The texts to choose from: meanings of a word that is read, words for all else. */
export function loadTexts(
  mode: SpecialPracticeMode,
  product_id: number,
  word_id: Id,
) {
  const ask =
    mode === "eglishExplain" ? wordWordInterpretationSel : wordWordSels;
  return ask({ m_id: merchantId(), product_id, word_id });
}
