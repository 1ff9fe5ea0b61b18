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

/** The main teacher of a session by the name given, and how many teach it in all. */
export const withAssistants = (name: string, assistants: number) =>
  assistants ? `${name} 等${assistants + 1}位老师` : name;
