import { useGlobalStore } from "@/common/store/global_store";
import type { CardSurroundings } from "./product_card";

/** What the shop and the phone allow cards to show now. */
export function cardSurroundings(): CardSurroundings {
  const store = useGlobalStore();
  const covers = store.systemInfos.question_has_img;
  return {
    isShop: store.isShop,
    questionHasImg: covers === undefined ? undefined : Number(covers),
    isIos: store.isIos,
    isIosPay: store.isIosPay,
  };
}
