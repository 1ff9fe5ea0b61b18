export interface TextPart {
  text: string;
  isKeyword: boolean;
}

/** Cuts an answer at the expected keywords, which come as one text separated by "、". */
export function markKeywords(
  text: string,
  keywords?: string | number | null,
): TextPart[] {
  const words = String(keywords ?? "")
    .split("、")
    .map((word) => word.trim())
    .filter(Boolean)
    // The longer of two words that begin alike is the one that was meant.
    .sort((one, other) => other.length - one.length)
    .map((word) => word.replace(/[\\^$.*+?()[\]{}|]/g, "\\$&"));
  if (words.length === 0) return [{ text, isKeyword: false }];
  // With a group in the pattern the matches stand at the odd places.
  return text
    .split(new RegExp(`(${words.join("|")})`))
    .map((part, index) => ({ text: part, isKeyword: index % 2 === 1 }))
    .filter((part) => part.text);
}
