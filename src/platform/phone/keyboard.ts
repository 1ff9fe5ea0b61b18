import { Keyboard } from "@capacitor/keyboard";
import { readonly, ref } from "vue";

/**
 * Phones make the app smaller while they show their keyboard, which covers nothing then. iPhones do it by Capacitor's
 * plugin for the keyboard.
 */
export const useKeyboardHeight = () => readonly(ref(0));

/**
 * Above the keyboard iPhones have a bar with "完成", in many a form the only way to put it away. The plugin hides it.
 * Android has none, and refuses.
 */
export function showKeyboardBar(): void {
  Keyboard.setAccessoryBarVisible({ isVisible: true }).catch(() => undefined);
}
