import type { Id } from "@/common/api/endpoint";
import { alertError, errorMessage } from "@/common/utils/errors";
import { sameValue } from "@/common/utils/same_value";
import { shallowReactive } from "vue";

export interface TreeChapter {
  id: number;
  name: string;
  sub_chapter_count?: number;
  /** Of the marker; blue without it. */
  main_color?: string;
}

export interface ChapterPage<N> {
  rows: N[];
  hasMore: boolean;
}

interface ChapterTreeOptions<N> {
  /** One page of the top level, from 1. Left out where the rows come from elsewhere, through `setRows`. */
  loadTop?: (page: number) => Promise<ChapterPage<N> | false>;
  /** One page of a chapter's children; `false` when there is nothing to show. */
  loadChildren: (parent: N, page: number) => Promise<ChapterPage<N> | false>;
}

export interface ChapterTree<N extends TreeChapter> {
  readonly rows: N[];
  readonly openId: number | undefined;
  /** The first page is on its way. */
  readonly loading: boolean;
  readonly error: string;
  readonly hasMore: boolean;
  readonly childrenLoading: boolean;
  readonly hasMoreChildren: boolean;
  childrenOf(chapter: N): N[];
  toggle(chapter: N): Promise<void>;
  moreChildren(): Promise<void>;
  /** Loads the first page again; with `keepRows` the shown rows stay until it comes. */
  reload(keepRows?: boolean): Promise<void>;
  nextPage(): Promise<void>;
  /** Brings what is shown up to date, in its place; without a reply it stays as it was. */
  refresh(): Promise<void>;
  /** Begins a new tree, as of another bank. */
  setRows(rows: N[]): void;
  find(id: Id): N | undefined;
}

/**
 * Chapters in two levels, one of them open at a time. Every row reacts on its own: opening one among thousands
 * redraws two rows.
 */
export function useChapterTree<N extends TreeChapter>({
  loadTop,
  loadChildren,
}: ChapterTreeOptions<N>): ChapterTree<N> {
  const children = shallowReactive(new Map<number, N[]>());
  let page = 0;
  let topRun = 0;
  let childPage = 0;
  let childRun = 0;

  const react = (rows: N[]): N[] => rows.map((row) => shallowReactive(row));

  function close() {
    childRun++;
    tree.openId = undefined;
    tree.childrenLoading = false;
    tree.hasMoreChildren = false;
  }

  function setRows(rows: N[]) {
    topRun++;
    close();
    children.clear();
    tree.rows = react(rows);
  }

  async function loadPage(wanted: number) {
    if (!loadTop) return;
    const mine = ++topRun;
    tree.loading = true;
    tree.error = "";
    try {
      const reply = await loadTop(wanted);
      if (mine !== topRun || !reply) return;
      page = wanted;
      tree.hasMore = reply.hasMore;
      if (wanted === 1) {
        children.clear();
        close();
        tree.rows = react(reply.rows);
      } else {
        tree.rows = [...tree.rows, ...react(reply.rows)];
      }
    } catch (error) {
      if (mine !== topRun) return;
      if (tree.rows.length === 0) tree.error = errorMessage(error);
      else void alertError(error);
    } finally {
      if (mine === topRun) tree.loading = false;
    }
  }

  async function reload(keepRows = false) {
    if (!keepRows) {
      setRows([]);
      tree.hasMore = false;
    }
    await loadPage(1);
  }

  async function nextPage() {
    if (tree.hasMore && !tree.loading) await loadPage(page + 1);
  }

  async function loadChildPage(parent: N, wanted: number) {
    const mine = ++childRun;
    tree.childrenLoading = true;
    try {
      const reply = await loadChildren(parent, wanted);
      if (mine !== childRun || !reply) return;
      childPage = wanted;
      tree.hasMoreChildren = reply.hasMore;
      const before = wanted === 1 ? [] : (children.get(parent.id) ?? []);
      children.set(parent.id, [...before, ...react(reply.rows)]);
    } catch (error) {
      if (mine === childRun) void alertError(error);
    } finally {
      if (mine === childRun) tree.childrenLoading = false;
    }
  }

  async function toggle(chapter: N) {
    const opens = tree.openId !== chapter.id;
    close();
    if (!opens) return;
    // Its first page comes anew: drawing all that was once loaded would only be thrown away.
    const known = children.get(chapter.id);
    if (known) children.set(chapter.id, known.slice(0, 10));
    tree.openId = chapter.id;
    await loadChildPage(chapter, 1);
  }

  async function moreChildren() {
    const parent = tree.rows.find(({ id }) => id === tree.openId);
    if (parent && tree.hasMoreChildren && !tree.childrenLoading) {
      await loadChildPage(parent, childPage + 1);
    }
  }

  function loadPages(
    load: (page: number) => Promise<ChapterPage<N> | false>,
    count: number,
  ) {
    return Promise.all(
      Array.from({ length: count }, (_, index) => load(index + 1)),
    );
  }

  async function refresh() {
    if (!loadTop || page === 0 || tree.loading || tree.childrenLoading) return;
    const mine = topRun;
    const mineBelow = childRun;
    const open = tree.rows.find(({ id }) => id === tree.openId);
    try {
      const [top, below] = await Promise.all([
        loadPages(loadTop, page),
        open
          ? loadPages((wanted) => loadChildren(open, wanted), childPage)
          : [],
      ]);
      if (mine !== topRun || mineBelow !== childRun) return;
      if ([...top, ...below].includes(false)) return;
      const rowsOf = (pages: (ChapterPage<N> | false)[]) =>
        react(pages.flatMap((each) => (each ? each.rows : [])));
      if (open) children.set(open.id, rowsOf(below));
      tree.rows = rowsOf(top);
      const last = top.at(-1);
      if (last) tree.hasMore = last.hasMore;
      if (!tree.rows.some(({ id }) => id === tree.openId)) close();
    } catch {
      // The student has not asked for this: what is there is still good.
    }
  }

  function find(id: Id): N | undefined {
    return [tree.rows, ...children.values()]
      .flat()
      .find((chapter) => sameValue(chapter.id, id));
  }

  type Writable<T> = { -readonly [K in keyof T]: T[K] };
  const tree: Writable<ChapterTree<N>> = shallowReactive<
    Writable<ChapterTree<N>>
  >({
    rows: [],
    openId: undefined,
    loading: false,
    error: "",
    hasMore: false,
    childrenLoading: false,
    hasMoreChildren: false,
    childrenOf: (chapter) => children.get(chapter.id) ?? [],
    toggle,
    moreChildren,
    reload,
    nextPage,
    refresh,
    setRows,
    find,
  });
  return tree;
}
