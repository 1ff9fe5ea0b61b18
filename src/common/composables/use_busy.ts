import { alertOrLogin } from "@/common/utils/navigation";
import { ref, type Ref } from "vue";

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
