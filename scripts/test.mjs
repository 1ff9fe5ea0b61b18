/** Every check of the project, from a fresh clone: build, types, lint, format, unit tests and journeys. */
import { spawnSync } from "node:child_process";
import { existsSync } from "node:fs";
import { ensureDependencies } from "./setup.mjs";

function run(command, ...args) {
  console.log(`\n> ${command} ${args.join(" ")}`);
  const { status } = spawnSync(command, args, {
    stdio: "inherit",
    shell: process.platform === "win32",
  });
  return status === 0;
}

function ensureBrowser() {
  const known = [
    process.env.CHROMIUM_PATH,
    "/usr/bin/chromium",
    "/usr/bin/chromium-browser",
    "/usr/bin/google-chrome",
    "/usr/bin/google-chrome-stable",
    "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
    "C:/Program Files/Google/Chrome/Application/chrome.exe",
  ];
  if (known.some((path) => path && existsSync(path))) return true;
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

ensureDependencies();
const bin = (name) => `node_modules/.bin/${name}`;
const passed =
  ensureBrowser() &&
  run(bin("vite"), "build", "--logLevel", "warn") &&
  run(bin("vue-tsc")) &&
  run(bin("oxlint")) &&
  run(bin("prettier"), "--check", "--log-level", "warn", ".") &&
  run(bin("vitest"), "run");
process.exitCode = passed ? 0 : 1;
