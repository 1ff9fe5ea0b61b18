import { onScopeDispose } from "vue";

/** A repeating timer that ends with its owner. It stands still until started. */
export function useTicker(milliseconds: number, tick: () => void) {
  let timer: ReturnType<typeof setInterval> | undefined;

  function stop() {
    clearInterval(timer);
    timer = undefined;
  }

  function start() {
    stop();
    timer = setInterval(tick, milliseconds);
  }

  onScopeDispose(stop);
  return { start, stop };
}
