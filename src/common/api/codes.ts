/** Servers send flags, codes, ids and counts as numbers or as texts; pages compare and add them as numbers. */

const codes = [
  /^is_/,
  /(^|_)(type|status|state|way|power|show|open)$/,
  /practice(mode|type)$/i,
  /^(btn_cancel|self|done|canPractice|hasQuestion|showimgtype|ai_user_like_log|replacement)$/,
];

/** Longer numbers, and those with leading zeros, aren't codes of the protocol. */
const codeAsText = /^(0|[1-9]\d{0,2})$/;

/** An id under another name may be a vendor's, who wants it back as it came. */
const numbers =
  /^(id|index|like|current_page|last_page|today_practice_count)$|[pP]racticeNum$/;

/** Longer ones would be rounded. */
const numberAsText = /^(0|[1-9]\d{0,14})$/;

const isNumeric = (field: string, text: string): boolean =>
  (numberAsText.test(text) && numbers.test(field)) ||
  (codeAsText.test(text) && codes.some((code) => code.test(field)));

/** Makes numbers of all of them in a reply, however deep they lie. */
export function withNumericCodes(reply: unknown): unknown {
  if (typeof reply !== "object" || reply === null) return reply;
  const record = reply as Record<string, unknown>;
  for (const [field, value] of Object.entries(record)) {
    if (typeof value !== "string") withNumericCodes(value);
    else if (isNumeric(field, value)) record[field] = Number(value);
  }
  return reply;
}
