/*
 * Turns a dashboard entry into a navigation. An entry of the feature type is looked up by its code
 * in a table that gives a route and a function building its parameters from the bank's id and
 * access. Other entries go by their own path: the course list, a tab, or a plain page. The feature
 * check comes first, so the path of such an entry is not looked at.
 */
import type { Id } from "@/common/api/endpoint";
import type { BankAccess, DashboardEntry } from "@/common/api/question";
import { switchTab } from "@/platform/pages";
import { courseList } from "./main_pages";
import { authOpenPage, openPage, type EntryParams } from "./navigation";

const featureType = 4;
const exam = "/pages/examPackage";

type Params = (id: Id | undefined, power: BankAccess) => EntryParams;
const withAccess: Params = (id, power) => ({ id, power });
const withBank: Params = (id) => ({ id });

/** The features of a question bank by their codes. */
const StudyFeature: Record<number, [route: string, params: Params]> = {
  142: [`${exam}/chapterListPage/chapterListPage`, withAccess],
  143: [`${exam}/moniexamListPage/moniexamListPage`, withAccess],
  144: [`${exam}/priacticeDayListPage/priacticeDayListPage`, withAccess],
  145: [`${exam}/guessWrongPage/guessWrongPage`, withAccess],
  146: [`${exam}/practiceWrongListPage/practiceWrongListPage`, withAccess],
  147: [
    "/pages/userPackage/MyPracticeHistoryPage/MyPracticeHistoryPage",
    (id) => ({ id, type: "" }),
  ],
  148: [`${exam}/examCenterPage/MyNotePage`, withBank],
  149: [`${exam}/qustionCollectListPage/qustionCollectListPage`, withBank],
  150: [
    `${exam}/questionRankPage/questionRankPage`,
    (id) => ({ id, paper_id: 0, type: 1 }),
  ],
  157: [`${exam}/weakImprovementPage/weakForgetPage`, () => ({})],
  160: [
    "/pages/reportPackage/questionReportPage/questionReportPage",
    withAccess,
  ],
};
/**
 * Where a feature code missing from the table leads, without parameters.
 */
const practiceSettings = `${exam}/questionSetPage/questionSetPage`;

/**
 * Compared by their beginning, so a path with a query behind it still counts as a tab.
 */
const tabs = [
  "/pages/mainPackage/ShopCenterPage/ShopCenterPage",
  "/pages/mainPackage/InformationCenterPage/InformationCenterPage",
];

/** Opens what a dashboard entry stands for. The study centre keeps its bank list first. */
export function openStudyFeature(
  entry: DashboardEntry,
  bankId: Id | undefined,
  power: BankAccess,
): void {
  const { path_url: path, type, id, default_param } = entry.pageInfo;
  // The type and the code may be numbers or texts, so both are converted before use.
  if (Number(type) === featureType) {
    const [route, params] = StudyFeature[Number(id)] ?? [
      practiceSettings,
      () => ({}),
    ];
    authOpenPage(route, "navigateTo", params(bankId, power));
  } else if (path === courseList) {
    openPage(path, "navigateTo", { product_type: default_param });
  } else if (tabs.some((tab) => path.startsWith(tab))) {
    switchTab(path);
  } else {
    // The id here is the entry's own parameter, not the bank's. A `default_param` that is missing,
    // 0 or no number leaves `product_type` undefined.
    openPage(path, "navigateTo", {
      id: entry.page_param,
      name: entry.name,
      product_type: Number(default_param) || undefined,
    });
  }
}
