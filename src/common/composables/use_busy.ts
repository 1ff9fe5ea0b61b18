import { alertError, LoginNeeded } from "@/common/utils/errors";
import { goLogin } from "@/common/utils/navigation";
import { askConfirm } from "@/platform/dialogs";
import { ref, type Ref } from "vue";

async function offerLogin(text: string): Promise<void> {
  if (await askConfirm({ text, confirmText: "去登录" })) goLogin();
}

/** Tells what went wrong, and leads to the login where any other try would end the same way. */
export const tellFailure = (error: unknown): Promise<void> =>
  alertError(error, error instanceof LoginNeeded ? offerLogin : undefined);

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
      void tellFailure(error);
    } finally {
      busy.value = false;
    }
  }
  return [run, busy];
}
