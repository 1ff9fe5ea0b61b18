/**
 * The browser's history follows the page stack, which makes the browser's back button and a phone's back key
 * the stack's own "back". After a reload the whole stack is found again in the history.
 */
import { watch } from "vue";
import { showToast } from "./dialogs";
import {
  backIsHandled,
  createEntry,
  entryFor,
  entryUrl,
  pageState,
  setStack,
  updateShown,
  urlOf,
  type PageEntry,
} from "./pages";

interface HistoryState {
  /** 0 is the guard below the first page, where a last "back" arrives. */
  position: number;
  urls: string[];
}

function readState(): HistoryState | undefined {
  const state: unknown = history.state;
  if (typeof state !== "object" || state === null) return undefined;
  const { position, urls } = state as Partial<HistoryState>;
  return typeof position === "number" && Array.isArray(urls)
    ? { position, urls: urls.map(String) }
    : undefined;
}

function writeState(
  method: "pushState" | "replaceState",
  pages: PageEntry[],
  position = pages.length,
) {
  const urls = pages.map(urlOf);
  const state: HistoryState = { position, urls };
  history[method](state, "", `#${urls.at(-1) ?? ""}`);
}

/** An address that the user typed has no state yet and lies above the page it was typed on. */
function currentPosition(): number {
  return readState()?.position ?? pageState.stack.length + 1;
}

let arrived: (() => void) | undefined;

/** Moves through the history. A press of the back key may come in between, so look where it has led. */
async function travelTo(position: number): Promise<void> {
  await new Promise<void>((resolve) => {
    const timer = setTimeout(resolve, 1000);
    arrived = () => {
      if (currentPosition() !== position) return;
      clearTimeout(timer);
      resolve();
    };
    history.go(position - currentPosition());
  });
  arrived = undefined;
}

/** Keys of the pages that the history holds, as far as this run of the app knows them. */
let held: number[] = [];

/** While the history moves by itself or is being left, presses of the back key are not for the stack. */
let busy = true;

/** Back from the first page has led to the guard. */
let isLeaving = false;

/** Moves the history step by step until it mirrors the stack. */
async function followStack(): Promise<void> {
  if (busy || isLeaving) return;
  busy = true;
  let inVain = 0;
  try {
    for (;;) {
      const { stack } = pageState;
      const position = currentPosition();
      const differing = stack.findIndex(({ key }, at) => held[at] !== key);
      if (differing >= 0 && position === differing) {
        writeState("pushState", stack.slice(0, differing + 1));
      } else if (differing >= 0 && position === differing + 1) {
        writeState("replaceState", stack.slice(0, differing + 1));
      } else {
        const wanted = differing < 0 ? stack.length : differing;
        if (position === wanted) break;
        await travelTo(wanted);
        // What the user opened inside a web view takes a step of its own. Entries may also have been forgotten.
        if (currentPosition() !== position || ++inVain < 10) continue;
        writeState("replaceState", stack);
        held = stack.map(({ key }) => key);
        break;
      }
      held = stack.slice(0, differing + 1).map(({ key }) => key);
    }
  } finally {
    busy = false;
  }
}

function onPopState(): void {
  arrived?.();
  if (busy) return;
  const state = readState();
  const { stack } = pageState;
  const wasLeaving = isLeaving;
  isLeaving = false;
  if (!state) {
    const typed = entryFor(location.hash);
    if (wasLeaving) {
      // It has taken the place of the first page, which belongs below it.
      writeState("replaceState", stack.slice(0, 1));
      if (typed) setStack([...stack, typed]);
    } else if (typed) openAbove([typed]);
  } else if (state.position > stack.length) {
    reopenForward(state.urls);
  } else if (state.position < stack.length && !backIsHandled()) {
    if (state.position === 0) {
      leaveApp();
      return;
    }
    setStack(stack.slice(0, state.position));
  }
  void followStack();
}

/** Pages are gone once they are left: "forward" builds them anew, unless others have taken the places below. */
function reopenForward(urls: string[]): void {
  const { stack } = pageState;
  if (stack.some((entry, at) => urlOf(entry) !== urls[at])) return;
  openAbove(
    urls
      .slice(stack.length)
      .map((url) => createEntry(url, { live: false, restored: true }))
      .filter((entry) => entry !== undefined),
  );
}

/** Opens pages for which the history already has an entry. */
function openAbove(entries: PageEntry[]): void {
  const stack = [...pageState.stack, ...entries];
  writeState("replaceState", stack);
  held = stack.map(({ key }) => key);
  setStack(stack);
}

/**
 * Back from the first page leaves for where the user came from. With nowhere to go, as in the window that a chat opens
 * for a link, only the next press can close that. So the history stays on the guard until the user goes on here.
 */
function leaveApp(): void {
  isLeaving = true;
  // A reload, or the way forward, finds the page again.
  writeState("replaceState", pageState.stack, 0);
  history.back();
  // A swipe that goes back touches the page, too, but taps nothing. What is tapped may be a link.
  const goOn = () => {
    if (!isLeaving) return;
    isLeaving = false;
    // What lies above the guard may be another site by now.
    held = [];
    void followStack();
  };
  addEventListener("click", () => setTimeout(goOn), {
    once: true,
    capture: true,
  });
}

/** Starts the app afresh from its entry page. */
export async function restartApp(): Promise<void> {
  busy = true;
  if (currentPosition() > 0) await travelTo(0);
  history.replaceState(null, "", location.pathname + location.search);
  location.reload();
}

/** Opens the address the app was started with, with the pages below it after a reload. */
export function startPages(): void {
  history.scrollRestoration = "manual";
  addEventListener("popstate", onPopState);
  document.addEventListener("visibilitychange", updateShown);
  const state = readState();
  const urls = state?.urls.length ? state.urls : [location.hash];
  let stack = urls
    .map((url) => createEntry(url, { live: false, restored: !!state }))
    .filter((entry) => entry !== undefined);
  if (stack.length === 0) {
    if (location.hash.length > 2) void showToast("页面不存在，已为您打开首页");
    const entry = createEntry(entryUrl());
    stack = entry ? [entry] : [];
  }
  if (state?.position === stack.length) {
    held = stack.map(({ key }) => key);
  } else {
    const guard: HistoryState = { position: 0, urls: [] };
    history.replaceState(guard, "", location.href);
  }
  setStack(stack);
  busy = false;
  void followStack();
  watch(() => pageState.stack, followStack, { flush: "sync" });
}
