import { createApp, reactive, type Component } from "vue";
import { dialogState } from "./dialogs";
import { interceptBack } from "./pages";

const openScreens = reactive(new Set<HTMLElement>());

/** While this holds, whatever a page opens lies beneath such a screen. */
export const hasNativeScreen = (): boolean => openScreens.size > 0;

/**
 * Shows a stand-in for a screen that a part of the phone would open over the app. It is given `close`, and
 * the back key closes it. Resolves when it is gone.
 */
export function showNativeScreen(
  screen: Component,
  props: Record<string, unknown> = {},
): Promise<void> {
  return new Promise((resolve) => {
    const layer = document.createElement("div");
    const focusBefore = document.activeElement;
    const close = () => {
      app.unmount();
      layer.remove();
      openScreens.delete(layer);
      stopGuard();
      if (focusBefore instanceof HTMLElement)
        focusBefore.focus({ preventScroll: true });
      resolve();
    };
    const app = createApp(screen, { ...props, close });
    const stopGuard = interceptBack(() => {
      // What is asked lies above it.
      if (dialogState.dialogs.length || dialogState.upgrade) return false;
      close();
      return true;
    });
    layer.style.cssText = "position: absolute; inset: 0; z-index: 2000";
    (document.querySelector(".phone") ?? document.body).append(layer);
    app.mount(layer);
    openScreens.add(layer);
  });
}
