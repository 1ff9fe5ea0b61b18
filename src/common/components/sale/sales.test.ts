/*
 * Checks which moment a sale campaign counts down to: its own end for type 1, otherwise the end of
 * one of its periods.
 */
import type { DiscountCampaign } from "@/common/api/product";
import { expect, test } from "vitest";
import { campaignEnd } from "./sales";

// Each period is a pair of type and end, and type 1 means running.
test.each<[string, number, [type: number, end: number][], number]>([
  ["its own end", 1, [[1, 20]], 99],
  [
    "the running period",
    2,
    [
      [3, 10],
      [1, 20],
      [2, 30],
    ],
    20,
  ],
  [
    "the last running period",
    2,
    [
      [1, 10],
      [1, 20],
      [2, 30],
    ],
    20,
  ],
  [
    "the first period when none runs",
    2,
    [
      [2, 10],
      [2, 20],
    ],
    10,
  ],
  ["nothing without periods", 2, [], 0],
])("a campaign counts down to %s", (_, type, periods, end) => {
  // `end_time` is 99 throughout, so a campaign with periods that wrongly used it would show.
  const campaign: DiscountCampaign = {
    sub_title: "特惠",
    type,
    end_time: 99,
    period_time_attr: periods.map(([state, periodEnd]) => ({
      time: "10:00",
      type: state,
      discount: 8,
      end: periodEnd,
    })),
    goods: [],
  };
  expect(campaignEnd(campaign)).toBe(end);
});
