/** The way back to work that the end of a login has interrupted. */
import type { Id } from "@/common/api/endpoint";
import { useUserStore } from "@/common/store/user_store";
import {
  draftKey,
  openAgain,
  pageState,
  urlOf,
  type PageEntry,
} from "@/platform/pages";
import { studyCenter } from "./main_pages";
import { sameValue } from "./same_value";
import { readStorage, removeStorage, writeStorage } from "@/platform/storage";

interface Interrupted {
  url: string;
  /** The pages that it lay on: an address is written for an order, a correction in a practice. */
  below?: string[];
  /** A page that a link has opened is for whoever signs in. */
  student?: Id;
  /** What these pages look for on the device when they are opened again. */
  stored: Record<string, unknown>;
}

const storageKey = "interrupted_page";

/** Practices under way, by the addresses of their pages. */
const sessionsIn = (stored: Interrupted["stored"] | undefined) =>
  stored?.open_sessions as Record<string, unknown> | undefined;

const wayOver = (pages: PageEntry[]) =>
  pages
    .filter(({ route }) => route.tabIndex === undefined && !route.isEntry)
    .map(urlOf)
    // Where the tab bar leads anyway, unless a link has named the bank, and where one signs out or in.
    .filter(
      (url) =>
        (!url.startsWith(studyCenter) || /[?&](id|scene)=/.test(url)) &&
        !/\/(SettingPage|LoginPage)\//.test(url),
    );

const loginIndex = () =>
  pageState.stack.findLastIndex(({ route }) =>
    route.path.includes("/LoginPage/"),
  );

const pagesToLogin = () => pageState.stack.slice(0, Math.max(0, loginIndex()));
const wayToLogin = () => wayOver(pagesToLogin());

export function returnAfterLogin(
  page: PageEntry,
  student: Id,
  stored: Interrupted["stored"],
): void {
  const { stack } = pageState;
  const earlier = readStorage(storageKey) as Interrupted | undefined;
  // Pages that lie on each other are interrupted together, and the upper one is gone on with first.
  const other =
    earlier && sameValue(earlier.student, student)
      ? stack.map(urlOf).lastIndexOf(earlier.url)
      : -1;
  const upper = Math.max(other, stack.indexOf(page));
  const before = other < 0 ? undefined : earlier?.stored;
  const sessions = sessionsIn(stored);
  const interrupted: Interrupted = {
    url: urlOf(stack[upper] ?? page),
    below: wayOver(stack.slice(0, Math.max(0, upper))),
    student,
    stored: {
      ...before,
      ...stored,
      // A practice may lie on another, which has been kept before.
      ...(sessions && {
        open_sessions: { ...sessionsIn(before), ...sessions },
      }),
    },
  };
  writeStorage(storageKey, interrupted);
}

/** The words that the student is learning wait for the next login, too. */
export const wordKeys = ["word_product_id", "storageWordIds"];

/** Whose session the phone has, also before the profile has come. */
export const lastStudent = () => readStorage("student") as Id | undefined;

/** As a login ends: what waits on pages that the app has reopened, but not built yet. */
export function keepUnbuilt(): void {
  const student = lastStudent();
  const sessions = readStorage("open_sessions") as object | undefined;
  for (const page of pageState.stack) {
    // A practice without them would begin anew.
    if (student && sessions && urlOf(page) in sessions) {
      returnAfterLogin(page, student, { open_sessions: sessions });
    }
    const key = draftKey(page);
    const draft = page.isSpent ? undefined : readStorage(key);
    if (student && draft) returnAfterLogin(page, student, { [key]: draft });
  }
}

/** As the app is about to start afresh: what is open would be lost with it, and so would a friend's link. */
export function keepOpenPages(): void {
  const { stack } = pageState;
  const sharer = Number(stack.at(-1)?.params.shareId);
  if (sharer > 0) writeStorage("share_id", sharer);
  const waiting = readStorage(storageKey) as Interrupted | undefined;
  if (Object.keys(waiting?.stored ?? {}).length) return;
  // What may have been ordered or asked is not offered again.
  const end = stack.findIndex(({ route }) =>
    /\/(createOrderPage|qaAsk|ErrorPage)/i.test(route.path),
  );
  const below = wayOver(end < 0 ? stack : stack.slice(0, end));
  const url = below.pop();
  // What a link opens has a number; any other page is the student's own.
  const isLink = stack.length === 1 && url?.includes("?");
  const student = isLink ? undefined : (lastStudent() ?? 0);
  if (url) writeStorage(storageKey, { url, below, student, stored: {} });
}

/** For a page that is closed before anybody has signed in: what it has stored goes, the work below it waits on. */
export function giveUpInterrupted(
  page: PageEntry,
  student: Id,
  key: string,
): void {
  const earlier = readStorage(storageKey) as Interrupted | undefined;
  if (!earlier || !sameValue(earlier.student, student)) return;
  if (!(key in earlier.stored)) return;
  // Whoever quits the app on the login page hasn't left the work.
  if (loginIndex() >= 0) return;
  const { stack } = pageState;
  const { [key]: _givenUp, ...stored } = earlier.stored;
  const below = wayOver(stack.slice(0, stack.indexOf(page)));
  const url = below.pop();
  if (!url || !Object.keys(stored).length) removeStorage(storageKey);
  else writeStorage(storageKey, { url, below, student, stored });
}

export function forgetInterrupted(student: Id): void {
  const interrupted = readStorage(storageKey) as Interrupted | undefined;
  if (sameValue(interrupted?.student, student)) removeStorage(storageKey);
}

/** After a login: reopens the student's interrupted page, if there is one. Another student's waits for its owner. */
export async function findInterrupted(): Promise<(() => void) | undefined> {
  const interrupted = readStorage(storageKey) as Interrupted | undefined;
  if (!interrupted) return undefined;
  if (interrupted.student !== undefined) {
    const user = useUserStore();
    if (!user.userInfo) await user.getUserInfo().catch(() => undefined);
    if (!sameValue(user.userInfo?.id, interrupted.student)) return undefined;
  }
  const { below = [], url } = interrupted;
  // The student may have gone on from there, or days later from elsewhere, to a purchase for instance.
  const way = wayToLogin();
  const work = [...below, url];
  let pages = [...work.filter((page) => !way.includes(page)), ...way];
  if (way.includes(url)) pages = way;
  // The work had begun where somebody is asked to sign in now, as an order on the page of its product.
  else if (below.includes(way.at(-1) ?? "")) pages = work;
  return () => {
    removeStorage(storageKey);
    for (const [key, value] of Object.entries(interrupted.stored)) {
      writeStorage(key, value);
    }
    openAgain(pages, { restored: true });
  };
}

/**
 * Who was asked to sign in on the way to a purchase wants to be there again, and not only at home. The way back from
 * there, to the list it was found in, is part of it.
 */
export function findWayBack(): (() => void) | undefined {
  // Work that still waits is another student's, and so are its pages if the app has reopened them by itself.
  const other = readStorage(storageKey) as Interrupted | undefined;
  const work = other ? [...(other.below ?? []), other.url] : [];
  // A practice would begin anew, and it has been promised that its answers are kept.
  const sessions = sessionsIn(other?.stored) ?? {};
  const isTheirs = (page: PageEntry) =>
    urlOf(page) in sessions || (page.restored && work.includes(urlOf(page)));
  const way = wayOver(pagesToLogin().filter((page) => !isTheirs(page)));
  return way.length ? () => openAgain(way) : undefined;
}
