import type { AssessDimensionResult } from "@/common/api/assess_analysis";

/** Both ends of a dimension, each with its percentage. Which one is the stronger is the school's to say. */
export function polesOf({
  direction_info: [first, second],
  direction,
  rate,
  other_rate,
}: Omit<AssessDimensionResult, "catalog_name" | "anaylsis">) {
  const firstWins = direction?.mark === first.mark;
  return [
    { ...first, wins: firstWins, rate: firstWins ? rate : other_rate },
    { ...second, wins: !firstWins, rate: firstWins ? other_rate : rate },
  ];
}
