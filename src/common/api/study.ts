import { endpoint, publicEndpoint, type Id } from "./endpoint";
import type { CourseLesson } from "./product_types";

export interface StudyStatistics {
  /** Days, questions, minutes. */
  day: number;
  total_count: number;
  total_time: number;
  /** 1: the school rewards signing in every day. */
  open_sign_task: number;
  is_sign: number;
  saving_card_id: number;
  /** 1 while the points centre is open. */
  integral_center: number;
}

/** The recording of a live session, and what lets its player in. */
export interface LiveRecording {
  video_id: Id;
  player_token: string;
}

/** What players need to play, and to go on where the student stopped. */
export interface PlayableMedia {
  id: number;
  url: string;
  /** Seconds. */
  last_time?: number;
  total_process?: number;
}

export interface LessonMedia
  extends PlayableMedia, Pick<CourseLesson, "file_type"> {
  /** The HTML of a text. */
  content?: string;
  /** Recorded live sessions. */
  video?: LiveRecording | null;
}

/** How far the student is in a lesson: a place in it, not time spent. */
export interface StudyReport {
  source_id: Id;
  /** Seconds. */
  time: number;
}

/** Where the student stopped. */
export interface LessonResume {
  last_source_id: number;
  last_time: number;
  catalog_id: number;
}

export const studyGetStudyStatistics = endpoint<unknown, StudyStatistics>(
  "/study/getStudyStatistics",
);
/** May answer with the address of a picture to show. Whatever isn't a text, an empty list for instance, is none. */
export const studyLog = endpoint<StudyReport, string | object | null>(
  "/study/log",
);
/** Null when there is nothing to open. */
export const studySource = publicEndpoint<
  { source_id: Id },
  LessonMedia | null
>("/study/source");
/** Null before the first lesson. */
export const studyLastProcess = endpoint<
  { product_id: Id },
  LessonResume | null
>("/study/lastProcess");
