import { alertError, LoginNeeded } from "@/common/utils/errors";
import { goLogin } from "@/common/utils/navigation";
import { askConfirm } from "@/platform/dialogs";
import { ref, type Ref } from "vue";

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

/**
 * One tap, one action: while the action runs, further taps do nothing. `busy` is for disabling the button.
 * What the action throws is shown to the student. The server may have done it all the same, with only the answer
 * lost: `reload` then brings the page up to date, so that nothing is offered twice.
 */
export function useBusy<A extends unknown[]>(
  action: (...args: A) => Promise<unknown>,
  reload?: () => unknown,
): [run: (...args: A) => Promise<void>, busy: Ref<boolean>] {
  const busy = ref(false);
  async function run(...args: A): Promise<void> {
    if (busy.value) return;
    busy.value = true;
    try {
      await action(...args);
    } catch (error) {
      void reload?.();
      void alertOrLogin(error);
    } finally {
      busy.value = false;
    }
  }
  return [run, busy];
}
