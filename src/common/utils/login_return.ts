/** The way back to work that the end of a login has interrupted. */
import type { Id } from "@/common/api/endpoint";
import { useUserStore } from "@/common/store/user_store";
import {
  openAgain,
  pageState,
  reopen,
  urlOf,
  type PageEntry,
} from "@/platform/pages";
import { studyCenter } from "./main_pages";
import { readStorage, removeStorage, writeStorage } from "@/platform/storage";

interface Interrupted {
  url: string;
  student: Id;
  /** What the page looks for on the device when it is opened again. */
  stored: Record<string, unknown>;
}

const storageKey = "interrupted_page";

export function returnAfterLogin(
  page: PageEntry,
  student: Id,
  stored: Interrupted["stored"],
): void {
  const interrupted: Interrupted = { url: urlOf(page), student, stored };
  writeStorage(storageKey, interrupted);
}

export function forgetInterrupted(student: Id): void {
  const interrupted = readStorage(storageKey) as Interrupted | undefined;
  if (interrupted?.student === student) removeStorage(storageKey);
}

/** After a login: reopens the student's interrupted page, if there is one. Another student's waits for its owner. */
export async function findInterrupted(): Promise<(() => void) | undefined> {
  const interrupted = readStorage(storageKey) as Interrupted | undefined;
  if (!interrupted) return undefined;
  const user = useUserStore();
  if (!user.userInfo) await user.getUserInfo().catch(() => undefined);
  if (user.userInfo?.id !== interrupted.student) return undefined;
  return () => {
    removeStorage(storageKey);
    for (const [key, value] of Object.entries(interrupted.stored)) {
      writeStorage(key, value);
    }
    reopen(interrupted.url);
  };
}

/**
 * Who was asked to sign in on the way to a purchase wants to be there again, and not only at home. The way back from
 * there, to the list it was found in, is part of it.
 */
export function findWayBack(): (() => void) | undefined {
  const { stack } = pageState;
  const login = stack.findIndex(({ route }) =>
    route.path.includes("/LoginPage/"),
  );
  const way = stack
    .slice(0, Math.max(0, login))
    .filter(({ route }) => route.tabIndex === undefined)
    .map(urlOf)
    // Where the tab bar leads anyway, and where one signs out.
    .filter(
      (url) => !url.startsWith(studyCenter) && !url.includes("/SettingPage/"),
    );
  return way.length ? () => openAgain(way) : undefined;
}
