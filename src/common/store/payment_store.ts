import { readStorage, writeStorage } from "@/platform/storage";
import { defineStore } from "pinia";
import { ref } from "vue";
import { loginStateEvent } from "./user_store";

const storageKey = "awaited_payments";

function kept(): string[] {
  const value = readStorage(storageKey);
  return Array.isArray(value)
    ? value.filter((key) => typeof key === "string")
    : [];
}

/**
 * What the student may have paid for while the server has not said so yet. The device remembers it too: phones
 * like to end an app that lies behind the payment service's own.
 */
export const usePaymentStore = defineStore("paymentStore", () => {
  const awaited = ref(kept());
  // A logout empties the device's storage.
  loginStateEvent.on(() => (awaited.value = kept()));

  function set(keys: string[]) {
    awaited.value = keys;
    writeStorage(storageKey, keys);
  }
  const forget = (key: string) =>
    set(awaited.value.filter((other) => other !== key));
  const note = (key: string) =>
    set([...awaited.value.filter((other) => other !== key), key]);

  return { awaited, note, forget };
});
