import { splitTime } from "@/common/utils/format";
import { shallowRef } from "vue";
import { useTicker } from "./use_ticker";

/**
 * Counts down to zero, from `run` on. `secondsLeft` reads the clock, since timers sleep with the phone. There are no
 * figures before the first tick.
 */
export function useTimeLeft(
  milliseconds: number,
  secondsLeft: () => number,
  onEnd: () => void = () => undefined,
) {
  const left = shallowRef<ReturnType<typeof splitTime>>();
  const ticker = useTicker(milliseconds, () => {
    const seconds = secondsLeft();
    left.value = splitTime(Math.max(0, seconds));
    // The server counts in whole seconds: asked at once, it would still say that it goes on.
    if (seconds > -1) return;
    ticker.stop();
    onEnd();
  });

  function run() {
    left.value = undefined;
    if (secondsLeft() > 0) ticker.start();
    else ticker.stop();
  }

  return { left, run };
}

/** For the widgets that show how many seconds a record has left. The first figures, after one second, are all of them. */
export function useSecondsLeft(given: number | string | undefined) {
  const seconds = Math.trunc(Number(given)) || 0;
  const start = Date.now();
  const { left, run } = useTimeLeft(
    1000,
    () => seconds + 1 - Math.round((Date.now() - start) / 1000),
  );
  if (seconds > 0) run();
  return { seconds, left };
}
