import { onStudentChange } from "@/common/composables/use_page_return";
import { useTicker } from "@/common/composables/use_ticker";
import { ref } from "vue";

/** The seconds until the next attempt, by the clock: timers sleep with the phone. */
export function useRetakeWait() {
  const left = ref(0);
  let end = 0;

  function count() {
    // Timers are a little late, and must not skip a second for it.
    left.value = Math.max(0, Math.round((end - Date.now()) / 1000));
    if (left.value === 0) ticker.stop();
  }
  const ticker = useTicker(1000, count);

  /** A new wait takes the place of the old one; none leaves it running. */
  function wait(seconds: number) {
    if (seconds <= 0) return;
    end = Date.now() + seconds * 1000;
    ticker.start();
    count();
  }

  // Somebody else has their own attempts.
  onStudentChange(() => {
    end = 0;
    count();
  });

  return { left, wait };
}
