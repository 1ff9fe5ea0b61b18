import { loginSendCode, type SmsScene } from "@/common/api/login";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { ref } from "vue";
import { useTicker } from "./use_ticker";

const waitSeconds = 60;

/**
 * Sends SMS codes and counts down until another may be asked for. `report` tells the user what is wrong.
 */
export function useSmsCode(
  scene: SmsScene,
  report: (message: string) => void,
  wrongNumberText = "请输入正确的手机号",
) {
  const left = ref(0);
  let sending = false;
  const ticker = useTicker(1000, () => {
    if (left.value > 0) left.value -= 1;
    if (left.value === 0) ticker.stop();
  });

  async function send(mobile: string): Promise<void> {
    if (mobile.length !== 11) {
      report(wrongNumberText);
      return;
    }
    if (left.value > 0 || sending) return;
    sending = true;
    try {
      const reply = await loginSendCode({ mobile, scene, m_id: merchantId() });
      if (reply === false) return;
      left.value = waitSeconds;
      ticker.start();
    } catch (error) {
      void alertError(error, report);
    } finally {
      sending = false;
    }
  }

  return { left, send };
}
