import { questionAddPowerByAd } from "@/common/api/question";
import { indexGetAdvertUnit } from "@/common/api/shop_index";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { hasRewardedAdverts, playRewardedAdvert } from "@/platform/adverts";
import { showMessage } from "@/platform/dialogs";
import { ref } from "vue";
import {
  useTestPaperStore,
  type TestPaperStore,
} from "../store/testPaperStore";

const grantedTime = 15 * 60_000;
let grantedUntil = 0;
/** The bank for which an advert was watched to its end, while the school has yet to hear of it. */
let earnedFor: TestPaperStore["qId"] | undefined;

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

  const [play] = useBusy(async () => {
    const bank = store.qId;
    if (earnedFor !== bank) {
      if (!(await playRewardedAdvert(unit.value)).isEnded) return;
      earnedFor = bank;
    }
    const granted = await questionAddPowerByAd({
      product_id: bank,
      m_id: merchantId(),
    });
    if (granted === false) return;
    earnedFor = undefined;
    grantedUntil = Date.now() + grantedTime;
    await showMessage("恭喜获得题目解析权益15分钟");
    await store.getTestPaperData();
  });

  return { unit, findAdvert, play };
}
