/** The pages of vocabulary learning. */
const at = (path: string) => `/pages/listPackage/${path}`;
const notebook = (name: string) => at(`notebookCenterPage/${name}`);
const folder = (name: string) => at(`${name}/${name}`);

export const wordPages = {
  /** All word books of the school. */
  shop: notebook("notebookCenterPage"),
  /** How much of a book is learned a day; takes its `id`. */
  plan: notebook("notebookSetPage"),
  /** Studies the current book. */
  home: notebook("wordStudyPage"),
  /** Where a book is bought; takes its `id`. */
  product: notebook("noteBookDetailPage"),
  units: notebook("studyingPage"),
  learn: notebook("memorizeWordPage"),
  word: folder("wordExplainPage"),
  reviewDays: folder("reviewStudyPage"),
  review: folder("reviewWordPage"),
  studyOver: folder("studyOverPage"),
  reviewOver: at("studyOverPage/reviewOverPage"),
  practice: folder("practiceWordModePage"),
  settings: folder("wordStudySetPage"),
  records: folder("studyDataListPage"),
  wordLists: folder("studyDataPage"),
  notebook: folder("wordCenterPage"),
  search: folder("searchWordPage"),
  newWords: folder("studyNewWordPage"),
  sizeTest: folder("wordsDetectionPage"),
  sizeReport: at("wordsDetectionPage/wordsDetectionReportPage"),
  listening: folder("listenExamPage"),
  listeningReport: at("listenExamPage/listenExamReportPage"),
  mockTest: folder("wordMoniExamPage"),
};

/** Reports mistakes in a word. */
export const feedbackPage = "/pages/userPackage/MyFeedbackPage/MyFeedformPage";
