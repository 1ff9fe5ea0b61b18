/*
 * Finds table rows whose path has no Vue file, seen from the working directory.
 */
import { existsSync } from "node:fs";
import { expect, test } from "vitest";
import { routes } from "./pages";

test("every route has its page", () => {
  const missing = routes.filter(({ path }) => !existsSync(`src/${path}.vue`));
  expect(missing).toEqual([]);
});
