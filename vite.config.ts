import { fileURLToPath } from "node:url";
import vue from "@vitejs/plugin-vue";
import components from "unplugin-vue-components/vite";
import { defineConfig } from "vite";
import { chunkGroups, pageModules } from "./scripts/chunks.ts";
import { designUnits } from "./scripts/design-units.ts";
import { iconFont } from "./scripts/icon-font.ts";
import { licenses } from "./scripts/licenses.ts";
import { forPhones, phoneFiles } from "./scripts/phone-files.ts";
import { refuseDoubleWidgets, vantWidget } from "./scripts/widgets.ts";

const widgetFolders = ["src/common/components", "src/components"];
refuseDoubleWidgets(widgetFolders);

export default defineConfig({
  // Relative addresses let the same build run from a web server and from a phone's app package.
  base: "./",
  plugins: [
    forPhones && phoneFiles(),
    pageModules(),
    iconFont(),
    licenses(),
    // All components are written with `setup`.
    vue({ features: { optionsAPI: false } }),
    // Shared widgets are found by name; pages need not import them.
    components({
      dirs: widgetFolders,
      resolvers: [vantWidget],
      dts: "src/components.d.ts",
    }),
  ],
  resolve: {
    alias: { "@": fileURLToPath(new URL("./src", import.meta.url)) },
  },
  css: { postcss: { plugins: [designUnits()] } },
  // Several development servers may run side by side.
  cacheDir: `.cache/vite-${process.env.PORT ?? "build"}`,
  build: {
    outDir: process.env.QUORVEL_DIST || "dist",
    emptyOutDir: true,
    rolldownOptions: {
      checks: { pluginTimings: false },
      // Widgets that others only take a name from are left out.
      treeshake: {
        manualPureFunctions: ["defineComponent", "createNamespace"],
      },
      output: { codeSplitting: { groups: chunkGroups } },
    },
    modulePreload: {
      // Older phones preload scripts in another way, which the app finds by itself.
      polyfill: false,
      // A page's own file is fetched anyway, and the first script would name it twice.
      resolveDependencies: (file, needed) =>
        needed.filter((each) => each !== file),
    },
    reportCompressedSize: false,
    chunkSizeWarningLimit: 700,
  },
});
