/*
 * Runs an action once the primary pointer has been held down for half a second, by means of one
 * timer that lifting, leaving or moving too far clears.
 */
import { onScopeDispose } from "vue";

const pressTime = 500;
const slack = 8;

/** Bind `listeners` with `v-on`; a finger that moves is scrolling and does not count. */
export function useLongPress(action: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let start = { x: 0, y: 0 };

  const end = () => clearTimeout(timer);
  onScopeDispose(end);

  return {
    pointerdown(event: PointerEvent) {
      end();
      if (!event.isPrimary || event.button !== 0) return;
      start = { x: event.clientX, y: event.clientY };
      timer = setTimeout(action, pressTime);
    },
    pointermove({ clientX, clientY }: PointerEvent) {
      // Measured from where the press began: 6 across and 6 down make about 8.5, which ends it.
      if (Math.hypot(clientX - start.x, clientY - start.y) > slack) end();
    },
    pointerup: end,
    pointercancel: end,
    pointerleave: end,
  };
}
