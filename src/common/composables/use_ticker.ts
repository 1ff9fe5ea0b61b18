import { onScopeDispose } from "vue";

/** A repeating timer that ends with its owner. It stands still until started. */
export function useTicker(milliseconds: number, tick: () => void) {
  let timer: ReturnType<typeof setInterval> | undefined;
  let ended = false;

  function stop() {
    clearInterval(timer);
    timer = undefined;
  }

  function start() {
    stop();
    // A reply may come after its page has been closed.
    if (!ended) timer = setInterval(tick, milliseconds);
  }

  onScopeDispose(() => {
    ended = true;
    stop();
  });
  return { start, stop };
}
