import { mkdir, writeFile } from "node:fs/promises";
import { dirname, relative, resolve } from "node:path";
import subsetFont from "subset-font";
import type { Plugin } from "vite";
import { icons, widgetIcons } from "../src/common/icons.ts";

const fontFile = resolve(import.meta.dirname, "../.cache/icons.woff2");

/**
 * Leaves in the icon font, and in the styles that go with it, only what the app draws. The font becomes a file of its
 * own, which a phone fetches with the first icon: the pages of the start have none.
 */
async function trimIconStyles(css: string, id: string): Promise<string> {
  const font = /url\(data:font\/woff2;[^,]*,([^)]+)\)/.exec(css)?.[1];
  if (!font) throw new Error("the icon styles embed no font");
  const codes = new Map(
    Array.from(
      css.matchAll(/\.van-icon-([\w-]+):before\{content:"\\(\w+)"\}/g),
      ([, name = "", code = ""]) => [name, code],
    ),
  );
  const used = [...new Set<string>([...icons, ...widgetIcons])];
  const missing = used.filter((name) => !codes.has(name));
  if (missing.length > 0) {
    throw new Error(
      `No such icon: ${missing.join(", ")} (src/common/icons.ts)`,
    );
  }
  const text = used.map((name) =>
    String.fromCodePoint(Number.parseInt(codes.get(name) ?? "", 16)),
  );
  const small = await subsetFont(Buffer.from(font, "base64"), text.join(""), {
    targetFormat: "woff2",
  });
  await mkdir(dirname(fontFile), { recursive: true });
  await writeFile(fontFile, small);
  const address = relative(dirname(id), fontFile).replaceAll("\\", "/");
  return css
    .replace(/\.van-icon-([\w-]+):before\{[^}]*\}/g, (rule, name: string) =>
      used.includes(name) ? rule : "",
    )
    .replace(
      /src:url\(data:font[^}]*\}/,
      `src:url(${address}?no-inline) format("woff2")}`,
    );
}

export function iconFont(): Plugin {
  // Once only: the development server reloads the styles whenever the font is written.
  let trimmed: Promise<string> | undefined;
  return {
    name: "icon-font",
    enforce: "pre",
    transform: {
      filter: { id: /vant[\\/]es[\\/]icon[\\/]index\.css/ },
      handler: (css, id) => (trimmed ??= trimIconStyles(css, id)),
    },
  };
}
