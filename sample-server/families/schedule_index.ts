/*
 * Answers for the campuses' start page: areas, campuses to choose from, and the summary of one
 * campus. Courses and campuses are filtered from shared lists, while the count of unread notices
 * comes from the notice board in schedule_message.
 */
import { shopRecord, courseRecord } from "../booking/records";
import {
  areas,
  campuses,
  courses,
  findCampus,
  matches,
} from "../booking/school";
import { defineHandlers } from "../handlers";
import { pageOf, requiredNumber, textOf } from "../school";
import { campusNotices } from "./schedule_message";

export const handlers = defineHandlers({
  "/scheduleIndex/thirdarea": () => areas,
  "/scheduleIndex/shopList": (call) => {
    // Number gives 0 for an empty text and for "0", so both switch the area filter off. The
    // comparison below is between texts, so the area is kept as text.
    const area = textOf(call.body, "province_id");
    const found = campuses
      .filter((campus) => !Number(area) || campus.area === area)
      .filter(({ name }) => matches(name, call.body))
      .map((campus) => shopRecord(call, campus));
    // Whoever chooses a campus sees them all.
    return call.body.page ? pageOf(found, call.body) : found;
  },
  "/scheduleIndex/shopInfo": (call) =>
    shopRecord(call, findCampus(requiredNumber(call.body, "shop_id"))),
  "/ScheduleIndex/index": (call) => {
    const campus = findCampus(requiredNumber(call.body, "shop_id"));
    // A guest has no notices to count, hence the 0. For a student, the notices without a
    // read_status are counted anew on every request.
    const { school, user } = call;
    return {
      banner: [1, 2, 3].map((picture) => ({
        img: `/pictures/campus/banner-${picture}.png`,
      })),
      course: courses
        .filter((course) => course.campuses.includes(campus.id))
        .slice(0, 6)
        .map(courseRecord),
      is_new_notice: user
        ? campusNotices({ school, user }).filter((each) => !each.read_status)
            .length
        : 0,
    };
  },
});
