/**
 * Chinese keyboards on iPhones part the letters of a word by thin spaces until the student chooses how it is written,
 * and leave them in a field that is left before. Whoever typed "cpa" has typed no spaces.
 */
export const thinSpace = "\u2006";

/** Takes them out of every field before anything else hears that it was left. */
export function joinPartedLetters(): void {
  addEventListener(
    "change",
    ({ target: field }) => {
      const isTyped =
        field instanceof HTMLTextAreaElement ||
        (field instanceof HTMLInputElement && field.type !== "file");
      if (!isTyped || !field.value.includes(thinSpace)) return;
      field.value = field.value.replaceAll(thinSpace, "");
      field.dispatchEvent(new Event("input", { bubbles: true }));
    },
    true,
  );
}

/**
 * For whatever takes away the field that is being typed into: unless it is left before, its letters stay parted. Tells
 * whether there was one.
 */
export function finishTyping(): boolean {
  const field = document.activeElement;
  if (!(field instanceof HTMLElement)) return false;
  if (!field.matches("input, textarea")) return false;
  field.blur();
  return true;
}
