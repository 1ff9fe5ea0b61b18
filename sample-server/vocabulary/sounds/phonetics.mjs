/** Turns what a speech synthesiser writes into what dictionaries print. */

const vowel = /[aeiouæɑɒɔəɜɪʊʌ]/;
/** What a syllable may begin with; the longest one goes to the stressed syllable. */
const onset =
  /(?:s(?:[pk][lrj]?|tr?|kw|[mnlwj])|[pbkɡf][lrj]?|[td][rwj]?|[kɡ]w|θ[rj]?|ʃr?|tʃ|dʒ|[vmnh]j?|[szðʒlrwj])$/;

function stressSyllables(text) {
  const [first = "", ...more] = text.split(/(?=[ˈˌ])/);
  return more.reduce((before, part) => {
    const consonants = /[^aeiouæɑɒɔəɜɪʊʌːˈˌ]*$/.exec(before)?.[0] ?? "";
    const taken =
      consonants === before ? consonants : (onset.exec(consonants)?.[0] ?? "");
    const kept = before.slice(0, before.length - taken.length);
    return kept + part[0] + taken + part.slice(1);
  }, first);
}

export function tidyPhonetics(raw, word, accent) {
  let text = raw
    .trim()
    .replaceAll("ɹ", "r")
    .replaceAll("ᵻ", "ɪ")
    .replaceAll("ɐ", "ə")
    .replaceAll("ɚ", "ər")
    .replaceAll("ɾ", "t")
    .replaceAll("ɛ", "e")
    .replaceAll("oː", "ɔː");
  if (accent === "us") {
    text = text
      .replaceAll("ɜː", "ɜːr")
      .replaceAll(/ɔ(?![ːɪ])/g, "ɑː")
      .replaceAll(/r{2,}/g, "r");
  } else {
    text = text.replaceAll(/([ˈˌ])iə/g, "$1ɪə").replace(/(?<![aeɔ])ɪ$/, "i");
    // Said only before a vowel.
    if (/re?$/.test(word) && /[əː]$/.test(text)) text += "(r)";
  }
  text = stressSyllables(text)
    .replace(/^e(?=[nmŋ]|k[sˈ]|ɡ[zˈ])/, "ɪ")
    .replace(/^iː(?=ˈ)/, "ɪ")
    .replace(/ŋ(?=ˈ[kɡ])/, "n")
    .replace("uːə", "uə")
    // After the main stress dictionaries mark no other.
    .replace(/(?<=ˈ.*)ˌ/g, "");
  const syllables = text.match(
    new RegExp(`(?:aɪ|aʊ|eɪ|oʊ|əʊ|ɔɪ|ɪə|eə|ʊə|${vowel.source})ː?`, "g"),
  );
  return syllables?.length === 1 ? text.replace("ˈ", "") : text;
}
