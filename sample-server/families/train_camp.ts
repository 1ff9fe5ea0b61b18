import { campHomework } from "../question_bank/papers";
import { defineHandlers } from "../handlers";
import { campCourses } from "../catalogue/contents";
import { productOf, specOf } from "../catalogue/products";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  signedIn,
  userState,
} from "../school";

/** Courses whose homework has been handed in. */
export const finishedHomework = userState(() => new Set<number>());

export const handlers = defineHandlers({
  "/TrainCamp/course": signedIn(({ body }) => {
    const product = productOf(body, "product_id");
    const { id } = specOf(product, numberOf(body, "attr_id"));
    return pageOf(campCourses(product, id), body);
  }),
  "/TrainCamp/homeWorkSubmit": signedIn((call) => {
    const id = requiredNumber(call.body, "course_id");
    if (!campHomework.some((homework) => homework.id === id)) {
      throw new Refusal("作业不存在");
    }
    finishedHomework(call).add(id);
  }),
});
