/**
 * Loosely typed servers write one thing in many ways. Flags, codes, ids and counts come as numbers, as texts or as true
 * and false; pages compare and add them as numbers.
 */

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
  /^(id|index|like|current_page|last_page|today_practice_count|qnumber|practice_number)$|[pP]racticeNum$/;

/** Longer ones would be rounded. */
const numberAsText = /^(0|[1-9]\d{0,14})$/;

const isNumeric = (field: string, text: string): boolean =>
  (numberAsText.test(text) && numbers.test(field)) ||
  (codeAsText.test(text) && codes.some((code) => code.test(field)));

/** A list kept as joined text has one empty text when it is empty; one that rows were taken out of comes as a record. */
function asList(reply: object): object {
  if (Array.isArray(reply)) {
    return reply.length === 1 && reply[0] === "" ? [] : reply;
  }
  const places = Object.keys(reply);
  const isList = places.length > 0 && places.every((key) => /^\d+$/.test(key));
  return isList ? Object.values(reply) : reply;
}

/** Puts right whatever lies in a reply, however deep. Of a whole reply, true and false stay: they are no flags. */
export function typedReply(reply: unknown): unknown {
  if (typeof reply !== "object" || reply === null) return reply;
  const record = reply as Record<string, unknown>;
  for (const [field, value] of Object.entries(record)) {
    if (typeof value === "object") record[field] = typedReply(value);
    else if (typeof value === "boolean") record[field] = Number(value);
    else if (typeof value === "string" && isNumeric(field, value)) {
      record[field] = Number(value);
    }
  }
  return asList(record);
}
