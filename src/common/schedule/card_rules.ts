import { reactive, toValue, watch, type MaybeRefOrGetter } from "vue";

/** What can be unfolded of a card: its rules, and in them three lists and the notes. */
export type CardRuleFlag = "rules" | "shops" | "courses" | "teachers" | "notes";

/**
 * Which rules are unfolded in a list of cards, for `<CardRulePanel>`. Each flag is open on one card at most. New
 * `items` start folded.
 */
export function useCardRules(items: MaybeRefOrGetter<unknown>) {
  const open = reactive<Partial<Record<CardRuleFlag, number>>>({});

  const isOpen = (flag: CardRuleFlag, i: number) => open[flag] === i;

  function fold() {
    for (const flag of Object.keys(open) as CardRuleFlag[]) delete open[flag];
  }

  function toggle(flag: CardRuleFlag, i: number) {
    open[flag] = isOpen(flag, i) ? undefined : i;
  }

  function toggleRules(i: number) {
    const wasOpen = isOpen("rules", i);
    fold();
    if (!wasOpen) open.rules = i;
  }

  watch(() => toValue(items), fold);

  return { isOpen, toggle, toggleRules, fold };
}

export type CardRules = ReturnType<typeof useCardRules>;
