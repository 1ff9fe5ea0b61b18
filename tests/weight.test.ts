import { gzipSync } from "node:zlib";
import { expect, test } from "vitest";
import { useJourney } from "./app";

const journey = useJourney();

test("a new student's phone loads little before the login page", async () => {
  const page = await journey.open("/pages/userPackage/LoginPage/H5LoginPage");
  await page.getByLabel("手机号：").waitFor();
  const files = await page.evaluate(() =>
    performance
      .getEntriesByType("resource")
      .map(({ name }) => name)
      .filter((name) => /\.(js|css)$/.test(name)),
  );
  const sizes = await Promise.all(
    [...new Set(files)].map(async (file) => {
      const content = await (await fetch(file)).arrayBuffer();
      return gzipSync(content).length;
    }),
  );
  expect(sizes.length).toBeGreaterThan(1);
  // Past this, something that only other pages need has come along: look at scripts/chunks.ts.
  expect(sizes.reduce((sum, size) => sum + size, 0)).toBeLessThan(100_000);
});
