/*
 * Mounts the widgets registered in `listSections` into detached elements and reads the outcome
 * from the DOM. `draw` looks a widget up by its key, hands it a record as `goodsList` and returns
 * the element that the tests query or click. Navigation is mocked, so a click leaves a recorded
 * call in place of a page change.
 */
import { createPinia, setActivePinia } from "pinia";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { createApp, h, nextTick, type App } from "vue";
import { listSections } from "./list_sections";

/**
 * `vi.mock` is moved above the imports, so what its factory returns has to exist by then;
 * `vi.hoisted` makes the mocks early enough.
 */
const navigation = vi.hoisted(() => ({
  openPage: vi.fn(),
  authOpenPage: vi.fn(),
}));
vi.mock("@/common/utils/navigation", () => navigation);

let app: App | undefined;
beforeEach(() => setActivePinia(createPinia()));
afterEach(() => app?.unmount());

function draw(key: string, goodsList: object) {
  const section = listSections[key]!;
  const host = document.createElement("div");
  app = createApp(() =>
    h(section.widget, { goodsList, product_type: section.product_type }),
  );
  app.mount(host);
  return host;
}

const items = ["一", "二", "三"].map((name, i) => ({
  id: i + 1,
  name,
  product_type: 4,
  price: 1,
}));
const record = { name: "标题", commoditylisttype: 0, commodityType: 3 };

test("only some lists vanish when they are empty", () => {
  // A widget that renders nothing leaves at most a comment node, which `textContent` skips, so an
  // empty string means vanished.
  const vanished = Object.keys(listSections).filter(
    (key) => draw(key, { ...record, imageList: [] }).textContent === "",
  );
  expect(vanished).toEqual([
    "listswitching9",
    "listswitchexchange",
    "listswitchdiscount",
    "listswitchskill",
  ]);
});

test.each([
  ["listswitching", 3, "一二三"],
  ["listswitching", "1", "一二三"],
  ["listswitching", 4, ""],
  ["listswitching19", 1, ""],
  ["assessswitching", 5, ""],
  ["listswitchskill", 2, ""],
])("%s laid out as %s", (key, commodityType, expected) => {
  // The type arrives as a number or as text. Where no names are expected, the heading must still
  // be drawn.
  const host = draw(key, { ...record, commodityType, imageList: items });
  const names = [...host.querySelectorAll(".name")];
  expect(names.map((name) => name.textContent).join("")).toBe(expected);
  expect(host.querySelector("h2")?.textContent).toContain("标题");
});

test("covers carry their type only in a known corner", () => {
  const tagged = (look: object) =>
    draw("listswitching9", {
      ...record,
      ...look,
      imageList: items,
    }).querySelector(".tag") !== null;
  expect(tagged({ commoditycorner: true, tagPosition: 0 })).toBe(true);
  expect(tagged({ commoditycorner: true, tagPosition: 4 })).toBe(false);
  expect(tagged({ commoditycorner: false, tagPosition: 0 })).toBe(false);
});

test("tabs change the list below them", async () => {
  // The tab labels contain the names too ("类一"), so the assertions read the `ul` and not the whole
  // host.
  const host = draw("listswitching3", {
    commoditylisttypetab: items.map((item) => ({
      cat_id: item.id,
      text: `类${item.name}`,
      imageList: [item],
    })),
  });
  host.querySelectorAll<HTMLElement>("[role=tab]")[1]?.click();
  // Vue updates the DOM asynchronously; without this wait the old list would still be there.
  await nextTick();
  expect(host.querySelector("ul")?.textContent).toContain("二");
  expect(host.querySelector("ul")?.textContent).not.toContain("一");
});

test("a card opens its product, and the head all of them", () => {
  const host = draw("listswitching20", { ...record, imageList: items });
  // In document order the head's button comes first, then that of the first card, whose id is 1.
  const [all, first] = host.querySelectorAll("button");
  all?.click();
  first?.click();
  expect(navigation.openPage.mock.calls).toEqual([
    ["/pages/otherPackage/examListPage/examListPage"],
    [
      "/pages/otherPackage/examDetailPage/examDetailPage",
      "navigateTo",
      { id: 1 },
    ],
  ]);
});
