/** The pages of classes at a campus: booking, cards, activities, orders. */
const at = (path: string) => `/pages/schedulePackage/${path}`;
const folder = (name: string) => at(`${name}/${name}`);
const main = (path: string) => `/pages/mainPackage/${path}`;

export const bookingPages = {
  /** In the tab bar of schools that live from their campuses. */
  homeTab: main("NewHomePage/CourseHomePage"),
  bookingTab: main("ScheduleCenterPage/ScheduleCenterPage"),
  catalogueTab: main("BuyCourseCenterPage/BuyCourseCenterPage"),
  myTab: main("MemberCenterPage/CourseMemberCenterPage"),

  /** What a campus offers day by day; takes `class_type`, `teacher_id` and `course_id`. */
  booking: folder("appointmentCenterPage"),
  search: folder("commonSearchPage"),
  /** A session, lesson or package; takes `id`, `shop_id` and `date`. */
  session: folder("appointmentDetailPage"),
  course: at("appointmentDetailPage/courseDetailPage"),
  campus: folder("schoolHomePage"),
  teacher: folder("teacherHomePage"),
  courses: folder("courseCenterPage"),
  packages: at("courseCenterPage/courseBagCenterPage"),
  teachers: folder("teacherCenterPage"),
  campuses: folder("shopCenterPage"),
  reviews: folder("CommentListPage"),

  confirm: folder("createOrderPage"),
  booked: at("createOrderPage/paySuccessPage"),

  /** Cards, sales and haggles; `class_type` is the tab to open. */
  catalogue: folder("BuyCourseCenterPage"),
  haggles: folder("barginCenterPage"),
  card: folder("userCardDetailPage"),
  sale: folder("activityDetailPage"),
  haggle: folder("bargainDetailPage"),
  haggleProgress: at("bargainDetailPage/bargainDoingDetailPage"),

  /** Takes the class type to open as `status`. */
  orders: folder("MyOrderListPage"),
  cardOrders: at("MyOrderListPage/MyCardOrdersPage"),
  activityOrders: at("MyOrderListPage/MyActivityOrdersPage"),
  order: folder("MyOrderDetailPage"),
  cardOrder: at("MyOrderDetailPage/MyCardOrderDetailPage"),
  activityOrder: at("MyOrderDetailPage/MyActivityOrderDetailPage"),
  writeReview: folder("toCommentPage"),

  timetable: folder("MyCourseTablePage"),
  cardPack: folder("userCardPackPage"),
  notices: folder("messagePage"),
  notice: at("messagePage/messageDetailPage"),
  signIn: folder("SignInPage"),
};
