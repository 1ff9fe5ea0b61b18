/** The words, their relatives and their examples, spoken. `make.mjs` makes them. */
import { readFileSync } from "node:fs";

let ends: Map<string, { from: number; to: number }> | undefined;
let sounds: Buffer | undefined;

function readIndex() {
  const lines = readFileSync(new URL("./spoken.txt", import.meta.url), "utf8")
    .trim()
    .split("\n");
  let from = 0;
  return new Map(
    lines.map((line) => {
      const [name = "", end] = line.split(" | ");
      const place = { from, to: Number(end) };
      from = place.to;
      return [name, place];
    }),
  );
}

/** By the end of its address: `uk/attend`. */
export function spokenSound(name: string): Buffer | undefined {
  const place = (ends ??= readIndex()).get(name);
  if (!place) return undefined;
  sounds ??= readFileSync(new URL("./spoken.bin", import.meta.url));
  return sounds.subarray(place.from, place.to);
}
