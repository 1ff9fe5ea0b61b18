import { topPage } from "@/platform/pages";

/** The student has gone elsewhere: what was under way ends without a word. */
export class PageLeft extends Error {}

/**
 * For actions that open, ask or tell something once the server has answered. Call it as the action begins;
 * `await stay(request)` goes no further when another page is in front by then.
 */
export function stayOnPage(): <T>(answer: Promise<T>) => Promise<T> {
  const page = topPage();
  return async (answer) => {
    const settled = await Promise.allSettled([answer]);
    if (topPage() !== page) throw new PageLeft();
    const [result] = settled;
    if (result.status === "rejected") throw result.reason;
    return result.value;
  };
}
