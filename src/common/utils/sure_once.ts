import { LoginNeeded, Refused } from "./errors";

/**
 * For what can be done only once: when a request fails, its answer alone may have got lost, and another try would be
 * refused. So `ask` finds out whether it is done, and what it finds takes the place of the reply. A refusal is
 * believed, unless an earlier try may have done it, or `mayBeDone` says so from the start.
 */
export function sureOnce({ mayBeDone = false } = {}) {
  let isUnsure = mayBeDone;
  return async <Reply, Found>(
    request: Promise<Reply>,
    ask: () => Promise<Found | false | undefined>,
  ): Promise<Reply | Found> => {
    const reply = await request.catch(async (error: unknown) => {
      if (error instanceof LoginNeeded) throw error;
      isUnsure ||= !(error instanceof Refused);
      const found = isUnsure && (await ask().catch(() => undefined));
      if (!found) throw error;
      return found;
    });
    if (reply !== false) isUnsure = mayBeDone;
    return reply;
  };
}
