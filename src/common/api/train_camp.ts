import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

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
export const trainCampHomeWorkSubmit = endpoint<LooseBody, LooseReply>(
  "/TrainCamp/homeWorkSubmit",
);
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
