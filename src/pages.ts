/*
 * Turns a text table with one page per line into the route entries that main.ts hands to the page
 * platform. The text is cut into lines and each line into cells once, when the module is first
 * loaded; after that the result is a plain array. A path serves two ends: main.ts builds the key
 * of the page's component from it, and pages.test.ts looks for the file of that name. So a page
 * that moves needs its row, its file and the links to it changed together. The import is of a type
 * alone, so reading the table loads nothing of the platform.
 */
import type { RouteEntry } from "@/platform/pages";

/**
 * The page table: route, title and marks. `custom bar` pages draw their own header, `refresh` pages take the
 * pull-down gesture, and on `quit` pages, which never lie on another, the phone's back key leaves the app.
 */
const table = `
pages/mainPackage/index/index | 首页 | entry, quit, custom bar
pages/mainPackage/NewHomePage/NewHomePage | 首页 | tab 0, quit, custom bar
pages/mainPackage/NewHomePage/NewCustomPage |  | custom bar
pages/mainPackage/MemberCenterPage/MemberCenterPage | 我的 | tab 4, quit, custom bar
pages/mainPackage/StudyCenterPage/StudyCenterPage | 题库 | tab 1, quit, custom bar
pages/mainPackage/ShopCenterPage/ShopCenterPage | 商城 | tab 2, quit, custom bar
pages/mainPackage/InformationCenterPage/InformationCenterPage | 资讯 | tab 3, quit, custom bar
pages/mainPackage/CartCenterPage/CartCenterPage | 购物车 | 
pages/mainPackage/UserCenterPage/UserCenterPage |  | custom bar
pages/mainPackage/CourseCenterPage/CourseCenterPage | 课程 | custom bar
pages/mainPackage/ClassCenterPage/ClassCenterPage | 班级 | custom bar
pages/mainPackage/SkillCenterPage/SkillCenterPage | 限时秒杀 | custom bar
pages/mainPackage/DiscountCenterPage/DiscountCenterPage | 限时折扣 | custom bar
pages/mainPackage/IntegralCenterPage/IntegralCenterPage | 积分中心 | 
pages/mainPackage/CourseCenterPage/GroupCenterPage | 组合商品 | custom bar
pages/mainPackage/CourseCenterPage/LiveCenterPage | 直播课 | custom bar
pages/mainPackage/ScheduleCenterPage/ScheduleCenterPage | 约课 | custom bar
pages/mainPackage/NewHomePage/CourseHomePage | 首页 | custom bar
pages/mainPackage/BuyCourseCenterPage/BuyCourseCenterPage | 买课 | custom bar
pages/mainPackage/MemberCenterPage/CourseMemberCenterPage | 我的 | custom bar
pages/mainPackage/examCenterPage/examCenterPage | 考试 | 
pages/mainPackage/clockCenterPage/clockCenterPage | 打卡督学 | 
pages/mainPackage/traincampCenterPage/traincampCenterPage | 训练营 | 
pages/mainPackage/assessCenterPage/assessCenterPage | 测评 | 
pages/mainPackage/shareApplyPage/shareApplyPage |  | custom bar
pages/mainPackage/wordCenterPage/wordCenterPage |  | custom bar
pages/shopPackage/InformationPage/InformationDetailPage | 文章详情 | 
pages/shopPackage/ShopDetailPage/ShopDetailPage |  | 
pages/shopPackage/ShopDetailPage/GoodsDetailPage |  | 
pages/shopPackage/ShopDetailPage/TrainingCampPage |  | 
pages/shopPackage/classListPage/classListPage | 班级 | 
pages/shopPackage/trainCampListPage/trainCampListPage | 训练营 | 
pages/shopPackage/shareApplyPage/shareApplyPage |  | custom bar
pages/shopPackage/ShopDetailPage/ClassDetailPage |  | 
pages/shopPackage/courseListPage/courseListPage | 精选课程 | 
pages/shopPackage/couponCenterPage/couponCenterPage | 优惠券 | 
pages/shopPackage/couponCenterPage/couponInfoPage | 优惠券 | 
pages/shopPackage/ShopGoodsRankPage/ShopGoodsRankPage | 热销排行榜 | custom bar, refresh
pages/shopPackage/moreDiscountPage/moreDiscountPage | 多件折扣专栏 | custom bar, refresh
pages/shopPackage/skillCenterPage/skillCenterPage | 限时秒杀 | custom bar
pages/shopPackage/discountCenterPage/discountCenterPage | 限时折扣 | custom bar
pages/shopPackage/ShopDetailPage/QuestionDetailPage |  | 
pages/shopPackage/ShopDetailPage/CouponDetailPage |  | 
pages/shopPackage/QuestionCenterPage/QuestionListPage |  | 
pages/shopPackage/QuestionCenterPage/StudyQuestionPage | 题库 | 
pages/shopPackage/QuestionCenterPage/QuestioncatPage |  | 
pages/shopPackage/ShopSearchPage/ShopSearchPage | 搜索 | 
pages/shopPackage/CommentListPage/CommentListPage | 用户评论 | 
pages/shopPackage/CreateOrderPage/CreateOrderPage | 确认订单 | 
pages/shopPackage/CreateOrderPage/CreateGiftOrderPage | 确认订单 | 
pages/shopPackage/CreateOrderPage/PaySuccessPage |  | 
pages/shopPackage/classificationSecond/classificationSecond |  | 
pages/shopPackage/MediaStudyPage/MediaStudyPage |  | 
pages/shopPackage/MediaStudyPage/MediaStudyCampPage |  | 
pages/shopPackage/ShopDetailPage/kefu | 客服 | 
pages/shopPackage/ShopDetailPage/ExchangeDetailPage |  | 
pages/shopPackage/CreateOrderPage/exchangeCreateOrderPage | 积分兑换 | 
pages/shopPackage/ErrorPage/ErrorPage | 温馨提示 | custom bar
pages/shopPackage/ErrorPage/ErrorPage2 | 温馨提示 | custom bar
pages/shopPackage/ErrorPage/ErrorPage3 | 温馨提示 | 
pages/shopPackage/productBuyListPage/productBuyListPage | 购买记录 | 
pages/shopPackage/questionSetListPage/questionSetListPage |  | 
pages/thirdPackage/qaCenterPage/qaCenterPage |  | custom bar
pages/listPackage/StudyCenterPage/StudyCenterPage |  | custom bar
pages/listPackage/notebookCenterPage/notebookCenterPage |  | custom bar
pages/listPackage/notebookCenterPage/notebookSetPage |  | custom bar
pages/listPackage/notebookCenterPage/wordStudyPage |  | custom bar
pages/listPackage/notebookCenterPage/studyingPage | 背单词 | 
pages/listPackage/notebookCenterPage/memorizeWordPage |  | 
pages/listPackage/wordExplainPage/wordExplainPage | 单词详解 | 
pages/listPackage/reviewStudyPage/reviewStudyPage | 复习单词 | custom bar
pages/listPackage/reviewWordPage/reviewWordPage | 复习单词 | 
pages/listPackage/wordCenterPage/wordCenterPage | 生词本 | custom bar
pages/listPackage/wordStudySetPage/wordStudySetPage | 学习设置 | 
pages/listPackage/searchWordPage/searchWordPage | 搜索 | 
pages/listPackage/studyNewWordPage/studyNewWordPage | 生词练习 | custom bar
pages/listPackage/studyOverPage/studyOverPage | 学习小结 | custom bar
pages/listPackage/studyDataListPage/studyDataListPage | 数据记录 | custom bar
pages/listPackage/studyDataPage/studyDataPage | 学习数据 | 
pages/listPackage/practiceWordModePage/practiceWordModePage |  | 
pages/listPackage/wordMoniExamPage/wordMoniExamPage |  | custom bar
pages/listPackage/wordExamReportPage/wordExamReportPage |  | custom bar
pages/listPackage/wordsDetectionPage/wordsDetectionPage |  | custom bar
pages/listPackage/wordsDetectionPage/wordsDetectionReportPage |  | custom bar
pages/listPackage/listenExamPage/listenExamPage |  | custom bar
pages/listPackage/listenExamPage/listenExamReportPage |  | custom bar
pages/listPackage/notebookCenterPage/noteBookDetailPage |  | 
pages/listPackage/studyOverPage/reviewOverPage |  | custom bar
pages/listPackage/liveingDataPage/liveingDataPage | 最近直播 | 
pages/schedulePackage/appointmentCenterPage/appointmentCenterPage | 约课 | custom bar
pages/schedulePackage/appointmentDetailPage/appointmentDetailPage |  | 
pages/schedulePackage/schoolHomePage/schoolHomePage |  | 
pages/schedulePackage/teacherHomePage/teacherHomePage |  | 
pages/schedulePackage/createOrderPage/createOrderPage | 提交订单 | 
pages/schedulePackage/CommentListPage/CommentListPage | 学员评价 | 
pages/schedulePackage/userCardDetailPage/userCardDetailPage |  | 
pages/schedulePackage/activityDetailPage/activityDetailPage |  | 
pages/schedulePackage/bargainDetailPage/bargainDetailPage |  | 
pages/schedulePackage/bargainDetailPage/bargainDoingDetailPage | 砍价活动 | custom bar
pages/schedulePackage/BuyCourseCenterPage/BuyCourseCenterPage | 活动 | custom bar
pages/schedulePackage/createOrderPage/paySuccessPage | 支付成功 | 
pages/schedulePackage/MyOrderListPage/MyOrderListPage | 我的订单 | custom bar, refresh
pages/schedulePackage/MyOrderListPage/MyCardOrdersPage | 我的订单 | 
pages/schedulePackage/MyOrderListPage/MyActivityOrdersPage | 活动/砍价 | custom bar
pages/schedulePackage/MyOrderDetailPage/MyCardOrderDetailPage | 订单详情 | 
pages/schedulePackage/MyOrderDetailPage/MyActivityOrderDetailPage | 订单详情 | 
pages/schedulePackage/MyOrderDetailPage/MyOrderDetailPage |  | 
pages/schedulePackage/toCommentPage/toCommentPage | 发布评价 | 
pages/schedulePackage/commonSearchPage/commonSearchPage | 搜索 | 
pages/schedulePackage/MyCourseTablePage/MyCourseTablePage | 我的课表 | custom bar
pages/schedulePackage/userCardPackPage/userCardPackPage | 会员卡包 | custom bar
pages/schedulePackage/barginCenterPage/barginCenterPage | 砍价活动 | custom bar
pages/schedulePackage/messagePage/messagePage | 消息通知 | 
pages/schedulePackage/messagePage/messageDetailPage | 消息通知 | 
pages/schedulePackage/SignInPage/SignInPage | 扫码签到 | 
pages/schedulePackage/courseCenterPage/courseCenterPage | 课程 | 
pages/schedulePackage/teacherCenterPage/teacherCenterPage | 教师 | 
pages/schedulePackage/courseCenterPage/courseBagCenterPage | 课包 | 
pages/schedulePackage/shopCenterPage/shopCenterPage | 全部门店 | 
pages/schedulePackage/appointmentDetailPage/courseDetailPage |  | 
pages/otherPackage/downAppPage/downAppPage | app下载 | 
pages/otherPackage/CouponGoodsPage/CouponGoodsPage | 商品券 | 
pages/otherPackage/CouponSharePage/CouponSharePage | 推荐有奖 | 
pages/otherPackage/examListPage/examListPage | 考试 | 
pages/otherPackage/clockListPage/clockListPage | 打卡督学 | 
pages/otherPackage/examDetailPage/examDetailPage |  | 
pages/otherPackage/examLogListPage/examLogListPage | 我的考试记录 | 
pages/otherPackage/clockDetailPage/clockDetailPage |  | 
pages/otherPackage/clockChaptersPage/clockChaptersPage | 所有章节 | 
pages/otherPackage/clockChaptersPage/clockHomeworkPage | 打卡督学 | 
pages/otherPackage/clockServicePage/MyStudyLogPage | 学习记录 | 
pages/otherPackage/clockServicePage/clockNoticePage | 服务通知 | 
pages/otherPackage/clockServicePage/dayClockLogPage |  | custom bar
pages/otherPackage/clockServicePage/courseServicePage | 班群服务 | 
pages/otherPackage/clockServicePage/clockNoticeDetailPage | 通知 | 
pages/otherPackage/assessCenterPage/assessListPage | 测评 | 
pages/otherPackage/assessCenterPage/assessDetailPage |  | 
pages/otherPackage/assessCenterPage/evaluationPracticePage | 测评 | 
pages/otherPackage/assessCenterPage/reportListPage | 测评报告 | 
pages/otherPackage/assessCenterPage/answerReportPage |  | custom bar
pages/otherPackage/qaCenterPage/qaCenterPage |  | custom bar
pages/otherPackage/qaCenterPage/qaDetailPage | 问答详情 | 
pages/otherPackage/qaCenterPage/qaTopicListPage |  | custom bar
pages/otherPackage/qaCenterPage/qaTopicDetailPage | 话题详情 | custom bar
pages/otherPackage/qaCenterPage/qaAskToUserPage |  | custom bar
pages/otherPackage/qaCenterPage/qaAskSuccessPage |  | custom bar
pages/otherPackage/qaCenterPage/qaUserPage | 答主详情 | custom bar
pages/otherPackage/qaCenterPage/qaAskLogPage | 编辑记录 | 
pages/otherPackage/qaCenterPage/myAskDetailPage | 问答详情 | 
pages/otherPackage/AnswererInvitePage/AnswererInvitePage | 我的资料 | custom bar
pages/otherPackage/wordCenterPage/wordDetailPage |  | custom bar
pages/otherPackage/wordCenterPage/wordStudyPage |  | 
pages/reportPackage/questionReportPage/questionReportPage | 数据报告 | custom bar
pages/examPackage/EverydayStudyPage/EverydayStudyPage | 练习历史 | 
pages/examPackage/examCenterPage/dayPracticePage | 每日一练 | 
pages/examPackage/priacticeDayListPage/priacticeDayListPage | 每日一练 | custom bar
pages/examPackage/examCenterPage/TestReportPage | 练习报告 | 
pages/examPackage/AmendPage/AmendPage | 纠错 | 
pages/examPackage/examCenterPage/MyNotePage | 我的笔记 | 
pages/examPackage/examCenterPage/chapterPracticePage | 章节练习 | 
pages/examPackage/examCenterPage/clockPracticePage |  | 
pages/examPackage/examHistoryListPage/examHistoryListPage | 历年真题 | 
pages/examPackage/chapterListPage/chapterListPage | 章节练习 | custom bar
pages/examPackage/moniexamListPage/moniexamListPage |  | custom bar
pages/examPackage/guessWrongPage/guessWrongPage |  | custom bar
pages/examPackage/moniexamListPage/moniexamDetailPage |  | custom bar
pages/examPackage/moniexamListPage/moniexamhistoryPage | 模考记录 | 
pages/examPackage/practiceWrongListPage/practiceWrongListPage | 错题巩固 | custom bar
pages/examPackage/qustionCollectListPage/qustionCollectListPage | 我的收藏 | custom bar
pages/examPackage/examCenterPage/paperExamPage |  | custom bar
pages/examPackage/examCenterPage/singleQuestionPage |  | 
pages/examPackage/questionRankPage/questionRankPage | 刷题排行榜 | 
pages/examPackage/examCenterPage/noteQuestionPage |  | 
pages/examPackage/questionSetPage/questionSetPage | 题库设置 | 
pages/examPackage/questionRankPage/questionPaperRankPage | 排行榜 | 
pages/examPackage/examCenterPage/noteInfoQuestionPage |  | 
pages/examPackage/examCenterPage/campPracticePage | 作业 | 
pages/examPackage/examCenterPage/packPracticePage | 习题单 | 
pages/examPackage/examCenterPage/directExamPage |  | 
pages/examPackage/examCenterPage/examReportPage |  | 
pages/examPackage/weakImprovementPage/weakImprovementPage |  | custom bar
pages/examPackage/weakImprovementPage/weakForgetPage |  | custom bar
pages/examPackage/weakImprovementPage/mindQeustionPage |  | custom bar
pages/examPackage/weakImprovementPage/forgetChapterPage | 我的抗遗忘 | 
pages/examPackage/examCenterPage/forgetPracticePage |  | 
pages/userPackage/LoginPage/LoginPage | 登录 | 
pages/userPackage/LoginPage/H5LoginPage | 登录 | custom bar
pages/userPackage/LoginPage/webLoginPage | 业务处理中 | 
pages/userPackage/LoginPage/forgetPwd | 忘记密码 | 
pages/userPackage/LoginPage/collegeLoginPage | 登录 | custom bar
pages/userPackage/MyAddressListPage/MyAddressListPage | 地址管理 | 
pages/userPackage/AddOrUpdateAddressPage/AddOrUpdateAddressPage | 地址详情 | 
pages/userPackage/MyWallet/MyWallet | 会员储值 | 
pages/userPackage/userWalletRightPage/userWalletRightPage | 会员储值 | 
pages/userPackage/MyWalletLogPage/MyWalletLogPage | 交易记录 | 
pages/userPackage/MyOrderListPage/MyOrderListPage | 我的订单 | 
pages/userPackage/MyOrderDetailPage/MyOrderDetailPage | 订单详情 | 
pages/userPackage/MyCartListPage/MyCartListPage | 购物车 | 
pages/userPackage/MyUserInfo/MyUserInfo | 编辑资料 | 
pages/userPackage/ShowShippingPage/ShowShippingPage | 卖家已发货 | 
pages/userPackage/RefundPage/RefundPage | 申请售后 | 
pages/userPackage/RefundPage/RefundInfoPage | 售后进度 | 
pages/userPackage/RefundPage/RefundhistoryPage | 售后进度 | 
pages/userPackage/MyCommentListPage/addCommentPage | 评价 | 
pages/userPackage/MyUsercenterPage/MyUsercenterPage | 会员中心 | custom bar
pages/userPackage/MyUsercenterPage/MyUserPackagePage | 会员权益 | custom bar
pages/userPackage/MyCouponPage/MyCouponPage | 我的优惠券 | 
pages/userPackage/MyCouponPage/MyCouponOrderDetailPage | 订单详情 | 
pages/userPackage/MyExchangePage/MyExchangePage | 兑换码 | 
pages/userPackage/MyTrainCampPage/MyTrainCampPage | 我的训练营 | 
pages/userPackage/MyAssessListPage/MyAssessListPage | 我的测评 | 
pages/userPackage/MyCertsPage/MyCertsPage | 我的证书 | 
pages/userPackage/MyPracticeHistoryPage/MyPracticeHistoryPage | 答题记录 | 
pages/userPackage/MyClassListPage/MyClassListPage | 我的班级 | 
pages/userPackage/MyQuestionListPage/MyQuestionListPage | 我的题库 | 
pages/userPackage/MyStudyPage/MyStudyPage | 我的课程 | 
pages/userPackage/MyGiftPage/MyGiftPage | 我的赠品 | 
pages/userPackage/MyAboutPage/MyAboutPage |  | 
pages/userPackage/MyIncomePage/MyIncomePage | 我的收益 | 
pages/userPackage/MyShareListPage/MyShareListPage | 我的推广 | 
pages/userPackage/MyExchangeIntergal/MyExchangeIntergal | 积分中心 | custom bar
pages/userPackage/MyExchangeIntergal/myExchangeLogPage | 积分明细 | 
pages/userPackage/MyExchangeIntergal/myExchangeOrderPage | 我的兑换 | 
pages/userPackage/MyExchangeIntergal/myExchangeOrderDetailPage | 兑换详情 | 
pages/userPackage/ShareWithdrawalPage/ShareWithdrawalPage | 提现 | 
pages/userPackage/MyFeedbackPage/MyFeedbackPage | 意见反馈 | 
pages/userPackage/MyFeedbackPage/MyFeedWrongPage | 我的纠错 | 
pages/userPackage/MyFeedbackPage/MyFeedformPage | 意见反馈 | custom bar
pages/userPackage/SettingPage/SettingPage | 设置 | 
pages/userPackage/SettingPage/AccountPage | 账户与安全 | 
pages/userPackage/SettingPage/Checkcode | 短信验证 | 
pages/userPackage/SettingPage/RestPwd | 修改密码 | 
pages/userPackage/userRightsPage/userRightsPage | 会员权益 | 
pages/userPackage/MyCollectListPage/MyCollectListPage | 我的收藏 | 
pages/userPackage/MyCodeLogPage/MyCodeLogPage | 兑换记录 | 
pages/userPackage/LiveClass/LiveClass | 直播课 | refresh
pages/userPackage/LiveClass/LiveClassInfoPage |  | refresh
pages/userPackage/LiveClass/LiveVidePlayerPage |  | 
pages/userPackage/trainCampPage/trainCampPage | 我的训练营 | refresh
pages/userPackage/trainCampPage/trainCampInfoPage | 训练营 | custom bar, refresh
pages/userPackage/trainCampCenterPage/trainStablePage | 知识巩固 | refresh
pages/userPackage/trainCampCenterPage/trainHomeworkPage | 全部作业 | refresh
pages/userPackage/trainCampCenterPage/trainCoursePage | 全部课程 | refresh
pages/userPackage/trainCampCenterPage/traindoHomeworkPage | 课后作业 | refresh
pages/userPackage/trainCampCenterPage/trainCertBookPage | 我的证书 | 
pages/userPackage/trainCampCenterPage/trainStableAnswerPage | 知识点巩固 | 
pages/userPackage/trainCampCenterPage/trainCourseServicePage | 班群服务 | 
pages/userPackage/MycollegeCoursePage/MycollegeCoursePage |  | 
pages/userPackage/MyStudyPage/MyExamPage | 我的考试 | 
pages/userPackage/MyStudyPage/MyClockPage | 打卡督学 | 
pages/userPackage/PackageQrcodeDetail/PackageQrcodeDetail |  | custom bar
pages/userPackage/PackageQrcodeDetail/shareCouponPage |  | custom bar
pages/userPackage/PackageQrcodeDetail/shareCouponInfoPage |  | custom bar
`;

/**
 * Reads one line of the table by position: path, title, marks. The cells carry no names, so their
 * order is the format. For example, `pages/userPackage/LiveClass/LiveClass | 直播课 | refresh` gives
 * that path and title, `refresh` true, `customBar` and `isEntry` false and no `tabIndex`. Nothing
 * is checked here: a misspelt mark leaves its flag false without an error, and a misspelt path
 * goes through as it is, to be caught by the test that looks for the files. A title may be empty,
 * and several pages share one, such as 首页, so the path is what tells pages apart.
 */
function parseRow(row: string): RouteEntry {
  // Trimming each cell lets the rows put spaces around the bars; without it the path would end in
  // a space and match no file. A row that ends in a bar has an empty last cell, which means no
  // marks. The defaults cover a row with fewer bars: `pages/a/b` alone would get an empty title
  // and empty marks, where an undefined `marks` would make the `includes` calls below throw. Cells
  // after the third are dropped, so a title can't hold a bar itself: the rest of it would be read
  // as the marks, and the real marks would be lost.
  const [path = "", title = "", marks = ""] = row
    .split("|")
    .map((cell) => cell.trim());
  // The number is written in the mark because the rows don't stand in tab order: the member page,
  // tab 4, comes before tabs 1, 2 and 3. Moving a row therefore leaves the tabs as they are, while
  // two rows with the same number would both keep it. One digit is read, so `tab 12` would come
  // out as 1. Without the mark `exec` returns null, and the page is no tab. The search runs over
  // the marks alone, so a path or title with such words in it has no effect.
  const tab = /tab (\d)/.exec(marks);
  // The flags look for a mark anywhere in the cell, so order and commas don't matter: `tab 3,
  // quit, custom bar` and `custom bar, quit, tab 3` give the same entry. The spelling does:
  // `custom bar` needs its one space, and capitals count. As a part of a word is enough, a new
  // mark must not contain an old one; `no refresh` would switch `refresh` on. For the tab, the
  // match is tested and not its number: `tab 0` gives the index 0, which a test of the number
  // itself would take for no tab at all. Pages without the mark get undefined.
  return {
    path,
    title,
    customBar: marks.includes("custom bar"),
    refresh: marks.includes("refresh"),
    isEntry: marks.includes("entry"),
    tabIndex: tab ? Number(tab[1]) : undefined,
  };
}

/**
 * The template text begins and ends with a line break. Trimming it first keeps these from becoming
 * two rows with an empty path, which the test would report as missing `src/.vue`. A blank line
 * between rows isn't removed and would become such an entry, so groups of pages can't be set apart
 * that way, and a comment line inside the text would be read as a page, too. The entries keep the
 * order of the rows, and a path listed twice would give two entries. `map` also passes an index
 * and the whole array, which `parseRow` doesn't take.
 */
export const routes: RouteEntry[] = table.trim().split("\n").map(parseRow);
