import { showMessage } from "@/platform/dialogs";

/** The first failed check of a form is told to the user; true when there is none. */
export function passes(checks: [failed: boolean, message: string][]): boolean {
  const failed = checks.find(([isFailed]) => isFailed);
  if (failed) void showMessage(failed[1]);
  return !failed;
}

/** Money above nothing, in plain figures: "0x5" and "1e3" are numbers too, but nobody means them. */
export function isAmount(typed: string | number): boolean {
  return /^[\d.]+$/.test(`${typed}`) && Number(typed) > 0;
}
