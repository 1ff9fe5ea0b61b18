import {
  vipLevelCreateOrder,
  vipLevelCreateSavingCardOrder,
  vipLevelList,
  type MemberLevel,
  type SavingCard,
} from "@/common/api/vip_level";
import type { PaymentProof } from "@/common/composables/use_awaited_payments";
import { useBusy } from "@/common/composables/use_busy";
import { usePayment } from "@/common/composables/use_payment";
import { merchantId } from "@/common/store/global_store";
import { sameValue } from "@/common/utils/same_value";
import { stayOnPage } from "@/common/utils/stay";
import { showLoading, showMessage, showToast } from "@/platform/dialogs";
import { computed, reactive, ref, watch } from "vue";
import type { MemberCentreState } from "./use_member_centre";

const holdingOf = (item: MemberLevel | SavingCard) =>
  "user_info" in item ? item.user_info : item;

/** With its present end, which a renewal moves. What is held without one differs from what isn't held. */
function subjectOf(item: MemberLevel | SavingCard): string {
  const { open, end_time } = holdingOf(item);
  const kind = "user_info" in item ? "level" : "card";
  return `${kind}:${item.id}:${Number(open) ? end_time || "endless" : ""}`;
}

/** What was bought or renewed runs longer than before. */
const proof: PaymentProof = {
  kind: "membership",
  async isPaid(subject) {
    const offers = await vipLevelList({ m_id: merchantId() });
    if (!offers) return false;
    const [kind, id] = subject.split(":");
    const items = kind === "level" ? offers.list : offers.cards;
    const item = items.find((each) => sameValue(each.id, id));
    // Whoever is signed out holds nothing, which proves nothing.
    return (
      !!item && !!Number(holdingOf(item).open) && subjectOf(item) !== subject
    );
  },
};

/** Sells or renews what the member centre shows. */
export function useMemberPurchase(
  centre: MemberCentreState,
  validDate: string,
) {
  const m_id = merchantId();
  const plansOpen = ref(false);
  watch(
    [() => centre.tab, () => centre.level?.id, () => centre.card?.id],
    () => (plansOpen.value = false),
  );

  const chosen = ref(0);
  function choosePlan(validDate: string | undefined) {
    const index = centre.level?.pay_rules?.findIndex(({ valid_date }) =>
      sameValue(valid_date, validDate),
    );
    if (index !== undefined && index >= 0) chosen.value = index;
  }
  const preselect = watch(
    () => centre.level?.pay_rules,
    (rules) => {
      if (!rules) return;
      choosePlan(validDate);
      preselect.stop();
    },
  );
  /** Where the chosen plan stands; another level may have fewer. */
  const planIndex = computed(() =>
    centre.level?.pay_rules?.[chosen.value] ? chosen.value : 0,
  );
  const chosenPlan = () => centre.level?.pay_rules?.[planIndex.value];

  const price = computed(() => {
    const { card } = centre;
    if (!card) return Number(chosenPlan()?.price);
    return Number(Number(card.open) ? card.renewal_price : card.price);
  });

  /** What the student agrees to by buying: for how much, for how long, and from when on. */
  function offer(): string {
    const { card, level } = centre;
    const item = card ?? level;
    if (!item) return "";
    const plan = chosenPlan();
    return `${subjectOf(item)} ${plan?.valid_date} ${plan?.valid_date_str} ${price.value}`;
  }

  /** While a payment for it is awaited, its end may have moved already. */
  const subject = (): string => {
    const item = centre.card ?? centre.level;
    if (!item) return "";
    const now = subjectOf(item);
    const [kind, id] = now.split(":");
    const earlier = payment.awaited.find((each) =>
      each.startsWith(`${kind}:${id}:`),
    );
    return earlier ?? now;
  };
  const payment = usePayment({
    async create(pay_type) {
      const { level, card } = centre;
      if (card) {
        const order = { card_id: card.id, m_id, pay_type, isgzh: 0 } as const;
        return vipLevelCreateSavingCardOrder(order);
      }
      const plan = chosenPlan();
      if (!level || !plan) return false;
      const { valid_date } = plan;
      return vipLevelCreateOrder({
        valid_date,
        vip_id: level.id,
        m_id,
        pay_type,
      });
    },
    proof,
    subject,
    reload: () => centre.load(),
    found: () => showMessage("开通成功"),
    done() {
      plansOpen.value = false;
      // A renewal shows nowhere else: its button offers the next one.
      void showToast("开通成功", { icon: "success" });
    },
    paid() {
      plansOpen.value = false;
      return showMessage("开通成功");
    },
    failed: () => showMessage("支付失败"),
  });

  const agreed = ref(false);
  /** A level is sold in two steps: the first tap shows its plans. */
  const [buy] = useBusy(async () => {
    if (centre.level && !plansOpen.value) {
      plansOpen.value = true;
      return;
    }
    if (centre.level && !centre.level.pay_rules?.length) {
      await showMessage("该会员暂无可购买的套餐");
      return;
    }
    const stay = stayOnPage();
    const seen = offer();
    const wanted = chosenPlan()?.valid_date;
    if (!agreed.value) {
      await stay(showMessage("请阅读并勾选会员开通协议"));
      agreed.value = true;
    }
    // The term may have been extended elsewhere, which must not pass for this payment.
    const hideLoading = showLoading();
    await stay(centre.load()).finally(hideLoading);
    choosePlan(wanted);
    // The merchant may have changed it, or the last purchase may have gone through after all.
    if (offer() !== seen && !payment.isAwaited(subject())) {
      await showMessage("会员信息有变动，请确认后重新提交");
      return;
    }
    payment.choose();
  });

  return reactive({
    plansOpen,
    chosen,
    planIndex,
    price,
    agreed,
    buy,
    payment,
    isAwaited: computed(() => payment.isAwaited(subject())),
  });
}

export type MemberPurchase = ReturnType<typeof useMemberPurchase>;
