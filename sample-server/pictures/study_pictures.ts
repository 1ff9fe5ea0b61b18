/**
 * The study centre's own pictures are ready-made: it shows a dozen at once, and a browser lays every drawing out
 * like a page.
 */
import { readdirSync, readFileSync } from "node:fs";

const folder = new URL("./study/", import.meta.url);
const pictures = new Map(
  readdirSync(folder).map((file) => [
    file.replace(".webp", ""),
    readFileSync(new URL(file, folder)),
  ]),
);

export function studyPicture(path: string): Buffer | undefined {
  return pictures.get(/\/study\/(\w+)\.png$/.exec(path)?.[1] ?? "");
}
