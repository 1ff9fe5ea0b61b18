import {
  indexDisplay,
  indexNavList,
  indexSetting,
  type ColorStyle,
  type NavItem,
  type StoreSettings,
} from "@/common/api/shop_index";
import {
  customPage,
  fullRoute,
  homeTab,
  isTab,
  loginPage,
  packTab,
  studyCenter,
  studyTab,
} from "@/common/utils/main_pages";
import { stayOnPage } from "@/common/utils/stay";
import {
  getDeviceInfo,
  getPlatformAlias,
  isInstalled,
  type PlatformAlias,
} from "@/platform/device";
import { showUpgrade } from "@/platform/dialogs";
import { sendJson } from "@/platform/network";
import { preloadPages, reLaunch } from "@/platform/pages";
import {
  readStorage,
  readStoredNumber,
  readStoredText,
  writeStorage,
} from "@/platform/storage";
import { settings } from "@/settings";
import { defineStore } from "pinia";
import { currentBank, suggestBank } from "./current_bank";
import { useUserStore } from "./user_store";

interface GlobalState {
  store_id: number;
  systemInfos: StoreSettings;
  systemcolorinfo: Partial<ColorStyle>;
  store_name: string;
  store_logo: string;
  tabNavlist: NavItem[];
  firstPage: string;
  pageParam: number | string;
  platformAlias: PlatformAlias | "";
  osName: string;
  platform: string;
  version: string;
  isIosPay: boolean;
  /** The last question whether it is on has got no answer. */
  lacksIosPay: boolean;
  /** Who has brought the student here, for every order: the sharing user, or 0, and the member of staff, or "". */
  readonly share_id: number;
  readonly yguserid: string;
}

/** A newer package of the app, as the version check offers it. */
interface VersionInfo {
  id?: number | string;
  url?: string;
  desc?: string;
  force?: number | string;
}

function isFilled(list: unknown): list is NavItem[] {
  return Array.isArray(list) && list.length > 0;
}

export const useGlobalStore = defineStore("globalStore", {
  state: (): GlobalState => ({
    store_id: 0,
    systemInfos: {},
    systemcolorinfo: {},
    store_name: "",
    store_logo: "",
    tabNavlist: [],
    firstPage: "",
    pageParam: "",
    platformAlias: "",
    osName: "",
    platform: "",
    version: "",
    isIosPay: false,
    lacksIosPay: false,
    // Only the device knows them: a logout, or a link opened in another window, changes them there.
    get share_id() {
      return readStoredNumber("share_id");
    },
    get yguserid() {
      return readStoredText("yguserid");
    },
  }),

  getters: {
    /** The merchant's settings and the device's facts are there. */
    isStarted: (state) => state.store_name !== "" && state.version !== "",
    /** For every page that names the shop: known from the last start until the settings are there. */
    shopName: (state) => state.store_name || readStoredText("appname"),
    shopLogo: (state) => state.store_logo || readStoredText("applogo"),
    isIos: (state) => state.osName === "ios",
    /** On iOS some schools ask for an address with every order. */
    asksAddress: (state) =>
      state.osName === "ios" &&
      Number(state.systemInfos.ios_need_address) === 1,
    /** Stands before every price; on iOS there is none. */
    moneySign: (state) => (state.osName === "ios" ? "" : "¥"),
    /** The merchant answers students. */
    hasService: (state) => Number(state.systemInfos.service_open) === 1,
    /** College mode: no prices or buying, and a login of its own. */
    isCollege: (state) => Number(state.systemInfos.know_store_auth_open) === 3,
    /** Shop mode: prices and buying. */
    isShop: (state) => Number(state.systemInfos.know_store_auth_open) === 1,
  },

  actions: {
    /** The start-up of the app; fails with the first error of what it waits for. */
    async init() {
      this.store_id = settings.merchantId;
      writeStorage("store_id", this.store_id);
      // Nothing waits for it: without an answer the app is as good as before.
      this.checkVersion().catch(() => undefined);
      const ask = () => indexSetting({ m_id: this.store_id });
      const user = useUserStore();
      const { isLogin } = user;
      const system = await ask().catch((error: unknown) => {
        // An old login was refused, and has ended with that. The school is open to everybody.
        if (isLogin && !user.isLogin) return ask();
        throw error;
      });
      if (system) {
        this.systemInfos = system;
        this.systemcolorinfo = system.color_style ?? {};
      } else if (system !== false) throw new Error("网络请求异常");
      await user.init();
      this.store_name = this.systemInfos.appname ?? "";
      this.store_logo = this.systemInfos.applogo ?? "";
      writeStorage("appname", this.store_name);
      writeStorage("applogo", this.store_logo);
      const device = getDeviceInfo();
      this.platformAlias = getPlatformAlias();
      this.osName = device.osName;
      this.platform = device.osName;
      this.version = device.appVersion;
      void this.getDisPlayConfig();
    },

    /** The start itself, or what makes up for a failed one. */
    async ensureStarted() {
      if (!this.isStarted) await this.init();
    },

    async getDisPlayConfig() {
      this.lacksIosPay = false;
      const flags = await indexDisplay({ m_id: this.store_id }).catch(
        () => (this.lacksIosPay = true),
      );
      // Whatever the third map says, payment on iOS is on once the flags are there.
      if (Array.isArray(flags) && flags.length === 3) this.isIosPay = true;
    },

    /**
     * Asks, outside the request layer, whether a newer package of the app exists, and offers it. Without an answer
     * nothing is known.
     */
    async checkVersion(): Promise<boolean | undefined> {
      const device = getDeviceInfo();
      const m_id = settings.merchantId;
      const { body } = await sendJson(
        `${settings.serverBaseUrl}/index/checkVersion`,
        {
          method: "POST",
          headers: {},
          data: {
            talent_id: m_id,
            os: device.osName,
            version: device.appVersion,
            m_id,
          },
        },
      );
      const offer = (body as { data?: VersionInfo | null } | undefined)?.data;
      if (!offer) return undefined;
      if (!isInstalled || !(Number(offer.id) > 0)) return false;
      showUpgrade({
        url: offer.url ?? "",
        desc: offer.desc ?? "",
        force: Number(offer.force) === 1,
      });
      return true;
    },

    /**
     * Loads the navigation list, from the server or as it was last kept, without going anywhere. False when the
     * request layer has dealt with a refusal.
     */
    async loadNavs(m_id: number, fetch: boolean): Promise<boolean> {
      const kept = readStorage("nav_data");
      // A logout has emptied the storage; the list in memory is as good.
      const known = isFilled(kept) ? kept : this.tabNavlist;
      let list = known;
      if (fetch || !isFilled(known)) {
        const reply = await indexNavList({ m_id });
        if (reply === false) return false;
        // Without an answer to go by, the tab bar stays as it was.
        if (isFilled(reply)) list = reply;
        writeStorage("nav_data", list);
      }
      for (const { page } of list) {
        if (page) page.path_url = fullRoute(page.path_url);
      }
      this.tabNavlist = list;
      this.firstPage = this.tabNavlist[0]?.page?.path_url ?? "";
      this.pageParam = this.tabNavlist[0]?.page_param ?? "";
      return true;
    },

    /** Loads the navigation list and opens its first page; false when that is not possible. */
    async getNavsAndTemplate(m_id: number, fetch: 0 | 1 = 0): Promise<boolean> {
      if (!(m_id > 0)) return false;
      if (!(await stayOnPage()(this.loadNavs(m_id, fetch === 1)))) return false;
      this.goHome();
      return true;
    },

    goHome() {
      let page = this.firstPage || homeTab;
      const kind = Number(this.tabNavlist[0]?.page?.default_param);
      if (!currentBank() && page === studyTab && Number(this.pageParam) > 0) {
        suggestBank(this.pageParam);
        page = studyCenter;
      } else if (page === customPage || page === packTab) {
        // The device keeps what was opened last, which may be another entry: the student may be on the way back to it.
        page += `?${new URLSearchParams({
          custom_id: String(this.pageParam || 0),
          custom_name: this.tabNavlist[0]?.name ?? "",
        })}`;
      } else if (kind && !page.includes("?") && !isTab(page)) {
        page += `?product_type=${kind}`;
      }
      if (readStoredText("token")) {
        reLaunch(page);
      } else {
        setTimeout(() => reLaunch(loginPage), 500);
      }
    },

    /** Fetches the page that `goHome` will open, as far as the navigation list is known by then. */
    preloadHome() {
      const kept = readStorage("nav_data");
      const [first] = isFilled(kept) ? kept : this.tabNavlist;
      const page = first?.page?.path_url || homeTab;
      preloadPages(page === studyTab ? [page, studyCenter] : [page]);
    },

    setShareId(id: number) {
      writeStorage("share_id", id);
    },

    setYuanGongId(id: string) {
      writeStorage("yguserid", id);
    },
  },
});

/** The merchant's number, for every body sent to the server. */
export function merchantId(): number {
  return (
    useGlobalStore().store_id ||
    readStoredNumber("store_id") ||
    settings.merchantId
  );
}
