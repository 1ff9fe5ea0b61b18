/**
 * The icons of `<van-icon name="…">`. The built font holds only these, for it loads before any page stands.
 * Every name of Vant's own set can be added; the build refuses others.
 */
export const icons = [
  "alipay",
  "apps-o",
  "arrow",
  "arrow-left",
  "ascending",
  "bag-o",
  "bookmark-o",
  "bulb-o",
  "chart-trending-o",
  "checked",
  "clock-o",
  "cross",
  "delete",
  "delete-o",
  "descending",
  "discount-o",
  "edit",
  "gold-coin-o",
  "good-job",
  "good-job-o",
  "location",
  "lock",
  "medal-o",
  "minus",
  "passed",
  "plus",
  "records-o",
  "replay",
  "setting-o",
  "shop-o",
  "success",
  "todo-list-o",
  "vip-card-o",
  "wap-nav",
  "wechat-pay",
] as const;

export type IconName = (typeof icons)[number];

/** What ready-made widgets draw by themselves. */
export const widgetIcons = [
  "arrow-down",
  "arrow-up",
  "checked",
  "clear",
  "close",
  "cross",
  "delete",
  "fail",
  "minus",
  "photo",
  "photo-fail",
  "photograph",
  "plus",
  "search",
  "star",
  "star-o",
  "success",
];
