/** Daily practice. */
import type {
  DayPractice,
  DayPracticeLogRow,
  DayPracticeMonth,
} from "../../src/common/api/question";
import { bankAccess, requireBank, studyRecord } from "../question_bank/access";
import {
  daysInARow,
  findDayRecord,
  recentDaySets,
  practiceDay,
} from "../question_bank/dashboard";
import { daysOfMonth, dayText } from "../dates";
import { daySet } from "../question_bank/papers";
import { defineHandlers } from "../handlers";
import {
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
  type Call,
} from "../school";

/**
 * Offers a set of questions for each day and bank, and counts from the study record how steadily a
 * student has practised. Days are texts like 2024-05-09 throughout, and `dayOf` refuses other
 * shapes. That fixed width is what lets the code compare them directly, by equality and by order.
 */
function dayOf({ body }: Call): string {
  const day = requiredText(body, "day");
  if (!/^\d{4}-\d{2}-\d{2}$/.test(day)) throw new Refusal("日期格式错误");
  return day;
}

export const handlers = defineHandlers({
  "/question/dayPractice": signedIn((call): DayPractice => {
    const bankId = requiredNumber(call.body, "id");
    // Has to stop the request by throwing, since its result is not used, so it comes before the
    // set is fetched.
    requireBank(call, bankId);
    const { id, name, questionIds } = daySet(bankId, dayOf(call));
    return { id, name, question_ids: questionIds };
  }),

  "/question/dayPracticeLog": signedIn(({ body }): DayPracticeLogRow[] =>
    pageOf(recentDaySets(requiredNumber(body, "id"), 7), body).map(
      ({ id, name, day, questionIds }) => ({
        id,
        name,
        day,
        q_number: questionIds.length,
      }),
    ),
  ),

  "/question/dayPracticeInfoV2": signedIn((call): DayPracticeMonth => {
    const record = studyRecord(call);
    const bankId = requiredNumber(call.body, "id");
    const today = dayText(Date.now());
    // The first seven characters are year and month: 2024-05-09 gives 2024-05.
    const month = textOf(call.body, "month") || today.slice(0, 7);
    // Practices that were begun but not submitted don't count. Today's figure counts practices,
    // the total counts different days: two on one day and one on the next make a total of 2.
    const done = record.practices.filter(
      ({ type, bankId: bank, submittedAt }) =>
        type === "day" && bank === bankId && submittedAt,
    );
    return {
      practice_id: findDayRecord(record, bankId, today)?.id ?? 0,
      monthDayData: daysOfMonth(month).map((day) =>
        practiceDay(record, bankId, day),
      ),
      today_practice_count: done.filter(({ day }) => day === today).length,
      continuous_clock_num: daysInARow(record, bankId),
      total_clock_num: new Set(done.map(({ day }) => day)).size,
    };
  }),

  "/question/checkDayPractice": signedIn((call) => {
    // Days to come stay closed even with access to the bank; past ones can be made up for.
    const isOpen = bankAccess(call, requiredNumber(call.body, "id")) > 0;
    return {
      canPractice: isOpen && dayOf(call) <= dayText(Date.now()) ? 1 : 0,
    };
  }),
});
