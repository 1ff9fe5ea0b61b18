/** Words as they are sent. */
import type {
  WordItem,
  WordLogRow,
  WordRecord,
  WordRelatedItem,
} from "../../src/common/api/word";
import { examplesOf, type Word } from "./books";
import { dictionaryEntry } from "./dictionary";

type Voice = "uk" | "us" | "example";

/**
 * Encoding keeps a name with spaces or slashes in one path segment: "look up" in "uk" gives
 * /media/words/uk/look%20up.mp3.
 */
export const soundOf = (name: string, voice: Voice): string =>
  `/media/words/${voice}/${encodeURIComponent(name)}.mp3`;

export const wordItem = (
  { id, name, explains }: Word,
  isLearned = false,
): WordItem => ({ id, name, explains, is_study: isLearned ? 1 : 0 });

export const wordLogRow = ({ id, name, explains }: Word): WordLogRow => ({
  word_content_id: id,
  word: { name, explains },
});

/**
 * An empty list becomes undefined, not [], so callers must expect the field to be without a value.
 */
const related = (items: Word["forms"]): WordRelatedItem[] | undefined =>
  items.length
    ? items.map(({ name, meaning }) => ({
        name,
        translate: meaning,
        voice_url: soundOf(name, "uk"),
      }))
    : undefined;

/**
 * The three omitted fields are left for the caller to add.
 */
export function wordRecord(
  word: Word,
): Omit<WordRecord, "log_id" | "is_collect" | "is_shuji"> {
  const { name, explains, phonetics, phrases, forms, derivatives } = word;
  // Order counts: British first, then American. An empty transcription leaves the bare label, as
  // trim drops the space after it.
  const [british, american] = phonetics;
  // The dictionary entry is spread late: a key it shares with those above replaces them, while the
  // three related lists below replace its own.
  return {
    name,
    explains,
    analysis: {
      analyzer: {
        phonetics: [
          { text: `英 ${british}`.trim(), audio: soundOf(name, "uk") },
          { text: `美 ${american}`.trim(), audio: soundOf(name, "us") },
        ],
      },
    },
    examples: examplesOf(word).map((each) => ({
      ...each.example,
      voice_url: soundOf(each.name, "example"),
    })),
    ...dictionaryEntry(name),
    phrases: related(phrases),
    anagrams: related(forms),
    derivatives: related(derivatives),
  };
}
