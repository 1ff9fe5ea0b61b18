import {
  settledTicket,
  type PaymentTicket,
  type PayType,
} from "@/common/api/order";
import {
  paidQaAdd,
  paidQaAnswerer,
  paidQaEdit,
  paidQaMyAskReply,
  paidQaOwnDetail,
  paidQaRePay,
  type QaQuestion,
} from "@/common/api/paid_qa";
import {
  askedByMe,
  openAskSuccess,
  qaCentre,
} from "@/common/components/qa/qa_pages";
import type { PaymentProof } from "@/common/composables/use_awaited_payments";
import { useBusy } from "@/common/composables/use_busy";
import { useDraft } from "@/common/composables/use_draft";
import { useLostOrder } from "@/common/composables/use_lost_order";
import { onStudentChange } from "@/common/composables/use_page_return";
import { usePayment } from "@/common/composables/use_payment";
import { useShownReply } from "@/common/composables/use_shown_reply";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { LoginNeeded } from "@/common/utils/errors";
import { hasRecord } from "@/common/utils/has_record";
import { goBack, openPage } from "@/common/utils/navigation";
import { sameValue } from "@/common/utils/same_value";
import { stayOnPage, type Stay } from "@/common/utils/stay";
import { sureOnce } from "@/common/utils/sure_once";
import { showMessage, showToast } from "@/platform/dialogs";
import { computed, reactive } from "vue";

const isUnpaid = (question: QaQuestion) => Number(question.pay_status) === 0;

const proof: PaymentProof = {
  kind: "question",
  async isPaid(ask_id) {
    const question = await paidQaOwnDetail({ m_id: merchantId(), ask_id });
    return question && !isUnpaid(question);
  },
};

/**
 * A question to an answerer: a new one, one that still has to be paid, or the change of a paid one. A new question
 * becomes one of the others as soon as the server has it, so that it is neither asked nor paid twice.
 */
export function useAsking(answererId: number, askId: number) {
  const m_id = merchantId();
  const user = useUserStore();
  const draft = useDraft(
    {
      askId,
      /** What the server has is filled in once; from then on the student's words hold. */
      isFilled: askId === 0,
      text: "",
      pictures: [] as string[],
      isAnonymous: 0,
      isPublic: 1,
      /** Words may change between two tries, and another window may ask the same person something else. */
      sent: [] as string[],
    },
    // Once the school has a new question, it is found among those that were asked.
    (): boolean => draft.askId !== askId,
  );

  const { data, state, run } = useShownReply(
    async () => {
      // Nobody should write a question that can't be sent.
      if (!user.isLogin) throw new LoginNeeded("请先登录");
      const [answerer, question] = await Promise.all([
        paidQaAnswerer({ m_id, answerer_id: answererId }),
        draft.askId ? paidQaOwnDetail({ m_id, ask_id: draft.askId }) : null,
      ]);
      if (!answerer || !hasRecord(answerer)) return false;
      if (question !== null && (!question || !hasRecord(question))) {
        return false;
      }
      return { answerer, question };
    },
    {
      successCallBack({ question }) {
        if (!question || draft.isFilled) return;
        Object.assign(draft, {
          isFilled: true,
          text: question.ask_info,
          pictures: question.ask_imgs ?? [],
          isAnonymous: Number(question.is_anonymous),
          isPublic: Number(question.is_show),
        });
      },
    },
  );
  const answerer = computed(() => data.value?.answerer);
  const question = computed(() => data.value?.question);
  const price = computed(() => Number(answerer.value?.price) || 0);
  const isPaying = computed(() => !question.value || isUnpaid(question.value));

  const content = () => ({
    m_id,
    ask_info: draft.text.trim(),
    is_anonymous: draft.isAnonymous,
    is_show: draft.isPublic,
    ask_imgs: draft.pictures.join(","),
  });

  const isAsWritten = (found: QaQuestion) =>
    found.ask_info === draft.text.trim() &&
    Number(found.is_anonymous) === draft.isAnonymous &&
    Number(found.is_show) === draft.isPublic &&
    (found.ask_imgs ?? []).join(",") === draft.pictures.join(",");

  const place = useLostOrder({
    thing: () => `question ${answererId}`,
    newest: () => paidQaMyAskReply({ m_id, type: 1, page: 1, limit: 10 }),
    isSame: (found) =>
      sameValue(found.answerer.id, answererId) &&
      [...draft.sent, draft.text.trim()].includes(found.ask_info),
    comparesItself: true,
  });

  async function create(pay_type: PayType): Promise<PaymentTicket | false> {
    if (!draft.askId) {
      return place(
        () => send(pay_type),
        (found) => send(pay_type, found),
      );
    }
    const found = await paidQaOwnDetail({ m_id, ask_id: draft.askId });
    return found !== false && send(pay_type, found);
  }

  async function send(pay_type: PayType, found?: QaQuestion) {
    if (found) {
      draft.askId = found.id;
      if (!isUnpaid(found)) {
        if (!isAsWritten(found)) {
          throw new Error("该提问已支付，如需修改请重新提交");
        }
        return settledTicket(found);
      }
    }
    const order = {
      ...content(),
      product_id: answerer.value?.product_id ?? 0,
      pay_type,
      paymethod: pay_type,
      isgzh: 0,
    } as const;
    draft.sent.push(order.ask_info);
    const ticket = await (found
      ? paidQaRePay({ ...order, ask_id: found.id })
      : paidQaAdd({ ...order, answerer_id: answererId }));
    if (ticket && ticket.order_id) draft.askId = ticket.order_id;
    return ticket;
  }

  function succeed({ orderId }: { orderId: number }) {
    void showToast("保存成功", { icon: "success" });
    // The way back must not lead to a question that has been asked.
    openAskSuccess(orderId, "redirectTo");
  }
  const payment = usePayment({
    create,
    proof,
    subject: () => draft.askId || undefined,
    reload: async () => run(),
    done: succeed,
    paid: succeed,
    async failed({ stay }) {
      await stay(showToast("支付失败", { icon: "error", duration: 2000 }));
      openPage(qaCentre, "redirectTo", askedByMe);
    },
  });

  // A question can be changed once.
  const once = sureOnce({ mayBeDone: true });
  async function change(paid: QaQuestion, stay: Stay) {
    const own = { m_id, ask_id: paid.id };
    const reply = await stay(
      once(paidQaEdit({ ...content(), ...own }), async () => {
        const now = await paidQaOwnDetail(own);
        return now && now.update_count > paid.update_count && isAsWritten(now);
      }),
    );
    if (reply === false) return;
    void showToast("提交成功", { icon: "success" });
    goBack();
  }

  const [submit, submitting] = useBusy(async () => {
    if (!draft.text.trim()) return showMessage("请输入您要提问的内容");
    if (question.value && !isPaying.value) {
      return change(question.value, stayOnPage());
    }
    if (price.value > 0) payment.choose();
    else await payment.pay("ali");
  });

  // The next student may neither see nor pay this one's question.
  onStudentChange(() => {
    payment.choosing = false;
    data.value = undefined;
    void run();
  });

  return reactive({
    draft,
    answerer,
    question,
    price,
    state,
    run,
    payment,
    submit,
    submitting,
  });
}
