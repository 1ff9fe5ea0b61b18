import { ref } from "vue";
import { useTicker } from "./use_ticker";

/**
 * For parts of a page that come with several replies and would push each other down: they are shown from `show` on,
 * which follows the last reply. Nobody waits longer than a second for a slow one.
 */
export function useShownTogether() {
  const isReady = ref(false);
  const patience = useTicker(1000, show);

  function show() {
    patience.stop();
    isReady.value = true;
  }

  /** Whenever the replies are asked for. What has been shown stays. */
  function wait() {
    if (!isReady.value) patience.start();
  }

  return { isReady, wait, show };
}
