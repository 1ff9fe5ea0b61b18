import { onBackPress, pageKey, type PageEntry } from "@/platform/pages";
import { silence } from "@/platform/silence";
import { inject, nextTick, onScopeDispose, ref, watch, type Ref } from "vue";

interface OpenSheet {
  page: PageEntry | undefined;
  close: () => void;
}

/** In the order of their opening: the last one of a page lies on top. */
const openSheets: OpenSheet[] = [];

const focusable =
  "a[href], button:not(:disabled), input:not(:disabled), textarea:not(:disabled), select:not(:disabled), [tabindex='0']";

/** What makes an element a modal sheet: the back key closes it, and focus goes in, stays and returns. */
export function useSheet(
  open: Readonly<Ref<boolean>>,
  panel: Readonly<Ref<HTMLElement | undefined>>,
  close: () => void,
) {
  /** The content is built at the first opening, so that a page need not wait for its popups, and then stays. */
  const built = ref(false);
  /** Its heading names the sheet to screen readers. */
  const name = ref<string>();
  const page = inject(pageKey, undefined);
  const sheet: OpenSheet = { page, close };
  let focusBefore: Element | null = null;

  function leave() {
    const index = openSheets.indexOf(sheet);
    if (index >= 0) openSheets.splice(index, 1);
  }

  async function enter() {
    built.value = true;
    openSheets.push(sheet);
    focusBefore = document.activeElement;
    await nextTick();
    const element = panel.value;
    if (!element || !open.value) return;
    name.value =
      element
        .querySelector("h1, h2, h3, h4, [role=heading]")
        ?.textContent?.trim() || undefined;
    if (!element.contains(document.activeElement)) {
      element.focus({ preventScroll: true });
    }
  }

  function returnFocus() {
    const { activeElement } = document;
    const isFree =
      !activeElement ||
      activeElement === document.body ||
      panel.value?.contains(activeElement);
    if (isFree && focusBefore instanceof HTMLElement) {
      focusBefore.focus({ preventScroll: true });
    }
  }

  watch(
    open,
    (isOpen, wasOpen) => {
      if (isOpen) void enter();
      else if (wasOpen) {
        leave();
        returnFocus();
        silence(panel.value);
      }
    },
    { immediate: true },
  );
  onScopeDispose(leave);

  if (page) {
    onBackPress(() => {
      const top = openSheets.findLast((other) => other.page === page);
      top?.close();
      return top !== undefined;
    });
  }

  /** Tab goes round inside the panel. */
  function keepFocus(event: KeyboardEvent) {
    const inside = [
      ...(panel.value?.querySelectorAll<HTMLElement>(focusable) ?? []),
    ].filter((element) => element.offsetParent !== null);
    const first = inside.at(0);
    const last = inside.at(-1);
    const { activeElement } = document;
    const leaves = event.shiftKey
      ? activeElement === first || activeElement === panel.value
      : activeElement === last;
    if (first && !leaves) return;
    event.preventDefault();
    (event.shiftKey ? last : first)?.focus();
  }

  return { built, name, keepFocus };
}
