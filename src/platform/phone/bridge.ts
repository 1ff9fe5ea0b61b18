/** What this app's own native part does, beside the plugins that others keep. It lies in `phone/bridge/`. */
import { registerPlugin } from "@capacitor/core";

/** iPhones are never asked for their location, and answer only for the others. */
export type PhonePermission = "camera" | "location" | "microphone";

/**
 * Services of vendors, by the names under which the school's settings for phones (`PHONE_SERVICES`) know their
 * packages.
 */
export type ServiceName =
  | "wxpay"
  | "alipay"
  /** Login and sharing. */
  | "weixin"
  | "push"
  | "adverts"
  | "BJY-LiveUI-Module"
  | "BJY-VideoPlayer-PlaybackUI";

/** In CSS pixels, from the corner of the page. */
export interface Place {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface PhoneBridge {
  /** "undetermined": the phone will ask when the permission is first needed. Nobody is asked now. */
  permission: (options: {
    name: PhonePermission;
  }) => Promise<{ state: "authorized" | "undetermined" | "denied" }>;
  /** The app's page in the settings of the phone. */
  openSettings: () => Promise<void>;
  /** Adds a picture to the album; `data` is Base64. Fails with the code "DENIED" when the user doesn't allow it. */
  savePicture: (options: { data: string }) => Promise<void>;

  /**
   * Sends a text, or a file by its address, and hands over the answer as it stands. CapacitorHttp would read JSON on
   * iPhones, which loses the order of its fields, and hold files several times in the memory.
   */
  send: (options: {
    url: string;
    method: string;
    headers: Record<string, string>;
    text?: string;
    file?: string;
  }) => Promise<{ status: number; text: string }>;
  /** Writes what a server hands over to a path in the cache. Gives the address there, unless it hasn't arrived whole. */
  download: (options: {
    url: string;
    path: string;
  }) => Promise<{ file?: string }>;

  /** Which services this app has been built with. */
  services: () => Promise<{ names: ServiceName[] }>;
  /**
   * Fails with the code "UNAVAILABLE" when there is no such service, "CANCELLED" when the user turned away, and
   * "UNSURE" when nobody knows yet how it ends.
   */
  callService: (options: {
    service: ServiceName;
    method: string;
    args: unknown[];
  }) => Promise<{ value?: unknown }>;

  /** Loads an advert that the advertising service draws over the page. */
  loadAdvert: (options: {
    unitId: string;
    width: number;
  }) => Promise<{ id: string; height: number }>;
  /** Resolves when the user has closed it. */
  whenAdvertCloses: (options: { id: string }) => Promise<void>;
  /**
   * Opens a page of another server over this one. In a frame it would lose its cookies, might refuse to be shown, and
   * could ask iPhones for all that the app may do. Only pages of the origin `player` get camera and microphone, and
   * none is told the phone's place unasked.
   */
  openWebPage: (options: {
    url: string;
    player: string;
  }) => Promise<{ id: string }>;
  /** Removes their cookies and what they have stored. The web view's storage of the app's own page goes too. */
  forgetWebPages: () => Promise<void>;
  /** What lies over the page is hidden without a place, as it is at first. */
  placeOverlay: (options: { id: string; place?: Place }) => Promise<void>;
  removeOverlay: (options: { id: string }) => Promise<void>;
}

export const bridge = registerPlugin<PhoneBridge>("Phone");

interface ShopPurchase {
  id: string;
  orderNo: string;
  state: "paid" | "failed" | "undecided";
}

/** The shop of iPhones. Other phones have none. */
export const shop = registerPlugin<{
  /** Those of the products that the shop sells. */
  products: (options: { ids: string[] }) => Promise<{ ids: string[] }>;
  buy: (options: { id: string; orderNo: string }) => Promise<ShopPurchase>;
  unfinished: () => Promise<{ purchases: ShopPurchase[] }>;
  finish: (options: { id: string }) => Promise<void>;
}>("PhoneShop");
