import { campHomework } from "../question_bank/papers";
import {
  Refusal,
  requiredNumber,
  signedIn,
  userState,
  type Handlers,
} from "../school";

/** Courses whose homework has been handed in. */
export const finishedHomework = userState(() => new Set<number>());

export const handlers: Handlers = {
  "/TrainCamp/homeWorkSubmit": signedIn((call) => {
    const id = requiredNumber(call.body, "course_id");
    if (!campHomework.some((homework) => homework.id === id)) {
      throw new Refusal("作业不存在");
    }
    finishedHomework(call).add(id);
  }),
};
