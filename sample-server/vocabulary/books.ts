/** The school's word books, read from their texts. */
import { findProduct, type Product } from "../catalogue/products";
import { Refusal } from "../school";

const texts = import.meta.glob<string>("./books/*.txt", {
  query: "?raw",
  import: "default",
  eager: true,
});

/**
 * A name without a text gives no lines instead of failing. Blank lines are dropped here, before
 * lines are counted, so they never shift an id.
 */
const linesOf = (name: string): string[] =>
  (texts[`./books/${name}.txt`] ?? "")
    .split("\n")
    .filter((line) => line.trim());

export const cellsOf = (line: string) =>
  line.split("|").map((cell) => cell.trim());

interface Related {
  name: string;
  meaning: string;
}

export interface Word {
  id: number;
  unitId: number;
  name: string;
  /** Each begins with its part of speech. */
  explains: string[];
  example: { name: string; translate: string };
  /** The kind of form stands as its meaning. */
  forms: Related[];
  derivatives: Related[];
  phrases: Related[];
  /** British and American. */
  phonetics: [string, string];
}

interface Unit {
  id: number;
  name: string;
  words: Word[];
}

export interface WordBook {
  product: Product;
  units: Unit[];
  /** In the order of the units. */
  words: Word[];
}

/**
 * An empty or missing transcription stays "" and gets no bare slashes, so it can be tested for
 * truth. Slashes already in the text are removed first, so "/a/" does not become "//a//".
 */
const inSlashes = (sounds = "") => sounds && `/${sounds.replaceAll("/", "")}/`;

const phonetics = new Map(
  linesOf("phonetics").map((line): [string, Word["phonetics"]] => {
    const [name = "", british, american] = cellsOf(line);
    return [name, [inSlashes(british), inSlashes(american)]];
  }),
);

/**
 * "a=b, c=d" gives [["a", "b"], ["c", "d"]]. An empty or missing cell gives no pairs, so the last
 * cells of a line may be left out.
 */
const readPairs = (cell = ""): [string, string][] =>
  cell
    .split(/,\s*/)
    .filter(Boolean)
    .map((pair) => {
      const [left = "", right = ""] = pair.split("=");
      return [left, right];
    });

function readWord(line: string, id: number, unitId: number): Word {
  const [name = "", explains = "", sentence = "", translate = "", ...more] =
    cellsOf(line);
  const [forms, derivatives, phrases] = [0, 1, 2].map((i) =>
    readPairs(more[i]),
  );
  // Forms are written kind first, "kind=form", while derivatives and phrases put the name first;
  // hence the swapped destructuring. Meanings are split only at a slash with spaces around it, so
  // "a/b" stays whole.
  return {
    id,
    unitId,
    name,
    explains: explains.split(/\s+\/\s+/),
    example: { name: sentence, translate },
    forms: forms!.map(([meaning, form]) => ({ name: form, meaning })),
    derivatives: derivatives!.map(([name, meaning]) => ({ name, meaning })),
    phrases: phrases!.map(([name, meaning]) => ({ name, meaning })),
    phonetics: phonetics.get(name) ?? ["", ""],
  };
}

function readUnits(name: string, firstId: number): Unit[] {
  const units: Unit[] = [];
  for (const [i, line] of linesOf(name).entries()) {
    // Headings use up a number too: with 10_001 for the first heading, its first word gets 10_002.
    // Inserting or moving a line therefore changes the ids of those after it, and marks and study
    // records are kept by id.
    const id = firstId + i;
    const unit = units.at(-1);
    if (line.startsWith("#")) {
      units.push({ id, name: line.slice(1).trim(), words: [] });
    } else if (unit) {
      unit.words.push(readWord(line, id, unit.id));
    }
  }
  return units;
}

/**
 * Both texts share one map of ids, so "university" must stay within 10,000 lines or its ids run
 * into those of "work".
 */
const university = readUnits("university", 10_001);
const work = readUnits("work", 20_001);

/** By the product that sells them; some are parts of others. */
const unitsOfProducts: Record<number, Unit[]> = {
  1401: university,
  1402: work,
  140001: university.slice(0, 5),
  140002: work.slice(0, 5),
  140003: university.slice(-5),
};

const wordsOf = (units: Unit[]) => units.flatMap((unit) => unit.words);

/**
 * Holds the same objects as the units do, which lets `wordsBeside` and `examplesOf` compare words
 * by identity.
 */
const words = new Map(
  wordsOf([...university, ...work]).map((word) => [word.id, word]),
);

export function findWord(id: number): Word {
  const word = words.get(id);
  if (!word) throw new Refusal("单词不存在");
  return word;
}

export function findBook(productId: number): WordBook {
  const units = unitsOfProducts[productId];
  if (!units) throw new Refusal("单词本不存在");
  return {
    product: findProduct(productId),
    units,
    words: wordsOf(units),
  };
}

/** All words of the text that the word stands in. */
export const wordsBeside = (word: Word): Word[] =>
  [university, work].map(wordsOf).find((each) => each.includes(word)) ?? [];

const mostExamples = 3;

/** Its own sentence, and those of other words that it is used in. */
export function examplesOf(word: Word): Word[] {
  const forms = [word.name, ...word.forms.map(({ name }) => name)];
  // Whole words only, in any case: "attend" with the form "attended" is found in "Attended", but
  // not in "attendance". Without the "g" flag the expression keeps no position between tests, so
  // one can serve all sentences.
  const isUsed = new RegExp(`\\b(?:${forms.join("|")})\\b`, "i");
  const others = wordsBeside(word).filter(
    (each) => each !== word && isUsed.test(each.example.name),
  );
  return [word, ...others].slice(0, mostExamples);
}
