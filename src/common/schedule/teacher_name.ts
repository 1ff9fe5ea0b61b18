/** A teacher's name as cards show it: shorter when others are named after it. */
export function shortenTeacherName(
  name: string | undefined,
  assistants = 0,
  longest = assistants > 0 ? 6 : 10,
): string {
  const letters = [...(name ?? "")];
  return letters.length > longest
    ? `${letters.slice(0, longest).join("")}…`
    : letters.join("");
}
