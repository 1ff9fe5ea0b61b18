import {
  scheduleCourseClcPrice,
  scheduleCourseCreateOrder,
  scheduleCourseSure,
} from "@/common/api/schedule_course";
import type { Id } from "@/common/api/endpoint";
import { settledTicket, type PayType } from "@/common/api/order";
import { scheduleOrderList } from "@/common/api/schedule_order";
import type {
  BookingPriceQuote,
  LessonOrder,
} from "@/common/api/schedule_types";
import { useBusy } from "@/common/composables/use_busy";
import { useDraft } from "@/common/composables/use_draft";
import { useLostOrder } from "@/common/composables/use_lost_order";
import { usePayment } from "@/common/composables/use_payment";
import { useRequest } from "@/common/composables/use_request";
import { useShownReply } from "@/common/composables/use_shown_reply";
import { bookingPages } from "@/common/schedule/booking_pages";
import {
  bookingProof,
  cancelBooking,
  isKeptOrder,
  mayBePaid,
} from "../orders/booking_proof";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import {
  alertOrLogin,
  authOpenPage,
  openPage,
} from "@/common/utils/navigation";
import { sameValue } from "@/common/utils/same_value";
import { stayOnPage } from "@/common/utils/stay";
import { showMessage } from "@/platform/dialogs";
import { computed, reactive, ref, shallowRef, toRefs, watch } from "vue";
import { mostSeats } from "./booking_choice";

/** Books a session, a private lesson or a package: what is chosen for it, what that costs, and the order. */
export function useBooking(entry: {
  id: number;
  date: string;
  is_hole: number;
}) {
  const session = { m_id: merchantId(), ...entry };
  let isOrdered = false;
  const { seats, notes } = toRefs(
    useDraft({ seats: 1, notes: "" }, () => isOrdered),
  );
  const startTime = ref("");
  const cardId = ref(0);
  const agreed = ref(false);

  /* ---------- what can be chosen, and its price ---------- */

  const money = shallowRef<BookingPriceQuote>();
  /** That is the price of what is chosen now. */
  const isPriced = ref(false);
  // A login in another window changes the seats too.
  watch(seats, () => (isPriced.value = false), { flush: "sync" });
  function showPrice(quote: BookingPriceQuote) {
    money.value = quote;
    isPriced.value = true;
  }
  const pricing = useRequest(scheduleCourseClcPrice, {
    auto: false,
    defaultParam: session,
    successCallBack: showPrice,
    errorCallBack: alertOrLogin,
  });
  function price() {
    isPriced.value = false;
    return pricing.run({ number: seats.value });
  }

  const {
    data: sure,
    state,
    run: load,
  } = useShownReply(scheduleCourseSure, {
    defaultParam: session,
    successCallBack(reply) {
      if (!reply?.pay_money) return;
      seats.value = Math.max(1, Math.min(seats.value, mostSeats(reply)));
      money.value ??= reply.pay_money;
      // What came along is the price of a single seat, and would be overtaken by one that is on its way.
      if (seats.value > 1 || pricing.loading.value) void price();
      else showPrice(reply.pay_money);
    },
    // The page says by itself that there is nothing.
    errorCallBack: () => undefined,
  });
  const most = computed(() => (sure.value ? mostSeats(sure.value) : 0));
  /** Nothing while it pays in money. A card that is used up is offered no more. */
  const card = computed(() =>
    sure.value?.cards?.find(({ id }) => sameValue(id, cardId.value)),
  );

  function chooseSeats(count: number) {
    seats.value = count;
    void price();
  }

  /* ---------- the order ---------- */

  const isThisOne = (order: LessonOrder) =>
    sameValue(order.classtime.id, entry.id) &&
    (!entry.date || order.date === entry.date);

  const cancel = (order_id: Id) =>
    cancelBooking({ order_id, m_id: session.m_id });

  /** The newest bookings. One of this session that was never paid would keep the student from booking it again. */
  async function newestBookings() {
    const stay = stayOnPage();
    const orders = await scheduleOrderList({
      m_id: session.m_id,
      order_type: `${sure.value?.class_type ?? 0}`,
      status: -1,
      page: 1,
      limit: 10,
    });
    for (const order of Array.isArray(orders) ? orders : []) {
      if (Number(order.status) !== 0 || !isThisOne(order)) continue;
      if (mayBePaid(order.id)) {
        // Whoever wants to book it must not cancel what they have paid for.
        await stay(showMessage("这节课已有一笔预约可能已付款，请先查看订单"));
        return false;
      }
      if ((await cancel(order.id)) === false) return false;
    }
    return orders;
  }

  const place = useLostOrder({
    thing: () => `booking ${entry.id} ${entry.date}`,
    newest: newestBookings,
    isSame: (order) => isKeptOrder(order) && isThisOne(order),
  });

  function send(pay_type: PayType) {
    return scheduleCourseCreateOrder({
      ...session,
      number: seats.value,
      card_id: card.value?.id ?? 0,
      pay_method: card.value ? 2 : 1,
      share_id: useGlobalStore().share_id || "",
      pay_type,
      paymethod: pay_type,
      buyer_notes: notes.value,
      isgzh: 0,
      start_time:
        Number(sure.value?.class_type) === 1
          ? startTime.value || undefined
          : "",
    });
  }

  const succeed = () => openPage(bookingPages.booked, "redirectTo");
  const payment = usePayment({
    async create(pay_type) {
      const ticket = await place(() => send(pay_type), settledTicket);
      isOrdered = ticket !== false;
      return ticket;
    },
    paying: place.paying,
    // Each session waits for its own payments.
    proof: {
      ...bookingProof,
      kind: `booking-${entry.id}-${entry.date}`,
    },
    reload: async () => load(),
    done: succeed,
    paid: succeed,
    async failed({ orderId, stay }) {
      await stay(showMessage("支付失败"));
      const reply = await stay(cancel(orderId).catch(() => false));
      if (reply === false) return;
      await stay(new Promise((resolve) => setTimeout(resolve, 1500)));
      authOpenPage(bookingPages.orders, "redirectTo", { status: 0 });
    },
  });

  const [submit, submitting] = useBusy(async () => {
    const [awaited] = payment.awaited;
    if (awaited) return payment.explain(awaited);
    if (!agreed.value) return showMessage("请阅读并勾选服务协议");
    // Nobody pays another price than the one shown.
    if (!isPriced.value) return price();
    if (!card.value) return payment.choose();
    if (Number(card.value.card_type) === 1 && seats.value > 1) {
      return showMessage("期限卡支付每节课仅可预约1人");
    }
    return payment.pay("ali");
  });

  return reactive({
    sure,
    state,
    load,
    most,
    seats,
    chooseSeats,
    startTime,
    cardId,
    card,
    notes,
    agreed,
    money,
    isPricing: pricing.loading,
    isPriced,
    payment,
    submit,
    submitting,
  });
}
