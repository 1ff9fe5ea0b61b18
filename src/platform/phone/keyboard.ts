import { readonly, ref } from "vue";

/**
 * Phones make the app smaller while they show their keyboard, which covers nothing then. iPhones do it by Capacitor's
 * plugin for the keyboard.
 */
export const useKeyboardHeight = () => readonly(ref(0));
