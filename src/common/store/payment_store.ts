import type { Id } from "@/common/api/endpoint";
import { onStoredChange, readStorage, writeStorage } from "@/platform/storage";
import { defineStore } from "pinia";
import { computed, shallowRef } from "vue";
import { useUserStore } from "./user_store";

const storageKey = "awaited_payments";

interface AwaitedPayment {
  key: string;
  /** Who has paid; absent while the profile was still on its way. */
  student?: Id;
}

function kept(): AwaitedPayment[] {
  const value = readStorage(storageKey);
  return Array.isArray(value)
    ? value.filter((payment) => typeof payment?.key === "string")
    : [];
}

/**
 * What the student may have paid for while the server has not said so yet. The device remembers it too: phones
 * like to end an app that lies behind the payment service's own. It outlives the login as well, which may end at
 * any moment.
 */
export const usePaymentStore = defineStore("paymentStore", () => {
  const user = useUserStore();
  const payments = shallowRef(kept());
  onStoredChange(storageKey, () => (payments.value = kept()));

  /** Until it is known who has signed in, nothing is taken for somebody else's. */
  function isMine({ student }: AwaitedPayment): boolean {
    const me = user.userInfo?.id;
    return student === undefined || me === undefined || student === me;
  }
  const awaited = computed(() =>
    user.isLogin ? payments.value.filter(isMine).map(({ key }) => key) : [],
  );

  function set(list: AwaitedPayment[]) {
    payments.value = list;
    writeStorage(storageKey, list);
  }
  const without = (key: string) =>
    payments.value.filter((payment) => payment.key !== key || !isMine(payment));
  const forget = (key: string) => set(without(key));
  const note = (key: string) =>
    set([...without(key), { key, student: user.userInfo?.id }]);

  return { awaited, note, forget };
});
