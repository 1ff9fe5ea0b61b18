/** A text with numbered blanks, each marked "____#1____", that a student fills in. */
export interface Blank {
  text: string;
  /** It stands in the text, and can't be changed any more. */
  isConfirmed: boolean;
}

export const emptyBlanks = (count: number): Blank[] =>
  Array.from({ length: count }, () => ({ text: "", isConfirmed: false }));

const escapes: Record<string, string> = {
  "&": "&amp;",
  "<": "&lt;",
  ">": "&gt;",
  '"': "&quot;",
  "'": "&#39;",
};

/** The text is HTML, the answers are not. */
export function fillBlanks(content: string, blanks: Blank[]): string {
  return content.replace(/____#(\d+)____/g, (marker, number: string) => {
    const blank = blanks[Number(number) - 1];
    if (!blank?.isConfirmed) return marker;
    const text = blank.text.replace(/[&<>"']/g, (sign) => escapes[sign] ?? "");
    return `&nbsp;${text}&nbsp;`;
  });
}
