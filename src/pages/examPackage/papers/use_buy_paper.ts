import type { PayType } from "@/common/api/order";
import { questionCreateOrder, type QuestionPaper } from "@/common/api/question";
import { useBusy } from "@/common/composables/use_busy";
import { payTicket } from "@/common/composables/use_pay_ticket";
import { merchantId } from "@/common/store/global_store";
import { showMessage } from "@/platform/dialogs";
import { reactive, shallowRef, ref } from "vue";

interface BuyPaperOptions {
  /** What the page adds to the order. */
  extraBody?: { isgzh: 0 };
  /** The paper is the student's. */
  onPaid: () => unknown;
  /** The order is there, its payment is not. */
  onFailed: () => unknown;
}

/** Sells one paper. `<PaperOrderPopup :order>` shows it; `order.offer(paper)` opens that. */
export function useBuyPaper({ extraBody, onPaid, onFailed }: BuyPaperOptions) {
  const paper = shallowRef<QuestionPaper>();
  const open = ref(false);

  function offer(offered: QuestionPaper) {
    paper.value = offered;
    open.value = true;
  }

  const [pay] = useBusy(async (pay_type: PayType) => {
    if (!paper.value) return;
    try {
      const ticket = await questionCreateOrder({
        m_id: merchantId(),
        paper_id: paper.value.id,
        pay_type,
        ...extraBody,
      });
      const outcome = await payTicket(ticket, pay_type);
      if (outcome === "done" || outcome === "paid") onPaid();
      if (outcome === "failed") onFailed();
    } catch (error) {
      await showMessage(
        (error instanceof Error && error.message) || "支付失败",
      );
    }
  });

  return reactive({ paper, open, offer, pay });
}

export type PaperOrder = ReturnType<typeof useBuyPaper>;
