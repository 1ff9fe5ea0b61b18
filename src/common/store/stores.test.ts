/*
 * Runs the user and global stores with page launches and server replies mocked. Each test starts
 * from an emptied localStorage and a fresh Pinia, then sets up what the device or the store
 * already knows. The checks look at the page that opens and at what storage or the store still
 * holds afterwards.
 */
import * as shop from "@/common/api/shop_index";
import * as userApi from "@/common/api/user";
import { courseList } from "@/common/utils/main_pages";
import * as pages from "@/platform/pages";
import { readStorage, writeStorage } from "@/platform/storage";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { useGlobalStore } from "./global_store";
import { loginStateEvent, useUserStore } from "./user_store";

const studyTab = "/pages/mainPackage/StudyCenterPage/StudyCenterPage";
const studyCenter = "/pages/listPackage/StudyCenterPage/StudyCenterPage";

beforeEach(() => {
  localStorage.clear();
  vi.useFakeTimers();
  setActivePinia(createPinia());
  vi.spyOn(pages, "reLaunch").mockReturnValue();
  vi.spyOn(userApi, "userPersonalTalentData").mockResolvedValue(null);
});

test("a logout keeps the merchant and unsent answers alone, and listeners see it done", async () => {
  const user = useUserStore();
  for (const key of ["store_id", "appname", "unsent_answers", "q_id"]) {
    writeStorage(key, key);
  }
  await user.setToken("t1");
  const seen: boolean[] = [];
  // Subscribed after setToken, so only the logout is heard. An event sent before the login has
  // ended would record true.
  const stop = loginStateEvent.on(() => seen.push(user.isLogin));
  await user.logout();
  stop();
  expect(seen).toEqual([false]);
  expect(Object.keys(localStorage).sort()).toEqual([
    "quorvel.appname",
    "quorvel.store_id",
    "quorvel.unsent_answers",
  ]);
});

test("a profile that arrives after the logout is dropped", async () => {
  const user = useUserStore();
  let reply = (_profile: userApi.UserProfile) => {};
  // The executor runs at once, so reply can already settle the profile later. setToken must not
  // wait for that profile, or the test would hang.
  vi.mocked(userApi.userPersonalTalentData).mockReturnValue(
    new Promise((resolve) => {
      reply = resolve;
    }),
  );
  await user.setToken("t1");
  await user.logout();
  reply({ id: 1 });
  await vi.runAllTimersAsync();
  expect(user.userInfo).toBeUndefined();
});

// Without a current bank, the merchant's 35 is suggested and the study centre opens. A stored 12
// wins and the tab opens as it is; a param of 0 is not positive, so nothing is suggested.
test.each([
  ["opens the merchant's bank once", "", 35, studyCenter, 35],
  ["keeps a known bank", 12, 35, studyTab, 12],
  ["needs a bank to open", "", 0, studyTab, ""],
])(
  "the question-bank tab as first page %s",
  (_name, q_id, param, page, kept) => {
    const store = useGlobalStore();
    writeStorage("token", "t1");
    writeStorage("q_id", q_id);
    store.firstPage = studyTab;
    store.pageParam = param;
    store.goHome();
    expect(pages.reLaunch).toHaveBeenCalledWith(page);
    expect(readStorage("q_id")).toBe(kept);
  },
);

test("a list as first page shows the kind that the merchant has chosen", () => {
  const store = useGlobalStore();
  writeStorage("token", "t1");
  store.firstPage = courseList;
  store.tabNavlist = [
    { name: "直播", page: { path_url: courseList, default_param: 6 } },
  ];
  store.goHome();
  expect(pages.reLaunch).toHaveBeenCalledWith(`${courseList}?product_type=6`);
});

test("an empty navigation list leaves the known tab bar as it is", async () => {
  const store = useGlobalStore();
  const home = { name: "首页", page: { path_url: "/home" } };
  writeStorage("nav_data", [home]);
  vi.spyOn(shop, "indexNavList").mockResolvedValue([]);
  // true asks the server although a list is kept; the empty reply is passed over and the kept list
  // written back.
  await store.loadNavs(61, true);
  expect(store.tabNavlist).toEqual([home]);
  expect(readStorage("nav_data")).toEqual([home]);
});

test("going home after a logout still finds the first page", async () => {
  const store = useGlobalStore();
  const home = { name: "首页", page: { path_url: "/home" } };
  vi.spyOn(shop, "indexNavList").mockResolvedValue([home]);
  await store.getNavsAndTemplate(61, 1);
  await useUserStore().logout();
  await store.getNavsAndTemplate(61);
  expect(store.tabNavlist).toEqual([home]);
  // No token is stored here, so goHome opens the login page, 500 ms later, instead of "/home".
  await vi.advanceTimersByTimeAsync(500);
  expect(pages.reLaunch).toHaveBeenLastCalledWith(
    "/pages/userPackage/LoginPage/H5LoginPage",
  );
});
