import { gzipSync } from "node:zlib";
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();

/** The compressed scripts, styles and fonts that a page has loaded so far. */
async function weigh(page: Page): Promise<number> {
  const files = await page.evaluate(() =>
    performance
      .getEntriesByType("resource")
      .map(({ name }) => name)
      .filter((name) => /\.(js|css|woff2)$/.test(name)),
  );
  const sizes = await Promise.all(
    [...new Set(files)].map(async (file) => {
      const content = await (await fetch(file)).arrayBuffer();
      return gzipSync(content).length;
    }),
  );
  expect(sizes.length).toBeGreaterThan(1);
  return sizes.reduce((sum, size) => sum + size, 0);
}

// Past these, something that only other pages need has come along: look at scripts/chunks.ts.

test("a new student's phone loads little before the login page", async () => {
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  await page.getByLabel("手机号：").waitFor();
  expect(await weigh(page)).toBeLessThan(100_000);
});

test("while the advert is shown, the home page is fetched and no other", async () => {
  const page = await journey.open(undefined, { signedIn: true });
  await page.waitForFunction(() =>
    performance
      .getEntriesByType("resource")
      .some(({ name }) => /NewHomePage.*\.js$/.test(name)),
  );
  // Once home is there the app fetches further pages, as soon as the phone is idle.
  await page.evaluate(() => (window.requestIdleCallback = () => 0));
  await page.getByRole("button", { name: /跳过/ }).click();
  await page.getByRole("navigation", { name: "主导航" }).waitFor();
  expect(await weigh(page)).toBeLessThan(125_000);
});
