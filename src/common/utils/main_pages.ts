/** The pages that adverts, menus and products lead to in ways of their own. */
import { findRoute } from "@/platform/pages";

export const homeTab = "/pages/mainPackage/NewHomePage/NewHomePage";
/** Forwards to the study centre. */
export const studyTab = "/pages/mainPackage/StudyCenterPage/StudyCenterPage";
export const studyCenter = "/pages/listPackage/StudyCenterPage/StudyCenterPage";
export const courseList = "/pages/shopPackage/courseListPage/courseListPage";

export function isTab(route: string): boolean {
  return findRoute(route)?.tabIndex !== undefined;
}
