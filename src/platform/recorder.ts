/** The microphone. */
import { toDataAddress } from "./data_address";
import { isInstalled } from "./device";
import { pausePlayer } from "./media";

/** Tells why no recording began. */
export { showMessage as tellRecorderFailure } from "./dialogs";

export interface Recording {
  /** Settles when the recording has ended, also by the phone: a call may take the microphone away. */
  ended: Promise<unknown>;
  /**
   * Ends it and gives the sound as a `data:` address, which outlives the app in the storage: an MP3, if the phone can
   * read its own recordings.
   */
  finish: () => Promise<string>;
  /** Ends it and forgets it. */
  cancel: () => void;
}

const refusals: Record<string, string> = {
  NotAllowedError: `没有麦克风权限，请在${isInstalled ? "手机" : "浏览器"}设置中允许后重试`,
  NotFoundError: "没有找到麦克风",
};

async function openMicrophone(): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({
      audio: { channelCount: 1 },
    });
  } catch (error) {
    const name = error instanceof DOMException ? error.name : "";
    throw new Error(refusals[name] ?? "无法录音，请稍后重试", { cause: error });
  }
}

/** A minute has to fit into the storage also as it was recorded. */
const quality = { audioBitsPerSecond: 64_000 };

const loadEncoder = () => import("./mp3");

/** Fetches what recording needs, so that it can begin at once. */
export const prepareRecorder = () => void loadEncoder().catch(() => undefined);

/** Asks for the microphone if need be, and begins to record. */
export async function startRecording(): Promise<Recording> {
  // Without it, what has been said would be lost in the end.
  const { toMp3 } = await loadEncoder().catch((error: unknown) => {
    throw new Error("暂时无法录音，请检查网络后重试", { cause: error });
  });
  const stream = await openMicrophone();
  const release = () => stream.getTracks().forEach((track) => track.stop());
  try {
    pausePlayer();
    const recorder = new MediaRecorder(stream, quality);
    const parts: Blob[] = [];
    recorder.addEventListener("dataavailable", ({ data }) => parts.push(data));
    const ended = new Promise((resolve) =>
      recorder.addEventListener("stop", resolve, { once: true }),
    );
    recorder.start();
    const end = () => {
      if (recorder.state !== "inactive") recorder.stop();
      release();
    };
    return {
      ended,
      cancel: end,
      async finish() {
        end();
        await ended;
        const [type] = recorder.mimeType.split(";");
        const recorded = new Blob(parts, { type });
        if (!recorded.size) throw new Error("录音失败，请重试");
        return toDataAddress(await toMp3(recorded).catch(() => recorded));
      },
    };
  } catch (error) {
    release();
    throw new Error("无法录音，请稍后重试", { cause: error });
  }
}
