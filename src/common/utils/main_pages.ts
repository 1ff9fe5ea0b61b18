/** Pages that many features lead to, or that adverts, menus and products open in ways of their own. */
import { findRoute } from "@/platform/pages";

export const homeTab = "/pages/mainPackage/NewHomePage/NewHomePage";
/** The server names the home tab in a short form too. */
export const fullRoute = (url: string): string =>
  url === "/pages/mainPackage/NewHomePage" ? homeTab : url;
/** Shows any of the further pages that the merchant has designed. */
export const customPage = "/pages/mainPackage/NewHomePage/NewCustomPage";
/** Shows any of the resource packs in the merchant's tab bar. */
export const packTab = "/pages/mainPackage/wordCenterPage/wordCenterPage";
/** Forwards to the study centre. */
export const studyTab = "/pages/mainPackage/StudyCenterPage/StudyCenterPage";
export const studyCenter = "/pages/listPackage/StudyCenterPage/StudyCenterPage";
export const loginPage = "/pages/userPackage/LoginPage/H5LoginPage";
export const memberCentre =
  "/pages/userPackage/MyUsercenterPage/MyUsercenterPage";
export const cartPage = "/pages/userPackage/MyCartListPage/MyCartListPage";
export const orderList = "/pages/userPackage/MyOrderListPage/MyOrderListPage";
/** Coupons that are sold; those that a student has. */
export const voucherPage = "/pages/shopPackage/ShopDetailPage/CouponDetailPage";
export const myCoupons = "/pages/userPackage/MyCouponPage/MyCouponPage";
/** What is cheaper when several are bought. */
export const discountZone =
  "/pages/shopPackage/moreDiscountPage/moreDiscountPage";
/** Where a question bank is bought. */
export const bankProduct =
  "/pages/shopPackage/ShopDetailPage/QuestionDetailPage";
export const courseList = "/pages/shopPackage/courseListPage/courseListPage";
/** Where points are earned and spent. */
export const pointsCentre =
  "/pages/userPackage/MyExchangeIntergal/MyExchangeIntergal";
/** One of the goods that points buy. */
export const pointsGoodsPage =
  "/pages/shopPackage/ShopDetailPage/ExchangeDetailPage";
/** What a student's points came from and went to; what they bought. */
export const pointsLog =
  "/pages/userPackage/MyExchangeIntergal/myExchangeLogPage";
export const pointsOrders =
  "/pages/userPackage/MyExchangeIntergal/myExchangeOrderPage";
/** Plays recorded live sessions. */
export const replayPage = "/pages/userPackage/LiveClass/LiveVidePlayerPage";

export function isTab(route: string): boolean {
  return findRoute(route)?.tabIndex !== undefined;
}
