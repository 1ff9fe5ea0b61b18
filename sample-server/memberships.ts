/** Who holds a member level or a saving card, and until when. Whoever sells or gives one extends it here. */
import { dayLength } from "./dates";
import type { Owner } from "./payments";
import {
  sampleLogin,
  userState,
  type Call,
  type SampleUser,
  type School,
} from "./school";

interface Term {
  itemId: number;
  from: number;
  until: number;
}

/** Terms follow one another, so that nobody loses a day by renewing early. `opening`: held from the start, in days. */
function termLog(opening: { itemId: number; days: number }[]) {
  const terms = userState(({ mobile }: SampleUser): Term[] =>
    (mobile === sampleLogin.mobile ? opening : []).map(({ itemId, days }) => ({
      itemId,
      from: Date.now(),
      until: Date.now() + days * dayLength,
    })),
  );
  const termsOf = (owner: Owner, itemId: number) =>
    terms(owner).filter((term) => term.itemId === itemId);

  /** 0 for what was never held. */
  const endOf = (owner: Owner, itemId: number) =>
    termsOf(owner, itemId).at(-1)?.until ?? 0;
  const isHeld = (owner: Owner, itemId: number) =>
    endOf(owner, itemId) > Date.now();

  /** Since when it has been held without a gap. */
  function startOf(owner: Owner, itemId: number): number {
    let start = 0;
    let end = 0;
    for (const { from, until } of termsOf(owner, itemId)) {
      if (from !== end) start = from;
      end = until;
    }
    return start;
  }
  /** Whole days since then. */
  const daysHeld = (owner: Owner, itemId: number) =>
    Math.floor((Date.now() - startOf(owner, itemId)) / dayLength);
  function extend(owner: Owner, itemId: number, days: number): void {
    const from = Math.max(endOf(owner, itemId), Date.now());
    terms(owner).push({ itemId, from, until: from + days * dayLength });
  }
  /** Everything held runs out now. */
  function lapse(owner: Owner): void {
    const now = Date.now();
    for (const term of terms(owner)) {
      term.from = Math.min(term.from, now);
      term.until = Math.min(term.until, now);
    }
  }
  const ever = (owner: Owner) => terms(owner).map(({ itemId }) => itemId);
  return { endOf, startOf, daysHeld, isHeld, extend, lapse, ever };
}

export const levelTerms = termLog([{ itemId: 2, days: 200 }]);
export const cardTerms = termLog([]);

export function isMember({ school, user }: Pick<Call, "school" | "user">) {
  if (!user) return false;
  const owner = { school, user };
  return levelTerms.ever(owner).some((id) => levelTerms.isHeld(owner, id));
}

/** Products that stay open while a level lasts. */
export const exclusiveProducts: Record<number, number[]> = { 2: [306, 503] };

export const isOpenToMember = (owner: Owner, productId: number) =>
  Object.entries(exclusiveProducts).some(
    ([levelId, products]) =>
      products.includes(productId) && levelTerms.isHeld(owner, Number(levelId)),
  );

/** To try what those see whose membership has run out. */
export function lapseMemberships(school: School): void {
  for (const user of school.users) {
    levelTerms.lapse({ school, user });
    cardTerms.lapse({ school, user });
  }
}
