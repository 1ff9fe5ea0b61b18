/**
 * For what the server can only switch to and fro: when an answer was lost, another tap could undo what has been
 * done, so the server is asked first how things stand. Resolves to whether it is now as wanted.
 */
export function sureSwitch(
  flip: () => Promise<unknown>,
  /** False when the server doesn't say. */
  ask: () => Promise<{ is_collect?: unknown } | null | false>,
): (wanted: 0 | 1) => Promise<boolean> {
  let isUnsure = false;
  return async (wanted) => {
    if (isUnsure) {
      const now = await ask();
      if (!now) return false;
      isUnsure = false;
      if (Number(now.is_collect) === wanted) return true;
    }
    try {
      return (await flip()) !== false;
    } catch (error) {
      isUnsure = true;
      throw error;
    }
  };
}
