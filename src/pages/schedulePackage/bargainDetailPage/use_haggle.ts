import {
  scheduleHaggleHaggleLog,
  scheduleHaggleOrderDetail,
} from "@/common/api/schedule_haggle";
import { scheduleOrderHaggle } from "@/common/api/schedule_order";
import { useBusy } from "@/common/composables/use_busy";
import { usePageShare } from "@/common/composables/use_page_share";
import { usePayment } from "@/common/composables/use_payment";
import { usePagedList, useRequest } from "@/common/composables/use_request";
import { bookingPages } from "@/common/schedule/booking_pages";
import { bookingProof } from "../orders/booking_proof";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { alertError } from "@/common/utils/errors";
import { goBack, goLogin } from "@/common/utils/navigation";
import { stayOnPage, type Stay } from "@/common/utils/stay";
import { askConfirm, showMessage, showToast } from "@/platform/dialogs";
import {
  backOrRedirectTo,
  onPageHide,
  onPageShow,
  topPage,
  useCurrentPage,
} from "@/platform/pages";
import { sharePage } from "@/platform/share";
import { computed, reactive, ref } from "vue";
import { payHaggle, startHaggle } from "./haggle_order";

/** How far friends have brought a price down. Its owner buys or invites; a visitor helps, or starts as well. */
export function useHaggle(id: number) {
  const page = useCurrentPage();
  const user = useUserStore();

  /** Another one once the visitor has started a haggle here. */
  const orderId = ref(id);

  const {
    data: haggle,
    loading,
    state,
    run,
  } = useRequest(scheduleHaggleOrderDetail, {
    auto: false,
    keepsShown: true,
    errorCallBack: async (error) => {
      await alertError(error);
      if (!haggle.value && page === topPage()) goBack();
    },
  });
  const loadHaggle = () => run({ m_id: merchantId(), order_id: orderId.value });

  const helps = usePagedList(scheduleHaggleHaggleLog, { auto: false });

  /** Begins with the latest again; if that fails, everything stays. */
  async function loadHelps() {
    const shown = helps.page.value;
    helps.page.value = 1;
    await helps
      .refresh({ m_id: merchantId(), order_id: orderId.value }, true)
      .catch(() => (helps.page.value = shown));
  }

  const isUnhelped = computed(
    () =>
      !helps.list.value.length &&
      !helps.loading.value &&
      helps.error.value === false,
  );

  const reload = () => Promise.all([loadHaggle(), loadHelps()]);

  /* What was started or paid a moment ago takes the server a second to count. */
  let timer: ReturnType<typeof setTimeout> | undefined;
  loading.value = true;
  onPageShow(() => {
    void loadHelps();
    timer = setTimeout(loadHaggle, 1100);
  });
  onPageHide(() => clearTimeout(timer));

  /* ---------- the owner ---------- */

  const isPaid = computed(() => Number(haggle.value?.order.status) === 1);
  const isLowest = computed(() => Number(haggle.value?.haggle_rate) === 100);

  async function showActivity({ stay }: { stay: Stay }) {
    const activity = haggle.value?.activity.id;
    await stay(showToast("支付成功", { icon: "success" }));
    backOrRedirectTo(`${bookingPages.haggle}?id=${activity}`);
  }

  const payment = usePayment({
    create: async (pay_type) => {
      const order_id = haggle.value?.order.id;
      if (!order_id) return false;
      // It may have been paid elsewhere while the student was choosing.
      if (isPaid.value) {
        void showMessage("该活动只能参与一次哦");
        return false;
      }
      return payHaggle(order_id, pay_type);
    },
    proof: bookingProof,
    subject: () => haggle.value?.order.id,
    reload: loadHaggle,
    done: showActivity,
    paid: showActivity,
    failed: () => showMessage("支付失败"),
  });
  const isAwaited = computed(() =>
    payment.isAwaited(haggle.value?.order.id ?? 0),
  );

  const [buy] = useBusy(async () => {
    const text = `确认支付当前价格${haggle.value?.pay_price}`;
    if (isAwaited.value || (await stayOnPage()(askConfirm({ text }))))
      payment.choose();
  });

  usePageShare(() => ({
    title: haggle.value?.activity.name,
    imageUrl: haggle.value?.activity.poster_img,
    params: { id: haggle.value?.order.id ?? orderId.value },
  }));
  const [invite] = useBusy(() => sharePage(page));

  /* ---------- a visitor ---------- */

  /** What the visitor has just cut off. */
  const cut = ref<number>();

  const [help, isHelping] = useBusy(async () => {
    if (!user.isLogin) return goLogin();
    // Right after starting one, the friend's may still be on view.
    const order_id = haggle.value?.order.id ?? orderId.value;
    const amount = await stayOnPage()(
      scheduleOrderHaggle({ m_id: merchantId(), order_id }),
    );
    if (amount === false) return;
    // An empty answer names no amount.
    if (parseFloat(String(amount)) >= 0) cut.value = amount;
    await reload();
  }, reload);

  const [start, isStarting] = useBusy(async () => {
    if (!user.isLogin) return goLogin();
    const activity = haggle.value?.activity.id;
    const started = activity && (await stayOnPage()(startHaggle(activity)));
    if (!started) return;
    orderId.value = started;
    await reload();
  });

  return {
    /** Friends who have helped, the latest first. */
    helps,
    loadHelps,
    isUnhelped,
    progress: reactive({
      haggle,
      state,
      loadHaggle,
      payment,
      isPaid,
      isLowest,
      isAwaited,
      buy,
      invite,
      cut,
      help,
      isHelping,
      start,
      isStarting,
    }),
  };
}

export type HaggleInProgress = ReturnType<typeof useHaggle>["progress"];
