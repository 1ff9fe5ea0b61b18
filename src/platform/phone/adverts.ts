/*
 * Plays a rewarded advert through the phone's service and tells whether it ended.
 */
import { callService, hasService, mayBeCancelled } from "./services";

export const hasRewardedAdverts = hasService("adverts");

export async function playRewardedAdvert(
  unitId: string,
): Promise<{ isEnded: boolean }> {
  try {
    const answer = await callService("adverts", "watch", unitId);
    const isEnded =
      typeof answer === "object" &&
      answer !== null &&
      "isEnded" in answer &&
      answer.isEnded === true;
    return { isEnded };
  } catch (error) {
    // What may be a cancellation counts as not ended; other errors reach the caller.
    if (mayBeCancelled(error)) return { isEnded: false };
    throw error;
  }
}
