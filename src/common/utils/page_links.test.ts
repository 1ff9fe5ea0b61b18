/*
 * Runs the tab bar's and the adverts' entries against the app's own routes and records where they
 * would lead. Spies replace three ways of moving and note each call in `moves`, while the chosen
 * bank and the values handed to the next page are read back from storage. Both are emptied before
 * each test, as a leftover bank or move would change the next result.
 */
import type { NavItem } from "@/common/api/shop_index";
import {
  chooseBank,
  currentBank,
  isBankUnsaved,
} from "@/common/store/current_bank";
import * as pages from "@/platform/pages";
import { readStorage } from "@/platform/storage";
import { routes } from "@/pages";
import { beforeEach, expect, test, vi } from "vitest";
import { packTab, studyCenter, studyTab } from "./main_pages";
import { isCurrentNavItem, openAdvertPage, openNavItem } from "./page_links";

const main = "/pages/mainPackage";
const home = `${main}/NewHomePage/NewHomePage`;
const designed = `${main}/NewHomePage/NewCustomPage`;
const courseList = "/pages/shopPackage/courseListPage/courseListPage";
const examList = "/pages/otherPackage/examListPage/examListPage";

let moves: string[] = [];

beforeEach(() => {
  localStorage.clear();
  moves = [];
  // `isTab` looks routes up in this table, so whether a path counts as a tab follows the real one.
  pages.configurePages({ routes, load: vi.fn(), goHome: vi.fn() });
  for (const kind of ["navigateTo", "reLaunch", "switchTab"] as const) {
    vi.spyOn(pages, kind).mockImplementation((url) => {
      // Reads `moves` at the time of the call, so it fills the new array that `beforeEach`
      // assigns.
      moves.push(`${kind} ${url}`);
    });
  }
});

/**
 * Only list pages get a default parameter: the 3 turns up as `product_type=3`, while an empty text
 * leaves the query out.
 */
function entry(path_url: string, page_param = 0, id = 1): NavItem {
  return {
    name: "名称",
    page_param,
    page: {
      id,
      path_url,
      default_param: path_url.endsWith("ListPage") ? 3 : "",
    },
  };
}

test.each([
  ["a tab", home, 0, studyTab, [`switchTab ${home}`]],
  ["the study tab", studyTab, 0, home, [`reLaunch ${studyCenter}`]],
  ["a list", courseList, 9, home, [`navigateTo ${courseList}?product_type=3`]],
  ["the list itself", courseList, 9, courseList, []],
  ["clock-ins", examList, 9, home, [`reLaunch ${examList}?product_type=3`]],
  ["a designed page", designed, 7, home, [`reLaunch ${designed}`]],
  ["a second designed page", designed, 8, designed, [`reLaunch ${designed}`]],
  ["the designed page that is shown", designed, 7, designed, []],
  ["a second resource pack", packTab, 8, packTab, [`reLaunch ${packTab}`]],
  ["the resource pack that is shown", packTab, 7, packTab, []],
])("the tab bar opens %s", (_name, path, param, from, expected) => {
  // The page shown has the id 7, so a designed page or resource pack with parameter 7 is the
  // current one and stays put, while 8 opens the same path anew.
  openNavItem(entry(path, param), from, 7);
  expect(moves).toEqual(expected);
  // The id is stored only on the way that relaunches a page with it. Tabs, the course list and
  // entries that lead nowhere leave storage alone.
  const isNamed =
    expected.length > 0 && [designed, packTab, examList].includes(path);
  expect(readStorage("custom_id")).toBe(isNamed ? param : undefined);
  expect(readStorage("q_id")).toBeUndefined();
});

test("the merchant's bank is suggested once to each student, then the own choice stands", () => {
  const study = entry(studyTab, 12, 3);
  openNavItem(study, home);
  expect(currentBank()).toBe(12);
  // The server's last bank comes first.
  expect(isBankUnsaved()).toBe(false);
  expect(isCurrentNavItem(study, studyTab, 3)).toBe(true);

  chooseBank(40);
  openNavItem(study, studyTab);
  // Still the one move from the first tap: on the study centre itself, an entry whose bank was
  // already suggested does nothing.
  expect(moves).toEqual([`reLaunch ${studyCenter}`]);
  openNavItem(study, home);
  // From another page the same entry does open the study centre, but leaves bank 40 in place.
  expect(moves).toHaveLength(2);
  expect(currentBank()).toBe(40);

  // A logout clears the device.
  localStorage.clear();
  openNavItem(study, home);
  // The note that bank 12 was suggested went with the storage, so it is suggested again.
  expect(currentBank()).toBe(12);

  // The server has yet to hear of a choice made before the first tap.
  localStorage.clear();
  chooseBank(40);
  openNavItem(study, home);
  expect(currentBank()).toBe(40);
});

test("an entry without a page is never the current one, and leads nowhere", () => {
  const item: NavItem = { ...entry(home), page: null };
  expect(isCurrentNavItem(item, home, 1)).toBe(false);
  openNavItem(item, home);
  expect(moves).toEqual([]);
});

test.each([
  [studyTab, 12, `switchTab ${studyTab}`, 12],
  [studyTab, 0, `switchTab ${studyTab}`, undefined],
  [
    `${main}/CartCenterPage/CartCenterPage`,
    5,
    `reLaunch ${main}/CartCenterPage/CartCenterPage`,
    undefined,
  ],
  [
    `${main}/SkillCenterPage/SkillCenterPage?from=2`,
    5,
    `reLaunch ${main}/SkillCenterPage/SkillCenterPage?from=2`,
    undefined,
  ],
  [courseList, 5, `navigateTo ${courseList}?id=5&product_type=6`, undefined],
  [
    `${courseList}?product_type=7`,
    5,
    `navigateTo ${courseList}?id=5&product_type=7`,
    undefined,
  ],
])("an advert for %s with %s", (path_url, page_param, move, bank) => {
  // An empty or missing target falls back to `navigateTo`. Tabs and relaunched pages ignore the
  // target.
  for (const target of ["navigateTo", "", undefined]) {
    openAdvertPage({
      id: 1,
      img: "",
      page_param,
      pageInfo: { path_url, target, default_param: 6 },
    });
    // `splice(0)` empties the list as it reads it, so each round sees its own move alone.
    expect(moves.splice(0)).toEqual([move]);
  }
  // Only an advert for the study tab with a parameter above 0 chooses a bank.
  expect(readStorage("q_id")).toBe(bank);
});
