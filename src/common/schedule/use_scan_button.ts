import { useBusy } from "@/common/composables/use_busy";
import { authOpenPage } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { showLoading } from "@/platform/dialogs";
import { loadPage, topPage } from "@/platform/pages";
import { scanCode } from "@/platform/scanner";
import { bookingPages } from "./booking_pages";

/**
 * Scanning the code at a campus leads to the lessons that can be signed in to. That page finds them by itself: what the
 * code says is neither opened nor believed.
 */
export function useScanButton() {
  const [scan] = useBusy(async () => {
    const code = await stayOnPage()(scanCode());
    if (!code) return;
    const hideLoading = showLoading("结果查询中");
    try {
      authOpenPage(bookingPages.signIn);
      const page = topPage();
      // A page that can't be loaded says so itself.
      if (page) await loadPage(page).catch(() => undefined);
    } finally {
      hideLoading();
    }
  });
  return { scan };
}
