import { useGlobalStore } from "@/common/store/global_store";
import { queryPermission } from "@/platform/device";
import { askConfirm } from "@/platform/dialogs";
import { goScheduleService } from "./goScheduleService";
import { openPage } from "./navigation";

const explanation = "获取授权说明";

/** Contacts the shop's customer service: by phone, or on its web page. */
export async function goService(_itemId: number | string = 0): Promise<void> {
  const store = useGlobalStore();
  const { tel_default, tel = "" } = store.systemInfos.service_info ?? {};
  if (Number(tel_default) !== 1) {
    openPage("/pages/shopPackage/ShopDetailPage/kefu");
    return;
  }
  // Only Android keeps a permission for dialling.
  const permission = store.isIos
    ? "authorized"
    : await queryPermission("android.permission.CALL_PHONE");
  if (permission === "authorized") {
    await goScheduleService(tel);
  } else if (permission === "undetermined") {
    const agreed = await askConfirm({
      title: explanation,
      text: "我们将获取您拨打电话的权限，不同意不影响APP其它功能",
    });
    if (agreed) await goScheduleService(tel);
  } else {
    await askConfirm({
      title: explanation,
      text:
        permission === "denied"
          ? "已关闭拨打电话的权限，无法使用该功能"
          : "授权异常",
    });
  }
}
