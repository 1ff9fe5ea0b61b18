/*
 * Picks the browser to run: the first path in the list that exists on this machine, CHROMIUM_PATH
 * before the others, or undefined without any.
 */
import { existsSync } from "node:fs";

const places = [
  process.env.CHROMIUM_PATH,
  "/usr/bin/chromium",
  "/usr/bin/chromium-browser",
  "/usr/bin/google-chrome",
  "/usr/bin/google-chrome-stable",
  "/Applications/Google Chrome.app/Contents/MacOS/Google Chrome",
  "C:/Program Files/Google/Chrome/Application/chrome.exe",
];

/** The Chromium that the journeys drive. */
export function findBrowser(): string | undefined {
  return places.find((place) => place && existsSync(place));
}
