import { defineConfig, mergeConfig } from "vitest/config";
import viteConfig from "./vite.config.ts";

export default mergeConfig(
  viteConfig,
  defineConfig({
    test: {
      projects: [
        {
          extends: true,
          test: {
            name: "unit",
            environment: "happy-dom",
            // Node cannot read the styles that the ready-made widgets import.
            server: { deps: { inline: ["vant"] } },
            include: ["src/**/*.test.ts", "sample-server/**/*.test.ts"],
            // A file's first test waits for its imports.
            testTimeout: 30_000,
            restoreMocks: true,
            unstubGlobals: true,
          },
        },
        {
          extends: true,
          test: {
            name: "journeys",
            environment: "node",
            include: ["tests/**/*.test.ts"],
            // Every worker drives a browser, which is several processes itself. The unit tests come first.
            maxWorkers: "50%",
            sequence: { groupOrder: 1 },
            // Nothing waits this long unless it is broken or the machine is busy.
            testTimeout: 180_000,
            hookTimeout: 120_000,
            expect: { poll: { timeout: 30_000 } },
          },
        },
      ],
    },
  }),
);
