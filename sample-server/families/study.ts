/** What a student opens in a course. */
import { lessonMedia } from "../catalogue/contents";
import { defineHandlers } from "../handlers";
import { requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/study/source": ({ body }) => lessonMedia(requiredNumber(body, "source_id")),
});
