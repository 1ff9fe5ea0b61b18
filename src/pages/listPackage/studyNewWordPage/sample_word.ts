/*
 * Builds one fixed word record for the preview, with no request to the server. Small helpers shape
 * the repeated parts: plain pairs of a text and its translation, and dictionary entries as HTML.
 */
import type { WordRecord } from "@/common/api/word";

const silent = (name: string, translate: string) => ({
  name,
  translate,
  voice_url: "",
});
/**
 * Joins all pairs into a single HTML string, each a paragraph with the English above the Chinese
 * in grey. The texts are inserted as they are, so a "<" or "&" in them would be read as markup.
 */
const entries = (texts: [english: string, chinese: string][]) =>
  texts
    .map(
      ([english, chinese]) =>
        `<p style="margin-bottom:8px">${english}<br><span style="color:#686e78">${chinese}</span></p>`,
    )
    .join("");
/**
 * The three examples share this one object, so a change made to one of them would show in all
 * three.
 */
const sentence = silent("This is a sample sentence.", "这是一个例句。");

/** Stands in for every word of the preview. */
export const sampleWord: WordRecord = {
  name: "sample",
  log_id: 0,
  is_collect: 0,
  is_shuji: 0,
  analysis: {
    analyzer: {
      phonetics: [
        { text: "英 /ˈsɑːmpl/", audio: "uk" },
        { text: "美 /ˈsæmpl/", audio: "us" },
      ],
    },
  },
  explains: ["n. 样品，样本", "v. 品尝，取样"],
  examples: [sentence, sentence, sentence],
  collins_dictionary: entries([
    ["A sample shows what the rest is like.", "样品，样本"],
    ["A sample of people is asked for all.", "抽样调查的人群"],
    ["A sample is taken to be tested.", "供检验的样本"],
    ["To sample food is to taste a little of it.", "品尝"],
    ["To sample a place is to get to know it.", "体验"],
  ]),
  oxford_dictionary: entries([
    ["a small part that shows the whole", "样品，样本"],
    ["to try a small amount of something", "品尝，尝试"],
  ]),
  phrases: [
    silent("free sample", "免费样品"),
    silent("random sample", "随机样本"),
    silent("sample size", "样本量"),
    silent("blood sample", "血样"),
    silent("sample survey", "抽样调查"),
  ],
  anagrams: [
    silent("samples", "复数"),
    silent("samples", "第三人称单数"),
    silent("sampling", "现在分词"),
    silent("sampled", "过去式"),
    silent("sampled", "过去分词"),
  ],
  derivatives: [
    silent("sampler", "n. 取样员"),
    silent("sampling", "n. 抽样"),
    silent("resample", "v. 重新取样"),
  ],
  etymology_story: "<p>词源故事示例。</p>",
};
