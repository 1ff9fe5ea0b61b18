/** Papers that are sold on their own. */
import { defineHandlers } from "../handlers";
import { sell } from "../payments";
import { studyRecord } from "../question_bank/access";
import { papers } from "../question_bank/papers";
import { Refusal, requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/question/createOrder": signedIn((call) => {
    const id = requiredNumber(call.body, "paper_id");
    const paper = papers.find((each) => each.id === id);
    const { boughtPapers } = studyRecord(call);
    if (!paper || paper.opens !== "buyers") throw new Refusal("试卷不存在");
    const refuseTwice = () => {
      if (boughtPapers.has(id)) throw new Refusal("您已购买该试卷");
    };
    refuseTwice();
    return sell(call, {
      title: paper.title,
      price: paper.price,
      deliver() {
        // Of two unpaid orders for a paper only one can be paid.
        refuseTwice();
        boughtPapers.add(id);
      },
      takeBack: () => boughtPapers.delete(id),
    });
  }),
});
