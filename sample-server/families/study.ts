/** What a student opens in a course. */
import { lessonMedia } from "../catalogue/contents";
import { defineHandlers } from "../handlers";
import { dayText } from "../dates";
import { requiredNumber, userState } from "../school";

/** The day on which a student last opened a lesson. */
export const lastLesson = userState(() => ({ day: "" }));

export const handlers = defineHandlers({
  "/study/source": ({ school, user, body }) => {
    const media = lessonMedia(requiredNumber(body, "source_id"));
    if (user) lastLesson({ school, user }).day = dayText(Date.now());
    return media;
  },
});
