import { alertError } from "@/common/utils/errors";
import { showToast } from "@/platform/dialogs";
import { onPageHide } from "@/platform/pages";
import {
  prepareRecorder,
  startRecording,
  tellRecorderFailure,
  type Recording,
} from "@/platform/recorder";
import { onScopeDispose, ref } from "vue";
import { useTicker } from "./use_ticker";

const longest = 60_000;
const shortest = 500;

/**
 * Records the student's voice, for a minute at most; `keep` gets what was said, as a `data:` address. A recording
 * that is interrupted, as by a call, is kept too. `tooShort` is said when there is nothing worth keeping.
 */
export function useRecorder(
  keep: (sound: string) => unknown,
  tooShort = "请按住按钮说话",
) {
  /** `saving`: the sound is being made ready. */
  const state = ref<"idle" | "opening" | "recording" | "saving">("idle");
  /** Per cent of the minute. */
  const progress = ref(0);
  let recording: Recording | undefined;
  let begin = 0;
  let wanted = false;
  let left = false;

  const ticker = useTicker(250, () => {
    const time = Date.now() - begin;
    progress.value = Math.min(100, (time / longest) * 100);
    if (time >= longest) void stop();
  });

  async function start(): Promise<void> {
    if (state.value !== "idle") return;
    state.value = "opening";
    wanted = true;
    try {
      const opened = await startRecording();
      if (!wanted || left) {
        // The phone has asked for the permission meanwhile, which takes the finger off the button.
        opened.cancel();
        state.value = "idle";
        if (!left) void showToast(tooShort);
        return;
      }
      recording = opened;
      begin = Date.now();
      progress.value = 0;
      state.value = "recording";
      ticker.start();
      void opened.ended.then(() => {
        if (recording === opened) void stop();
      });
    } catch (error) {
      state.value = "idle";
      if (!left) void alertError(error, tellRecorderFailure);
    }
  }

  async function stop(): Promise<void> {
    wanted = false;
    const ending = recording;
    if (!ending) return;
    recording = undefined;
    ticker.stop();
    if (Date.now() - begin < shortest) {
      ending.cancel();
      state.value = "idle";
      void showToast(tooShort);
      return;
    }
    state.value = "saving";
    try {
      const sound = await ending.finish();
      if (!left) keep(sound);
    } catch (error) {
      if (!left) void alertError(error, () => showToast("录音失败，请重试"));
    } finally {
      state.value = "idle";
    }
  }

  prepareRecorder();
  onPageHide(stop);
  onScopeDispose(() => {
    left = true;
    recording?.cancel();
    recording = undefined;
  });
  return { state, progress, start, stop };
}
