import type { Coupon } from "@/common/api/coupon";
import type { Id } from "@/common/api/endpoint";
import {
  indexCoupons,
  indexCustomtemplate,
  type DesignedTemplate,
} from "@/common/api/shop_index";
import { withoutGaps } from "@/common/api/tidy";
import { useCouponClaim } from "@/common/composables/use_coupon_claim";
import { onPageReturn } from "@/common/composables/use_page_return";
import { usePageShare } from "@/common/composables/use_page_share";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { homeTab } from "@/common/utils/main_pages";
import { productRoutes, productTypes } from "@/common/utils/product_routes";
import { preloadPages } from "@/platform/pages";
import { computed, reactive, ref, shallowRef } from "vue";
import type { DesignedHost } from "./designed_host";

function complete(template: DesignedTemplate): DesignedTemplate {
  return {
    ...template,
    templateJson: template.templateJson ?? {},
    component: withoutGaps(template.component).map((section) => ({
      ...section,
      setStyle: {
        ...section.setStyle,
        imageList: withoutGaps(section.setStyle?.imageList),
        commoditylisttypetab: withoutGaps(
          section.setStyle?.commoditylisttypetab,
        ).map((tab) => ({ ...tab, imageList: withoutGaps(tab.imageList) })),
      },
    })),
  };
}

/** What the home page and the merchant's further pages have in common: the design, the shop's coupons, sharing. */
export function useDesignedPage(
  { route, openLink }: Pick<DesignedHost, "route" | "openLink">,
  design: { id?: Id; type?: 1 } = {},
  /** Once it is known how the page looks. */
  onDesigned?: () => unknown,
) {
  usePageShare(() => ({ route: homeTab }));

  /** False: the server had none to give, and the student has been told. */
  const template = shallowRef<DesignedTemplate | false>();
  const mode = computed(
    () => template.value && Number(template.value.customerHomePage),
  );
  const loading = ref(true);
  const failed = ref(false);

  const coupons = ref<Coupon[]>();
  const claimCoupon = useCouponClaim(({ id }) => {
    coupons.value = coupons.value?.map((coupon) =>
      coupon.id === id ? { ...coupon, is_receive: true } : coupon,
    );
  });

  /** The page is complete without coupons. */
  async function loadCoupons() {
    const reply = await indexCoupons({
      m_id: merchantId(),
      page: 1,
      limit: 20,
    }).catch(() => false as const);
    coupons.value = reply || coupons.value || [];
  }
  // Coupons are claimed on other pages too, and somebody else may have signed in there.
  onPageReturn(() => coupons.value && loadCoupons());

  async function load() {
    const m_id = merchantId();
    loading.value = true;
    failed.value = false;
    try {
      const reply = await indexCustomtemplate({ m_id, ...design });
      template.value = reply && complete(reply);
    } catch (error) {
      failed.value = true;
      throw error;
    } finally {
      loading.value = false;
    }
    onDesigned?.();
    // What comes next is most often a course.
    preloadPages([productRoutes[productTypes.course] ?? ""]);
    await loadCoupons();
  }
  const reload = () => load().catch(alertError);
  void reload();

  const host: DesignedHost = reactive({
    route,
    headerPosition: computed(() =>
      template.value ? Number(template.value.templateJson.headerPosition) : 1,
    ),
    coupons,
    claimCoupon,
    lives: undefined,
    openLink,
  });

  return { template, mode, loading, failed, reload, loadCoupons, host };
}
