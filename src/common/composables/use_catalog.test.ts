import * as productApi from "@/common/api/product";
import * as shopApi from "@/common/api/shop_index";
import * as userApi from "@/common/api/user";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { dialogState } from "@/platform/dialogs";
import * as pages from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { useCatalog, type Catalog, type CatalogSettings } from "./use_catalog";

/**
 * With an entry for all at index 0, this one stands at 1 and its second child has the position [1,
 * 1]. Choosing it opens child 11.
 */
const teachers = {
  id: 1,
  name: "教师",
  children: [
    { id: 11, name: "小学" },
    { id: 12, name: "初中" },
  ],
};
/**
 * Without children, so choosing it asks for sub_cate_id 0 and marks child -1.
 */
const nurses = { id: 2, name: "护士" };

const categories = vi.fn<typeof productApi.productCategory>();
const products = vi.fn<typeof productApi.productList>();
const style = vi.fn<typeof shopApi.indexGetGoodsSetStyle>();
const saved = vi.fn<typeof userApi.userChangeShowGoodsType>();
/**
 * The hook that the catalogue opened last has registered; calling it stands for scrolling to the
 * end.
 */
let reachBottom: () => unknown;

/**
 * Called with page * 10, page 1 holds the ids 10 to 19 and page 2 holds 20 to 29, so no id repeats
 * between pages.
 */
const page = (from: number, length = 10) =>
  Array.from({ length }, (_, i) => ({
    id: from + i,
    name: `商品${from + i}`,
  })) as productApi.ProductCard[];
const ids = (catalog: Catalog) => catalog.rows.list.value.map(({ id }) => id);
/**
 * A timer fires after the pending promise callbacks, so a chain of mocks that answer at once has
 * run through by then.
 */
const settle = () => new Promise((resolve) => setTimeout(resolve));
/** What the last list was asked for. */
const asked = () => products.mock.lastCall?.[0];

beforeEach(() => {
  // useCatalog reads the stores as soon as it is called, so a fresh Pinia has to be active before
  // that. It also drops the mode and token of the test before.
  setActivePinia(createPinia());
  dialogState.dialogs = [];
  // mockReset clears the counted calls and any one-off reply left unused; the defaults have to be
  // set after it.
  categories.mockReset().mockResolvedValue([teachers, nurses]);
  products.mockReset().mockImplementation(async (body) => page(body.page * 10));
  style.mockReset().mockResolvedValue({ cate_style: 1, show_goods_type: 1 });
  saved.mockReset().mockResolvedValue(null);
  vi.spyOn(productApi, "productCategory").mockImplementation(categories);
  vi.spyOn(productApi, "productList").mockImplementation(products);
  vi.spyOn(shopApi, "indexGetGoodsSetStyle").mockImplementation(style);
  vi.spyOn(userApi, "userChangeShowGoodsType").mockImplementation(saved);
  vi.spyOn(pages, "onReachBottom").mockImplementation((hook) => {
    reachBottom = hook;
    return undefined as never;
  });
});

async function open(
  settings: Partial<CatalogSettings> = {},
  entry = 0,
): Promise<Catalog> {
  const catalog = useCatalog(
    { productType: 3, categoryKind: 2, ...settings },
    entry,
  );
  // The list loads by itself, and here its arrangement, categories and first page have arrived.
  await settle();
  return catalog;
}

test.each<
  [
    string,
    number,
    Partial<CatalogSettings>,
    shopApi.StoreMode,
    number,
    object,
    number[],
  ]
>([
  // name, style, settings, mode, entry, what is asked for, what is marked
  ["everything", 1, {}, 1, 0, { cate_id: undefined, sub_cate_id: 0 }, [0, -1]],
  ["a linked part", 2, {}, 1, 12, { cate_id: 1, sub_cate_id: 12 }, [1, 1]],
  ["a part unknown", 1, {}, 1, 99, { sub_cate_id: 99 }, [0, -1]],
  ["no category", 0, {}, 1, 0, { cate_id: undefined, sub_cate_id: 0 }, [0, -1]],
  ["the first", 0, { oneCategory: true }, 1, 0, { cate_id: 1 }, [0, -1]],
  [
    "a college's first part",
    0,
    { byMode: true },
    3,
    0,
    { cate_id: 1, sub_cate_id: 11 },
    [0, 0],
  ],
  [
    "a college's first part in place of one unknown",
    0,
    { byMode: true },
    3,
    99,
    { cate_id: 1, sub_cate_id: 11 },
    [0, 0],
  ],
])(
  "a catalogue opens with %s",
  async (_name, cate_style, settings, mode, entry, wanted, marked) => {
    // Must be set before open: the entry is marked during the first load, and in a college that
    // goes by other rules.
    useGlobalStore().systemInfos.know_store_auth_open = mode;
    // Layout 2 differs from the initial 1, so the check below shows that the server's choice was
    // taken over.
    style.mockResolvedValue({ cate_style, show_goods_type: 2 });
    const catalog = await open(settings, entry);
    // The first request waits for the arrangement and the categories. One call means that nothing
    // was listed before the entry was marked.
    expect(products).toHaveBeenCalledOnce();
    expect(asked()).toMatchObject({ page: 1, limit: 10, ...wanted });
    expect([catalog.category, catalog.child]).toEqual(marked);
    expect(catalog.layout).toBe(2);
  },
);

// The direction starts as desc and turns with each sortBy: the first gives asc, the second desc
// again. choose(0) without a part puts both sort and direction back.
test("every choice asks for its own first page; sorting stays until everything is listed again", async () => {
  const catalog = await open();
  const steps: [() => void, object][] = [
    [
      () => catalog.sortBy("sort_price"),
      { sortType: "sort_price", pricesort: "asc" },
    ],
    [
      () => catalog.sortBy("real_sales"),
      { sortType: "real_sales", pricesort: "desc" },
    ],
    [
      () => catalog.choose(1),
      { cate_id: 1, sub_cate_id: 11, sortType: "real_sales" },
    ],
    [
      () => catalog.choose(1, 1),
      { cate_id: 1, sub_cate_id: 12, sortType: "real_sales" },
    ],
    [() => catalog.choose(2), { cate_id: 2, sub_cate_id: 0 }],
    [
      () => catalog.choose(0),
      {
        cate_id: undefined,
        sub_cate_id: 0,
        sortType: "sort",
        pricesort: "desc",
      },
    ],
  ];
  for (const [choose, wanted] of steps) {
    // Loads page 2 first, so that a choice has to go back to page 1 and to 10 rows instead of 20.
    await reachBottom();
    choose();
    // Checked before anything is awaited: the old rows must be gone at once, not when the reply
    // comes.
    expect(ids(catalog)).toEqual([]);
    await settle();
    expect(asked()).toMatchObject({ page: 1, ...wanted });
    expect(ids(catalog)).toHaveLength(10);
  }
  expect(categories).toHaveBeenCalledOnce();
});

test("further pages belong to the list that is shown, until a short one ends it", async () => {
  const catalog = await open();
  // Typed but not searched. Page 2 must still carry the empty keyword that page 1 was asked with.
  catalog.keyword = "还没搜索";
  products.mockImplementation(async (body) =>
    page(body.page * 10, body.page === 3 ? 4 : 10),
  );
  await reachBottom();
  expect(asked()).toMatchObject({ page: 2, keyword: "" });
  await reachBottom();
  // Page 3 brought 4 rows of 10, so this asks for nothing: three calls in all, and 10 + 10 + 4 =
  // 24 different ids.
  await reachBottom();
  expect(products).toHaveBeenCalledTimes(3);
  expect(new Set(ids(catalog)).size).toBe(24);

  catalog.search();
  await settle();
  expect(asked()).toMatchObject({ page: 1, keyword: "还没搜索" });
});

test("without an entry for all categories a search looks into all of them, and leads back", async () => {
  useGlobalStore().systemInfos.know_store_auth_open = 3;
  style.mockResolvedValue({ cate_style: 0, show_goods_type: 1 });
  const catalog = await open({ byMode: true });
  // Style 0 has no entry for all, so index 0 is the first real category and this marks its child
  // 12.
  catalog.choose(0, 1);
  const search = async (words: string) => {
    catalog.keyword = words;
    await catalog.search();
    return [catalog.category, catalog.child];
  };
  // Two searches in a row: at the second nothing is marked any more, so it must not overwrite the
  // place [0, 1] kept by the first.
  for (const keyword of ["护士", "护理"]) {
    expect(await search(keyword)).toEqual([-1, -1]);
    expect(asked()).toMatchObject({
      cate_id: undefined,
      sub_cate_id: 0,
      keyword,
    });
  }
  expect(await search("")).toEqual([0, 1]);
  expect(asked()).toMatchObject({ cate_id: 1, sub_cate_id: 12, keyword: "" });

  // What is tapped among the results narrows them, and stays.
  await search("护士");
  catalog.choose(1);
  await settle();
  expect(asked()).toMatchObject({ cate_id: 2, keyword: "护士" });
  // The tap marked a category again, so clearing the words leaves it as it is and does not go back
  // to [0, 1].
  expect(await search("")).toEqual([1, -1]);
});

// Style 1 has an entry for all, where everything can be searched, so the mark is left alone.
test("a search keeps the chosen category where all can be listed", async () => {
  const catalog = await open({ byMode: true });
  catalog.choose(1);
  catalog.keyword = "教师";
  await catalog.search();
  expect(catalog.category).toBe(1);
  expect(asked()).toMatchObject({ cate_id: 1, sub_cate_id: 11 });
});

test("what comes late for an older choice is dropped", async () => {
  const catalog = await open();
  const replies: ((rows: productApi.ProductCard[]) => void)[] = [];
  products.mockImplementation(
    () => new Promise((resolve) => replies.push(resolve)),
  );
  void reachBottom();
  catalog.choose(1);
  catalog.choose(2);
  // Answered newest first. The two older replies come afterwards and must neither replace the rows
  // 300 and 301 nor be added to them.
  replies[2]?.(page(300, 2));
  replies[1]?.(page(200));
  replies[0]?.(page(100));
  await settle();
  expect(ids(catalog)).toEqual([300, 301]);
});

test("a failure is never an empty shop, and is made good by asking again", async () => {
  style.mockRejectedValueOnce(new Error("断网"));
  const catalog = await open();
  expect(catalog.rows.error.value).toBe("断网");
  expect(products).not.toHaveBeenCalled();
  // The style is still unknown after the failure, so asking again also repeats the preparation.
  await catalog.rows.refresh();
  expect(ids(catalog)).toHaveLength(10);

  products.mockRejectedValueOnce(new Error("超时"));
  await reachBottom();
  expect(catalog.rows.error.value).toBe("超时");
  await reachBottom();
  // The failed page is asked for again and not skipped: 1, 2, 2.
  expect(products.mock.calls.map(([body]) => body.page)).toEqual([1, 2, 2]);
  expect(ids(catalog)).toHaveLength(20);
});

test("the student's layout is kept by the server, and only changes when it could be", async () => {
  const catalog = await open();
  await catalog.saveLayout(2);
  expect(catalog.layout).toBe(2);
  // Without a login the choice holds on the page alone.
  expect(saved).not.toHaveBeenCalled();

  useUserStore().token = "t";
  saved.mockRejectedValueOnce(new Error("断网"));
  await catalog.saveLayout(1);
  // A rejection shows one dialog, a reply of false shows none here; both leave the layout at 2.
  expect(catalog.layout).toBe(2);
  expect(dialogState.dialogs).toHaveLength(1);
  saved.mockResolvedValueOnce(false);
  await catalog.saveLayout(1);
  expect(catalog.layout).toBe(2);
  // The default reply is null, which counts as saved because only false is a refusal.
  await catalog.saveLayout(1);
  expect(saved.mock.lastCall?.[0]).toMatchObject({ showGoodsType: 1 });
  expect(catalog.layout).toBe(1);
});

test("renewed categories keep the chosen one, wherever it stands now", async () => {
  const catalog = await open({ renewsCategories: true });
  categories.mockResolvedValue([nurses, teachers]);
  catalog.choose(2);
  await settle();
  expect(catalog.selected?.id).toBe(2);
  // Chosen at index 2; the renewed list puts it first after the entry for all, so the mark moves
  // to 1 with it.
  expect(catalog.category).toBe(1);

  categories.mockResolvedValue([teachers]);
  catalog.search();
  await settle();
  // The chosen category is gone, so the catalogue falls back to index 0 and lists again without a
  // category.
  expect(catalog.category).toBe(0);
  expect(asked()).toMatchObject({ cate_id: undefined });
});

test("tabs of their own stand only where the merchant arranges nothing", async () => {
  const tabs = vi.fn(async () => [teachers]);
  const arranged = await open({ tabs });
  expect(tabs).not.toHaveBeenCalled();
  arranged.choose(1);
  await settle();
  expect(asked()).toMatchObject({ cate_id: 1, sub_cate_id: 11 });

  style.mockResolvedValue({ cate_style: 0, show_goods_type: 1 });
  const plain = await open({ tabs });
  expect(plain.categories.map(({ name }) => name)).toEqual(["全部", "教师"]);
  expect(asked()).toMatchObject({ cate_id: undefined, sub_cate_id: 0 });
  plain.choose(1);
  await settle();
  // A tab sends its own id as sub_cate_id and leaves cate_id out; its children are not offered.
  expect(asked()).toMatchObject({ cate_id: undefined, sub_cate_id: 1 });
});

test("a school that has set up nothing yet still lists its products", async () => {
  // null is an empty answer and not a refusal: the style becomes 0, the categories an empty list,
  // and the products are still asked for.
  style.mockResolvedValue(null as never);
  categories.mockResolvedValue(null as never);
  const catalog = await open();
  expect(catalog.style).toBe(0);
  expect(ids(catalog)).toHaveLength(10);
});
