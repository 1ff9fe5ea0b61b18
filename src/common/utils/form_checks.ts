import { showMessage } from "@/platform/dialogs";

/** The first failed check of a form is told to the user; true when there is none. */
export function passes(checks: [failed: boolean, message: string][]): boolean {
  const failed = checks.find(([isFailed]) => isFailed);
  if (failed) void showMessage(failed[1]);
  return !failed;
}
