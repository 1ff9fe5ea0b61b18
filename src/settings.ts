/**
 * Every setting of the build, with its default. The defaults belong to the sample server; a build for
 * a real server sets the variables named here (`VITE_SERVER_BASE_URL=https://… npm start`).
 */
const env: Record<string, string | undefined> = import.meta.env;

function setting(name: string, fallback: string): string {
  return env[`VITE_${name}`] ?? fallback;
}

const pictureBaseUrl = setting("PICTURE_BASE_URL", "/pictures");

export const settings = {
  merchantId: Number(setting("MERCHANT_ID", "61")),
  appVersion: setting("APP_VERSION", "1.0.0"),

  /** Address of the merchant server, without a closing slash. */
  serverBaseUrl: setting("SERVER_BASE_URL", "/api"),
  /** Stand-ins for phone payment, live rooms and the like work only with the sample server. */
  usesSampleServer: env.VITE_SERVER_BASE_URL === undefined,

  /** Whoever waits for a parcel calls here. */
  servicePhone: setting("SERVICE_PHONE", "400-100-2000"),

  pictureBaseUrl,
  errorImageUrl: setting("ERROR_IMAGE_URL", `${pictureBaseUrl}/error.png`),
  defaultFooterLogoUrl: setting(
    "DEFAULT_FOOTER_LOGO_URL",
    `${pictureBaseUrl}/footer.png`,
  ),
  loginPromptImageUrl: setting(
    "LOGIN_PROMPT_IMAGE_URL",
    `${pictureBaseUrl}/login.png`,
  ),

  storageBucket: setting("STORAGE_BUCKET", "sample-bucket"),
  storageRegionHost: setting("STORAGE_REGION_HOST", "storage.invalid"),
  storageAccessKeyId: setting("STORAGE_ACCESS_KEY_ID", "sample-key-id"),
  storageSigningKey: setting("STORAGE_SIGNING_KEY", "sample-signing-key"),
  /** Where uploads go; empty means the bucket's own host. */
  storageUploadUrl: setting(
    "STORAGE_UPLOAD_URL",
    env.VITE_STORAGE_REGION_HOST === undefined ? "/object-store" : "",
  ),

  /** The merchant's web front, which plays lessons and holds live rooms. */
  webPlayerBaseUrl: setting("WEB_PLAYER_BASE_URL", ""),
  /** Where the live-class vendor plays the recordings of the merchant's account. */
  livePlaybackBaseUrl: setting("LIVE_PLAYBACK_BASE_URL", ""),

  /** Tiles of the maps, with `{z}`, `{x}`, `{y}` and, where the provider wants one, `{key}`. */
  mapTileUrl: setting(
    "MAP_TILE_URL",
    env.VITE_SERVER_BASE_URL === undefined
      ? `${pictureBaseUrl}/map/{z}/{x}/{y}.png`
      : "",
  ),
  mapKey: setting("MAP_KEY", ""),
  /** Whom the provider wants named on its maps. */
  mapAttribution: setting("MAP_ATTRIBUTION", ""),
  /** What the tiles are drawn by: "GCJ02" as Chinese phones, "WGS84" or "BD09". */
  mapCoordinates: setting("MAP_COORDINATES", "GCJ02"),

  /** The web page that offers the phone's app. */
  appDownloadUrl: setting("APP_DOWNLOAD_URL", "/index/app_dowmlod"),
  /** The school's web page where students who withdraw money say who they are at WeChat. */
  withdrawalWebPageUrl: setting("WITHDRAWAL_WEB_PAGE_URL", "/withdrawal"),

  /** Calls whose paths differ from server to server. */
  wechatLoginPath: setting("WECHAT_LOGIN_PATH", "/login/wechatLogin"),
  subscribeLiveReminderPath: setting(
    "SUBSCRIBE_LIVE_REMINDER_PATH",
    "/live/subscribe",
  ),
  checkLiveAccessPath: setting("CHECK_LIVE_ACCESS_PATH", "/live/checkAccess"),
};

/**
 * Pictures of the shop that the merchant's picture server holds. `VITE_MORE_ARROW_IMAGE` sets the first, and so on.
 */
const imageNames = [
  "moreArrowImage",
  "learnerHotIconImage",
  "enrolHotIconImage",
  "dayPosterBannerImage",
  "taobaoLogoImage",
  "jdLogoImage",
  "pinduoduoLogoImage",
  "douyinLogoImage",
  "xiaohongshuLogoImage",
  "kuaishouLogoImage",
  "assessHotIconImage",
  "couponTileBackgroundImage",
  "campaignBackgroundImage",
  "campaignTallBackgroundImage",
  "campaignStarImage",
  "campaignClaimButtonImage",
  "claimSuccessBackgroundImage",
  "popupCloseImage",
  "storeBackgroundImage",
  "storeAvatarImage",
  "examTileImage",
  "clockTileImage",
  "topicBannerImage",
  "pointsCardCoverImage",
  "pointsCouponCoverImage",
  "promotionPriceBackgroundImage",
  "flashSaleTitleImage",
  "discountTitleImage",
  "flashSaleBannerImage",
  "flashSaleIconImage",
  "discountPageTitleImage",
  "flashSaleStripBackgroundImage",
  "flashSaleSingleBackgroundImage",
  "discountStripBackgroundImage",
  "discountSingleBackgroundImage",
  "liveNowIconImage",
  "liveNotStartedIconImage",
  "liveBannerIconImage",
  "memberStripIconImage",
  "homeIconImage",
  "cartIconImage",
  "serviceIconImage",
  "collectedIconImage",
  "collectIconImage",
  "copyLinkIconImage",
  "posterIconImage",
  "workchatBackgroundImage",
  "workchatButtonImage",
  "couponWonCloseImage",
  "couponPosterBackgroundImage",
  "memberUpsellBackgroundImage",
  "memberUpsellIconImage",
  "savingCardBackgroundImage",
  "savingCardIconImage",
  "courseStatusIconImage",
  "courseChaptersIconImage",
  "lessonTimeIconImage",
  "studyingIconImage",
  "lockIconImage",
  "chapterOpenArrowImage",
  "chapterClosedArrowImage",
  "hotSaleIconImage",
  "cartCouponIconImage",
  "packTileImage",
  "classGroupBackgroundImage",
  "multiItemDiscountImage",
  "referralBackgroundImage",
  "referralShareImage",
  "chatIconImage",
  "timelineIconImage",
  "studyReminderCodeImage",
] as const;

/** These have addresses of their own on the picture server; the others lie together under their names. */
const knownImages: Partial<Record<(typeof imageNames)[number], string>> = {
  learnerHotIconImage: "/static/common/icon_hot.png",
  assessHotIconImage: "/frontweb/common/report/icon_hot.png",
  flashSaleIconImage: "/frontweb/icon_ms.png",
  discountPageTitleImage: "/frontweb/icon_zk.png",
  multiItemDiscountImage: "/frontweb/more_discount.png",
  studyReminderCodeImage: "/qr/study-reminder.png",
  liveNowIconImage: "/frontweb/common/icon_liveing.gif",
  liveNotStartedIconImage: "/frontweb/common/icon_unlive.png",
};

export const images = Object.fromEntries(
  imageNames.map((name) => [
    name,
    setting(
      name.replace(/[A-Z]/g, "_$&").toUpperCase(),
      pictureBaseUrl + (knownImages[name] ?? `/shop/${name}.png`),
    ),
  ]),
) as Record<(typeof imageNames)[number], string>;
