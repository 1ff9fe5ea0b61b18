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
  let end = 0;
  let sending = false;
  // By the clock: timers sleep while the code is read in another app.
  const ticker = useTicker(1000, () => {
    const seconds = Math.round((end - Date.now()) / 1000);
    // Nobody waits longer for a clock that was set back.
    left.value = Math.max(0, Math.min(left.value - 1, seconds));
    if (left.value === 0) ticker.stop();
  });

  /** True when a code is on its way. */
  async function ask(request: () => Promise<unknown>): Promise<boolean> {
    if (left.value > 0 || sending) return false;
    sending = true;
    try {
      if ((await request()) === false) return false;
      left.value = waitSeconds;
      end = Date.now() + waitSeconds * 1000;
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
