/** The services of vendors that this app has been built with. */
import { bridge, type ServiceName } from "./bridge";

let names: ServiceName[] = [];

export async function loadServices(): Promise<void> {
  ({ names } = await bridge.services());
}

export const hasService = (name: ServiceName): boolean => names.includes(name);

/** What plugins and services fail with. */
export function codeOf(error: unknown): unknown {
  return error instanceof Error && "code" in error ? error.code : undefined;
}

const unsure = "UNSURE";

/** Another app was opened, and hasn't said how it went there or doesn't know yet. */
export const isUnsure = (error: unknown): boolean => codeOf(error) === unsure;

/** The user has turned away, or nobody knows: no fault to tell of. */
export const mayBeCancelled = (error: unknown): boolean =>
  codeOf(error) === "CANCELLED" || isUnsure(error);

/** The vendor's own sentence says more than ours, if it is one for students. */
export function reasonOf(error: unknown, otherwise: string): string {
  const reason = error instanceof Error ? error.message : "";
  return /\p{Script=Han}/u.test(reason) ? reason : otherwise;
}

export async function callService(
  service: ServiceName,
  method: string,
  ...args: unknown[]
): Promise<unknown> {
  return (await bridge.callService({ service, method, args })).value;
}

/** Resolves when the app has been in front for so many milliseconds, after another one was. */
export function untilBack(time = 0): Promise<void> {
  return new Promise((resolve) => {
    let timer: ReturnType<typeof setTimeout> | undefined;
    const look = () => {
      clearTimeout(timer);
      if (document.hidden) return;
      timer = setTimeout(() => {
        document.removeEventListener("visibilitychange", look);
        resolve();
      }, time);
    };
    document.addEventListener("visibilitychange", look);
  });
}

/**
 * For services that open another app. That never answers those who leave it by the phone's list of apps: whoever has
 * been back for a while has most likely turned away.
 */
export function callOtherApp(
  ...call: Parameters<typeof callService>
): Promise<unknown> {
  const silence = untilBack(8000).then(() => {
    throw Object.assign(new Error("no answer"), { code: unsure });
  });
  return Promise.race([callService(...call), silence]);
}
