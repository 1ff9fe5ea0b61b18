/*
 * Checks which page a dashboard entry opens, by which navigation function and with which
 * parameters. Each row gives an entry's `pageInfo` and the expected call. The navigation functions
 * are replaced by recorders, so no page is really opened.
 */
import type { DashboardEntry } from "@/common/api/question";
import * as pages from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import * as navigation from "./navigation";
import { openStudyFeature } from "./study_feature";

// Gives each case a store of its own, so no state passes from one row to the next.
beforeEach(() => setActivePinia(createPinia()));

/**
 * The path is empty, so only the type and the code can lead to a page.
 */
const feature = (id: number) => ({ type: 4, id, path_url: "" });
const exam = "/pages/examPackage";

test.each<
  [name: string, DashboardEntry["pageInfo"], opened: unknown[] | undefined]
>([
  [
    "chapters",
    feature(142),
    ["auth", `${exam}/chapterListPage/chapterListPage`, { id: 9, power: 2 }],
  ],
  [
    "history",
    feature(147),
    [
      "auth",
      "/pages/userPackage/MyPracticeHistoryPage/MyPracticeHistoryPage",
      { id: 9, type: "" },
    ],
  ],
  [
    "ranking",
    feature(150),
    [
      "auth",
      `${exam}/questionRankPage/questionRankPage`,
      { id: 9, paper_id: 0, type: 1 },
    ],
  ],
  [
    "forgetting",
    feature(157),
    ["auth", `${exam}/weakImprovementPage/weakForgetPage`, {}],
  ],
  [
    "unknown",
    feature(999),
    ["auth", `${exam}/questionSetPage/questionSetPage`, {}],
  ],
  [
    "course list",
    {
      path_url: "/pages/shopPackage/courseListPage/courseListPage",
      default_param: 6,
    },
    [
      "open",
      "/pages/shopPackage/courseListPage/courseListPage",
      { product_type: 6 },
    ],
  ],
  [
    "shop tab",
    { path_url: "/pages/mainPackage/ShopCenterPage/ShopCenterPage" },
    ["tab", "/pages/mainPackage/ShopCenterPage/ShopCenterPage"],
  ],
  [
    "any page",
    { path_url: "/pages/x/y", default_param: 11 },
    ["open", "/pages/x/y", { id: 5, name: "入口", product_type: 11 }],
  ],
])("%s", (_, pageInfo, expected) => {
  // Kind, address and parameters go into one flat list, so a second navigation would make it
  // longer and fail the comparison.
  const opened: unknown[] = [];
  vi.spyOn(navigation, "authOpenPage").mockImplementation((url, _, params) => {
    opened.push("auth", url, params);
  });
  vi.spyOn(navigation, "openPage").mockImplementation((url, _, params) => {
    opened.push("open", url, params);
  });
  vi.spyOn(pages, "switchTab").mockImplementation((url) => {
    opened.push("tab", url);
  });
  // `page_param` is 5 while the bank's id is 9, which shows whose id a page gets: features take
  // the bank's, other pages the entry's.
  const entry = {
    page_id: "1",
    name: "入口",
    remark: "",
    icon: "",
    page_param: 5,
    pageInfo,
  };
  openStudyFeature(entry, 9, 2);
  expect(opened).toEqual(expected);
});
