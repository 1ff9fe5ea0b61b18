/** What the student's own tab shows and leads to. */
import type { ServiceEntry } from "../../src/common/api/shop_index";
import { bookingPages } from "../../src/common/schedule/booking_pages";
import { savingCards } from "../catalogue/members";
import { dayText } from "../dates";
import { defineHandlers } from "../handlers";
import { studyRecord } from "../question_bank/access";
import { signedIn } from "../school";
import { hasSigned } from "./integral_center";

const mine = "/pages/userPackage";

/**
 * The order matters: the service list is cut into pages by position, so a row added in the middle
 * pushes later ones onto the next page.
 */
const services: [name: string, icon: string, page: string][] = [
  ["我的课程", "course", `${mine}/MyStudyPage/MyStudyPage`],
  ["我的题库", "question", `${mine}/MyQuestionListPage/MyQuestionListPage`],
  ["我的班级", "class", `${mine}/MyClassListPage/MyClassListPage`],
  ["我的考试", "exam", `${mine}/MyStudyPage/MyExamPage`],
  ["打卡督学", "clock", `${mine}/MyStudyPage/MyClockPage`],
  ["我的测评", "assess", `${mine}/MyAssessListPage/MyAssessListPage`],
  ["我的训练营", "traincamp", `${mine}/MyTrainCampPage/MyTrainCampPage`],
  ["我的收藏", "favourite", `${mine}/MyCollectListPage/MyCollectListPage`],
  ["我的课表", "timetable", bookingPages.timetable],
  ["会员卡包", "card", bookingPages.cardPack],
  ["约课订单", "booking", bookingPages.orders],
  ["会员订单", "member", bookingPages.cardOrders],
  ["砍价订单", "discount", bookingPages.activityOrders],
  ["我的证书", "certificate", `${mine}/MyCertsPage/MyCertsPage`],
  ["我的纠错", "correction", `${mine}/MyFeedbackPage/MyFeedWrongPage`],
  ["我的推广", "promotion", `${mine}/MyShareListPage/MyShareListPage`],
  ["我的收益", "income", `${mine}/MyIncomePage/MyIncomePage`],
  ["申请分销", "partner", "/pages/shopPackage/shareApplyPage/shareApplyPage"],
  ["精选课程", "live", `${mine}/MycollegeCoursePage/MycollegeCoursePage`],
  ["下载App", "download", "/pages/otherPackage/downAppPage/downAppPage"],
];

/**
 * The icon is only a file name without its ending: "course" becomes "/pictures/nav/course.png".
 */
const entries = services.map(([name, icon, page]): ServiceEntry => ({
  name,
  icon: `/pictures/nav/${icon}.png`,
  path_url: page,
}));

/**
 * The services go out in pages of eight. The last slice has no end, so it takes whatever is left:
 * the 20 rows above make pages of 8, 8 and 4.
 */
export const handlers = defineHandlers({
  "/index/serviceList": () => ({
    list: [entries.slice(0, 8), entries.slice(8, 16), entries.slice(16)],
    number: entries.length,
  }),
  "/study/getStudyStatistics": signedIn((call) => {
    const { practices } = studyRecord(call);
    // Answers of all practices in one flat list, whether or not the practice was handed in. The
    // same question answered in two practices counts twice.
    const answers = practices.flatMap((practice) => [
      ...practice.answers.values(),
    ]);
    // Starts from 0, so a student without practices gets 0 and not an error.
    const seconds = practices.reduce((sum, each) => sum + each.seconds, 0);
    // Days are counted by distinct date, so ten answers on one day make one day. Time goes out in
    // whole minutes, rounded: 100 seconds become 2, 80 become 1. Without a saving card the id is
    // 0.
    return {
      day: new Set(answers.map(({ at }) => dayText(at))).size,
      total_count: answers.length,
      total_time: Math.round(seconds / 60),
      open_sign_task: 1,
      is_sign: hasSigned(call) ? 1 : 0,
      saving_card_id: savingCards(call)[0]?.id ?? 0,
      integral_center: 1,
    };
  }),
});
