/** Servers send flags and codes as numbers or as texts; pages compare them as numbers. */

const codes = [
  /^is_/,
  /(^|_)(type|status|state|way|power|show|open)$/,
  /practice(mode|type)$/i,
  /^(btn_cancel|self|done|canPractice|hasQuestion|showimgtype|ai_user_like_log)$/,
];

/** Longer numbers, and those with leading zeros, aren't codes of the protocol. */
const codeAsText = /^(0|[1-9]\d{0,2})$/;

/** Makes numbers of all codes in a reply, however deep they lie. */
export function withNumericCodes(reply: unknown): unknown {
  if (typeof reply !== "object" || reply === null) return reply;
  const record = reply as Record<string, unknown>;
  for (const [field, value] of Object.entries(record)) {
    if (typeof value !== "string") withNumericCodes(value);
    else if (codeAsText.test(value) && codes.some((code) => code.test(field)))
      record[field] = Number(value);
  }
  return reply;
}
