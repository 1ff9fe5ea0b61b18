import { matches } from "../booking/cards";
import { teacherDetail, teacherRecord } from "../booking/records";
import { findTeacher, teachers } from "../booking/school";
import { defineHandlers } from "../handlers";
import { numberOf, pagedList, requiredNumber } from "../school";

export const handlers = defineHandlers({
  "/ScheduleTeacher/list": (call) => {
    const campus = numberOf(call.body, "shop_id");
    return pagedList(
      teachers
        .filter((teacher) => !campus || teacher.campuses.includes(campus))
        .filter(({ nickname }) => matches(nickname, call.body))
        .map((teacher) => teacherRecord(call, teacher)),
      call.body,
    );
  },
  "/ScheduleTeacher/detail": (call) =>
    teacherDetail(call, findTeacher(requiredNumber(call.body, "teacher_id"))),
});
