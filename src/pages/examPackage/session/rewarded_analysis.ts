import { questionAddPowerByAd } from "@/common/api/question";
import { indexGetAdvertUnit } from "@/common/api/shop_index";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { hasRewardedAdverts, playRewardedAdvert } from "@/platform/adverts";
import { showMessage } from "@/platform/dialogs";
import { ref } from "vue";
import { useTestPaperStore } from "../store/testPaperStore";

const grantedTime = 15 * 60_000;
let grantedUntil = 0;

/** A video advert, watched to its end, opens the bank's analyses for a quarter of an hour. */
export function useRewardedAnalysis() {
  const store = useTestPaperStore();
  const unit = ref("");

  /** For a question that turns up locked. */
  async function findAdvert(): Promise<void> {
    if (!hasRewardedAdverts) return;
    // It may have been loaded before an advert was watched.
    if (Date.now() < grantedUntil) await store.getTestPaperData();
    const advert = await indexGetAdvertUnit({
      pos_key: "question_practice_rewarded_video",
      m_id: merchantId(),
    }).catch(() => undefined);
    if (advert) unit.value = advert.ad_unit_id ?? "";
  }

  /** Watched to its end; the school may have yet to hear of it. */
  let isEarned = false;
  const [play] = useBusy(async () => {
    isEarned ||= (await playRewardedAdvert(unit.value)).isEnded;
    if (!isEarned) return;
    const granted = await questionAddPowerByAd({
      product_id: store.qId,
      m_id: merchantId(),
    });
    if (granted === false) return;
    isEarned = false;
    grantedUntil = Date.now() + grantedTime;
    await showMessage("恭喜获得题目解析权益15分钟");
    await store.getTestPaperData();
  });

  return { unit, findAdvert, play };
}
