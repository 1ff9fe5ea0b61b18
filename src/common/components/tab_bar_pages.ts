/** The pages that carry the merchant's tab bar, each with its id in the merchant's navigation. */
const pageIds: Record<string, number> = {
  "NewHomePage/NewHomePage": 1,
  "NewHomePage/CourseHomePage": 1,
  "ShopCenterPage/ShopCenterPage": 2,
  "InformationCenterPage/InformationCenterPage": 4,
  "MemberCenterPage/MemberCenterPage": 5,
  "MemberCenterPage/CourseMemberCenterPage": 5,
  "CartCenterPage/CartCenterPage": 7,
  "CourseCenterPage/CourseCenterPage": 8,
  "ScheduleCenterPage/ScheduleCenterPage": 8,
  "ClassCenterPage/ClassCenterPage": 9,
  "CourseCenterPage/LiveCenterPage": 10,
  "SkillCenterPage/SkillCenterPage": 14,
  "DiscountCenterPage/DiscountCenterPage": 15,
  "IntegralCenterPage/IntegralCenterPage": 16,
  "UserCenterPage/UserCenterPage": 18,
  "BuyCourseCenterPage/BuyCourseCenterPage": 18,
  "CourseCenterPage/GroupCenterPage": 19,
  "examCenterPage/examCenterPage": 20,
  "clockCenterPage/clockCenterPage": 21,
  "traincampCenterPage/traincampCenterPage": 22,
  "assessCenterPage/assessCenterPage": 139,
  "shareApplyPage/shareApplyPage": 155,
  "wordCenterPage/wordCenterPage": 159,
};

/** Pages that light another page's entry, and those outside the main package. */
const others: Record<string, { tabBarname: string; page_id: number }> = {
  "pages/listPackage/notebookCenterPage/notebookCenterPage": {
    tabBarname: "/pages/mainPackage/ShopCenterPage/ShopCenterPage",
    page_id: 2,
  },
  "pages/thirdPackage/qaCenterPage/qaCenterPage": {
    tabBarname: "/pages/thirdPackage/qaCenterPage/qaCenterPage",
    page_id: 161,
  },
};

/** Where pop-up adverts appear, by the page's id. */
export const advertPositions: Record<number, number> = {
  1: 1,
  2: 2,
  4: 4,
  5: 6,
};

/** What the page of this route tells its tab bar; undefined for pages without one. */
export function tabBarOf(
  path: string,
  customId?: number,
): { tabBarname: string; page_id: number } | undefined {
  if (others[path]) return others[path];
  const name = path.replace("pages/mainPackage/", "");
  const page_id =
    name === "NewHomePage/NewCustomPage" ? customId : pageIds[name];
  return page_id === undefined
    ? undefined
    : { tabBarname: `/${path}`, page_id };
}
