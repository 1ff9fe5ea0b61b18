import type { ExamInfo } from "../../src/common/api/exam";
import { examProducts } from "../question_bank/papers";
import { defineHandlers } from "../handlers";
import { Refusal, requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/Exam/info": signedIn(({ body }): ExamInfo => {
    const id = requiredNumber(body, "product_id");
    const exam = examProducts.find((each) => each.id === id);
    if (!exam) throw new Refusal("考试不存在");
    return {
      name: exam.name,
      question_ids: exam.questionIds,
      info: {
        answer_time: exam.minutes,
        open_watermark: 0,
        watermark_text: "",
      },
    };
  }),
});
