/** Adverts of the phone's advertising service, addressed by the ids of their units. */
import { settings } from "@/settings";
import { showDialog } from "./dialogs";

/** Whether this phone can play rewarded adverts at all; without that, offer none. */
export const hasRewardedAdverts = settings.usesSampleServer;

/** Plays a video advert. Only one that was watched to its end earns the reward. */
export async function playRewardedAdvert(
  unitId: string,
): Promise<{ isEnded: boolean }> {
  if (!hasRewardedAdverts) throw new Error("广告服务不可用");
  const result = await showDialog({
    title: "激励视频广告（示例）",
    text: `广告位 ${unitId}`,
    confirmText: "看完了",
    cancelText: "提前关闭",
  });
  return { isEnded: result === "confirm" };
}
