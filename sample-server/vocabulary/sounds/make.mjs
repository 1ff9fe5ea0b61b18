/**
 * Speaks the word books: run it after their texts change. It writes `../books/phonetics.txt` and `spoken.bin`, with
 * `spoken.txt` to tell where in it each sound ends. Needs `apt-get install espeak-ng flite ffmpeg`, whose output is free
 * to use.
 */
import { execFile, execFileSync, spawn } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { availableParallelism, tmpdir } from "node:os";
import { join } from "node:path";
import { promisify } from "node:util";
import { tidyPhonetics } from "./phonetics.mjs";

const run = promisify(execFile);
const here = (name) => new URL(name, import.meta.url);

/* ---------- what is to be spoken ---------- */

const entries = ["university", "work"].flatMap((book) =>
  readFileSync(here(`../books/${book}.txt`), "utf8")
    .split("\n")
    .filter((line) => line.includes("|"))
    .map((line) => line.split("|").map((cell) => cell.trim())),
);
const words = entries.map(([word]) => word);
const pairsOf = (cell = "") =>
  cell
    .split(", ")
    .filter(Boolean)
    .map((pair) => pair.split("="));
const related = entries.flatMap(([, , , , forms, derivatives, phrases]) => [
  ...pairsOf(forms).map(([, form]) => form),
  ...[...pairsOf(derivatives), ...pairsOf(phrases)].map(([name]) => name),
]);

/* ---------- phonetics ---------- */

const rows = (name) =>
  readFileSync(here(name), "utf8")
    .split("\n")
    .filter((line) => line && !line.startsWith("#"))
    .map((line) => line.split("|").map((cell) => cell.trim()));

const corrections = new Map(
  rows("corrections.txt").map(([word, ...more]) => [word, more]),
);

const transcribe = (voice) =>
  execFileSync("espeak-ng", ["-q", "--ipa", "-v", voice], {
    input: words.join("\n"),
    encoding: "utf8",
  })
    .trim()
    .split("\n");
const british = transcribe("en-gb-x-rp");
const american = transcribe("en-us");
writeFileSync(
  here("../books/phonetics.txt"),
  words
    .map((word, i) => {
      const [uk, us] = corrections.get(word) ?? [];
      return [
        word,
        uk || tidyPhonetics(british[i], word, "uk"),
        us || tidyPhonetics(american[i], word, "us"),
      ].join(" | ");
    })
    .join("\n") + "\n",
);

/* ---------- sounds ---------- */

// Of the free voices these are understood best, by a speech recogniser too: an American, and a Scot for British English.
const voices = { us: "rms", uk: "awb", example: "rms" };

/** Where flite would stress or say a word otherwise than it is meant here, it is given the phonemes. */
function spoken(text, kind) {
  const phonemes = corrections.get(text)?.[kind === "uk" ? 2 : 3];
  if (phonemes && kind !== "example") return ["-p", `pau ${phonemes} pau`];
  return [
    "-t",
    text
      .replace(/\bsb\b/, "somebody")
      .replace(/\bsth\b/, "something")
      // It knows American spellings.
      .replace(/(neighb)our/, "$1or"),
  ];
}

const rate = 16_000;
const silence = 0.012;

/** From the first to the last sound, equally loud, with a breath at both ends. */
function trim(samples) {
  const peak = samples.reduce((max, each) => Math.max(max, Math.abs(each)), 0);
  const isHeard = (each) => Math.abs(each) > peak * silence;
  const room = rate * 0.04;
  const start = Math.max(0, samples.findIndex(isHeard) - room);
  const end = samples.findLastIndex(isHeard) + room;
  return samples.slice(start, end).map((each) => (each / peak) * 26_000);
}

const folder = mkdtempSync(join(tmpdir(), "spoken-"));

async function speak({ text, kind }, at) {
  const file = join(folder, `${at}.wav`);
  await run("flite", [
    "-voice",
    voices[kind],
    ...spoken(text, kind),
    "-o",
    file,
  ]);
  const wave = readFileSync(file);
  rmSync(file);
  if (wave.length < rate / 4) throw new Error(`Nothing came of ${text}`);
  const samples = trim(
    Float32Array.from({ length: (wave.length - 44) >> 1 }, (_, i) =>
      wave.readInt16LE(44 + i * 2),
    ),
  );
  // At this size it stays far clearer than MP3 would.
  const encoder = spawn(
    "ffmpeg",
    `-v error -f s16le -ar ${rate} -ac 1 -i - -c:a libopus -b:a 9k -application voip -frame_duration 60 -map_metadata -1 -fflags +bitexact -f ogg -`.split(
      " ",
    ),
    { stdio: ["pipe", "pipe", "inherit"] },
  );
  encoder.stdin.end(Buffer.from(Int16Array.from(samples).buffer));
  return Buffer.concat(await encoder.stdout.toArray());
}

const jobs = [
  ...words.flatMap((text) => [
    { name: `uk/${text}`, text, kind: "uk" },
    { name: `us/${text}`, text, kind: "us" },
  ]),
  ...[...new Set(related)]
    .filter((text) => !words.includes(text))
    .map((text) => ({ name: `uk/${text}`, text, kind: "uk" })),
  ...entries.map(([word, , text]) => ({
    name: `example/${word}`,
    text,
    kind: "example",
  })),
];
const sounds = [];
let next = 0;
await Promise.all(
  Array.from({ length: Math.ceil(availableParallelism() / 2) }, async () => {
    while (next < jobs.length) {
      const at = next++;
      sounds[at] = await speak(jobs[at], at);
    }
  }),
);

let end = 0;
rmSync(folder, { recursive: true });
writeFileSync(here("spoken.bin"), Buffer.concat(sounds));
writeFileSync(
  here("spoken.txt"),
  jobs
    .map(({ name }, i) => `${name} | ${(end += sounds[i].length)}`)
    .join("\n") + "\n",
);
console.log(`${jobs.length} sounds, ${(end / 1e6).toFixed(1)} MB`);
