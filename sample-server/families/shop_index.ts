/*
 * Holds the settings, navigation, design and adverts of a school and answers the requests by which
 * the app sets itself up. What can change is kept through schoolState, one value for each school,
 * or through userState for a student's own choice; banners, notices and advert units are
 * constants. The handlers mostly hand out this state as it is, so a change made to it in place, as
 * the settings request does, shows in the next answer.
 */
import type {
  AdvertItem,
  AdvertUnit,
  AgreementField,
  CatalogStyle,
  DisplayFlags,
  NavItem,
  PayMethodSet,
  PurchaseNotices,
  StoreSettings,
} from "../../src/common/api/shop_index";
import { bookingPages } from "../../src/common/schedule/booking_pages";
import { couponsFor } from "../catalogue/coupons";
import {
  designedPage,
  fixedHome,
  homeBanners,
  homeLayout,
  newsBanners,
} from "../catalogue/home";
import { typeNames } from "../catalogue/products";
import { campusLink } from "../booking/sharing";
import { shareLink } from "../catalogue/sharing";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  schoolState,
  signedIn,
  textOf,
  userState,
  type School,
} from "../school";

/** The merchant's settings; tests change them to see other shops. */
export const storeSettings = schoolState((): StoreSettings => ({
  appname: "启明网校",
  applogo: "/pictures/logo/school.png",
  color_style: { main_color: "#fa6234", sub_color: "#c2416b" },
  know_store_auth_open: 1,
  service_open: 1,
  service_tel: "400-100-2000",
  service_info: {
    tel_default: 0,
    tel: "400-100-2000",
    work_weixin_link: "/customer-service",
  },
  footer_logo: "",
  question_has_img: 1,
  question_count_show: 1,
  live_notice_template: "live-notice",
  user_agreement:
    "<h3>用户协议</h3><p>欢迎使用启明网校。请在使用前阅读本协议。</p>",
  privacy_agreement:
    "<h3>隐私协议</h3><p>我们只收集提供学习服务所必需的信息。</p>",
  about_us:
    "<h3>启明网校</h3><p>陪你备考每一天：题库、课程和答疑都在一处，打开就能学。</p><p>客服电话：400-100-2000（每天 9:00–21:00）</p>",
  member_agreement:
    "<h3>会员服务协议</h3><p>会员权益自开通之日起生效，到期后可续费。</p>",
  recharge_agreement:
    "<h3>充值协议</h3><p>充值金额可用于购买网校内的全部商品，不可提现。</p>",
  integral_agreement: "<p>签到、学习和分享都能获得积分，积分可兑换好礼。</p>",
  goods_recommend: [1, 3, 4, 5, 6, 7],
  member_savings_top: 1,
  ios_need_address: 1,
  article_comment_open: 1,
  apoint_course_auth_open: 1,
  beian_info: "浙ICP备00000000号",
  copyright: "启明网校",
}));

/** Colleges sell nothing. */
export const isCollege = (school: School): boolean =>
  Number(storeSettings(school).know_store_auth_open) === 3;

/**
 * Both icon files come from one base name: "home" gives home_cover.png when selected and home.png
 * otherwise.
 */
function navItem(
  id: number,
  name: string,
  path_url: string,
  icon: string,
): NavItem {
  return {
    name,
    tag_name: "",
    page: { id, path_url, default_param: "" },
    page_param: 0,
    selected_color: "#fa6234",
    not_selected_color: "#ffffff",
    selected_icon1: `${icon}_cover.png`,
    not_selected_icon1: `${icon}.png`,
  };
}

/**
 * The tabs are sent in the order of this array, not by id. The settings request replaces the
 * entries inside the same array, so it must stay one that can be changed in place.
 */
export const navigation = schoolState((): NavItem[] => [
  navItem(1, "首页", "/pages/mainPackage/NewHomePage/NewHomePage", "home"),
  navItem(
    3,
    "题库",
    "/pages/mainPackage/StudyCenterPage/StudyCenterPage",
    "study",
  ),
  navItem(
    2,
    "商城",
    "/pages/mainPackage/ShopCenterPage/ShopCenterPage",
    "shop",
  ),
  navItem(
    4,
    "资讯",
    "/pages/mainPackage/InformationCenterPage/InformationCenterPage",
    "information",
  ),
  navItem(
    5,
    "我的",
    "/pages/mainPackage/MemberCenterPage/MemberCenterPage",
    "mine",
  ),
]);

/** Of schools that live from their campuses. */
export const campusNavigation = (): NavItem[] => [
  navItem(1, "首页", bookingPages.homeTab, "home"),
  navItem(8, "约课", bookingPages.bookingTab, "study"),
  navItem(18, "购卡", bookingPages.catalogueTab, "shop"),
  navItem(5, "我的", bookingPages.myTab, "mine"),
];

/**
 * The advert sits in an object so that it can be replaced by null in the stored state; the handler
 * sends only the item.
 */
export const launchAdvert = schoolState((): { item: AdvertItem | null } => ({
  item: {
    id: 1,
    img: "/pictures/launch/advert.png",
    page_param: 3,
    pageInfo: {
      path_url: "/pages/shopPackage/courseListPage/courseListPage",
      default_param: 3,
    },
  },
}));

const studyBanners: AdvertItem[] = [
  {
    id: 31,
    img: "/pictures/study/banner.png",
    page_param: 3,
    pageInfo: {
      path_url: "/pages/shopPackage/courseListPage/courseListPage",
      default_param: 3,
    },
  },
];

/**
 * Keyed by the position in the request. A position without an entry is answered with an empty
 * list.
 */
const banners: Record<number, AdvertItem[]> = {
  1: newsBanners,
  2: homeBanners,
  3: studyBanners,
};

/**
 * Two groups by kind of purchase: goods that are sent to the buyer first, then content that is
 * studied online. The order tells them apart, as the groups bear no names.
 */
const notices: PurchaseNotices = [
  [
    ["什么时候发货？", "工作日 16:00 前付款当天发出，预售商品以页面时间为准。"],
    ["可以退换吗？", "签收后七天内，不影响二次销售的商品可以退换。"],
    ["能开发票吗？", "可以，确认收货后联系客服开具电子发票。"],
  ],
  [
    ["购买后在哪里学习？", "在“我的”页面打开“我的课程”，手机和平板都能学。"],
    ["有效期多久？", "以所选规格为准，到期前可以续费。"],
    ["可以退款吗？", "虚拟内容开通后不支持退款，请先试学再购买。"],
  ],
];

/** Which design the pages wear; tests change it. */
export const designStyle = schoolState((): CatalogStyle => ({
  question_main_style: 0,
  cate_style: 1,
  show_goods_type: 1,
}));

/** How students want to see lists, once they have said so. */
const listStyle = userState((): Pick<CatalogStyle, "show_goods_type"> => ({}));

/** Adverts that the phone itself plays, by their places. */
const advertUnits: Record<string, AdvertUnit> = {
  question_practice_rewarded_video: { ad_unit_id: "rewarded-video-1" },
  product_top: { ad_unit_id: "product-top-1" },
};

/**
 * Unlike the banners above, a pop-up says how its page is opened, and its parameter stands only in
 * page_param, with no default_param beside it.
 */
function popup(
  id: number,
  picture: string,
  path_url: string,
  page_param: number,
): AdvertItem {
  return {
    id,
    img: `/pictures/popup/${picture}.png`,
    page_param,
    pageInfo: { path_url, target: "navigateTo" },
  };
}

/** Pop-up adverts by position: 1 home, 5 pay success. */
export const popups = schoolState((): Record<number, AdvertItem[]> => ({
  1: [
    popup(
      1,
      "coupon",
      "/pages/shopPackage/couponCenterPage/couponCenterPage",
      0,
    ),
    popup(2, "camp", "/pages/shopPackage/ShopDetailPage/TrainingCampPage", 901),
  ],
  5: [
    popup(3, "gift", "/pages/shopPackage/ShopDetailPage/ShopDetailPage", 302),
  ],
}));

/**
 * Most of these answer guests as well; only changeShowGoodsType needs a signed-in student, because
 * it stores something for that student. The style request spreads the student's choice over the
 * school's design, so the choice wins, and before one is made the empty state leaves the school's
 * value standing.
 */
export const handlers = defineHandlers({
  "/index/coupons": (call) => pageOf(couponsFor(call), call.body),
  "/index/getAllType": () =>
    Object.entries(typeNames).map(([state, name]) => ({
      state: Number(state),
      name,
    })),
  "/index/getGoodsSetStyle": ({ school, user }) => ({
    ...designStyle(school),
    ...(user && listStyle({ school, user })),
  }),
  "/user/changeShowGoodsType": signedIn((call) => {
    const choice = requiredNumber(call.body, "showGoodsType");
    // Besides refusing other numbers, this narrows the type so that the assignment below is
    // allowed.
    if (choice !== 1 && choice !== 2) throw new Refusal("显示方式不正确");
    // Written straight into the student's state, from which getGoodsSetStyle reads it. The
    // school's design stays as it is for others.
    listStyle(call).show_goods_type = choice;
  }),
  "/index/setting": ({ school, body }) => {
    const settings = storeSettings(school);
    const field = textOf(body, "field");
    // Without a field the whole settings object is sent. The recommended goods are a list and fall
    // back to an empty one; the remaining fields are texts and fall back to an empty text, so the
    // two cases need separate lines.
    if (!field) return settings;
    if (field === "goods_recommend") return settings.goods_recommend ?? [];
    return settings[field as AgreementField] ?? "";
  },
  "/index/display": (): DisplayFlags => [{ app: 0 }, { app: 1 }, { app: 0 }],
  "/index/navList": ({ school }) => navigation(school),
  "/index/advertScreen": ({ school }) => launchAdvert(school).item,
  "/index/openScreen": () => null,
  "/index/checkVersion": () => ({ id: 0 }),
  "/index/customtemplate": ({ school, body }) => {
    const id = numberOf(body, "id");
    // A page named by id is asked for with mode 1. Only the home page, id 0, follows the mode of
    // the school's current layout.
    return designedPage(id, id ? 1 : homeLayout(school).mode);
  },
  "/index/index": fixedHome,
  "/index/getSharePlatform": (call) => {
    const id = requiredNumber(call.body, "product_id");
    const isCampusOffer = textOf(call.body, "type") === "schedule";
    // Both link makers take the same arguments, so the type only chooses between them: "schedule"
    // gives the campus link, anything else the shop's.
    return { h5: (isCampusOffer ? campusLink : shareLink)(call, id) };
  },
  "/index/notice": () => notices,
  "/index/banner": ({ body }) => banners[numberOf(body, "position")] ?? [],
  "/index/popup": ({ school, body }) =>
    popups(school)[requiredNumber(body, "position")] ?? [],
  "/index/openPopup": ({ body }) => {
    // The number is read only to insist on it; nothing is stored and the answer is empty.
    requiredNumber(body, "popup_id");
  },
  "/index/getAdvertUnit": ({ body }) =>
    advertUnits[textOf(body, "pos_key")] ?? null,
  "/index/getAppPayMethod": (): PayMethodSet => ({ wx: 1, ali: 1, balance: 1 }),
});
