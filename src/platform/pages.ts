/**
 * The page stack: pages addressed by route, as on a phone. Every entry is a live instance of its own, so
 * a page may lie on top of itself and keeps its state while it is covered. `page_history` makes the browser's
 * history follow it.
 */
import {
  inject,
  markRaw,
  onScopeDispose,
  shallowReactive,
  type Component,
  type InjectionKey,
  type Ref,
} from "vue";
import { dismissPageDialogs, showToast } from "./dialogs";

export interface RouteEntry {
  path: string;
  title: string;
  /** The page draws its own header. */
  customBar: boolean;
  refresh: boolean;
  isEntry: boolean;
  tabIndex: number | undefined;
}

export type PageParams = Record<string, string>;

export interface PageEntry {
  readonly key: number;
  readonly route: RouteEntry;
  readonly params: PageParams;
  title: string;
  /** Of its plain title bar, where that belongs to a picture below it. */
  barColor: string | undefined;
  /** Pages below a reloaded one are built only when the user comes back to them. */
  live: boolean;
  /** It was open when the app was reloaded. */
  readonly restored: boolean;
  refreshing: boolean;
  /** Set while the page can be shared: what it offers at that moment. */
  share: (() => Promise<ShareContent | undefined>) | undefined;
  /** Set where something is being written: whether nothing of it waits to be sent. */
  isSpent?: () => boolean;
}

interface HookArguments {
  show: [];
  hide: [];
  unload: [];
  reachBottom: [];
  pullDownRefresh: [];
  scroll: [scrollTop: number];
}
type HookName = keyof HookArguments;
type Hook<N extends HookName> = (...args: HookArguments[N]) => unknown;

/** What a page offers when it is shared: a title, a picture and the route with its parameters. */
export interface ShareContent {
  title: string;
  path: string;
  imageUrl?: string;
}

interface PageState {
  stack: PageEntry[];
  /** Tab pages that stay alive behind the one shown. */
  tabs: PageEntry[];
  exited: boolean;
}

interface PageConfig {
  routes: RouteEntry[];
  load: (path: string) => Promise<Component>;
  /** Where the back arrow of the only page leads. */
  goHome: () => void;
}

export const pageState: PageState = shallowReactive({
  stack: [],
  tabs: [],
  exited: false,
});

export const pageKey: InjectionKey<PageEntry> = Symbol("page");
/** The element that frames a page: popups are put there, clear of whatever scrolls or slides in the page. */
export const pageFrameKey: InjectionKey<
  Readonly<Ref<HTMLElement | undefined>>
> = Symbol("page frame");
/** Tells the frame of new rows: where they leave the page's end in sight, that end is reached. */
export const pageGrownKey: InjectionKey<() => void> = Symbol("page grown");

let config: PageConfig | undefined;
let routesByPath = new Map<string, RouteEntry>();
let nextKey = 1;
const hooks = new Map<number, Map<HookName, Set<Hook<HookName>>>>();
const mounted = new Set<number>();
let shownKey: number | undefined;
let afterShow: (() => unknown) | undefined;

/* ---------- routes ---------- */

/** Chats stick the words after a link to its last id, add "?from=…" there, and write "&" in their own way. */
export function readQuery(query: string): PageParams {
  const params = new URLSearchParams(
    query.replace(/&amp;/g, "&").replace(/\?from=\w+/, ""),
  );
  for (const [name, value] of params) {
    if (/(id|_type)$/i.test(name))
      params.set(
        name,
        value.replace(/[\s!"'(),.:;<>~]*([?#\u0080-\uffff].*)?$/s, ""),
      );
  }
  return Object.fromEntries(params);
}

export function parseUrl(url: string): { path: string; params: PageParams } {
  const [path = "", query = ""] = url.replace(/^#/, "").split(/\?(.*)/s);
  return {
    path: path.replace(/^\/+/, ""),
    params: readQuery(query),
  };
}

/** The route's row of the page table, whether or not the address has a leading slash or a query. */
export function findRoute(url: string): RouteEntry | undefined {
  return routesByPath.get(parseUrl(url).path);
}

export function urlOf(entry: PageEntry): string {
  const query = new URLSearchParams(entry.params).toString();
  return `/${entry.route.path}${query ? `?${query}` : ""}`;
}

/** Under this name the device holds what is being written on a page, until that is closed. */
export const draftKey = (page: PageEntry) => `draft ${urlOf(page)}`;

export function createEntry(
  url: string,
  { live = true, restored = false } = {},
): PageEntry | undefined {
  const route = findRoute(url);
  if (!route) return undefined;
  const { params } = parseUrl(url);
  return shallowReactive({
    key: nextKey++,
    route,
    params: markRaw(params),
    // Some pages are named by who opens them, and should have their name before they are loaded.
    title: route.title || (params.title ?? ""),
    barColor: undefined,
    live,
    restored,
    refreshing: false,
    share: undefined,
  });
}

export function entryFor(url: string): PageEntry | undefined {
  const entry = createEntry(url);
  if (!entry) showToast("页面不存在");
  return entry;
}

/* ---------- moves ---------- */

export function topPage(): PageEntry | undefined {
  return pageState.stack.at(-1);
}

let visits = 0;

/** A number for the stay on the page in front: another one once the user has left, also after coming back. */
export function currentVisit(): number {
  return visits;
}

export function navigateTo(url: string): void {
  const entry = entryFor(url);
  if (entry) setStack([...pageState.stack, entry]);
}

/** Opens pages that lay on each other; those below the last are built once the user comes back to them. */
export function openAgain(urls: string[], { restored = false } = {}): void {
  const top = topPage();
  const entries = urls
    // The school's first page may be among them, and stands already.
    .filter((url, at) => at > 0 || !top || url !== urlOf(top))
    .map((url) => createEntry(url, { live: false, restored }))
    .filter((entry) => entry !== undefined);
  if (entries.length) setStack([...pageState.stack, ...entries]);
}

export function redirectTo(url: string): void {
  const entry = entryFor(url);
  if (entry) setStack([...pageState.stack.slice(0, -1), entry]);
}

/** `redirectTo`, or back to that very page where it lies right below: nobody should meet it twice on the way back. */
export function backOrRedirectTo(url: string): void {
  const { path, params } = parseUrl(url);
  const below = pageState.stack.at(-2);
  if (below?.route.path === path && below.params.id === params.id) {
    navigateBack();
  } else redirectTo(url);
}

/** Closes every page, hidden tab pages included, and opens one. */
export function reLaunch(url: string): void {
  const entry = entryFor(url);
  if (entry) setStack([entry], []);
}

/** Shows a tab page as it was left; other routes are refused. */
export function switchTab(url: string): void {
  const route = findRoute(url);
  if (route?.tabIndex === undefined) {
    showToast("页面不存在");
    return;
  }
  const entry =
    pageState.tabs.find((tab) => tab.route === route) ?? createEntry(url);
  if (entry) setStack([entry]);
}

/** Goes back; false when there is no earlier page. */
export function navigateBack(delta = 1): boolean {
  if (pageState.stack.length <= 1) return false;
  setStack(
    pageState.stack.slice(0, Math.max(1, pageState.stack.length - delta)),
  );
  return true;
}

/** The back arrow of a page: back, or home from the only page. */
export function backOrHome(): void {
  if (!navigateBack()) config?.goHome();
}

export function setStack(stack: PageEntry[], keptTabs = pageState.tabs): void {
  const [root] = stack;
  const tabs =
    root?.route.tabIndex === undefined || keptTabs.includes(root)
      ? keptTabs
      : [...keptTabs, root];
  const alive = new Set([...stack, ...tabs]);
  // An old page ends before the new one begins, so that it cannot undo what the new one sets up.
  for (const entry of [...pageState.stack].reverse()) {
    if (!alive.has(entry)) endEntry(entry);
  }
  for (const entry of pageState.tabs) {
    if (!alive.has(entry) && !pageState.stack.includes(entry)) endEntry(entry);
  }
  const top = stack.at(-1);
  if (top) top.live = true;
  const isLeft = top !== topPage();
  pageState.tabs = tabs;
  pageState.stack = stack;
  pageState.exited = stack.length === 0;
  if (isLeft) {
    visits += 1;
    dismissPageDialogs();
  }
  updateShown();
}

/* ---------- life of a page ---------- */

function runHooks<N extends HookName>(
  key: number,
  name: N,
  ...args: HookArguments[N]
): void {
  const set = hooks.get(key)?.get(name);
  if (!set) return;
  for (const hook of [...set] as Hook<N>[]) {
    try {
      hook(...args);
    } catch (error) {
      // A fault of one page must not keep the user from leaving it.
      queueMicrotask(() => {
        throw error;
      });
    }
  }
}

function endEntry(entry: PageEntry): void {
  if (shownKey === entry.key) {
    shownKey = undefined;
    runHooks(entry.key, "hide");
  }
  runHooks(entry.key, "unload");
  hooks.delete(entry.key);
  mounted.delete(entry.key);
}

export function updateShown(): void {
  const top = topPage();
  const key =
    top && mounted.has(top.key) && !document.hidden ? top.key : undefined;
  if (key === shownKey) return;
  const hidden = shownKey;
  shownKey = key;
  if (hidden !== undefined) runHooks(hidden, "hide");
  if (key === undefined) return;
  runHooks(key, "show");
  afterShow?.();
}

/** The user sees it: nothing lies on it, and the app is in front. */
export const isInFront = ({ key }: PageEntry): boolean => key === shownKey;

/** For the app itself: whenever a page comes into view, whichever it is. */
export function onAnyPageShow(hook: () => unknown): void {
  afterShow = hook;
}

export function pageMounted(entry: PageEntry): void {
  mounted.add(entry.key);
  updateShown();
}

/** The app takes all pages down while it waits for the school's settings, and builds them anew. */
export function pageUnmounted({ key }: PageEntry): void {
  mounted.delete(key);
}

export function raisePageEvent<N extends "reachBottom" | "scroll">(
  entry: PageEntry,
  name: N,
  ...args: HookArguments[N]
): void {
  runHooks(entry.key, name, ...args);
}

export function startPullDownRefresh(entry: PageEntry): void {
  entry.refreshing = true;
  runHooks(entry.key, "pullDownRefresh");
}

/** Ends the pull-down animation of a page once its reload is done. */
export function stopPullDownRefresh(entry: PageEntry): void {
  entry.refreshing = false;
}

/** The page that the calling component belongs to. Call it in setup. */
export function useCurrentPage(): PageEntry {
  const page = inject(pageKey);
  if (!page) throw new Error("not inside a page");
  return page;
}

function addHook<N extends HookName>(name: N, hook: Hook<N>): void {
  const { key } = useCurrentPage();
  const ofPage = hooks.get(key) ?? new Map<HookName, Set<Hook<HookName>>>();
  const set = ofPage.get(name) ?? new Set<Hook<HookName>>();
  set.add(hook as Hook<HookName>);
  ofPage.set(name, set);
  hooks.set(key, ofPage);
  onScopeDispose(() => set.delete(hook as Hook<HookName>));
}

/** Every time the page comes into view: at first, on return, and when the app returns to the front. */
export const onPageShow = (hook: () => unknown) => addHook("show", hook);
export const onPageHide = (hook: () => unknown) => addHook("hide", hook);
/** When the page is closed, before its successor begins. */
export const onPageUnload = (hook: () => unknown) => addHook("unload", hook);
export const onReachBottom = (hook: () => unknown) =>
  addHook("reachBottom", hook);
export const onPageScroll = (hook: (scrollTop: number) => unknown) =>
  addHook("scroll", hook);
/** Only for routes with the refresh mark; end it with the page's `stopPullDownRefresh`. */
export const onPullDownRefresh = (hook: () => unknown) =>
  addHook("pullDownRefresh", hook);
/* ---------- back key ---------- */

interface BackGuard {
  page: PageEntry | undefined;
  handle: () => boolean;
}
const backGuards: BackGuard[] = [];

function addBackGuard(guard: BackGuard): () => void {
  backGuards.push(guard);
  return () => {
    const index = backGuards.indexOf(guard);
    if (index >= 0) backGuards.splice(index, 1);
  };
}

/**
 * Asked when the user presses back while this page is shown; true means that the press is dealt with.
 * The latest guard is asked first. Returns a function that ends the guard early.
 */
export function onBackPress(handle: () => boolean): () => void {
  const remove = addBackGuard({ page: useCurrentPage(), handle });
  onScopeDispose(remove);
  return remove;
}

/** The same for what lies above all pages, such as dialogs. */
export function interceptBack(handle: () => boolean): () => void {
  return addBackGuard({ page: undefined, handle });
}

export function backIsHandled(): boolean {
  const latestFirst = [...backGuards].reverse();
  const top = topPage();
  return [
    ...latestFirst.filter((guard) => !guard.page),
    ...latestFirst.filter((guard) => guard.page && guard.page === top),
  ].some((guard) => guard.handle());
}

/** Closes the app for good, as far as the phone allows: what is left is a screen that offers to reopen it. */
export function quitApp(): void {
  setStack([], []);
}

/* ---------- loading ---------- */

export function loadPage(entry: PageEntry): Promise<Component> {
  if (!config) throw new Error("pages are not configured");
  return config.load(entry.route.path);
}

/** Fetches pages that the user is likely to open next, so that they open at once. */
export function preloadPages(urls: string[]): void {
  const load = () => {
    for (const url of urls) {
      const route = findRoute(url);
      if (route) config?.load(route.path).catch(() => undefined);
    }
  };
  // What the user sees now comes first. Some phones cannot tell when they are idle.
  if ("requestIdleCallback" in window) requestIdleCallback(load);
  else setTimeout(load, 500);
}

/** The page that a cold start opens. */
export function entryUrl(): string {
  return config?.routes.find((route) => route.isEntry)?.path ?? "";
}

export function configurePages(given: PageConfig): void {
  config = given;
  routesByPath = new Map(given.routes.map((route) => [route.path, route]));
}
