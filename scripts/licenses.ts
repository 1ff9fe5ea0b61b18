import { readFileSync } from "node:fs";
import type { Plugin } from "vite";

const fileName = "licenses.md";

/** Every copy of the app carries the notices of its packages. Vite can't see the libraries that were compiled into them. */
export function licenses(): Plugin {
  return {
    name: "licenses",
    config: () => ({ build: { license: { fileName } } }),
    generateBundle: {
      order: "post",
      handler(_, bundle) {
        const notices = bundle[fileName];
        if (notices?.type !== "asset") this.error(`No ${fileName} was written`);
        notices.source += `\n${readFileSync("scripts/inner-licenses.md", "utf8")}`;
      },
    },
  };
}
