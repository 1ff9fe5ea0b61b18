import type { Id } from "@/common/api/endpoint";
import { sameValue } from "@/common/utils/same_value";
import { onStoredChange, readStorage, writeStorage } from "@/platform/storage";
import { defineStore } from "pinia";
import { computed, shallowRef } from "vue";
import { useUserStore } from "./user_store";

const storageKey = "awaited_payments";

/** By then the student has met what was paid for, or it has run out again: whoever buys the same wants another. */
export const rememberedFor = 24 * 60 * 60 * 1000;

interface AwaitedPayment {
  key: string;
  at: number;
  /** The student has heard of a failure, and may want to pay again. */
  seemsFailed: boolean;
  /** Who has paid; absent while the profile was still on its way. */
  student?: Id;
}

function kept(): AwaitedPayment[] {
  const value = readStorage(storageKey);
  return Array.isArray(value)
    ? value.filter((payment) => Date.now() - payment?.at < rememberedFor)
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
  const forgetOld = () => (payments.value = kept());
  onStoredChange(storageKey, forgetOld);

  /** Until it is known who has signed in, nothing is taken for somebody else's. */
  function isMine({ student }: AwaitedPayment): boolean {
    const me = user.userInfo?.id;
    return student === undefined || me === undefined || sameValue(student, me);
  }
  const mine = computed(() =>
    user.isLogin ? payments.value.filter(isMine) : [],
  );
  const awaited = computed(() => mine.value.map(({ key }) => key));
  const seemsFailed = (key: string) =>
    mine.value.some((payment) => payment.key === key && payment.seemsFailed);

  function set(list: AwaitedPayment[]) {
    payments.value = list;
    writeStorage(storageKey, list);
  }
  const without = (key: string) =>
    payments.value.filter((payment) => payment.key !== key || !isMine(payment));
  const forget = (key: string) => set(without(key));
  const note = (key: string, failed = false) =>
    set([
      ...without(key),
      { key, at: Date.now(), seemsFailed: failed, student: user.userInfo?.id },
    ]);

  return { awaited, seemsFailed, note, forget, forgetOld };
});
