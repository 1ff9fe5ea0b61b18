/**
 * For what the server can only switch to and fro: when an answer was lost, another tap could undo what has been
 * done, so the server is asked first how things stand. Resolves to whether it is now as wanted. One switch
 * may serve several things, each named with the wish.
 */
export function sureSwitch<Thing = void>(
  flip: (thing: Thing) => Promise<unknown>,
  /** False when the server doesn't say. */
  ask: (thing: Thing) => Promise<{ is_collect?: unknown } | null | false>,
): (wanted: 0 | 1, thing: Thing) => Promise<boolean> {
  const unsure = new Set<Thing>();
  return async (wanted, thing) => {
    if (unsure.has(thing)) {
      const now = await ask(thing);
      if (!now) return false;
      unsure.delete(thing);
      if (Number(now.is_collect) === wanted) return true;
    }
    try {
      return (await flip(thing)) !== false;
    } catch (error) {
      unsure.add(thing);
      throw error;
    }
  };
}
