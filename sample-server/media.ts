/** A sample recording, film or document for every address, so that there is something to play and to open. */
import { readFileSync } from "node:fs";
import type { IncomingMessage, ServerResponse } from "node:http";
import { lessonSeconds } from "./catalogue/lesson_progress";
import { spokenSound } from "./vocabulary/sounds/spoken";

/**
 * Both files are read once, while the module loads, so a missing one fails the import and not a
 * later request.
 */
const film = readFileSync(new URL("./media/lesson.mp4", import.meta.url));
const handout = readFileSync(new URL("./media/handout.pdf", import.meta.url));

const rate = 8000;

/** A slow scale of soft tones as a WAV file. */
function composeRecording(seconds: number): Buffer {
  // One byte per sample and eight seconds, one for each note. Index 8000 gives time 1 and note 1,
  // two semitones above 262, about 294.
  const scale = Buffer.alloc(rate * 8);
  for (let index = 0; index < scale.length; index++) {
    const time = index / rate;
    const note = Math.floor(time);
    const pitch = 262 * 2 ** ([0, 2, 4, 5, 7, 9, 11, 12][note]! / 12);
    // The fade starts over with each second, from 1 down to about 0.02, so that the tones are
    // heard apart.
    const fade = Math.exp(-4 * (time % 1));
    // Eight-bit WAV samples are unsigned, with silence at 128. A swing of 60 stays between 68 and
    // 188, so no byte wraps round.
    scale[index] = 128 + 60 * fade * Math.sin(2 * Math.PI * pitch * time);
  }
  // The scale is repeated to fill the length: 30 seconds hold it three times and then its first
  // six notes.
  const samples = Buffer.alloc(rate * seconds, scale);
  const header = Buffer.alloc(44);
  header.write("RIFF", 0);
  header.writeUInt32LE(36 + samples.length, 4);
  header.write("WAVEfmt ", 8);
  header.writeUInt32LE(16, 16);
  header.writeUInt16LE(1, 20);
  header.writeUInt16LE(1, 22);
  header.writeUInt32LE(rate, 24);
  // Bytes per second equal the sample rate only because there is one channel of one byte.
  header.writeUInt32LE(rate, 28);
  header.writeUInt16LE(1, 32);
  header.writeUInt16LE(8, 34);
  header.write("data", 36);
  header.writeUInt32LE(samples.length, 40);
  return Buffer.concat([header, samples]);
}

const recordings = new Map<number, Buffer>();

function recordingOf(seconds: number): Buffer {
  const recording = recordings.get(seconds) ?? composeRecording(seconds);
  recordings.set(seconds, recording);
  return recording;
}

/** Words whose sound is missing are not heard as something else. */
function contentOf(path: string): [type: string, bytes: Buffer] | undefined {
  const word = /^\/media\/words\/(.+)\.mp3$/.exec(path)?.[1];
  if (word) {
    const sound = spokenSound(word.replaceAll("%20", " "));
    return sound && ["audio/ogg", sound];
  }
  if (/\.(?:mp4|mov|webm)$/i.test(path)) return ["video/mp4", film];
  if (/\.pdf$/i.test(path)) return ["application/pdf", handout];
  return ["audio/wav", recordingOf(/\.mp3$/i.test(path) ? lessonSeconds : 30)];
}

/** Answers in ranges: without them a browser cannot jump to a position. */
export function sendMedia(
  path: string,
  request: IncomingMessage,
  response: ServerResponse,
): void {
  const content = contentOf(path);
  if (!content) {
    response.writeHead(404).end();
    return;
  }
  const [type, bytes] = content;
  const range = /bytes=(\d+)-(\d*)/.exec(request.headers.range ?? "");
  const first = Number(range?.[1] ?? 0);
  // An open end such as "bytes=100-" captures an empty text, which becomes Infinity and is cut to
  // the last byte: of 1000 bytes, 100 to 999 are sent.
  const last = Math.min(Number(range?.[2] || Infinity), bytes.length - 1);
  response
    .writeHead(range ? 206 : 200, {
      "content-type": type,
      "accept-ranges": "bytes",
      "content-length": last - first + 1,
      ...(range && {
        "content-range": `bytes ${first}-${last}/${bytes.length}`,
      }),
    })
    .end(bytes.subarray(first, last + 1));
}
