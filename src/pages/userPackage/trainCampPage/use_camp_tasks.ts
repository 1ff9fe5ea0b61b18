/*
 * Turns a tap on a course of the camp's day into the page or live room that fits it. Lessons
 * branch by course type, homework by its way of working and by whether a report exists, and the
 * pages themselves are opened through the camp routes. Lessons and homework each have their own
 * busy flag, while replays and quizzes open directly.
 */
import type { CampDay, CampDayCourse } from "@/common/api/train_camp";
import { useBusy } from "@/common/composables/use_busy";
import { useUserStore } from "@/common/store/user_store";
import { openPracticeReport } from "@/common/utils/practice_start";
import { showMessage } from "@/platform/dialogs";
import { loadLiveModule, tripleTemplate } from "@/platform/live_rooms";
import {
  openCampPage,
  playLesson,
  playRecordedLesson,
  playRoomRecording,
  practiseHomework,
  type CampIds,
} from "./camp_routes";

/** The student's code lets them in: the server isn't asked. */
function enterRoom({ student_code, type }: CampDayCourse) {
  // Without the native module the tap ends here, before the code is looked at.
  const module = loadLiveModule("BJY-LiveUI-Module");
  if (!module) return;
  if (!student_code) throw new Error("直播间还没有准备好，请稍后再试");
  // The room's type picks the native method; Number() lets a type sent as text match as well.
  const start =
    Number(type) === tripleTemplate
      ? "startLiveTripleTemplateWithCode"
      : "startProfessionalLiveTemplateWithCode";
  module[start](student_code, useUserStore().userInfo?.nickname_two ?? "", {});
}

/** What the student can do on a day of the camp. */
export function useCampTasks(ids: CampIds) {
  // Any type other than the two live ones is played as an ordinary lesson.
  const [startLesson, isStarting] = useBusy(async (course: CampDayCourse) => {
    if (course.course_type === "live") enterRoom(course);
    else if (course.course_type === "live_video") {
      // Awaited so that the action lasts until the source has been fetched. The check for lessons
      // still ahead concerns the type "live", which has already branched off above.
      await playRecordedLesson(ids, course);
    } else playLesson(ids, course);
  });

  const [doHomework, isOpening] = useBusy(
    async (course: CampDayCourse, product: CampDay["product"] | undefined) => {
      const { homework } = course;
      if (!homework) return;
      // This way of working has its own page and needs no questions, so it is settled before the
      // checks below.
      if (Number(homework.work_way) === 1) {
        openCampPage("homework", { id: course.id });
        return;
      }
      // A missing practice id becomes NaN, which is not above 0, so homework without a report
      // falls through to the questions.
      const report = Number(homework.my?.practice_id);
      if (report > 0) {
        openPracticeReport(report);
        return;
      }
      // Checked after the report, so finished work can still be opened when no questions are set.
      if (!homework.question_ids) {
        await showMessage("作业未配置题目");
        return;
      }
      // The day's product serves as the watermark setting and may be undefined.
      await practiseHomework(ids, course, homework, product);
    },
  );

  return {
    startLesson,
    isStarting,
    doHomework,
    isOpening,
    replay: ({ live_room_id }: CampDayCourse) =>
      playRoomRecording(live_room_id),
    openQuiz: ({ id }: CampDayCourse) => openCampPage("quiz", { id }),
  };
}
