/*
 * Chooses between a phone call and the service page by the shop's settings, and dials only once
 * the permission is granted.
 */
import { useGlobalStore } from "@/common/store/global_store";
import { goScheduleService } from "./goScheduleService";
import { openPage } from "./navigation";
import { isPermitted } from "./permission";

/** Contacts the shop's customer service: by phone, or on its web page. */
export async function goService(_itemId: number | string = 0): Promise<void> {
  const { tel_default, tel = "" } =
    useGlobalStore().systemInfos.service_info ?? {};
  // Without service_info this is NaN, so the page opens instead of a call.
  if (Number(tel_default) !== 1) {
    openPage("/pages/shopPackage/ShopDetailPage/kefu");
    return;
  }
  const permitted = await isPermitted("android.permission.CALL_PHONE", {
    ask: "我们将获取您拨打电话的权限，不同意不影响APP其它功能",
    denied: "已关闭拨打电话的权限，无法使用该功能",
  });
  if (permitted) await goScheduleService(tel);
}
