import { readFileSync, writeFileSync } from "node:fs";

/** Replaces texts in a file of the template. If one is gone, the template has changed, and its dress must too. */
export function edit(file: string, texts: Record<string, string>) {
  let content = readFileSync(file, "utf8");
  for (const [old, text] of Object.entries(texts)) {
    if (!content.includes(old)) throw new Error(`${file} lacks: ${old}`);
    content = content.replaceAll(old, () => text);
  }
  writeFileSync(file, content);
}
