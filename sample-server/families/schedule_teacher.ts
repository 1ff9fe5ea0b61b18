/*
 * Lists teachers and shows one of them. The list is narrowed by campus and then by nickname before
 * records are built, and pagedList wraps the result, unlike the pageOf used for other campus
 * lists.
 */
import { teacherDetail, teacherRecord } from "../booking/records";
import { findTeacher, isAt, matches, teachers } from "../booking/school";
import { defineHandlers } from "../handlers";
import { pagedList, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleTeacher/list": (call) =>
    pagedList(
      teachers
        .filter((teacher) => isAt(teacher.campuses, call.body))
        .filter(({ nickname }) => matches(nickname, call.body))
        .map((teacher) => teacherRecord(call, teacher)),
      call.body,
    ),
  "/ScheduleTeacher/detail": (call) =>
    teacherDetail(call, findTeacher(requiredNumber(call.body, "teacher_id"))),
});
