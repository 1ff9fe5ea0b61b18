import { createMp3Encoder } from "wasm-media-encoders";

/** What the older phones can still resample to. */
const sampleRate = 44_100;

/** Whatever the browser has recorded, as a file that every phone can play. */
export async function toMp3(recorded: Blob): Promise<Blob> {
  const [encoder, sound] = await Promise.all([
    createMp3Encoder(),
    recorded
      .arrayBuffer()
      .then((bytes) =>
        new OfflineAudioContext(1, 1, sampleRate).decodeAudioData(bytes),
      ),
  ]);
  // With one bit rate throughout, players know the length without reading to the end.
  encoder.configure({
    channels: 1,
    sampleRate,
    outputSampleRate: 24_000,
    bitrate: 48,
  });
  // The screen stays alive between such pieces.
  const piece = sampleRate / 2;
  const voice = sound.getChannelData(0);
  const parts: Uint8Array<ArrayBuffer>[] = [];
  for (let start = 0; start < voice.length; start += piece) {
    // The encoder writes over what it has given before.
    parts.push(
      new Uint8Array(encoder.encode([voice.subarray(start, start + piece)])),
    );
    await new Promise((resolve) => setTimeout(resolve));
  }
  parts.push(new Uint8Array(encoder.finalize()));
  return new Blob(parts, { type: "audio/mpeg" });
}
