import type { Id } from "@/common/api/endpoint";
import { orderCalcPrice, type PriceQuote } from "@/common/api/order";
import type { ProductSpec, UsableCoupon } from "@/common/api/product";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { Refused } from "@/common/utils/errors";
import { hasRecord } from "@/common/utils/has_record";
import { alertOrLogin, goLogin } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { computed, reactive, ref, shallowRef, watch } from "vue";
import { onStudentChange } from "./use_page_return";

export type SpecQuote = ReturnType<typeof useSpecQuote>;

/**
 * The version of a product that the student has chosen, how many, and what the server asks for them. Draw it with
 * `<SpecSheet>`. New `specs` select their first unless the sheet is open or the choice is kept; `spec` is undefined
 * only when there are none. Such a product is still sold, as its version 0.
 */
export function useSpecQuote(options: {
  productId: Id;
  specs: () => ProductSpec[];
  /** The held coupons that came with the product, for those who buy without a quote. */
  coupons?: () => UsableCoupon[] | undefined;
  /** The choice outlives a reload, as where it is made on the page itself. */
  keepsChoice?: boolean;
  /** The sheet doesn't wait for the price: when there is none, another version may have one. */
  opensAtOnce?: boolean;
  /** Only for quotes of the chosen version. */
  onQuote?: (quote: PriceQuote) => void;
}) {
  const isOpen = ref(false);
  const couponId = ref<Id>(0);
  const chosen = shallowRef<ProductSpec>();
  const count = ref(1);
  const quoted = shallowRef<{
    spec?: ProductSpec;
    count: number;
    reply: PriceQuote;
  }>();
  let latest = 0;

  const specs = computed(options.specs);
  const spec = computed(
    () => specs.value.find((each) => each === chosen.value) ?? specs.value[0],
  );
  /** Never that of another version or count: nothing until the right one is there. */
  const reply = computed(() =>
    quoted.value?.spec === spec.value && quoted.value?.count === count.value
      ? quoted.value.reply
      : undefined,
  );
  const figures = computed(() => reply.value?.priceData);

  // One that is no longer named may have been spent: the school would refuse the next order for it.
  function preselect(coupons: UsableCoupon[] | undefined) {
    couponId.value = coupons?.[0]?.id ?? 0;
  }

  /** Asks for the price of the chosen version; false when it hasn't come, or when another has been asked for since. */
  async function ask(): Promise<boolean> {
    const mine = ++latest;
    const asked = spec.value;
    const number = count.value;
    try {
      const answer = await stayOnPage()(
        orderCalcPrice({
          attr_id: asked?.id ?? 0,
          number,
          product_id: options.productId,
          action: "calc",
          m_id: merchantId(),
        }),
      );
      // The product may have loaded anew meanwhile, with the same version in it.
      if (answer === false || mine !== latest || asked?.id !== spec.value?.id)
        return false;
      if (!hasRecord(answer)) throw new Error("价格获取失败，请稍后重试");
      quoted.value = { spec: spec.value, count: number, reply: answer };
      preselect(answer.user_coupon);
      options.onQuote?.(answer);
      return true;
    } catch (error) {
      if (mine !== latest) return false;
      // What had a price may be too many by now: the sheet opens with one the next time.
      if (!isOpen.value && error instanceof Refused) quoted.value = undefined;
      void alertOrLogin(error);
      return false;
    }
  }

  /** Opens the sheet, as a rule once the price is there. */
  async function show(): Promise<void> {
    if (!useUserStore().isLogin) return goLogin();
    // Only the sheet can change a count that was refused, and it would never open for that one.
    count.value = quoted.value?.count ?? 1;
    if (options.opensAtOnce) isOpen.value = true;
    if (await ask()) isOpen.value = true;
  }

  /** Without asking what it costs. */
  function choose(next: ProductSpec): void {
    chosen.value = next;
  }

  async function pick(next: ProductSpec): Promise<void> {
    choose(next);
    await ask();
  }

  async function setCount(next: number): Promise<void> {
    count.value = Math.max(1, next);
    await ask();
  }

  // Coupons and prices are each student's own.
  onStudentChange(() => {
    isOpen.value = false;
    couponId.value = 0;
    quoted.value = undefined;
  });
  watch(specs, (offered) => {
    if (!isOpen.value && !options.keepsChoice) return;
    // Who looks at the sheet has chosen: what they see must not become another version under their finger.
    chosen.value = offered.find(({ id }) => id === chosen.value?.id);
    if (isOpen.value) void ask();
  });
  watch(() => options.coupons?.(), preselect, {
    immediate: true,
    flush: "sync",
  });

  return reactive({
    isOpen,
    specs,
    spec,
    count,
    reply,
    figures,
    couponId,
    ask,
    show,
    choose,
    pick,
    setCount,
  });
}
