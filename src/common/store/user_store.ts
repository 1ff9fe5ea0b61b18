import { addressList, type DeliveryAddress } from "@/common/api/address";
import {
  userBindPushClientid,
  userPersonalTalentData,
  type DeviceReport,
  type UserProfile,
} from "@/common/api/user";
import { formatToday } from "@/common/utils/format";
import { sameValue } from "@/common/utils/same_value";
import { getDeviceInfo, getPushClientId } from "@/platform/device";
import {
  clearStorage,
  readStorage,
  readStoredNumber,
  readStoredText,
  writeStorage,
} from "@/platform/storage";
import { defineStore } from "pinia";

type Listener = () => void;
const loginStateListeners = new Set<Listener>();

/** Raised after every login, profile refresh and logout. */
export const loginStateEvent = {
  emit() {
    for (const listener of loginStateListeners) listener();
  },
  /** Returns a function that ends the subscription. */
  on(listener: Listener): () => void {
    loginStateListeners.add(listener);
    return () => loginStateListeners.delete(listener);
  },
};

interface UserState {
  token: string | undefined;
  userInfo: UserProfile | undefined;
  /** The day on which it was read, as `formatToday` writes it. */
  userInfoDay: string;
  address: DeliveryAddress[];
  /** The address last picked or saved; orders go there. */
  currentAddress: DeliveryAddress | undefined;
}

/** This merchant wants to send push messages and is told the device's identifier. */
const merchantWithPush = 4;

let latestAddresses = 0;
let latestRefresh: Promise<void> | undefined;

export const useUserStore = defineStore("userStore", {
  state: (): UserState => ({
    token: readStoredText("token") || undefined,
    userInfo: undefined,
    userInfoDay: "",
    address: [],
    currentAddress: undefined,
  }),

  getters: {
    isLogin: (state) => state.token !== undefined,
    getAddress: (state) =>
      state.currentAddress ??
      state.address.find((address) => Number(address.default) === 1),
  },

  actions: {
    async init() {
      const token = readStoredText("token");
      if (token) await this.setToken(token);
    },

    async setToken(token: string) {
      this.token = token;
      writeStorage("token", token);
      this.refreshUserInfo();
      loginStateEvent.emit();
    },

    /** Another window of the app has signed in or out: this one must not go on with the old session. */
    followStoredToken() {
      if (readStoredText("token") === (this.token ?? "")) return;
      this.$reset();
      if (this.token) this.refreshUserInfo();
      loginStateEvent.emit();
    },

    /** In the background: when it fails, the session and what was shown are still good. */
    refreshUserInfo(): void {
      latestRefresh = this.getUserInfo().catch(() => undefined);
    },

    /** Asks once more when the last try, which may still be under way, has brought no profile. */
    async makeUpUserInfo() {
      const last = latestRefresh;
      await last;
      const isMissing = this.isLogin && !this.userInfo;
      if (isMissing && last && last === latestRefresh) this.refreshUserInfo();
    },

    async getUserInfo() {
      const { token } = this;
      const m_id = readStoredNumber("store_id");
      const profile = await userPersonalTalentData({ m_id });
      if (!profile || this.token !== token) return;
      this.userInfo = profile;
      writeStorage("student", profile.id);
      this.userInfoDay = formatToday();
      const device = getDeviceInfo();
      const report: DeviceReport & { m_id: number } = {
        m_id,
        deviceModel: device.model,
        deviceBrand: device.brand,
        appVersion: device.appVersion,
      };
      if (m_id === merchantWithPush) {
        try {
          report.push_clientid = await getPushClientId();
        } catch (error) {
          console.debug("push service failed", error);
        }
      }
      userBindPushClientid(report).catch(() => undefined);
    },

    setAddress() {
      this.getMyAddress().catch(() => undefined);
    },

    async getMyAddress() {
      const { token } = this;
      const mine = ++latestAddresses;
      const reply = await addressList({ m_id: readStoredNumber("store_id") });
      // Addresses of somebody who has signed out, or from before a change, must not be ordered to.
      if (mine !== latestAddresses || this.token !== token) return;
      if (reply === false) return;
      // Servers may have no list for whoever has deleted the last one.
      const list = Array.isArray(reply) ? reply : [];
      this.address = list;
      // It may have been changed or deleted since it was picked, in another window too.
      const picked = this.currentAddress?.id;
      this.currentAddress = list.find(({ id }) => sameValue(id, picked));
    },

    /** `alsoKept`: what else stays on the phone, by its storage keys. */
    async logout(alsoKept: string[] = []) {
      // Answers that could not be sent belong to a practice that the student may continue after the next login, and
      // what has been paid for must not be sold again then.
      const kept = [
        "store_id",
        "appname",
        "unsent_answers",
        "answer_drafts",
        "answer_sounds",
        "assess_attempts",
        "interrupted_page",
        "awaited_payments",
        "unanswered_orders",
        ...alsoKept,
      ].map((key) => [key, readStorage(key)] as const);
      clearStorage();
      for (const [key, value] of kept) writeStorage(key, value);
      // The token goes first: whoever hears the event must not load with a dead session.
      this.$reset();
      loginStateEvent.emit();
    },
  },
});
