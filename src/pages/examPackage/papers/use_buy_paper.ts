import type { PayType } from "@/common/api/order";
import { questionCreateOrder, type QuestionPaper } from "@/common/api/question";
import { useBusy } from "@/common/composables/use_busy";
import { payTicket } from "@/common/composables/use_pay_ticket";
import { merchantId } from "@/common/store/global_store";
import { askConfirm, showMessage } from "@/platform/dialogs";
import { reactive, shallowRef, ref } from "vue";

interface BuyPaperOptions {
  /** Of the button that agrees to buy. */
  confirmColor?: string;
  /** What the page adds to the order. */
  extraBody?: { isgzh: 0 };
  /** Shows which papers are open now. */
  reload: () => unknown;
  tellFailure: () => unknown;
}

/** Sells one paper. `<PaperOrderPopup :order>` shows what `order.offer(paper)` has offered. */
export function useBuyPaper(options: BuyPaperOptions) {
  const { confirmColor, extraBody, reload, tellFailure } = options;
  const paper = shallowRef<QuestionPaper>();
  const open = ref(false);

  async function offer(offered: QuestionPaper) {
    const buys = await askConfirm({
      title: "请先购买试卷",
      text: "该试卷需要单独购买才可以学习哦",
      confirmText: "购买试卷",
      confirmColor,
    });
    if (!buys) return;
    paper.value = offered;
    open.value = true;
  }

  const [pay] = useBusy(async (pay_type: PayType) => {
    if (!paper.value) return;
    const order = questionCreateOrder({
      m_id: merchantId(),
      paper_id: paper.value.id,
      pay_type,
      ...extraBody,
    });
    try {
      const outcome = await payTicket(order, pay_type);
      if (outcome === "stopped") return;
      if (outcome === "failed") void tellFailure();
    } catch (error) {
      void showMessage((error instanceof Error && error.message) || "支付失败");
    }
    // After a failure as well: when only the answer was lost, the paper is paid and must not be sold again.
    reload();
  });

  return reactive({ paper, open, offer, pay });
}

export type PaperOrder = ReturnType<typeof useBuyPaper>;
