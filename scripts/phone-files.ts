import { existsSync, readFileSync } from "node:fs";
import type { Plugin } from "vite";
import { phone } from "../phone/settings.ts";

/** The app is being built for the phones' own shells. */
export const forPhones = process.env.QUORVEL_PHONE === "1";

const platform = "/src/platform/";

/** Browsers fetch `http:` pictures, sound and video over `https:` by themselves. Web views only refuse them. */
const upgrade = {
  tag: "meta",
  attrs: {
    "http-equiv": "Content-Security-Policy",
    content: "upgrade-insecure-requests",
  },
  injectTo: "head",
} as const;

/** Android's web views would say `https://localhost/`, a foreign page to storage that lets only the school's show it. */
const tellNoAddress = {
  tag: "meta",
  attrs: { name: "referrer", content: "no-referrer" },
  injectTo: "head",
} as const;

/**
 * Too old an engine can't read the app, so this comes before it, in words that each knows. Capacitor would ask for the
 * number of the web view's package, which some phones count from 1. iPhones name no Chrome.
 */
const refuseOldEngines = {
  tag: "script",
  children: `
      var engine = /Chrome\\/(\\d+)/.exec(navigator.userAgent);
      if (engine && engine[1] < ${phone.oldest.webView}) location.replace("old_web_view.html");
    `,
  injectTo: "head-prepend",
} as const;

/**
 * Builds the app for phones: where `src/platform/phone/` has a file of the same name, it takes the place of the
 * browser's, for everybody but its neighbours there.
 */
export function phoneFiles(): Plugin {
  const { webView, ios } = phone.oldest;
  return {
    name: "phone-files",
    enforce: "pre",
    // Phones keep their web view longer than computers their browser.
    config: () => ({ build: { target: [`chrome${webView}`, `ios${ios}`] } }),
    async resolveId(source, importer, options) {
      if (!importer || importer.includes(`${platform}phone/`)) return null;
      const found = await this.resolve(source, importer, options);
      const file = found?.id.replaceAll("\\", "/").replace(/\?.*/, "");
      if (!file?.includes(platform)) return null;
      const own = file.replace(platform, `${platform}phone/`);
      return existsSync(own) ? own : null;
    },
    transformIndexHtml: {
      order: "pre",
      handler: (html) => ({
        html: html.replace("/src/main.ts", "/src/main.phone.ts"),
        tags: [
          refuseOldEngines,
          tellNoAddress,
          ...(phone.hasPlainServer ? [] : [upgrade]),
        ],
      }),
    },
    generateBundle() {
      // As it is: what the app itself is made of is too new for its readers.
      const source = readFileSync("phone/android/old_web_view.html");
      this.emitFile({ type: "asset", fileName: "old_web_view.html", source });
    },
  };
}
