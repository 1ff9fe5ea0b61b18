import { dialogState } from "../dialogs";
import { bridge, type Place } from "./bridge";

/** Where the element is, unless something lies over it or it is partly out of sight. */
function placeInSight(element: HTMLElement): Place | undefined {
  const { x, y, width, height } = element.getBoundingClientRect();
  const isFree = (left: number, top: number) =>
    element.contains(document.elementFromPoint(left, top));
  // Headers, bars and the masks behind popups all reach a corner. Taps go through a notice, which isn't found this way.
  if (dialogState.toast || !isFree(x + 1, y + 1)) return undefined;
  if (!isFree(x + width - 1, y + height - 1)) return undefined;
  return { x, y, width, height };
}

/**
 * Keeps what the phone draws over the page in the element's place, and out of sight while it must not be seen. There is
 * work to do only while something moves on the page. Gives the function that takes it away.
 */
export function followPlace(
  id: string,
  element: HTMLElement,
  page: HTMLElement,
): () => void {
  let told: string | undefined;
  let still = 0;
  let frame = 0;

  function look() {
    const place = placeInSight(element);
    const now = JSON.stringify(place);
    if (now === told) still += 1;
    else {
      told = now;
      still = 0;
      bridge.placeOverlay({ id, place }).catch(() => undefined);
    }
    frame = still < 3 ? requestAnimationFrame(look) : 0;
  }
  function follow() {
    still = 0;
    frame ||= requestAnimationFrame(look);
  }

  const changes = new MutationObserver(follow);
  changes.observe(page, { subtree: true, childList: true, attributes: true });
  // Dialogs and other pages come beside it.
  if (page.parentElement) {
    changes.observe(page.parentElement, { childList: true });
  }
  const sizes = new ResizeObserver(follow);
  sizes.observe(page);
  const events = ["scroll", "load", "transitionend"];
  for (const event of events) document.addEventListener(event, follow, true);

  return () => {
    changes.disconnect();
    sizes.disconnect();
    for (const event of events) {
      document.removeEventListener(event, follow, true);
    }
    cancelAnimationFrame(frame);
    bridge.removeOverlay({ id }).catch(() => undefined);
  };
}
