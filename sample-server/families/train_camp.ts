import { campHomework } from "../question_bank/papers";
import { defineHandlers } from "../handlers";
import { Refusal, requiredNumber, signedIn, userState } from "../school";

/** Courses whose homework has been handed in. */
export const finishedHomework = userState(() => new Set<number>());

export const handlers = defineHandlers({
  "/TrainCamp/homeWorkSubmit": signedIn((call) => {
    const id = requiredNumber(call.body, "course_id");
    if (!campHomework.some((homework) => homework.id === id)) {
      throw new Refusal("作业不存在");
    }
    finishedHomework(call).add(id);
  }),
});
