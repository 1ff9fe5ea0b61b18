import type { Id } from "@/common/api/endpoint";
import { usePaymentStore } from "@/common/store/payment_store";
import { goService } from "@/common/utils/goService";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm, showDialog, showToast } from "@/platform/dialogs";
import { onPageHide, onPageShow } from "@/platform/pages";
import { computed, onScopeDispose } from "vue";
import { useBusy } from "./use_busy";

/** How to learn from the server whether something has been paid. Pages that sell the same thing share one. */
export interface PaymentProof {
  /** What is sold, such as "paper" or "order". */
  kind: string;
  /** Asks the server. It may throw: then nothing is known. */
  isPaid: (subject: string) => Promise<boolean>;
}

/** Seconds between one question and the next. Most payments are known at once, nearly all within a minute. */
const waits = [1, 2, 4, 8, 15, 30];

/**
 * Payments that the phone has made and the server has yet to learn of. While the page is in front the server is
 * asked now and then; after the last time it is the student who decides how to go on.
 */
export function useAwaitedPayments(
  { kind, isPaid }: PaymentProof,
  reload: () => Promise<unknown>,
  tellFound?: () => Promise<unknown>,
) {
  const store = usePaymentStore();
  const keyOf = (subject: Id) => `${kind}:${subject}`;
  const subjects = computed(() =>
    store.awaited
      .filter((key) => key.startsWith(keyOf("")))
      .map((key) => key.slice(keyOf("").length)),
  );
  const isAwaited = (subject: Id) => store.awaited.includes(keyOf(subject));
  const note = (subject: Id, failed?: boolean) =>
    store.note(keyOf(subject), failed);
  const forget = (subject: Id) => store.forget(keyOf(subject));

  let round = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let overdue = false;

  function stop() {
    round++;
    clearTimeout(timer);
  }

  async function confirm(subject: string): Promise<boolean> {
    const stay = stayOnPage();
    if (!(await isPaid(subject))) return false;
    // The page shows it as bought before it stops being awaited: in between it would be for sale.
    await reload();
    if (tellFound && store.seemsFailed(keyOf(subject))) {
      await stay();
      await stay(tellFound());
    }
    forget(subject);
    return true;
  }

  async function follow(step = 0): Promise<void> {
    stop();
    const mine = round;
    if (step === 0) overdue = false;
    for (const subject of subjects.value) {
      await confirm(subject).catch(() => false);
    }
    const [waiting] = subjects.value;
    if (mine !== round || waiting === undefined) return;
    const wait = waits[step];
    if (wait !== undefined) {
      timer = setTimeout(() => follow(step + 1), wait * 1000);
      return;
    }
    overdue = true;
    await explain(waiting);
  }
  onPageShow(() => {
    store.forgetOld();
    void follow();
  });
  onPageHide(stop);
  onScopeDispose(stop);

  /** Says how things stand. Only the student can know that no money has left the account. */
  const [explain] = useBusy(async (subject: Id) => {
    // Whoever has heard of no payment may well know that they haven't paid.
    if (!overdue && !store.seemsFailed(keyOf(subject))) {
      void showToast("正在确认支付结果，请稍候");
      return;
    }
    const stay = stayOnPage();
    const answer = await stay(
      showDialog({
        title: "支付结果待确认",
        text: "商家暂未收到这笔付款。如已扣款，请勿重复支付，可稍后再查或联系客服。",
        confirmText: "再次查询",
        cancelText: "联系客服",
      }),
    );
    if (answer === "cancel") await goService();
    if (answer !== "confirm") return;
    if (await stay(confirm(`${subject}`))) return;
    const buysAgain = await stay(
      askConfirm({
        title: "仍未收到付款",
        text: "请先查看支付账单。确认没有扣款后，可以重新购买。",
        confirmText: "重新购买",
        cancelText: "继续等待",
      }),
    );
    if (buysAgain) forget(subject);
    else void follow();
  });

  return { subjects, isAwaited, note, forget, follow, explain };
}
