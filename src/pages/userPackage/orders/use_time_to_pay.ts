import { useTicker } from "@/common/composables/use_ticker";
import { ref } from "vue";

/** The seconds that are left to pay; undefined while nobody has told them. By the clock, since timers sleep with the phone. */
export function useTimeToPay() {
  const left = ref<number>();
  let end = 0;
  const ticker = useTicker(1000, tick);

  function tick() {
    left.value = Math.max(0, Math.ceil((end - Date.now()) / 1000));
    if (left.value === 0) ticker.stop();
  }

  /** Anything but a number stops it. */
  function start(seconds?: unknown) {
    const given = parseFloat(String(seconds));
    ticker.stop();
    left.value = undefined;
    if (Number.isNaN(given)) return;
    end = Date.now() + given * 1000;
    ticker.start();
    tick();
  }

  return { left, start };
}
