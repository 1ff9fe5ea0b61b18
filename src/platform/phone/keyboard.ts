import { readonly, ref } from "vue";

/** Phones make the app smaller while they show their keyboard, which covers nothing then. */
export const useKeyboardHeight = () => readonly(ref(0));
