/**
 * For a button that stays under the finger while all else changes, which `guardDoubleTaps` takes for a stepper: the
 * second half of a double tap must not pass by what the first has just brought.
 */
export function singleTap<A extends unknown[]>(
  action: (...args: A) => unknown,
): (...args: A) => void {
  let last = -Infinity;
  return (...args) => {
    const now = performance.now();
    if (now - last < 350) return;
    last = now;
    action(...args);
  };
}
