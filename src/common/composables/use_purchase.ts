import type { Id } from "@/common/api/endpoint";
import {
  productGetFreePower,
  type CampSpec,
  type ProductDetail,
  type ProductSpec,
} from "@/common/api/product";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { goLogin } from "@/common/utils/navigation";
import { openOrderConfirm } from "@/common/utils/order_confirm";
import { isGoods, productTypes } from "@/common/utils/product_routes";
import { stayOnPage } from "@/common/utils/stay";
import { showToast } from "@/platform/dialogs";
import { computed, reactive, type Ref } from "vue";
import { useBusy } from "./use_busy";
import { useSpecQuote } from "./use_spec_quote";

const isOver = ({ stage }: Partial<CampSpec>) => Number(stage) === 5;
/** A camp's period that is over can't be had any more. To those who have it it stays open, behind all others. */
const offered = (specs: (ProductSpec & Partial<CampSpec>)[]) =>
  specs
    .filter((spec) => !isOver(spec) || Number(spec.power) === 1)
    .sort((one, other) => Number(isOver(one)) - Number(isOver(other)));

/** How products of one type are sold. */
interface Sale {
  /** When the student sees the versions before ordering: "choice" if there is one. */
  sheet: "choice" | "always" | "never";
  /** What the merchant sells on iOS without taking money there: "shipped" if every order asks for an address. */
  ios: "nothing" | "shipped" | "all";
  /** The order needs to know what a fresh price brings along. */
  asksPrice?: boolean;
  /** What costs nothing is claimed, not ordered. */
  givesFree?: boolean;
  /** There are no versions to choose from: the product's own price tells whether it is free. */
  isWhole?: boolean;
  /** It is ordered without a price from the server: only what has come with the product just now goes into the order. */
  isDirect?: boolean;
}

/** Exams and clock-in camps. */
const task: Sale = {
  sheet: "never",
  ios: "all",
  givesFree: true,
  isWhole: true,
};
const course: Sale = { sheet: "choice", ios: "shipped", givesFree: true };
const goods: Sale = { sheet: "always", ios: "all" };
/** Whatever isn't here is sold like a course. */
const sales: Record<number, Sale> = {
  [productTypes.goods]: goods,
  [productTypes.materials]: goods,
  [productTypes.klass]: { sheet: "never", ios: "nothing" },
  [productTypes.questionBank]: { sheet: "always", ios: "nothing" },
  // Only a quote tells whether a bundle needs an address.
  [productTypes.bundle]: { ...course, asksPrice: true },
  // Its periods are chosen on the page.
  [productTypes.camp]: {
    sheet: "never",
    ios: "nothing",
    asksPrice: true,
    givesFree: true,
  },
  [productTypes.exam]: task,
  [productTypes.clockIn]: task,
  // Its study periods are orders even where they cost nothing.
  [productTypes.wordBook]: { sheet: "always", ios: "shipped" },
  [productTypes.assessment]: {
    sheet: "never",
    ios: "all",
    givesFree: true,
    isDirect: true,
  },
};

/**
 * Buying from a product's own page: `buy` is for its main button, `confirm` for that of its `<SpecSheet>`. It
 * ends in order confirmation, or for what is given away in a claim.
 */
export function usePurchase(options: {
  product: Readonly<Ref<ProductDetail | undefined>>;
  productId: Id;
  /** The study group that led here, if any. */
  workActId?: Id;
  reload: () => Promise<unknown>;
  /** The version is chosen on the page itself, and stays chosen when the product loads again. */
  keepsChoice?: boolean;
}) {
  const { product, productId } = options;
  const store = useGlobalStore();
  const user = useUserStore();
  /** A version of the bundle has goods in it: better to ask for an address in vain than to have nowhere to send them. */
  let shipsGoods = false;

  const quote = useSpecQuote({
    productId,
    keepsChoice: options.keepsChoice,
    specs: () => offered(product.value?.specs ?? []),
    coupons: () => product.value?.user_coupon,
    onQuote({ detail_specs = [] }) {
      shipsGoods ||= detail_specs.some(({ product }) => isGoods(product));
    },
  });

  const type = computed(() => Number(product.value?.product_type));
  const sale = computed(() => sales[type.value] ?? course);
  /** The chosen version is claimed. */
  const isFree = computed(() => {
    const { givesFree, isWhole } = sale.value;
    if (!givesFree) return false;
    return isWhole
      ? Number(product.value?.sale_price) <= 0
      : Number(quote.spec?.sale_price) === 0;
  });
  /** The merchant doesn't sell on iOS, nor give away. */
  const isRefused = computed(
    () =>
      store.isIos &&
      !store.isIosPay &&
      (sale.value.ios === "nothing" ||
        (sale.value.ios === "shipped" &&
          Number(store.systemInfos.ios_need_address) === 0)),
  );

  /** True once the product is the student's. */
  async function claim(): Promise<boolean> {
    if (!user.isLogin) {
      goLogin();
      return false;
    }
    const reply = await stayOnPage()(
      productGetFreePower({
        m_id: merchantId(),
        product_id: productId,
        work_act_id: options.workActId,
        ...(type.value === productTypes.camp && { attr_id: quote.spec?.id }),
      }),
    ).catch((error: unknown) => {
      // It may be the student's all the same, with only the answer lost.
      void options.reload();
      throw error;
    });
    if (!reply) return false;
    quote.isOpen = false;
    void showToast("领取成功", { icon: "success" });
    await options.reload();
    return true;
  }

  async function settle() {
    const isShipped = type.value === productTypes.bundle && shipsGoods;
    // Only an order can ask where to send them.
    if (isFree.value && !isShipped) return claim();
    if (!product.value) return;
    const { isDirect } = sale.value;
    if (isDirect && !quote.spec) throw new Error("该商品暂时无法购买");
    quote.isOpen = false;
    openOrderConfirm({
      specsId: quote.spec?.id ?? 0,
      count: quote.count,
      gid: productId,
      couponId: isDirect
        ? (product.value.user_coupon?.[0]?.id ?? 0)
        : quote.couponId,
      product_type: isShipped ? productTypes.goods : product.value.product_type,
    });
  }

  function refuse() {
    if (isRefused.value) throw new Error("IOS支付暂不可用");
  }

  const [buy] = useBusy(async () => {
    if (!user.isLogin) return goLogin();
    refuse();
    const { sheet, asksPrice } = sale.value;
    if (sheet === "always" || (sheet === "choice" && quote.specs.length !== 1))
      return quote.show();
    const isClaimed = isFree.value && type.value !== productTypes.bundle;
    if (asksPrice && !isClaimed && !(await quote.ask())) return;
    await settle();
  });
  /** With the coupon that has just been won, and at the price that goes with it. */
  const [buyWithCoupon] = useBusy(async () => {
    if (await stayOnPage()(options.reload())) await buy();
  });
  const [confirm] = useBusy(async () => {
    refuse();
    await settle();
  });

  return reactive({
    quote,
    isFree,
    isRefused,
    buy,
    buyWithCoupon,
    confirm,
    claim,
  });
}
