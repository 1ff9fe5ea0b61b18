import { splitTime } from "@/common/utils/format";
import { onPageHide, onPageShow } from "@/platform/pages";
import { ref } from "vue";
import { useRequest } from "./use_request";
import { useTicker } from "./use_ticker";

const clock = () => Date.now() / 1000;

/**
 * What sells for a time: loaded whenever the page is shown, and once more when a sale ends before the student's eyes.
 * One timer serves all countdowns of the page.
 */
export function useSales<Sale>(
  ask: () => Promise<Sale[] | false>,
  /** When it ends, and when parts of it do: Unix time in seconds. */
  endsOf: (sale: Sale) => number[],
  onLoad?: (sales: Sale[]) => void,
) {
  const {
    data: sales,
    state,
    run: load,
  } = useRequest(ask, {
    auto: false,
    isList: true,
    successCallBack: () => sales.value && onLoad?.(sales.value),
  });

  const now = ref(clock());
  const ticker = useTicker(500, () => {
    const before = now.value;
    now.value = clock();
    // The server counts in whole seconds: asked at once, it would still send what has just ended.
    const hasEnded = (end: number) => before < end + 1 && end + 1 <= now.value;
    // Only the moment itself counts: on a phone whose clock is ahead, the server may go on sending an ended sale.
    if (sales.value?.flatMap(endsOf).some(hasEnded)) void load();
  });

  onPageShow(() => {
    now.value = clock();
    ticker.start();
    void load();
  });
  onPageHide(ticker.stop);

  const timeLeft = (end: number) => splitTime(Math.max(0, end - now.value));
  return { sales, state, load, timeLeft };
}
