/** Pages that are in the merchant's tab bar and elsewhere too, each with its id in the merchant's navigation. */
const pageIds: Record<string, number> = {
  "ShopCenterPage/ShopCenterPage": 2,
  "CourseCenterPage/CourseCenterPage": 8,
  "ClassCenterPage/ClassCenterPage": 9,
  "CourseCenterPage/LiveCenterPage": 10,
  "SkillCenterPage/SkillCenterPage": 14,
  "DiscountCenterPage/DiscountCenterPage": 15,
  "IntegralCenterPage/IntegralCenterPage": 16,
  "UserCenterPage/UserCenterPage": 18,
  "CourseCenterPage/GroupCenterPage": 19,
  "examCenterPage/examCenterPage": 20,
  "clockCenterPage/clockCenterPage": 21,
  "traincampCenterPage/traincampCenterPage": 22,
  "assessCenterPage/assessCenterPage": 139,
  "shareApplyPage/shareApplyPage": 155,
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

/** Where a bar begins that stands on the tab bar, which covers its room for the phone's edge. */
export const onTabBar = "calc(52px + min(var(--safe-bottom), 15 * var(--u)))";

/** What the page of this route tells its tab bar; undefined for pages without one. */
export function tabBarOf(
  path: string,
): { tabBarname: string; page_id: number } | undefined {
  if (others[path]) return others[path];
  const page_id = pageIds[path.replace("pages/mainPackage/", "")];
  return page_id === undefined
    ? undefined
    : { tabBarname: `/${path}`, page_id };
}
