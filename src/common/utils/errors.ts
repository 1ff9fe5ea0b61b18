import { showMessage } from "@/platform/dialogs";
import { topPage, type PageEntry } from "@/platform/pages";
import { PageLeft } from "./stay";

/** Asking again is of no use before somebody has signed in. */
export class LoginNeeded extends Error {}

/** The server has understood and says no: nothing has got lost on the way. */
export class Refused extends Error {}

/** The pages whose requests have failed, by the error. */
const origins = new WeakMap<Error, PageEntry | undefined>();

/** For the request layer: its error is told on the page that has asked, and nowhere else. */
export function noteOrigin(error: unknown, page: PageEntry | undefined): void {
  if (error instanceof Error) origins.set(error, page);
}

/** Texts for students are Chinese, or the server's. Whatever else goes wrong speaks to programmers. */
function isForStudents(error: unknown): error is Error {
  return (
    error instanceof Error &&
    error.name === "Error" &&
    (origins.has(error) || /\p{Script=Han}/u.test(error.message))
  );
}

/** What to tell a student; `otherwise` takes the place of a program error's own words. */
export function errorMessage(
  error: unknown,
  otherwise = "操作失败，请稍后重试",
): string {
  return (isForStudents(error) && error.message) || otherwise;
}

/**
 * Tells what went wrong, in a dialog with a single button where nothing else is given, unless the student has
 * left the page it is about.
 */
export async function alertError(
  error: unknown,
  tell: (message: string) => unknown = showMessage,
): Promise<void> {
  if (error instanceof PageLeft) return;
  if (!isForStudents(error)) console.error(error);
  const page = error instanceof Error ? origins.get(error) : undefined;
  if (!page || page === topPage()) await tell(errorMessage(error));
}
