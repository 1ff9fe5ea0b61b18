/*
 * Sells a single paper by asking for agreement, keeping the agreed paper for the popup, and
 * leaving the order and its payment to the shared payment composable. `offer` has to come first,
 * because the order and the payment's subject both read the id of the paper it has stored. A paper
 * whose payment is still awaited gets an explanation instead of a new offer.
 */
import {
  questionCreateOrder,
  questionPaperInfo,
  type QuestionPaper,
} from "@/common/api/question";
import type { PaymentProof } from "@/common/composables/use_awaited_payments";
import { usePayment } from "@/common/composables/use_payment";
import { merchantId } from "@/common/store/global_store";
import { askConfirm } from "@/platform/dialogs";
import { reactive, ref } from "vue";

const proof: PaymentProof = {
  kind: "paper",
  // The paper is fetched anew on each check, and only a `power` of exactly 1 counts as paid.
  async isPaid(id) {
    const paper = await questionPaperInfo({ id, m_id: merchantId() });
    return paper && paper.power === 1;
  },
};

interface BuyPaperOptions {
  /** Of the button that agrees to buy. */
  confirmColor?: string;
  /** What the page adds to the order. */
  extraBody?: { isgzh: 0 };
  /** Shows which papers are open now. */
  reload: () => Promise<unknown> | undefined;
  failed: () => unknown;
}

/** Sells one paper. `<PaperOrderPopup :order>` shows what `order.offer(paper)` has offered. */
export function useBuyPaper(options: BuyPaperOptions) {
  const { confirmColor, extraBody, reload, failed } = options;
  const paper = ref<QuestionPaper>();
  const open = ref(false);
  // A function, because the payment is set up before any paper is offered; until then the id is 0.
  const paperId = () => paper.value?.id ?? 0;

  const payment = usePayment({
    create: (pay_type) =>
      questionCreateOrder({
        m_id: merchantId(),
        paper_id: paperId(),
        pay_type,
        ...extraBody,
      }),
    proof,
    subject: paperId,
    reload,
    failed,
  });

  async function offer(offered: QuestionPaper) {
    if (payment.isAwaited(offered.id)) {
      await payment.explain(offered.id);
      return;
    }
    const buys = await askConfirm({
      title: "请先购买试卷",
      text: "该试卷需要单独购买才可以学习哦",
      confirmText: "购买试卷",
      confirmColor,
    });
    if (!buys) return;
    // Stored before the popup opens, so that it has its paper from the start. A declined offer
    // changes neither value.
    paper.value = offered;
    open.value = true;
  }

  // `reactive` unwraps the refs: `order.open` and `order.paper` are read and set without `.value`.
  return reactive({ paper, open, offer, payment });
}

export type PaperOrder = ReturnType<typeof useBuyPaper>;
