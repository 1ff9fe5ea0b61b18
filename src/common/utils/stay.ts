import { currentVisit } from "@/platform/pages";

/** What was under way no longer concerns whoever is looking at the screen: it ends without a word. */
export class PageLeft extends Error {}

export interface Stay {
  <T>(answer: Promise<T>): Promise<T>;
  /** For what has been waited for already, so that the page could be brought up to date in any case. */
  (): Promise<void>;
}

/**
 * For actions that open, ask or tell something once the server has answered. Call it as the action begins;
 * `await stay(request)` goes no further when the student has left the page meanwhile, even if only for a
 * moment.
 */
export function stayOnPage(): Stay {
  const visit = currentVisit();
  return async <T>(answer?: Promise<T>) => {
    const [result] = await Promise.allSettled([answer]);
    if (currentVisit() !== visit) throw new PageLeft();
    if (result.status === "rejected") throw result.reason;
    return result.value as T;
  };
}
