import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const wordCollect = endpoint<LooseBody, LooseReply>("/word/collect");
export const wordDetail = endpoint<LooseBody, LooseReply>("/word/detail");
export const wordGetDayWords = endpoint<LooseBody, LooseReply>(
  "/word/getDayWords",
);
export const wordGetSettingData = publicEndpoint<LooseBody, LooseReply>(
  "/word/getSettingData",
);
export const wordGetwordAudioUrl = endpoint<LooseBody, LooseReply>(
  "/word/getwordAudioUrl",
);
export const wordInfo = publicEndpoint<LooseBody, LooseReply>("/word/info");
export const wordPracitce = endpoint<LooseBody, LooseReply>("/word/pracitce");
export const wordUserSetting = endpoint<LooseBody, LooseReply>(
  "/word/userSetting",
);
export const wordWordInterpretationSel = endpoint<LooseBody, LooseReply>(
  "/word/wordInterpretationSel",
);
export const wordCreateVocabularyTesting = endpoint<LooseBody, LooseReply>(
  "/word/createVocabularyTesting",
);
export const wordGetDayStudyInfo = endpoint<LooseBody, LooseReply>(
  "/word/getDayStudyInfo",
);
export const wordGetMonthCalendar = endpoint<LooseBody, LooseReply>(
  "/word/getMonthCalendar",
);
export const wordGetNextWord = endpoint<LooseBody, LooseReply>(
  "/word/getNextWord",
);
export const wordGetPracticeWordList = endpoint<LooseBody, LooseReply>(
  "/word/getPracticeWordList",
);
export const wordGetPracticeWordsIds = endpoint<LooseBody, LooseReply>(
  "/word/getPracticeWordsIds",
);
export const wordGetToday = endpoint<LooseBody, LooseReply>("/word/getToday");
export const wordGetUnit = endpoint<LooseBody, LooseReply>("/word/getUnit");
export const wordGetUnitWordList = endpoint<LooseBody, LooseReply>(
  "/word/getUnitWordList",
);
export const wordGetUnitWordListForOnlyName = endpoint<LooseBody, LooseReply>(
  "/word/getUnitWordListForOnlyName",
);
export const wordGetVocabularyTestingReport = endpoint<LooseBody, LooseReply>(
  "/word/getVocabularyTestingReport",
);
export const wordGetWordListByType = endpoint<LooseBody, LooseReply>(
  "/word/getWordListByType",
);
export const wordGetreviewDays = endpoint<LooseBody, LooseReply>(
  "/word/getreviewDays",
);
export const wordLatestStudy = endpoint<LooseBody, LooseReply>(
  "/word/latestStudy",
);
export const wordRestStudyLog = endpoint<LooseBody, LooseReply>(
  "/word/restStudyLog",
);
export const wordSetting = endpoint<LooseBody, LooseReply>("/word/setting");
export const wordStudyOverview = endpoint<LooseBody, LooseReply>(
  "/word/studyOverview",
);
export const wordWordFillBlank = endpoint<LooseBody, LooseReply>(
  "/word/wordFillBlank",
);
export const wordWordSels = endpoint<LooseBody, LooseReply>("/word/wordSels");
