/*
 * Gives out lesson media and keeps track of study. Opening a lesson notes the day for a signed-in
 * student, while the progress requests read and record how far that student has come.
 */
import { lastPlaceOf, lessonMedia, study } from "../catalogue/contents";
import { productOf } from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { dayText } from "../dates";
import { numberOf, requiredNumber, signedIn, userState } from "../school";

/** The day on which a student last opened a lesson. */
export const lastLesson = userState(() => ({ day: "" }));

export const handlers = defineHandlers({
  "/study/source": (call) => {
    const media = lessonMedia(call, requiredNumber(call.body, "source_id"));
    const { school, user } = call;
    // Comes after lessonMedia, so a lesson that is refused by an error does not count as opened.
    // Guests leave no trace.
    if (user) lastLesson({ school, user }).day = dayText(Date.now());
    return media;
  },
  "/study/lastProcess": signedIn((call) =>
    lastPlaceOf(call, productOf(call.body, "product_id")),
  ),
  "/study/log": signedIn((call) =>
    study(
      call,
      requiredNumber(call.body, "source_id"),
      numberOf(call.body, "time"),
    ),
  ),
});
