/**
 * The number in a field, after an input. Pasted and suggested ones come with blanks and the country's prefix, which
 * the browser's own `maxlength` would count.
 */
export function typedNumber(
  { target }: Event,
  before: string,
  maxlength = Infinity,
): string {
  const field = target as HTMLInputElement;
  const { value, selectionEnd } = field;
  let number = value.replace(/\D/g, "").replace(/^(00)?86(?=1\d{7})/, "");
  // One digit too many pushes out no other. What has been too long all along may be shortened.
  if (number.length > maxlength && number.length >= before.length)
    number = before;
  if (number !== value) {
    const behind = value.length - (selectionEnd ?? value.length);
    const caret = Math.max(0, number.length - behind);
    field.value = number;
    if (behind) field.setSelectionRange(caret, caret);
  }
  return number;
}
