import { clockCheckUndo, clockInfo } from "@/common/api/clock";
import type { Id } from "@/common/api/endpoint";
import type { ProductDetail } from "@/common/api/product";
import { useBusy } from "@/common/composables/use_busy";
import { useRequest } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { authOpenPage } from "@/common/utils/navigation";
import { stayOnPage, type Stay } from "@/common/utils/stay";
import { showDialog } from "@/platform/dialogs";
import { readStoredNumber, writeStorage } from "@/platform/storage";
import { watch, type Ref } from "vue";

export const openChapters = (id: Id) =>
  authOpenPage(
    "/pages/otherPackage/clockChaptersPage/clockChaptersPage",
    "navigateTo",
    { id },
  );

/**
 * What the day brings to a member of a clock-in camp, asked for whenever the camp has loaded, and what there is to
 * tell about it: the server's notice, and days that were missed.
 */
export function useClockDay(
  camp: Readonly<Ref<ProductDetail | undefined>>,
  campId: Id,
  date: string,
) {
  const body = { m_id: merchantId(), product_id: campId };
  const warnedKey = `isShowClock_${campId}`;
  const wasWarned = readStoredNumber(warnedKey) === 1;

  // Both wait behind other dialogs, and a later load would find them still waiting.
  const [tell] = useBusy((text: string) =>
    showDialog({ title: "打卡督学提示", text, confirmText: "知道了" }),
  );
  const [warn] = useBusy(async (days: number) => {
    const choice = await showDialog({
      title: "连续打卡失败",
      text: `你有${days}个缺卡记录`,
      cancelText: "知道了",
      confirmText: "去补卡",
    });
    if (choice !== "confirm") return;
    writeStorage(warnedKey, 1);
    openChapters(campId);
  });

  let stay: Stay;
  const { data, state, run } = useRequest(clockInfo, {
    auto: false,
    defaultParam: { ...body, date: date || undefined },
    successCallBack: ({ tips }) => {
      if (tips) void stay().then(() => tell(tips), alertError);
    },
    errorCallBack: (error) => void alertError(error),
  });

  async function checkMissed() {
    const days = await stayOnPage()(clockCheckUndo(body));
    if (Number(days) > 0) await warn(Number(days));
  }

  function load() {
    stay = stayOnPage();
    void run();
    // Nobody has asked for it: what goes wrong needs no words.
    if (!wasWarned) checkMissed().catch(() => undefined);
  }
  watch(camp, (loaded) => {
    if (Number(loaded?.power) === 1) load();
  });

  return { plan: data, state, reload: run };
}
