import type { Id } from "@/common/api/endpoint";
import {
  productCategory,
  productList,
  type Category,
  type ProductQuery,
} from "@/common/api/product";
import { indexGetGoodsSetStyle } from "@/common/api/shop_index";
import { userChangeShowGoodsType } from "@/common/api/user";
import { merchantId, useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { productTypes, type CategoryKind } from "@/common/utils/product_routes";
import { onReachBottom } from "@/platform/pages";
import { computed, markRaw, reactive, ref, shallowRef } from "vue";
import { useBusy } from "./use_busy";
import { useEntryParams } from "./use_entry_params";
import { usePageShare } from "./use_page_share";
import { usePagedList } from "./use_request";

/** In what the catalogues differ. */
export interface CatalogSettings {
  productType: Id;
  categoryKind: CategoryKind;
  /** What the entry for all categories is called. */
  all?: string;
  /** What the search box asks for. */
  search?: string;
  /** Also without an entry for all of them, one category is listed at a time. */
  oneCategory?: boolean;
  /** Where the merchant arranges nothing, these are the categories: tabs, with one for all. */
  tabs?: () => Promise<Category[] | false>;
  /** The page lives long: its categories are brought up to date with every new list. */
  renewsCategories?: boolean;
  /** Only shop mode sorts and filters; college mode goes by categories alone. */
  byMode?: boolean;
  /** The type of the products that are recommended below. */
  recommends?: number;
}

export type SortKey = NonNullable<ProductQuery["sortType"]>;
export type Catalog = ReturnType<typeof useCatalog>;

/** How products are laid out. */
export type Layout = 1 | 2;
export const inRows = 1;
export const inGrid = 2;

const childrenOf = (category?: Category) => category?.children ?? [];
const isArranged = (style?: number) => style === 1 || style === 2;
const placeOf = (list: Category[], id: Id) =>
  list.findIndex((each) => Number(each.id) === Number(id));

/**
 * The products of one kind, by category, words and order; draw it with `<CatalogPage>`. What is marked is always what
 * is listed: every choice empties the list and asks for its first page. `entry` is the category that a link leads to,
 * of either level.
 */
export function useCatalog(settings: CatalogSettings, entry: Id = 0) {
  const m_id = merchantId();
  const store = useGlobalStore();

  /** How the merchant arranges catalogues: 1 categories at the side, 2 on top; undefined until it is known. */
  const style = ref<number>();
  const layout = ref<Layout>(inRows);
  const categories = shallowRef<Category[]>([]);
  const category = ref(0);
  /** Of the category's children, or -1. */
  const child = ref(-1);
  const subId = ref(entry);
  const keyword = ref("");
  const sort = ref<SortKey>("sort");
  const direction = ref<"asc" | "desc">("desc");

  const selected = computed(() => categories.value[category.value]);
  /** As a college does where the mode counts: nothing is sorted or filtered. */
  const goesByCategory = computed(() => !!settings.byMode && store.isCollege);
  const hasTabs = computed(() => !!settings.tabs && !isArranged(style.value));
  /** Tabs list whole categories. */
  const children = computed(() =>
    hasTabs.value ? [] : childrenOf(selected.value),
  );
  const hasAll = computed(() => Number(style.value) > 0 || hasTabs.value);
  /** Otherwise categories only lead to their children. */
  const listsCategories = computed(
    () => hasAll.value || goesByCategory.value || !!settings.oneCategory,
  );

  /** Where categories are tapped to be read, the first child opens with them. */
  function mark(
    index: number,
    part = hasAll.value || goesByCategory.value ? 0 : -1,
  ): void {
    category.value = index;
    child.value = part < children.value.length ? part : -1;
    subId.value =
      children.value[child.value]?.id ??
      (hasTabs.value ? (selected.value?.id ?? 0) : 0);
  }

  function markEntry(): void {
    const index = categories.value.findIndex(
      (each) =>
        placeOf([each], entry) === 0 || placeOf(childrenOf(each), entry) >= 0,
    );
    if (index < 0) {
      // A college lists nothing but what its categories hold.
      if (goesByCategory.value) mark(0);
      return;
    }
    category.value = index;
    child.value = placeOf(children.value, entry);
  }

  async function askCategories(
    arrangement = style.value,
  ): Promise<Category[] | false> {
    const reply = await (settings.tabs && !isArranged(arrangement)
      ? settings.tabs()
      : productCategory({ m_id, product_type: settings.categoryKind }));
    return reply !== false && (Array.isArray(reply) ? reply : []);
  }

  function takeCategories(found: Category[]): void {
    const name = hasTabs.value ? "全部" : (settings.all ?? "全部商品");
    const all = { id: 0, name };
    categories.value = hasAll.value ? [all, ...found] : found;
  }

  /** What must be known before the first product can be asked for; false when that has been refused. */
  async function prepare(): Promise<boolean> {
    const designed = indexGetGoodsSetStyle({ m_id });
    const [design, found] = await Promise.all([
      designed,
      // Which categories there are may depend on how they are arranged.
      settings.tabs
        ? designed.then((reply) =>
            askCategories(reply ? Number(reply.cate_style) : 0),
          )
        : askCategories(),
    ]);
    if (design === false || !found) return false;
    if (style.value === undefined) {
      style.value = Number(design?.cate_style) || 0;
      layout.value =
        Number(design?.show_goods_type) === inGrid ? inGrid : inRows;
      takeCategories(found);
      if (Number(entry)) markEntry();
      else mark(0);
    }
    return true;
  }

  async function renewCategories(): Promise<void> {
    const found = await askCategories().catch(() => false as const);
    if (!found) return;
    const before = selected.value;
    takeCategories(found);
    const index = before ? placeOf(categories.value, before.id) : -1;
    if (index >= 0) {
      category.value = index;
      if (child.value < 0) return;
      child.value = placeOf(children.value, subId.value);
      if (child.value < 0) choose(index);
    } else if (before || selected.value) choose(0);
  }

  let asked: Omit<ProductQuery, "page"> & { m_id: number };
  const rows = usePagedList(
    async ({ page, limit }: { page: number; limit: number }) => {
      const isFirst = style.value === undefined;
      if (isFirst && !(await prepare())) return false;
      if (page === 1) {
        if (settings.renewsCategories && !isFirst) void renewCategories();
        // Further pages belong to this one, whatever is typed meanwhile.
        asked = {
          m_id,
          product_type: settings.productType,
          cate_id:
            (listsCategories.value && !hasTabs.value && selected.value?.id) ||
            undefined,
          sub_cate_id: subId.value,
          keyword: keyword.value.trim(),
          sortType: sort.value,
          pricesort: direction.value,
        };
      }
      return productList({ ...asked, page, limit });
    },
  );
  onReachBottom(rows.run);

  function choose(index: number, part?: number): void {
    if (index === 0 && part === undefined) {
      sort.value = "sort";
      direction.value = "desc";
    }
    mark(index, part);
    void rows.reload();
  }

  /** Narrows the list to a part of a category, or with -1 no longer. */
  function filter(index: number, part: number): void {
    sort.value = "sort";
    left[1] = -1;
    mark(index, part);
    void rows.reload();
  }

  /** Where it was left for a search. */
  let left = [0, -1];
  /** Where one category is always listed, only a search can look into all of them: none is marked until it ends. */
  function search() {
    if (settings.byMode && listsCategories.value && !hasAll.value) {
      const isMarked = category.value >= 0;
      const words = keyword.value.trim();
      if (words && isMarked) {
        left = [category.value, child.value];
        mark(-1);
      } else if (!words && !isMarked) mark(left[0], left[1]);
    }
    return rows.reload();
  }

  /** Every tap turns the order round. */
  function sortBy(key: SortKey): void {
    sort.value = key;
    direction.value = direction.value === "asc" ? "desc" : "asc";
    void rows.reload();
  }

  /** Question banks without covers would be bare tiles. Word books only stand in rows. */
  const hasLayouts = computed(() => {
    const type = Number(settings.productType);
    if (type === productTypes.questionBank)
      return Number(store.systemInfos.question_has_img) === 1;
    return type !== productTypes.wordBook;
  });

  const [saveLayout] = useBusy(async (wanted: Layout) => {
    if (useUserStore().isLogin) {
      const saved = await userChangeShowGoodsType({
        m_id,
        showGoodsType: wanted,
      });
      if (saved === false) return;
    }
    layout.value = wanted;
  });

  return reactive({
    settings: markRaw(settings),
    rows: markRaw(rows),
    style,
    layout,
    hasLayouts,
    categories,
    category,
    selected,
    child,
    children,
    subId,
    keyword,
    sort,
    direction,
    goesByCategory,
    listsCategories,
    search,
    choose,
    filter,
    sortBy,
    saveLayout,
  });
}

/** The catalogue of a page that is linked to and shared by its category. */
export function useLinkedCatalog(settings: CatalogSettings): Catalog {
  const { sub_cate_id } = useEntryParams({ sub_cate_id: 0, shareId: 0 });
  const catalog = useCatalog(settings, sub_cate_id);
  usePageShare(() => ({ params: { sub_cate_id: catalog.subId } }));
  return catalog;
}
