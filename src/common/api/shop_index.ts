import type { Coupon } from "./coupon";
import {
  endpoint,
  publicEndpoint,
  type Endpoint,
  type Id,
  type PageQuery,
} from "./endpoint";
import type { ProductCard, ProductTypeTab } from "./product_types";

export interface ColorStyle {
  main_color: string;
  sub_color?: string;
}

/** How customer service is reached: a call to `tel`, or a web page. */
export interface ServiceContact {
  tel_default?: number | string;
  tel?: string;
  work_weixin_link?: string;
}

/** 1 shop, 2 without prices and buying, 3 college: as 2, with a login of its own. */
export type StoreMode = 1 | 2 | 3;

/** The merchant's settings. Features declare here what they read. */
export interface StoreSettings extends Partial<Record<AgreementField, string>> {
  appname?: string;
  applogo?: string;
  /** How points are earned and spent, HTML. */
  integral_agreement?: string;
  color_style?: ColorStyle;
  know_store_auth_open?: StoreMode | `${StoreMode}`;
  service_open?: number | string;
  service_tel?: string;
  service_info?: ServiceContact;
  footer_logo?: string;
  live_notice_template?: string;
  /** 1 shows covers of question banks and question sets. */
  question_has_img?: number | string;
  question_count_show?: number | string;
  /** What members are offered: 1 a member level, 2 a saving card. */
  member_savings_top?: number | string;
  /** 1: orders on iOS need an address, and buying is open there. */
  ios_need_address?: number | string;
  article_comment_open?: number | string;
  /** 1 offers class booking. */
  apoint_course_auth_open?: number | string;
  beian_info?: string;
  copyright?: string;
  goods_recommend?: RecommendPlace[] | "";
}

/** Texts of the merchant, HTML; empty when there is none. */
export type AgreementField =
  | "about_us"
  | "user_agreement"
  | "privacy_agreement"
  | "member_agreement"
  | "recharge_agreement";

/** Where products are recommended: 1 catalogues and details, 3 order, 4 cart, 5 member centre, 6 pay success, 7 shipping. */
export type RecommendPlace = Id;

/** An in-app destination chosen by the merchant. */
export interface PageRef {
  id?: number;
  path_url: string;
  /** A navigation kind. */
  target?: string;
  default_param?: number | string;
  type?: number | string;
}

export interface NavItem {
  name: string;
  tag_name?: string;
  page?: PageRef | null;
  page_param?: number | string;
  selected_color?: string;
  not_selected_color?: string;
  selected_icon1?: string;
  not_selected_icon1?: string;
}

export interface AdvertItem {
  id: number;
  img: string;
  pageInfo?: PageRef | null;
  page_param?: number | string;
}

/** The picture at the start; one that leads nowhere may have an empty `pageInfo`. */
export interface LaunchAdvert extends Omit<AdvertItem, "pageInfo"> {
  pageInfo?: Partial<PageRef> | null;
}

/** An advert that the phone's advertising service plays. */
export interface AdvertUnit {
  ad_unit_id?: string;
}

/**
 * Of pop-ups: 1 home, 2 shop and word books, 3 study centre and resource packs, 4 news, 5 pay success, 6 "我的".
 * Of banners: 1 news, 2 home, 3 study centre.
 */
export type AdvertPosition = 1 | 2 | 3 | 4 | 5 | 6;

/** Which design each part of the app wears. */
export interface CatalogStyle {
  /** The study centre's template: 0, 1 or 2. */
  question_main_style?: number;
  /** Catalogues: 1 categories at the side, 2 on top, else tabs. */
  cate_style?: number;
  /** 1 rows, 2 a grid: the student's own choice. */
  show_goods_type?: number;
}

/** A section of a designed page; its own kind says what `setStyle` holds. */
export interface TemplateSection {
  id: number;
  component: string;
  setStyle: {
    imageList?: unknown[];
    commoditylisttypetab?: { imageList?: unknown[] }[];
    [field: string]: unknown;
  };
}

/** 1 drawn from the template's sections, 2 the home tab's fixed layout. */
export type TemplateMode = 1 | 2;

export interface DesignedTemplate {
  customerHomePage: TemplateMode;
  /** `headerPosition`: 0 a title bar on top, 1 the search section is the header. */
  templateJson: { name: string; headerPosition: number };
  component: TemplateSection[];
}

type HomeBlock<Flag extends string, List extends string> = Record<
  Flag,
  number
> &
  Record<List, ProductCard[]>;

export interface HomeGridItem {
  name: string;
  icon: string;
  type: string;
}

/** The home tab's fixed layout: which blocks stand there, and what is in them. */
export type FixedHomeData = {
  tab: HomeGridItem[];
  /** These four load their own lists. */
  seckill: number;
  discount: number;
  article: number;
  poiont_center: number;
} & HomeBlock<"live", "livelist"> &
  HomeBlock<"course", "courselist"> &
  HomeBlock<"shop", "shoplist"> &
  HomeBlock<"class", "classlist"> &
  HomeBlock<"traincamp", "camplist"> &
  HomeBlock<"question", "questionlist"> &
  HomeBlock<"exam", "examlist"> &
  HomeBlock<"clock", "clocklist"> &
  HomeBlock<"assess", "assesslist">;

/** Questions and answers before a purchase: for goods, classes and orders, then for all other products. */
export type PurchaseNotices = [
  [question: string, answer: string][],
  [question: string, answer: string][],
];

export interface ServiceEntry {
  name: string;
  icon: string;
  path_url: string;
}

/** Where a shared thing is found on the web. */
export interface ShareLink {
  h5: string;
}

/** Which ways to pay are open: 1 when allowed. */
export interface PayMethodSet {
  wx: number;
  ali: number;
  balance: number;
}

/** Check mode, real mode and payment on iOS, each by platform alias. */
export type DisplayFlags = Record<string, number>[];

export const indexBanner = publicEndpoint<
  { position: AdvertPosition; product_id?: Id },
  AdvertItem[]
>("/index/banner");
export const indexCoupons = publicEndpoint<PageQuery, Coupon[]>(
  "/index/coupons",
);
/** The home page, or the designed page `id`. */
export const indexCustomtemplate = publicEndpoint<
  { id?: Id; type?: 1 },
  DesignedTemplate
>("/index/customtemplate");
export const indexGetAdvertUnit = endpoint<
  { pos_key: string },
  AdvertUnit | null
>("/index/getAdvertUnit");
export const indexGetAllType = publicEndpoint<unknown, ProductTypeTab[]>(
  "/index/getAllType",
);
export const indexGetGoodsSetStyle = publicEndpoint<unknown, CatalogStyle>(
  "/index/getGoodsSetStyle",
);
export const indexGetSharePlatform = publicEndpoint<
  { product_id: Id; type?: "schedule" },
  ShareLink
>("/index/getSharePlatform");
export const indexNavList = publicEndpoint<unknown, NavItem[]>(
  "/index/navList",
);
export const indexNotice = publicEndpoint<unknown, PurchaseNotices>(
  "/index/notice",
  { loadingTime: 2000 },
);
/** Swiper pages of entries, and how many there are in all. */
export const indexServiceList = publicEndpoint<
  { version: 2 },
  { list: ServiceEntry[][]; number: number }
>("/index/serviceList");
/** All settings, or the value of one alone. */
export const indexSetting: Endpoint<{ field?: undefined }, StoreSettings> &
  Endpoint<{ field: AgreementField }, string> &
  Endpoint<{ field: "goods_recommend" }, RecommendPlace[] | ""> =
  publicEndpoint<{ field?: string }, never>("/index/setting");
export const indexAdvertScreen = publicEndpoint<
  unknown,
  LaunchAdvert | null | undefined
>("/index/advertScreen");
export const indexDisplay = publicEndpoint<unknown, DisplayFlags>(
  "/index/display",
);
export const indexGetAppPayMethod = publicEndpoint<
  {
    is_ios: boolean;
    /** Also for orders that need an address. */
    is_recharge: boolean;
    product_id: Id;
  },
  PayMethodSet
>("/index/getAppPayMethod");
export const indexIndex = publicEndpoint<unknown, FixedHomeData>(
  "/index/index",
);
export const indexOpenPopup = publicEndpoint<{ popup_id: number }, unknown>(
  "/index/openPopup",
);
export const indexOpenScreen = publicEndpoint<{ screen_id: number }, unknown>(
  "/index/openScreen",
);
export const indexPopup = publicEndpoint<
  { position: AdvertPosition },
  AdvertItem[]
>("/index/popup");
