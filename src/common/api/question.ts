import {
  endpoint,
  publicEndpoint,
  type LooseBody,
  type LooseReply,
} from "./endpoint";

export const questionAianalyze = endpoint<LooseBody, LooseReply>(
  "/question/Aianalyze",
);
export const questionAddCollect = endpoint<LooseBody, LooseReply>(
  "/question/addCollect",
);
export const questionAddNote = endpoint<LooseBody, LooseReply>(
  "/question/addNote",
  { loadingTime: 2000 },
);
export const questionAiLikeOrDislike = endpoint<LooseBody, LooseReply>(
  "/question/aiLikeOrDislike",
);
export const questionAnswer = endpoint<LooseBody, LooseReply>(
  "/question/answer",
  { loadingTime: 2000 },
);
export const questionChapters = publicEndpoint<LooseBody, LooseReply>(
  "/question/chapters",
);
export const questionCreateOrder = endpoint<LooseBody, LooseReply>(
  "/question/createOrder",
);
export const questionCreatePractice = endpoint<LooseBody, LooseReply>(
  "/question/createPractice",
);
export const questionDayPractice = endpoint<LooseBody, LooseReply>(
  "/question/dayPractice",
);
export const questionDayPracticeLog = endpoint<LooseBody, LooseReply>(
  "/question/dayPracticeLog",
);
export const questionDetail = endpoint<LooseBody, LooseReply>(
  "/question/detail",
);
export const questionFallibility = endpoint<LooseBody, LooseReply>(
  "/question/fallibility",
);
export const questionGetAnswerResult = endpoint<LooseBody, LooseReply>(
  "/question/getAnswerResult",
);
export const questionGetChapterStatistics = endpoint<LooseBody, LooseReply>(
  "/question/getChapterStatistics",
);
export const questionGetPaperQuestion = endpoint<LooseBody, LooseReply>(
  "/question/getPaperQuestion",
);
export const questionGetPreventForgetLibs = endpoint<LooseBody, LooseReply>(
  "/question/getPreventForgetLibs",
);
export const questionGetPreventForgetQuestions = endpoint<
  LooseBody,
  LooseReply
>("/question/getPreventForgetQuestions");
export const questionIntelligentSet = endpoint<LooseBody, LooseReply>(
  "/question/intelligentSet",
);
export const questionIsGoOpenLevel = endpoint<LooseBody, LooseReply>(
  "/question/isGoOpenLevel",
);
export const questionJoinQuestionLastID = endpoint<
  { id: number | string },
  unknown
>("/question/joinQuestionLastID");
export const questionJoinQuestionLog = endpoint<LooseBody, LooseReply>(
  "/question/joinQuestionLog",
);
export const questionLastPractice = endpoint<LooseBody, LooseReply>(
  "/question/lastPractice",
);
export const questionMyCorrection = endpoint<LooseBody, LooseReply>(
  "/question/myCorrection",
);
export const questionMyWrong = endpoint<LooseBody, LooseReply>(
  "/question/myWrong",
);
export const questionNote = endpoint<LooseBody, LooseReply>("/question/note");
export const questionPaper = endpoint<LooseBody, LooseReply>("/question/paper");
export const questionPaperRank = endpoint<LooseBody, LooseReply>(
  "/question/paperRank",
);
export const questionPracticeLog = endpoint<LooseBody, LooseReply>(
  "/question/practiceLog",
);
export const questionPreventForget = endpoint<LooseBody, LooseReply>(
  "/question/preventForget",
);
export const questionQuestionNames = publicEndpoint<LooseBody, LooseReply>(
  "/question/questionNames",
);
export const questionRank = endpoint<LooseBody, LooseReply>("/question/rank");
export const questionResetChapterProcess = endpoint<LooseBody, LooseReply>(
  "/question/resetChapterProcess",
);
export const questionSubmit = endpoint<LooseBody, LooseReply>(
  "/question/submit",
);
export const questionWrongChapters = endpoint<LooseBody, LooseReply>(
  "/question/wrongChapters",
);
export const questionAddPowerByAd = endpoint<LooseBody, LooseReply>(
  "/question/addPowerByAd",
);
export const questionChapterQuestion = endpoint<LooseBody, LooseReply>(
  "/question/chapterQuestion",
);
export const questionCheckDayPractice = endpoint<LooseBody, LooseReply>(
  "/question/checkDayPractice",
);
export const questionCorrection = endpoint<LooseBody, LooseReply>(
  "/question/correction",
);
export const questionDayPracticeInfoV2 = endpoint<LooseBody, LooseReply>(
  "/question/dayPracticeInfoV2",
);
export const questionGetAllLibs = endpoint<LooseBody, LooseReply>(
  "/question/getAllLibs",
);
export const questionGetOnlyChapter = endpoint<LooseBody, LooseReply>(
  "/question/getOnlyChapter",
);
export const questionGetPreventForgetChapter = endpoint<LooseBody, LooseReply>(
  "/question/getPreventForgetChapter",
);
export const questionGetWeakQuestions = endpoint<LooseBody, LooseReply>(
  "/question/getWeakQuestions",
);
export const questionGetWrongQuestionIds = endpoint<LooseBody, LooseReply>(
  "/question/getWrongQuestionIds",
);
export const questionIndex = publicEndpoint<LooseBody, LooseReply>(
  "/question/index",
);
export const questionIntelligent = endpoint<LooseBody, LooseReply>(
  "/question/intelligent",
);
export const questionNoteLike = endpoint<LooseBody, LooseReply>(
  "/question/noteLike",
  { loadingTime: 2000 },
);
export const questionPaperInfo = endpoint<LooseBody, LooseReply>(
  "/question/paperInfo",
);
export const questionPracticeType = endpoint<LooseBody, LooseReply>(
  "/question/practiceType",
);
export const questionQuestionAllById = endpoint<LooseBody, LooseReply>(
  "/question/questionAllById",
);
