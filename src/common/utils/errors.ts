import { showMessage } from "@/platform/dialogs";
import { PageLeft } from "./stay";

export function errorMessage(error: unknown): string {
  return (error instanceof Error && error.message) || "操作失败，请稍后重试";
}

/** Shows what went wrong in a dialog with a single button. */
export async function alertError(error: unknown): Promise<void> {
  if (!(error instanceof PageLeft)) await showMessage(errorMessage(error));
}
