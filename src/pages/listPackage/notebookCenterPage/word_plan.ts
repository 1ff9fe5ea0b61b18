/** How much of a word book is learned a day. */
import type { WordPlan } from "@/common/api/word";

/** Words to review for each new one. */
export const ratios = [1, 2, 3] as const;
export type Ratio = (typeof ratios)[number];

export const ratioOf = (rate: unknown): Ratio =>
  ratios.find((ratio) => ratio === Number(rate)) ?? 1;

export type PlanRow = WordPlan["plans"][number] & { again_study_count: number };

export const planRows = (plans: WordPlan["plans"], ratio: Ratio): PlanRow[] =>
  plans.map((plan) => ({
    ...plan,
    again_study_count: ratio * Number(plan.new_word_count),
  }));

/** The place of the plan in force, or -1. */
export const chosenPlan = (plans: WordPlan["plans"]): number =>
  plans.findLastIndex(({ checked }) => Number(checked) === 1);
