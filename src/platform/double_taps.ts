/**
 * The second half of a double tap must not press what the first has brought under the finger: another page, a sheet,
 * a button with other words. Where all is as it was, as on a stepper, every tap counts.
 */
const longestPause = 500;
/** In pixels: a finger never meets the same spot twice. */
const reach = 30;

interface Tap {
  x: number;
  y: number;
  control: Element | undefined;
  words: string | undefined;
}

function controlOf(target: EventTarget | null): Element | undefined {
  if (!(target instanceof Element)) return undefined;
  return target.closest("button, a, label") ?? target;
}

export function guardDoubleTaps(): void {
  let last: Tap | undefined;
  /** While a second half is pressed, the first. */
  let first: Tap | undefined;

  function goesAstray(event: MouseEvent): boolean {
    // Keys and scripts click without a press.
    if (!first || event.detail === 0) return false;
    const { x, y, control, words } = first;
    // The neighbour of what was tapped has been there all along, too.
    return ![event.target, document.elementFromPoint(x, y)]
      .map(controlOf)
      .some((now) => now === control && now?.textContent === words);
  }

  let isMouse = false;
  let releasedAt = 0;
  addEventListener(
    "pointerup",
    (event) => (releasedAt = event.timeStamp),
    true,
  );
  addEventListener(
    "pointerdown",
    ({ clientX, clientY, timeStamp, pointerType }) => {
      isMouse = pointerType === "mouse";
      first =
        last &&
        timeStamp - releasedAt < longestPause &&
        Math.hypot(clientX - last.x, clientY - last.y) < reach
          ? last
          : undefined;
      last = undefined;
    },
    true,
  );
  addEventListener(
    "mousedown",
    (event) => {
      // A mouse counts its clicks itself, at the pace that its user has set.
      if (isMouse && event.detail < 2) first = undefined;
      // A field would take the focus, and bring up the keyboard.
      if (goesAstray(event)) event.preventDefault();
    },
    true,
  );
  addEventListener(
    "click",
    (event) => {
      if (goesAstray(event)) {
        event.preventDefault();
        event.stopImmediatePropagation();
      } else if (event.detail > 0) {
        const { clientX: x, clientY: y, target } = event;
        const control = controlOf(target);
        // A label hands its click on to its field.
        last ??= { x, y, control, words: control?.textContent };
      }
      first = undefined;
    },
    true,
  );
}
