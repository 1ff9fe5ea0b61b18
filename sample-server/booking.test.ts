/*
 * Checks that the sample timetable agrees with itself: what the list of sessions says must hold in
 * their details too, and on the days that teachers, courses and packages name. The tests book
 * nothing themselves, so they share one school, filled once with sample bookings. Requests go
 * straight to the handlers through `send`, as the school's first user.
 */
import { expect, test } from "vitest";
import type {
  ScheduleCourseDetail,
  ScheduleSession,
  ScheduleSessionDetail,
  ScheduleTeacherDetail,
} from "../src/common/api/schedule_types";
import { addSampleBookings } from "./booking/sample_bookings";
import { campuses } from "./booking/school";
import { dayAfter, dayText } from "./dates";
import { createSchool } from "./school";
import { handlers as courseHandlers } from "./families/schedule_course";
import { handlers as teacherHandlers } from "./families/schedule_teacher";

const school = createSchool();
addSampleBookings(school);
/**
 * An unknown path gives `undefined` instead of an error, and `Reply` is a claim that nothing
 * checks.
 */
const send = <Reply>(path: string, body: Record<string, unknown>) =>
  ({ ...courseHandlers, ...teacherHandlers })[path]?.({
    school,
    user: school.users[0],
    body,
  }) as Reply;

const today = dayText(Date.now());
/**
 * `body` is spread last, so a caller may set another limit.
 */
const list = (body: Record<string, unknown>) =>
  send<ScheduleSession[]>("/ScheduleCourse/list", { limit: 50, ...body });
const detail = (id: number) =>
  send<ScheduleSessionDetail>("/ScheduleCourse/detail", { id });

test("whatever a campus offers can be opened, and says the same there", () => {
  for (const { id: shop_id } of campuses) {
    for (const class_type of [0, 1, 2]) {
      // Packages, type 2, are asked for without a day, the other types for today and tomorrow.
      for (const date of class_type === 2
        ? [""]
        : [today, dayAfter(today, 1)]) {
        const rows = list({ shop_id, class_type, date });
        // An id that occurs twice would make the set smaller than the list.
        expect(new Set(rows.map(({ id }) => id)).size).toBe(rows.length);
        for (const row of rows) {
          expect(detail(row.id)).toMatchObject({
            class_type,
            class_time_date: date,
            list_name: row.list_name,
            rest_number: row.rest_number,
            can_buy: row.can_buy,
          });
        }
      }
    }
  }
});

test("the days named by a teacher, a course and a package have sessions", () => {
  const teacher = send<ScheduleTeacherDetail>("/ScheduleTeacher/detail", {
    teacher_id: 1,
  });
  const course = send<ScheduleCourseDetail>("/ScheduleCourse/courseDetail", {
    course_id: 1,
  });
  const [offer] = list({ shop_id: 1, class_type: 2, date: "" });
  for (const series of [teacher, course, detail(offer!.id)]) {
    const { class_type, class_table_id, dates_array } = series;
    // Without this, an empty list of days would pass the loop below unchecked.
    expect(dates_array.length).toBeGreaterThan(3);
    for (const { value: date } of dates_array) {
      expect(
        list({ shop_id: 1, class_type, class_table_id, date }),
      ).not.toHaveLength(0);
    }
  }
});

test("tomorrow has a full page of classes, one of them with two free seats", () => {
  const date = dayAfter(today, 1);
  const rows = list({ shop_id: 1, class_type: 0, date });
  // The limit is 50, so twelve is the day's real number and not where the list was cut.
  expect(rows).toHaveLength(12);
  expect(rows.some((row) => row.rest_number === 2 && row.can_buy)).toBe(true);
  expect(rows.some((row) => row.btn_status_str === "已约满")).toBe(true);
});
