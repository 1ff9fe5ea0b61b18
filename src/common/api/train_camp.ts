import { endpoint, type Id, type LooseBody, type LooseReply } from "./endpoint";

export const trainCampAll = endpoint<LooseBody, LooseReply>("/TrainCamp/all");
export const trainCampCourse = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/course",
);
export const trainCampGetCourseService = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/getCourseService",
);
export const trainCampGetMonthCalendar = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/getMonthCalendar",
);
export const trainCampGetSource = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/getSource",
);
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
export const trainCampLog = endpoint<LooseBody, LooseReply>("/TrainCamp/log");
export const trainCampMyCert = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/myCert",
);
export const trainCampDetail = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/detail",
);
export const trainCampGetDayCourse = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/getDayCourse",
);
export const trainCampHomeWork = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/homeWork",
);
export const trainCampPoints = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/points",
);
