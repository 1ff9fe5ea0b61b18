/**
 * Every check of the project, from a fresh clone: build, types, lint, format, unit tests and journeys. With parts of
 * file names, only the tests in those files.
 */
import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { join } from "node:path";
import { ensureDependencies } from "./setup.mjs";

// Importing the browser's finder below sets NODE_ENV, and the build would be one for development.
const env = { ...process.env };

function run(command, ...args) {
  return runWith({}, command, ...args);
}

function runWith(settings, command, ...args) {
  console.log(`\n> ${command} ${args.join(" ")}`);
  const { status } = spawnSync(command, args, {
    stdio: "inherit",
    env: { ...env, ...settings },
    shell: process.platform === "win32",
  });
  return status === 0;
}

/** As for a real server: on phones nothing stands in for what only a phone can do. */
const phoneBuild = {
  QUORVEL_PHONE: "1",
  QUORVEL_DIST: `${env.QUORVEL_DIST || "dist"}-phone`,
  VITE_SERVER_BASE_URL: "/api",
  VITE_WEB_APP_URL: "https://app.school.example/",
};

async function ensureBrowser() {
  const { module } = await runnerImport("./tests/browser.ts");
  if (module.findBrowser()) return true;
  const installed =
    process.getuid?.() === 0 &&
    existsSync("/usr/bin/apt-get") &&
    run("apt-get", "update", "-qq") &&
    run("apt-get", "install", "-qq", "-y", "chromium", "fonts-noto-cjk");
  if (!installed) {
    console.error(
      "The journeys need Chromium: install it, or name it in CHROMIUM_PATH.",
    );
  }
  return installed;
}

await ensureDependencies();
const { runnerImport } = await import("vite");
const bin = (name) => join("node_modules", ".bin", name);
const names = process.argv.slice(2);
const passed =
  (await ensureBrowser()) &&
  run(bin("vite"), "build", "--logLevel", "warn") &&
  runWith(phoneBuild, bin("vite"), "build", "--logLevel", "warn") &&
  (names.length > 0 ||
    (run(bin("vue-tsc")) &&
      run(bin("oxlint")) &&
      run(bin("prettier"), "--check", "--log-level", "warn", "."))) &&
  run(bin("vitest"), "run", ...names);
process.exitCode = passed ? 0 : 1;
