import type { AssessInfo } from "@/common/api/product";

/** How long an assessment takes and what it asks, for a `<FactBox>`. */
export const assessFacts = (
  info: Partial<Pick<AssessInfo, "answer_time" | "question_count">> = {},
): [string, string][] => [
  [
    "总时长：",
    Number(info.answer_time) > 0 ? `${info.answer_time}分钟` : "不限制",
  ],
  ["总题量：", `${info.question_count ?? ""}题`],
];
