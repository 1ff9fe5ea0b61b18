/** Ids and type codes arrive as numbers or as texts; they are the same when their values are equal. */
export function sameValue(
  one: number | string | null | undefined,
  other: number | string | null | undefined,
): boolean {
  return one !== undefined && one !== null && String(one) === String(other);
}
