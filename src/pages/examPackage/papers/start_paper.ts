import type { Id } from "@/common/api/endpoint";
import type { QuestionPaper } from "@/common/api/question";
import { authOpenPage } from "@/common/utils/navigation";
import { askResume } from "@/common/utils/practice_start";

/** Opens a paper, where the student may go on with what was interrupted. False when they have turned away. */
export async function startPaper(
  { id, test_time }: QuestionPaper,
  title: string,
  product_id: Id | undefined,
): Promise<boolean> {
  const practice_id = await askResume({
    targetId: id,
    practiceType: "exam",
    title: "温馨提示",
    text: "您上次有未完成的考试，是否继续?",
  });
  if (practice_id === undefined) return false;
  authOpenPage(
    "/pages/examPackage/examCenterPage/paperExamPage",
    "navigateTo",
    {
      id,
      product_id,
      title,
      chooseQindex: 0,
      practice_id: practice_id || "",
      test_time,
    },
  );
  return true;
}
