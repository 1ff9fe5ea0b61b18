import { onScopeDispose, ref } from "vue";

const holdTime = 350;
/** A finger that moves further than this before the time is up scrolls the list. */
const slack = 8;
const scrollZone = 48;

interface DragOrderOptions {
  /** The scrolling element whose direct children are the rows, all equally high. */
  list: () => HTMLElement | undefined;
  move: (from: number, to: number) => void;
}

/** Reorders a list by dragging: after a long press on a row, or at once from its handle. */
export function useDragOrder({ list, move }: DragOrderOptions) {
  /** The row in hand and the place it would drop to. */
  const from = ref(-1);
  const to = ref(-1);
  const offset = ref(0);
  let rowHeight = 0;
  let pointerY = 0;
  let startY = 0;
  let startScroll = 0;
  let holding: ReturnType<typeof setTimeout> | undefined;
  let frame = 0;
  let ended: AbortController | undefined;

  function follow() {
    const element = list();
    if (!element) return;
    const moved = pointerY - startY + element.scrollTop - startScroll;
    const last = element.children.length - 1;
    offset.value = Math.min(
      Math.max(moved, -from.value * rowHeight),
      (last - from.value) * rowHeight,
    );
    to.value = from.value + Math.round(offset.value / rowHeight);
  }

  /** At the edges the list scrolls along, for as long as the row is held there. */
  function scrollAlong() {
    const element = list();
    if (!element) return;
    const { top, bottom } = element.getBoundingClientRect();
    if (pointerY < top + scrollZone) element.scrollTop -= 6;
    else if (pointerY > bottom - scrollZone) element.scrollTop += 6;
    follow();
    frame = requestAnimationFrame(scrollAlong);
  }

  function lift(index: number) {
    const element = list();
    const row = element?.children[index];
    if (!element || !row) return;
    rowHeight = row.getBoundingClientRect().height;
    startScroll = element.scrollTop;
    startY = pointerY;
    from.value = to.value = index;
    offset.value = 0;
    frame = requestAnimationFrame(scrollAlong);
  }

  function release() {
    clearTimeout(holding);
    cancelAnimationFrame(frame);
    ended?.abort();
    from.value = to.value = -1;
    offset.value = 0;
  }

  function press(event: PointerEvent, index: number, atOnce = false) {
    if (!event.isPrimary || event.button !== 0) return;
    release();
    startY = pointerY = event.clientY;
    ended = new AbortController();
    const { signal } = ended;
    addEventListener(
      "pointermove",
      (moved) => {
        pointerY = moved.clientY;
        if (from.value >= 0) follow();
        else if (Math.abs(pointerY - startY) > slack) release();
      },
      { signal },
    );
    addEventListener(
      "pointerup",
      () => {
        const [start, end] = [from.value, to.value];
        release();
        if (start < 0) return;
        // Letting go of a dragged row is not a tap on it.
        const swallow = (click: Event) => {
          click.preventDefault();
          click.stopPropagation();
        };
        addEventListener("click", swallow, { capture: true, once: true });
        setTimeout(() => removeEventListener("click", swallow, true));
        if (start !== end) move(start, end);
      },
      { signal },
    );
    addEventListener("pointercancel", release, { signal });
    addEventListener(
      "touchmove",
      (touch) => {
        if (from.value >= 0 && touch.cancelable) touch.preventDefault();
      },
      { signal, passive: false },
    );
    if (atOnce) lift(index);
    else holding = setTimeout(() => lift(index), holdTime);
  }

  /** How far a row stands from its place while another one is dragged past it. */
  function shiftOf(index: number): string | undefined {
    if (from.value < 0) return undefined;
    if (index === from.value) return `translateY(${offset.value}px)`;
    const makesRoomUp = index > from.value && index <= to.value;
    const makesRoomDown = index < from.value && index >= to.value;
    if (makesRoomUp) return `translateY(${-rowHeight}px)`;
    return makesRoomDown ? `translateY(${rowHeight}px)` : undefined;
  }

  onScopeDispose(release);
  return { dragged: from, press, shiftOf };
}
