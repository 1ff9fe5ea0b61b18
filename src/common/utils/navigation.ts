import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { askConfirm } from "@/platform/dialogs";
import {
  backOrHome,
  navigateTo,
  parseUrl,
  redirectTo,
  reLaunch,
  switchTab,
} from "@/platform/pages";
import { alertError, LoginNeeded } from "./errors";
import { fullRoute, loginPage } from "./main_pages";
import { stayOnPage } from "./stay";

/** Push, replace, close all and open one, or show a tab page. Only the first two carry parameters. */
export type NavigationKind =
  "navigateTo" | "redirectTo" | "reLaunch" | "switchTab";

export type EntryParams = Record<string, unknown>;

/** The query of a route; missing values are left out, empty texts stay. */
export function buildQueryString(params: EntryParams): string {
  const query = Object.entries(params)
    .filter(([, value]) => value !== undefined && value !== null)
    .map(
      ([name, value]) =>
        `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`,
    )
    .join("&");
  return query && `?${query}`;
}

/** What an address of the server says itself comes first. */
export function withParams(url: string, params: EntryParams): string {
  const { path, params: own } = parseUrl(url);
  return `/${path}${buildQueryString({ ...params, ...own })}`;
}

/** `type` may come from the server: a kind that is none of the four opens nothing. */
export function navigateByType(
  url: string,
  type: string,
  params: EntryParams = {},
): void {
  const route = fullRoute(url);
  switch (type) {
    case "navigateTo":
      navigateTo(withParams(route, params));
      break;
    case "redirectTo":
      redirectTo(withParams(route, params));
      break;
    case "reLaunch":
      reLaunch(route);
      break;
    case "switchTab":
      switchTab(route);
      break;
  }
}

export function openPage(
  url = "",
  type: string = "navigateTo",
  params: EntryParams = {},
): void {
  navigateByType(url, type, params);
}

function loginRoute(): string {
  return useGlobalStore().isCollege
    ? "/pages/userPackage/LoginPage/collegeLoginPage"
    : loginPage;
}

/** Opens a page for signed-in users; others get the login page in its place. */
export function authOpenPage(
  url = "",
  type: string = "navigateTo",
  params: EntryParams = {},
): void {
  if (useUserStore().isLogin) navigateByType(url, type, params);
  else navigateByType(loginRoute(), type);
}

export function goLogin(): void {
  navigateByType(loginRoute(), "navigateTo");
}

let offering: Promise<void> | undefined;

async function offerLogin(text: string): Promise<void> {
  if (await askConfirm({ text, confirmText: "去登录" })) goLogin();
}

/** As `alertError`, with the way to the login where another try would end the same way. */
export function alertOrLogin(error: unknown): Promise<void> {
  if (!(error instanceof LoginNeeded)) return alertError(error);
  return alertError(error, (text) => {
    // Several requests fail at once.
    offering ??= offerLogin(text).finally(() => (offering = undefined));
    return offering;
  });
}

/** Back, or home from the only page. */
export const goBack = backOrHome;

export function returnHome(): void {
  const store = useGlobalStore();
  stayOnPage()(store.ensureStarted())
    .then(() => store.getNavsAndTemplate(merchantId()))
    .catch(alertError);
}
