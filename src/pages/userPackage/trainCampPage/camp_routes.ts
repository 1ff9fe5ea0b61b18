/** Where the parts of a camp's day lead, from its day as from its lists. */
import type { Id } from "@/common/api/endpoint";
import type { WatermarkSetting } from "@/common/api/product";
import {
  trainCampGetSource,
  type CampCourse,
  type CampHomework,
} from "@/common/api/train_camp";
import { merchantId } from "@/common/store/global_store";
import { formatToday } from "@/common/utils/format";
import { replayPage } from "@/common/utils/main_pages";
import { authOpenPage } from "@/common/utils/navigation";
import { askResume } from "@/common/utils/practice_start";
import { openReplay } from "@/common/utils/replay";
import { stayOnPage } from "@/common/utils/stay";

/**
 * Both ids travel together: the lesson pages and the source request need the period as well as the
 * camp.
 */
export interface CampIds {
  /** The camp. */
  id: Id;
  /** Its period. */
  attr_id: Id;
}

const lists = "/pages/userPackage/trainCampCenterPage";
/**
 * The keys are the names that openCampPage accepts, so a page added here can be opened at once and
 * a mistyped name fails to compile.
 */
export const campPages = {
  service: `${lists}/trainCourseServicePage`,
  certificates: `${lists}/trainCertBookPage`,
  homeworkList: `${lists}/trainHomeworkPage`,
  quizList: `${lists}/trainStablePage`,
  courseList: `${lists}/trainCoursePage`,
  homework: `${lists}/traindoHomeworkPage`,
  quiz: `${lists}/trainStableAnswerPage`,
};

const campPractice = "/pages/examPackage/examCenterPage/campPracticePage";

/**
 * Goes through authOpenPage like the other routes here, with the params handed on as they are.
 */
export const openCampPage = (
  name: keyof typeof campPages,
  params: Record<string, unknown>,
) => authOpenPage(campPages[name], "navigateTo", params);

/** `currentIndex`: the place of the course in its list. */
export function playLesson(
  { id: goodsId, attr_id }: CampIds,
  { id, material }: CampCourse,
  currentIndex?: number,
): void {
  // The page's `id` is the course; the camp's own id goes along as `goodsId`. Without material the
  // type is undefined.
  authOpenPage(
    "/pages/shopPackage/MediaStudyPage/MediaStudyCampPage",
    "navigateTo",
    { id, goodsId, currentIndex, attr_id, type: material?.file_type },
  );
}

/** A recorded live lesson. An action for `useBusy`. */
export async function playRecordedLesson(
  { id: product_id, attr_id }: CampIds,
  { id, course_type, date }: CampCourse,
): Promise<void> {
  // Here the camp's id is sent as `product_id`, and `id` is again the course.
  const source = await stayOnPage()(
    trainCampGetSource({ m_id: merchantId(), id, product_id, attr_id }),
  );
  // Without a source there is nothing to play, and the action ends without a message.
  if (!source) return;
  // Today counts as ahead too. The dates are compared as they stand, so both must be written in
  // the same sortable form, year first and zero-padded.
  const isAhead = course_type === "live" && date >= formatToday();
  // Only its day leads into the room.
  if (isAhead && !source.video?.video_id)
    throw new Error("直播课请在当天的学习任务中进入");
  // A source without a video still opens the replay, with an empty record in its place.
  openReplay(source.id, source.video ?? {});
}

/**
 * Takes the id of a live room, not of a course; the type tells the replay page which of the two it
 * got.
 */
export const playRoomRecording = (id?: Id) =>
  authOpenPage(replayPage, "navigateTo", { id, type: "playerback" });

/** Offers to go on with what was begun earlier first. An action for `useBusy`. */
export async function practiseHomework(
  { id }: Pick<CampIds, "id">,
  course: CampCourse,
  { question_ids }: CampHomework,
  watermark: WatermarkSetting | undefined,
): Promise<void> {
  // Earlier work is looked up by course and practice type, the same pair that is passed on below
  // as `target_id` and `practice_type`.
  const last_practice_id = await askResume({
    targetId: course.id,
    practiceType: "traincamp",
    title: "温馨提示",
    text: "您上次有未完成的作业，是否继续?",
  });
  // Only undefined stops here; any other answer, even 0 or an empty one, goes on to the practice
  // page.
  if (last_practice_id === undefined) return;
  // `id` is the camp and `target_id` the course. The watermark fields stay undefined when no
  // setting was given.
  authOpenPage(campPractice, "navigateTo", {
    target_id: course.id,
    question_ids,
    practice_title: `训练营${course.date}作业`,
    id,
    last_practice_id,
    practice_type: "traincamp",
    openwater: watermark?.open_watermark,
    watertext: watermark?.watermark_text,
  });
}
