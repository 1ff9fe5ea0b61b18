import type { RouteEntry } from "./pages";

/** A plain row of the page table, for tests that need pages to move between. */
export function testRoute(path: string, tabIndex?: number): RouteEntry {
  return {
    path,
    title: path,
    customBar: false,
    refresh: false,
    isEntry: false,
    tabIndex,
  };
}
