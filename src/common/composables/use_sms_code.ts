import { loginSendCode, type SmsScene } from "@/common/api/login";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { alertOrLogin } from "@/common/utils/navigation";
import { ref } from "vue";
import { useTicker } from "./use_ticker";

const waitSeconds = 60;

/** Has an SMS code sent, and counts down until another may be asked for. */
export function useCodeWait(report?: (message: string) => void) {
  const left = ref(0);
  let sending = false;
  const ticker = useTicker(1000, () => {
    if (left.value > 0) left.value -= 1;
    if (left.value === 0) ticker.stop();
  });

  /** True when a code is on its way. */
  async function ask(request: () => Promise<unknown>): Promise<boolean> {
    if (left.value > 0 || sending) return false;
    sending = true;
    try {
      if ((await request()) === false) return false;
      left.value = waitSeconds;
      ticker.start();
      return true;
    } catch (error) {
      void (report ? alertError(error, report) : alertOrLogin(error));
      return false;
    } finally {
      sending = false;
    }
  }

  return { left, ask };
}

/** The same for a number that is typed in. `report` tells the user what is wrong. */
export function useSmsCode(
  scene: SmsScene,
  report: (message: string) => void,
  wrongNumberText = "请输入正确的手机号",
) {
  const { left, ask } = useCodeWait(report);

  async function send(mobile: string): Promise<void> {
    if (mobile.length !== 11) report(wrongNumberText);
    else await ask(() => loginSendCode({ mobile, scene, m_id: merchantId() }));
  }

  return { left, send };
}
