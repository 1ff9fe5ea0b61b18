/** Choices to an exercise: one is right, and the others are close but never right by accident. */
import type { WordChoice } from "../../src/common/api/word";
import { hashOf, randomFrom, shuffled } from "../random";
import type { Word } from "./books";

/** Their Chinese letters, without those that say nothing about what a word means. */
const lettersOf = ({ explains }: Word): Set<string> =>
  new Set(
    explains
      .join("")
      .match(/[\u4e00-\u9fff]/g)
      ?.filter((letter) => !"的地使人不有".includes(letter)),
  );

/** Words that share a letter may well mean the same. */
const areAlike = (one: Word, other: Word): boolean => {
  const letters = lettersOf(one);
  return [...lettersOf(other)].some((letter) => letters.has(letter));
};

const partOfSpeech = ({ explains }: Word) => explains[0]?.split(" ")[0];

/** From other units: words on the same topic too often mean nearly the same. */
function othersThan(word: Word, words: Word[], random: () => number): Word[] {
  const fitting = shuffled(words, random).filter(
    (each) => each.unitId !== word.unitId && !areAlike(each, word),
  );
  return [
    ...fitting.filter((each) => partOfSpeech(each) === partOfSpeech(word)),
    ...fitting.filter((each) => partOfSpeech(each) !== partOfSpeech(word)),
  ];
}

function choicesOf(
  right: string,
  others: string[],
  count: number,
  random: () => number,
): WordChoice[] {
  const wrong = [...new Set(others)].filter((title) => title !== right);
  return shuffled([right, ...wrong.slice(0, count - 1)], random).map(
    (title) => ({ title, is_correct: title === right ? 1 : 0 }),
  );
}

/** The same word gets the same choices again: a mark already made must stay on what was chosen. */
const chanceOf = ({ name }: Word) => randomFrom(hashOf(name));

const firstMeaning = ({ explains }: Word) => explains[0] ?? "";

export function meaningChoices(word: Word, words: Word[]): WordChoice[] {
  const random = chanceOf(word);
  const others = othersThan(word, words, random).map(firstMeaning);
  return choicesOf(firstMeaning(word), others, 4, random);
}

export function nameChoices(word: Word, words: Word[]): WordChoice[] {
  const random = chanceOf(word);
  const others = othersThan(word, words, random).map(({ name }) => name);
  return choicesOf(word.name, others, 4, random);
}

const isVowel = (letter: string) => "aeiouy".includes(letter);

/** How easily letters are taken for others: they share some, or vowels stand in the same places. */
function closeness(group: string, right: string): number {
  const letters = [...group];
  return (
    letters.filter((letter) => right.includes(letter)).length +
    letters.filter((letter, i) => isVowel(letter) === isVowel(right[i]!)).length
  );
}

/** Both spellings of words in "-ise" are right. */
const sameSound = (one: string, other: string) =>
  one.replace("z", "s") === other.replace("z", "s");

/** Letters of a word that stand side by side. */
function groupsOf(name: string, length: number): string[] {
  return Array.from({ length: name.length - length + 1 }, (_, i) =>
    name.slice(i, i + length),
  ).filter((group) => /^[a-z]+$/.test(group));
}

export function gapIn(word: Word, words: Word[]) {
  const random = chanceOf(word);
  const { name } = word;
  const length = name.length > 4 ? 2 : 1;
  const right = shuffled(groupsOf(name.slice(1), length), random)[0]!;
  const at = name.indexOf(right, 1);
  const filled = (group: string) =>
    name.slice(0, at) + group + name.slice(at + right.length);
  const names = new Set(words.map((each) => each.name));
  const wrong = shuffled(
    [...new Set(words.flatMap((each) => groupsOf(each.name, length)))],
    random,
  )
    .filter((group) => !sameSound(group, right) && !names.has(filled(group)))
    .sort((a, b) => closeness(b, right) - closeness(a, right));
  return {
    fill_spelling: filled("_"),
    sel_part: choicesOf(right, wrong, 6, random),
  };
}
