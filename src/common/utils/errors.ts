import { showMessage } from "@/platform/dialogs";

export function errorMessage(error: unknown): string {
  return (error instanceof Error && error.message) || "操作失败，请稍后重试";
}

/** Shows what went wrong in a dialog with a single button. */
export function alertError(error: unknown): Promise<void> {
  return showMessage(errorMessage(error));
}
