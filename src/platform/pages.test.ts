/*
 * Mounts `PageStack` with four routes and records which hooks the pages run as the stack changes.
 * Moves go through the shared `pageState`, after which the tests compare the order of create,
 * show, hide and unload, or the stack itself. Every test starts from a single `/a` and an empty
 * log. The link cases at the end need `parseUrl` alone.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { createApp, defineComponent, h, nextTick, type App } from "vue";
import { askConfirm, dialogState, showDialog } from "./dialogs";
import PageStack from "./PageStack.vue";
import {
  backOrRedirectTo,
  backOrHome,
  configurePages,
  navigateBack,
  navigateTo,
  onPageHide,
  onPageShow,
  onPageUnload,
  openAgain,
  pageState,
  parseUrl,
  redirectTo,
  reLaunch,
  switchTab,
  urlOf,
  useCurrentPage,
} from "./pages";
import { testRoute } from "./test_route";

const log: string[] = [];
const goHome = vi.fn();
let app: App | undefined;

/** A page that writes its life down. */
const Page = defineComponent(() => {
  const { key, route, params } = useCurrentPage();
  const name = `${route.path}${params.id ?? ""}`;
  log.push(`create ${name}`);
  onPageShow(() => log.push(`show ${name}`));
  onPageHide(() => log.push(`hide ${name}`));
  onPageUnload(() => log.push(`unload ${name}`));
  return () => h("p", `${name} #${key}`);
});

/**
 * `load` is async, so a page cannot be created in the turn that opens it. Its hooks follow some
 * turns later.
 */
async function settle() {
  for (let turn = 0; turn < 4; turn++) {
    await nextTick();
    await Promise.resolve();
  }
}

/** What has happened since the last look. */
async function happened() {
  await settle();
  return log.splice(0);
}

beforeEach(async () => {
  app?.unmount();
  configurePages({
    routes: [
      testRoute("a"),
      testRoute("b"),
      testRoute("home", 0),
      testRoute("shop", 1),
    ],
    load: async () => Page,
    goHome,
  });
  app = createApp(PageStack);
  app.mount(document.createElement("div"));
  // `pageState` outlives a test: relaunching drops the stack and tab pages left by the previous
  // one, and `happened` then discards the lines logged so far.
  reLaunch("/a");
  await happened();
});

test("a page may lie on top of itself and comes back as it was", async () => {
  navigateTo("/a?id=1");
  // `a` is hidden at once because the new top is not mounted yet; `show a1` has to wait until it
  // is.
  expect(await happened()).toEqual(["hide a", "create a1", "show a1"]);
  navigateBack();
  expect(await happened()).toEqual(["hide a1", "unload a1", "show a"]);
});

test("a redirect ends the old page before the new one begins", async () => {
  redirectTo("/b?id=2");
  expect(await happened()).toEqual([
    "hide a",
    "unload a",
    "create b2",
    "show b2",
  ]);
});

test("nobody meets a page twice on the way back from what it led to", async () => {
  navigateTo("/b?id=1&from=share");
  navigateTo("/a?id=5");
  await happened();
  // Only path and `id` are compared, so `from=share` does not matter and b1 is found below. Id 2
  // further down finds no match and replaces a5.
  backOrRedirectTo("/b?id=1");
  expect(await happened()).toEqual(["hide a5", "unload a5", "show b1"]);
  navigateTo("/a?id=5");
  await happened();
  backOrRedirectTo("/b?id=2");
  expect(await happened()).toContain("create b2");
  reLaunch("/a");
  // The way back of a login begins where the school does.
  openAgain(["/a", "/b?id=3", "/a"]);
  // The first `/a` equals the page on top and is dropped; the last one stays, since only the first
  // address is compared.
  expect(pageState.stack.map(urlOf)).toEqual(["/a", "/b?id=3", "/a"]);
});

test("relaunching the same route makes a new page", async () => {
  navigateTo("/b");
  await happened();
  reLaunch("/a");
  expect(await happened()).toEqual([
    "hide b",
    "unload b",
    "unload a",
    "create a",
    "show a",
  ]);
});

test("tab pages stay alive until a relaunch", async () => {
  switchTab("/home");
  switchTab("/shop");
  await happened();
  navigateTo("/b");
  switchTab("/home");
  expect(await happened()).not.toContain("create home");
  expect(pageState.stack.map((page) => page.route.path)).toEqual(["home"]);
  // Relaunching keeps no tabs, so the hidden shop page ends too, after the pages of the old stack.
  reLaunch("/home");
  expect(await happened()).toEqual([
    "hide home",
    "unload home",
    "unload shop",
    "create home",
    "show home",
  ]);
});

test("a route that is no tab page, or no page at all, moves nothing", async () => {
  switchTab("/b");
  navigateTo("/nowhere");
  expect(await happened()).toEqual([]);
});

test("back from the only page leads home", () => {
  expect(navigateBack()).toBe(false);
  backOrHome();
  expect(goHome).toHaveBeenCalledOnce();
});

test("what a page asks goes with it, and what is about the app stays", async () => {
  const answers = [
    showDialog({ text: "the shop is closed", outlivesPage: true }),
    askConfirm({ text: "quit?" }),
  ];
  navigateTo("b");
  // Dialogs are dismissed within `navigateTo` itself, so this can be checked without settling.
  expect(dialogState.dialogs.map(({ text }) => text)).toEqual([
    "the shop is closed",
  ]);
  expect(await answers[1]).toBe(false);
  dialogState.dialogs[0]?.close("confirm");
});

test.each([
  ["id=302查看", { id: "302" }],
  ["shareId=7&id=302?from=singlemessage", { shareId: "7", id: "302" }],
  ["id=302)&product_type=3，快来", { id: "302", product_type: "3" }],
  ["id=302&title=%E9%A2%98?from=timeline", { id: "302", title: "题" }],
  ["id=302&amp;shareId=7 点开看", { id: "302", shareId: "7" }],
  // What pages say or are given is left alone.
  ["id=aB%2B%2F%3D&title=3月考试?", { id: "aB+/=", title: "3月考试?" }],
  ["title=R%26amp%3BD", { title: "R&amp;D" }],
])("a link that a chat has changed keeps its meaning: %s", (query, params) => {
  // `id=302查看` is cut at 查 and leaves 302. The name `title` does not end in `id` or `_type`, so
  // `3月考试?` stays whole.
  expect(parseUrl(`#/a?${query}`).params).toEqual(params);
});
