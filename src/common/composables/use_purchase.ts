import type { Id } from "@/common/api/endpoint";
import { productGetFreePower, type ProductDetail } from "@/common/api/product";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { goLogin } from "@/common/utils/navigation";
import { openOrderConfirm } from "@/common/utils/order_confirm";
import { productTypes } from "@/common/utils/product_routes";
import { stayOnPage } from "@/common/utils/stay";
import { showToast } from "@/platform/dialogs";
import { computed, reactive, type Ref } from "vue";
import { useBusy } from "./use_busy";
import { useSpecQuote } from "./use_spec_quote";

/**
 * Buying from a product's own page: `buy` is for its main button, `confirm` for that of its `<SpecSheet>`. What costs
 * nothing is claimed, everything else goes on to order confirmation.
 */
export function usePurchase(options: {
  product: Readonly<Ref<ProductDetail | undefined>>;
  productId: Id;
  /** The study group that led here, if any. */
  workActId?: Id;
  reload: () => Promise<unknown>;
}) {
  const { product, productId } = options;
  const store = useGlobalStore();
  const user = useUserStore();
  /** A version of the bundle has goods in it: better to ask for an address in vain than to have nowhere to send them. */
  let shipsGoods = false;

  const quote = useSpecQuote({
    productId,
    specs: () => product.value?.specs ?? [],
    coupons: () => product.value?.user_coupon,
    onQuote({ detail_specs = [] }) {
      shipsGoods ||= detail_specs.some(
        (part) => Number(part.product.product_type) === productTypes.goods,
      );
    },
  });

  const isBundle = () =>
    Number(product.value?.product_type) === productTypes.bundle;
  /** Of the chosen version. */
  const isFree = computed(() => Number(quote.spec?.sale_price) === 0);
  /** The merchant doesn't sell on iOS, nor give away. */
  const isRefused = computed(
    () =>
      store.isIos &&
      Number(store.systemInfos.ios_need_address) === 0 &&
      !store.isIosPay,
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
      }),
    );
    if (!reply) return false;
    quote.isOpen = false;
    void showToast("领取成功", { icon: "success" });
    await options.reload();
    return true;
  }

  async function settle() {
    if (isFree.value) return claim();
    if (!product.value) return;
    quote.isOpen = false;
    openOrderConfirm({
      specsId: quote.spec?.id ?? 0,
      gid: productId,
      couponId: quote.couponId,
      product_type:
        isBundle() && shipsGoods
          ? productTypes.goods
          : product.value.product_type,
    });
  }

  function refuse() {
    if (isRefused.value) throw new Error("IOS支付暂不可用");
  }

  const [buy] = useBusy(async () => {
    if (!user.isLogin) return goLogin();
    refuse();
    if (quote.specs.length !== 1) return quote.show();
    // Only a quote tells whether a bundle needs an address.
    if (isBundle() && !isFree.value && !(await quote.ask())) return;
    await settle();
  });
  const [confirm] = useBusy(async () => {
    refuse();
    await settle();
  });

  return reactive({ quote, isFree, isRefused, buy, confirm, claim });
}
