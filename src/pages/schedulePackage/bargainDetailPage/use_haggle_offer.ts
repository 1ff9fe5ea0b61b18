import {
  scheduleHaggleDetail,
  scheduleHaggleHaggleLog,
  scheduleHaggleOrderDetail,
} from "@/common/api/schedule_haggle";
import { useBusy } from "@/common/composables/use_busy";
import { usePayment } from "@/common/composables/use_payment";
import { useOffered } from "@/common/composables/use_product";
import { useRequest } from "@/common/composables/use_request";
import { bookingPages } from "@/common/schedule/booking_pages";
import { bookingProof } from "../orders/booking_proof";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { goLogin, openPage } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { showMessage, showToast } from "@/platform/dialogs";
import { computed, reactive, ref } from "vue";
import { payHaggle, startHaggle } from "./haggle_order";

const openProgress = (id: number) =>
  openPage(bookingPages.haggleProgress, "navigateTo", { id });

/** Cards that are bought at once, or haggled over first: both go on with the one order that a student may have. */
export function useHaggleOffer(id: number) {
  const m_id = merchantId();
  const user = useUserStore();

  const { data: helps, run: loadHelps } = useRequest(scheduleHaggleHaggleLog, {
    auto: false,
    initValue: [],
    defaultParam: { m_id, activity_id: id, page: 1, limit: 10 },
  });
  const {
    product: activity,
    isLoading,
    reload,
  } = useOffered(async () => {
    const reply = await scheduleHaggleDetail({ m_id, id });
    void loadHelps();
    return reply;
  });

  const orderId = computed(() => Number(activity.value?.order?.id) || 0);

  async function ownOrder(): Promise<number | false> {
    if (orderId.value) return orderId.value;
    const started = await startHaggle(id);
    // Whatever fails from here on, the next try goes on with this order.
    if (started && activity.value) {
      activity.value = { ...activity.value, order: { id: started, status: 0 } };
    }
    return started;
  }

  const payment = usePayment({
    async create(pay_type) {
      const order_id = await ownOrder();
      return order_id ? payHaggle(order_id, pay_type) : false;
    },
    proof: bookingProof,
    subject: () => orderId.value || undefined,
    reload,
    done: () => showToast("支付成功", { icon: "success" }),
    async paid({ orderId: paid, stay }) {
      await stay(showToast("支付成功", { icon: "success" }));
      openProgress(paid);
    },
    failed: () => showMessage("支付失败"),
  });

  /** What is to be paid now. */
  const price = ref<number>();

  const [buy] = useBusy(async () => {
    // The haggle's own page is about to open.
    if (isStarting.value) return;
    if (!user.isLogin) return goLogin();
    if (Number(activity.value?.order?.status) === 1)
      return showMessage("该活动只能参与一次哦!");
    price.value = activity.value?.start_price;
    if (orderId.value) {
      // Friends may have made it cheaper a moment ago.
      const own = await stayOnPage()(
        scheduleHaggleOrderDetail({ m_id, order_id: orderId.value }),
      );
      if (own === false) return;
      // An empty answer keeps nobody from paying.
      price.value = own?.pay_price;
    }
    payment.choose();
  });

  const [haggle, isStarting] = useBusy(async () => {
    if (!user.isLogin) return goLogin();
    if (orderId.value) return openProgress(orderId.value);
    const stay = stayOnPage();
    const order_id = await stay(ownOrder());
    if (!order_id) return;
    // The server wants the order opened for payment; nothing is paid yet.
    if ((await stay(payHaggle(order_id, "ali"))) !== false)
      openProgress(order_id);
  }, reload);

  return reactive({
    activity,
    isLoading,
    reload,
    helps,
    payment,
    price,
    isAwaited: computed(() => payment.isAwaited(orderId.value)),
    buy,
    haggle,
    isStarting,
  });
}
