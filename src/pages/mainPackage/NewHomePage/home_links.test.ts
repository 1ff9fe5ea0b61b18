/*
 * Checks where links of the home page lead, from pictures, rows, banners and icons. The three ways
 * of moving are replaced by spies that log the kind of move with its full address, so a test can
 * tell a tab switch from a new page. Storage and the stores start empty for each test, since some
 * links read or leave values there. Links are awaited before the log is compared.
 */
import type { PageRef } from "@/common/api/shop_index";
import { customPage } from "@/common/utils/main_pages";
import * as pages from "@/platform/pages";
import { readStorage, writeStorage } from "@/platform/storage";
import { routes } from "@/pages";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import {
  goCustomPageLink,
  goHomeBanner,
  goNavKey,
  goRowLink,
  goSectionLink,
} from "./home_links";

const courseList = "/pages/shopPackage/courseListPage/courseListPage";
const examList = "/pages/otherPackage/examListPage/examListPage";
const clockList = "/pages/otherPackage/clockListPage/clockListPage";
const details = "/pages/shopPackage/ShopDetailPage";
const news = "/pages/mainPackage/InformationCenterPage/InformationCenterPage";

/**
 * The log in order of the moves; a link that leads nowhere leaves it empty.
 */
let moves: string[] = [];

beforeEach(() => {
  // Nothing that one test has stored, a login or a current bank, may decide where the next one's
  // links lead.
  localStorage.clear();
  setActivePinia(createPinia());
  moves = [];
  // The real routes are used, while loading and going home are stubs, so no page is loaded.
  pages.configurePages({ routes, load: vi.fn(), goHome: vi.fn() });
  for (const kind of ["navigateTo", "reLaunch", "switchTab"] as const) {
    vi.spyOn(pages, kind).mockImplementation((url) => {
      moves.push(`${kind} ${url}`);
    });
  }
});

/**
 * A link to a page, with 7 as its id. `satisfies` checks the shape against `PageRef` without
 * changing the inferred type.
 */
const toPage = (path_url: string, default_param?: number, target?: string) => ({
  linktype: 12,
  pageInfo: { id: 7, path_url, default_param, target } satisfies PageRef,
});

// A text must match the whole move, a pattern only part of it. The two rows for `examList` differ
// in `default_param` alone: 10 stays there, 11 is sent to the list of clock-ins.
test.each([
  ["nothing", {}, []],
  ["a picture without a link", { linktype: 13, text_id: 3 }, []],
  [
    "an article",
    { linktype: "9", text_id: 4, textval: "考 点" },
    [
      "navigateTo /pages/shopPackage/InformationPage/InformationDetailPage?id=4&title=%E8%80%83%20%E7%82%B9",
    ],
  ],
  [
    "a category",
    { linktype: 11, text_id: 8, product_type: 3 },
    [`navigateTo ${courseList}?sub_cate_id=8&product_type=3`],
  ],
  [
    "a product",
    { linktype: 1, text_id: 301, product_type: "3" },
    [`navigateTo ${details}/ShopDetailPage?id=301`],
  ],
  [
    "a list",
    toPage(courseList, 6),
    [`navigateTo ${courseList}?product_type=6`],
  ],
  ["exams", toPage(examList, 10), [`navigateTo ${examList}?product_type=10`]],
  ["clock-ins", toPage(examList, 11), [/^navigateTo .*clockListPage/]],
  ["a tab", toPage(news, 1, "switchTab"), [`switchTab ${news}`]],
  ["a page named badly", { linktype: 12, pageInfo: null }, []],
])("a picture leads to %s", async (_name, link, expected) => {
  await goSectionLink(link);
  // Comparing the whole array also catches a second move or one too few.
  expect(moves).toEqual(
    expected.map((move) =>
      typeof move === "string" ? move : expect.stringMatching(move),
    ),
  );
});

test("rows and banners name the kind that a list shows, and navigate if not told how", async () => {
  await goRowLink(toPage(courseList, 6, ""));
  // Unlike a picture, a banner with 11 stays on the exam list. Its `page_param` 0 is still passed
  // on as id=0, not dropped as if missing.
  await goHomeBanner({ ...toPage(examList, 11), page_param: 0 });
  // The address already has a query, so the id must be merged with it: one question mark, and
  // `product_type` 7 kept.
  await goHomeBanner({
    ...toPage(`${courseList}?product_type=7`),
    page_param: 0,
  });
  expect(moves).toEqual([
    `navigateTo ${courseList}?product_type=6`,
    `navigateTo ${examList}?id=0&product_type=11`,
    `navigateTo ${courseList}?id=0&product_type=7`,
  ]);
});

test("designed pages are told which of them to show", async () => {
  // What is stored belongs to the one in the tab bar, which may lie below.
  writeStorage("custom_id", 3);
  await goCustomPageLink(toPage(customPage));
  await goCustomPageLink(toPage(customPage, undefined, "reLaunch"));
  // A banner names the page by `page_param`, so 9 is sent; the other two links send the id of
  // `pageInfo`.
  await goHomeBanner({ pageInfo: { path_url: customPage }, page_param: 9 });
  expect(moves).toEqual([
    `navigateTo ${customPage}?id=7`,
    `reLaunch ${customPage}?id=7`,
    `navigateTo ${customPage}?id=9`,
  ]);
  // Opening the three pages must leave the stored id as it was, or the designed page below would
  // change.
  expect(readStorage("custom_id")).toBe(3);
});

test("a banner for a question bank makes it the current one", async () => {
  const pageInfo = {
    path_url: "/pages/mainPackage/StudyCenterPage/StudyCenterPage",
  };
  await goHomeBanner({ pageInfo, page_param: 502 });
  // The bank's id travels by storage rather than in the address, and is kept as a number.
  expect(readStorage("q_id")).toBe(502);
  expect(moves).toEqual([expect.stringMatching(/^reLaunch .*StudyCenterPage/)]);
  // A banner without a path adds no move, so the count stays at one.
  await goHomeBanner({ pageInfo: { path_url: "" }, page_param: 1 });
  expect(moves).toHaveLength(1);
});

test("every icon opens its page, the points centre only after a login", () => {
  for (const type of [
    "question",
    "clock",
    "article",
    "poiont_center",
    "paidqa",
    "unheard-of",
  ]) {
    // Six types give five moves, since the unknown one does nothing. No one is logged in here, so
    // the fourth ends at the login page.
    goNavKey({ type });
  }
  expect(moves).toEqual([
    expect.stringMatching(/QuestionListPage\?id=0&title=/),
    `navigateTo ${clockList}`,
    `switchTab ${news}`,
    expect.stringMatching(/^navigateTo .*H5LoginPage$/),
    "navigateTo /pages/otherPackage/qaCenterPage/qaCenterPage",
  ]);
});
