import { fileURLToPath } from "node:url";
import { VantResolver } from "@vant/auto-import-resolver";
import vue from "@vitejs/plugin-vue";
import components from "unplugin-vue-components/vite";
import { defineConfig } from "vite";
import { designUnits } from "./scripts/design-units.ts";

/**
 * One file for the start, one for what pages share, one for each folder of pages: left alone, every component
 * becomes a file, and on a slow network a page waits for dozens of them.
 */
const chunks = [
  { name: "start", tags: ["$initial" as const], priority: 4 },
  // The first page waits for nothing that only others need.
  { name: "launch", test: /[\\/]pages[\\/]mainPackage[\\/]index/, priority: 3 },
  {
    name: "shared",
    test: /node_modules|[\\/]src[\\/](common|components|platform)[\\/]/,
    minShareCount: 2,
    priority: 2,
  },
  {
    name: (id: string) =>
      /[\\/]src[\\/]pages[\\/]\w+[\\/](\w+)[\\/]/.exec(id)?.[1] ?? null,
    priority: 1,
  },
];

export default defineConfig({
  // Relative addresses let the same build run from a web server and from a phone's app package.
  base: "./",
  plugins: [
    vue(),
    // Shared widgets are found by name; pages need not import them.
    components({
      dirs: ["src/common/components", "src/components"],
      resolvers: [VantResolver()],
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
    outDir: process.env.QUORVEL_DIST ?? "dist",
    emptyOutDir: true,
    rolldownOptions: {
      checks: { pluginTimings: false },
      output: { codeSplitting: { groups: chunks } },
    },
    reportCompressedSize: false,
    chunkSizeWarningLimit: 700,
  },
});
