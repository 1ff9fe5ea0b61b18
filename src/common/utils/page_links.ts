/** Where the entries of the tab bar and the pop-up adverts lead. They differ on purpose from `goPageLink`. */
import type { AdvertItem, NavItem } from "@/common/api/shop_index";
import { chooseBank, followMerchantBank } from "@/common/store/current_bank";
import { writeStorage } from "@/platform/storage";
import {
  courseList,
  customPage,
  isTab,
  packTab,
  studyCenter,
  studyTab,
} from "./main_pages";
import { openPage, withParams } from "./navigation";

/** Pages that begin afresh when an advert leads to them. */
const relaunched = [
  "CartCenterPage/CartCenterPage",
  "UserCenterPage/UserCenterPage",
  "CourseCenterPage/CourseCenterPage",
  "ClassCenterPage/ClassCenterPage",
  "SkillCenterPage/SkillCenterPage",
  "DiscountCenterPage/DiscountCenterPage",
  "IntegralCenterPage/IntegralCenterPage",
].map((page) => `/pages/mainPackage/${page}`);

/** Whether an entry stands for the page that draws the bar. The study centre knows its entry by the id alone. */
export function isCurrentNavItem(
  { page, page_param: param }: NavItem,
  tabBarname: string,
  pageId: number,
): boolean {
  if (!page) return false;
  // All resource packs have the same page, under the same id.
  if (tabBarname === packTab) {
    return page.path_url === packTab && Number(param) === pageId;
  }
  return (
    Number(page.id) === pageId &&
    (page.path_url === tabBarname || tabBarname === studyTab)
  );
}

/**
 * Opens an entry of the tab bar from the page called `tabBarname`. Designed pages, and resource packs, differ by
 * `pageId` alone.
 */
export function openNavItem(
  item: NavItem,
  tabBarname: string,
  pageId?: number,
): void {
  const { page, page_param: param, name } = item;
  if (!page) return;
  const { path_url: path } = page;
  if (path === studyTab) {
    // On the study centre itself an entry for a bank leads nowhere, once that bank has been seen.
    const leadsOn = !(Number(param) > 0) || followMerchantBank(param ?? 0);
    // Straight to where the tab forwards to: a page in between would be felt.
    if (leadsOn || tabBarname !== studyTab) openPage(studyCenter, "reLaunch");
  } else if (isTab(path)) {
    openPage(path, "switchTab");
  } else if (
    (path === tabBarname &&
      (![customPage, packTab].includes(path) || Number(param) === pageId)) ||
    (path === studyCenter && tabBarname === studyTab)
  ) {
    return;
  } else if (path === courseList) {
    openPage(path, "navigateTo", { product_type: page.default_param });
  } else {
    // The designed page and the resource packs read what they are to show here.
    writeStorage("custom_id", param);
    writeStorage("custom_name", name);
    const product_type = Number(page.default_param) || undefined;
    openPage(withParams(path, { product_type }), "reLaunch");
  }
}

export function openAdvertPage({ pageInfo, page_param: param }: AdvertItem) {
  if (!pageInfo) return;
  const { path_url: path, target } = pageInfo;
  if (isTab(path)) {
    if (path === studyTab && Number(param) > 0) chooseBank(param ?? 0);
    openPage(path, "switchTab");
  } else if (relaunched.some((page) => path.startsWith(page))) {
    openPage(path, "reLaunch");
  } else {
    openPage(path, target || "navigateTo", {
      id: param,
      product_type: Number(pageInfo.default_param) || undefined,
    });
  }
}
