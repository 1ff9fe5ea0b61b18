import type { CourseDay } from "./calendar_types";
import type { ClockHomeworkAnswer, ClockHomeworkTask } from "./clock";
import { endpoint, type Id, type PageQuery } from "./endpoint";
import type { WatermarkSetting } from "./product_types";
import type { LiveRecording, PlayableMedia, StudyReport } from "./study";

/** A period as its students see it; `CampSpec` is what is sold. */
export interface CampPeriod {
  name: string;
  stage_str: string;
  open_start_str: string;
  open_end_str: string;
  product: { name: string };
}

export interface CampHomeworkAnswer extends ClockHomeworkAnswer {
  id: number;
  /** Above 0 once questions were handed in. */
  practice_id: number;
}

/** 1 a text with files, 2 questions. */
export type HomeworkWay = 1 | 2;

export interface CampHomework extends ClockHomeworkTask<CampHomeworkAnswer> {
  work_way: HomeworkWay;
  question_ids: string;
}

export type CampCourseKind = "video" | "audio" | "live" | "live_video";

export interface CampCourse {
  id: number;
  type_name: string;
  title: string;
  course_type: CampCourseKind;
  date: string;
  /** Videos and sounds. */
  material?: { time_str: string; file_type: string } | null;
  homework?: CampHomework | null;
  /** Set when the course has a quiz. */
  language_points: string;
}

/** Live lessons also say how to enter them. */
export interface CampDayCourse extends CampCourse {
  live_status_str?: string;
  start_time?: string;
  end_time?: string;
  /** 1 on air, 0 not begun, below 0 over. */
  is_join?: number;
  /** 2 when there is a recording. */
  live_status?: number;
  live_room_id?: Id;
  student_code?: string;
  /** 2 opens the vendor's triple template. */
  type?: number;
}

/** 1 when done: the lesson, the homework, the quiz. */
export interface CampStudyDone {
  studynum: number;
  homeword: number;
  languagenum: number;
}

export interface CampDay {
  is_unlock: number;
  unlock_msg: string;
  done_count: number;
  tip: string;
  course?: CampDayCourse | null;
  study_done_info: CampStudyDone;
  product: WatermarkSetting;
}

/** A course in the lists of all courses, homework and quizzes. */
export interface CampCourseRow extends CampCourse {
  is_unlock: number;
  unlock_msg: string;
  product_id: number;
  product_attr_id: number;
  course_status_done: number;
  course_status_str: string;
  points_status_done: number;
  my?: CampHomeworkAnswer | null;
  status_str: string;
  waterinfo: WatermarkSetting;
}

/** A course as the camp's product page lists it. */
export interface CampCatalogRow {
  id: number;
  title: string;
  type_name: string;
  material?: { file_type: string; time: number; time_str: string } | null;
  /** 1: anybody may try it. */
  is_watch: number;
}

export interface CampLesson {
  id: number;
  /** `time` is its length in seconds. */
  material?: (PlayableMedia & { file_type: string; time: number }) | null;
  study?: Pick<PlayableMedia, "last_time" | "total_process"> | null;
  video?: LiveRecording | null;
}

/** A text with blanks, each marked "____#1____". */
export interface CampPoints {
  name: string;
  attr_title: string;
  content: string;
  input_count: number;
  /** Empty until it is handed in. */
  user_input: string[];
  /** The text as the student filled it in, and with the right answers. */
  user_points: string;
  points: string;
}

export interface CampGroupService {
  /** The class group's code; empty when there is no group. */
  qrcode: string;
}

/** Addresses of pictures, empty until the certificates are given. */
export interface CampCertificates {
  enrol_cert: string;
  graduate_cert: string;
}

export const trainCampAll = endpoint<
  PageQuery & { attr_id: Id },
  CampCourseRow[]
>("/TrainCamp/all");
export const trainCampCourse = endpoint<
  PageQuery & { product_id: Id; attr_id?: Id },
  CampCatalogRow[]
>("/TrainCamp/course");
export const trainCampGetCourseService = endpoint<
  { product_attr_id: Id },
  CampGroupService
>("/TrainCamp/getCourseService");
/** `day_number` days around `day`, or without it the month. */
export const trainCampGetMonthCalendar = endpoint<
  { attr_id: Id; day?: string; day_number?: 6 },
  CourseDay[]
>("/TrainCamp/getMonthCalendar");
export const trainCampGetSource = endpoint<
  { id: Id; product_id: Id; attr_id: Id },
  CampLesson
>("/TrainCamp/getSource");
/** Hands in a course's homework: questions (nothing more), a text with files, or a filled-in quiz. */
export const trainCampHomeWorkSubmit = endpoint<
  {
    course_id: Id;
    content?: string;
    file_url?: string;
    point_input?: string;
    points?: string;
  },
  unknown
>("/TrainCamp/homeWorkSubmit");
export const trainCampLog = endpoint<StudyReport, unknown>("/TrainCamp/log");
export const trainCampMyCert = endpoint<{ attr_id: Id }, CampCertificates>(
  "/TrainCamp/myCert",
);
export const trainCampDetail = endpoint<
  { product_id: Id; attr_id: Id },
  CampPeriod
>("/TrainCamp/detail");
export const trainCampGetDayCourse = endpoint<
  { product_id: Id; attr_id: Id; day: string },
  CampDay
>("/TrainCamp/getDayCourse");
export const trainCampHomeWork = endpoint<{ course_id: Id }, CampHomework>(
  "/TrainCamp/homeWork",
);
export const trainCampPoints = endpoint<{ course_id: Id }, CampPoints>(
  "/TrainCamp/points",
);
