import { errorMessage, LoginNeeded } from "@/common/utils/errors";
import { hasRecord } from "@/common/utils/has_record";
import { onPageShow } from "@/platform/pages";
import {
  computed,
  onScopeDispose,
  ref,
  shallowRef,
  watch,
  type Ref,
  type WatchSource,
} from "vue";

/** An endpoint whose body is put together by the hook. */
type Call<R> = (body: never) => Promise<R>;
type Params = Record<string, unknown>;

function nothing(): void {}

/** Nothing to show: `null` or `{}`, and in place of a record also `[]`. */
function isEmpty(reply: unknown, isList: boolean): boolean {
  if (isList) return !Array.isArray(reply);
  return (
    reply === undefined || (typeof reply === "object" && !hasRecord(reply))
  );
}

function call<R>(endpoint: Call<R>, body: Params): Promise<R> {
  return (endpoint as (body: Params) => Promise<R>)(body);
}

/** What `<M-DataState>` says until a first reply is there; a later failure leaves the page as it was. */
export const useReplyState = (
  data: Ref<unknown>,
  loading: Ref<boolean>,
  needsLogin?: Ref<boolean>,
) =>
  computed(() => ({
    isLoading: loading.value && !data.value,
    isError: !data.value,
    showButton: !data.value,
    needsLogin: needsLogin?.value,
  }));

export interface RequestOptions<R, T> {
  /** What `data` holds until the first reply. */
  initValue?: T;
  /** The reply is a list, as it is with a list for `initValue`, and may be empty. An empty record is no answer. */
  isList?: boolean;
  /** An empty reply leaves what is there, in place of clearing it. */
  keepsShown?: boolean;
  /** What got lost is asked for again when the page is next shown. */
  makesUp?: boolean;
  /** Run once when created. */
  auto?: boolean;
  delay?: number;
  defaultParam?: Params;
  watchRun?: WatchSource[];
  transform?: (reply: R) => T;
  frontCallBack?: () => void;
  successCallBack?: (reply: R) => void;
  errorCallBack?: (error: unknown) => void;
  completeCallBack?: (reply: R | undefined) => void;
}

/**
 * Binds a server call to reactive state. The latest run wins: a reply that was overtaken by a newer run is
 * dropped, and so is one that comes when the page has ended. A reply of `false` has been dealt with by the
 * request layer and counts as no reply at all.
 */
export function useRequest<R, T = Exclude<R, false>>(
  endpoint: Call<R>,
  options: RequestOptions<Exclude<R, false>, T> = {},
) {
  type Reply = Exclude<R, false>;
  const {
    auto = true,
    keepsShown = false,
    makesUp = false,
    isList = Array.isArray(options.initValue),
    delay = 0,
    defaultParam = {},
    watchRun = [],
    transform = (reply: Reply) => reply as unknown as T,
    frontCallBack = nothing,
    successCallBack = nothing,
    errorCallBack = nothing,
    completeCallBack = nothing,
  } = options;
  const data = shallowRef(options.initValue) as Ref<T | undefined>;
  const loading = ref(false);
  const success = ref(false);
  const error = ref(false);
  /** What has failed needs a login, and no other try. */
  const needsLogin = ref(false);
  let lastParam: Params = {};
  let latest = 0;
  let ended = false;
  const end = () => {
    ended = true;
    latest += 1;
  };
  onScopeDispose(end, true);

  async function perform(param: Params): Promise<void> {
    if (ended) return;
    const mine = ++latest;
    loading.value = true;
    let reply: Reply | undefined;
    try {
      if (delay) await new Promise((resolve) => setTimeout(resolve, delay));
      if (mine !== latest) return;
      frontCallBack();
      const answer = await call(endpoint, { ...defaultParam, ...param });
      if (mine !== latest) return;
      success.value = answer !== false;
      error.value = false;
      needsLogin.value = false;
      if (answer !== false) {
        reply = answer as Reply;
        if (!isEmpty(reply, isList)) data.value = transform(reply);
        else if (!keepsShown) data.value = options.initValue;
        successCallBack(reply);
      }
    } catch (failure) {
      if (mine !== latest) return;
      success.value = false;
      error.value = true;
      needsLogin.value = failure instanceof LoginNeeded;
      errorCallBack(failure);
    } finally {
      if (mine === latest) {
        loading.value = false;
        completeCallBack(reply);
      }
    }
  }

  function run(param: Params = {}): Promise<void> {
    lastParam = param;
    return perform(param);
  }

  const refresh = () => perform(lastParam);
  if (makesUp) onPageShow(() => error.value && refresh());

  if (watchRun.length) watch(watchRun, () => run(), { deep: true });
  else if (auto) void run();

  const state = useReplyState(data, loading, needsLogin);
  return { data, loading, success, error, needsLogin, state, run, refresh };
}

/** The first of those with the same id; rows without one all stay. */
export function onlyOnce<T>(rows: T[], idOf: (row: T) => unknown): T[] {
  const seen = new Set<string>();
  return rows.filter((row) => {
    const id = String(idOf(row) ?? "");
    const isNew = !id || !seen.has(id);
    seen.add(id);
    return isNew;
  });
}

export interface PagedListOptions<R, T> {
  auto?: boolean;
  defaultParam?: Params;
  /** Any change in these refreshes the list. */
  watchRefresh?: WatchSource[];
  pageKey?: string;
  sizeKey?: string;
  limit?: number;
  /** Whether another page may follow; without it, a full page says so. */
  hasMore?: (reply: R) => boolean;
  /** Takes the rows of one page from its reply. */
  transform?: (reply: R) => T[];
  /** For lists that others add to meanwhile: what this moves on to the next page isn't shown twice. */
  idOf?: (row: T) => unknown;
  beforeCallBack?: () => void;
  successCallBack?: (list: T[]) => void;
  onError?: (error: unknown) => void;
  completeCallBack?: (list: T[]) => void;
}

/** What `<ListState>` needs to know of a paged list. */
export interface PagedRows {
  list: Ref<unknown[]>;
  isMore: Ref<boolean>;
  loading: Ref<boolean>;
  moreLoading: Ref<boolean>;
  error: Ref<string | false>;
  /** What has failed needs a login, and no other try. */
  needsLogin: Ref<boolean>;
  run: () => Promise<void>;
  reload: () => Promise<void>;
}

/**
 * Pages through a list endpoint. The page number moves only when its page has come, one page loads at a
 * time, and a refresh or the end of the page drops whatever an earlier load still brings.
 * Draw it with `<ListState :paged>`.
 */
export function usePagedList<R, T = R extends (infer Row)[] ? Row : never>(
  endpoint: Call<R>,
  options: PagedListOptions<Exclude<R, false>, T> = {},
) {
  const {
    auto = true,
    defaultParam = {},
    watchRefresh = [],
    pageKey = "page",
    sizeKey = "limit",
    limit = 10,
    hasMore,
    transform = (reply: Exclude<R, false>) => reply as unknown as T[],
    idOf,
    beforeCallBack = nothing,
    successCallBack = nothing,
    onError = nothing,
    completeCallBack = nothing,
  } = options;
  const list = ref([]) as Ref<T[]>;
  const isMore = ref(true);
  const page = ref(1);
  const moreLoading = ref(false);
  /** Page 1 is on its way. */
  const loading = ref(false);
  const error = ref<string | false>(false);
  const needsLogin = ref(false);
  let param = defaultParam;
  /** The pages that `run` asks for: those that follow, or what has failed. */
  let next: [first: number, last?: number] = [1];
  let generation = 0;
  let ended = false;
  const end = () => {
    ended = true;
    generation += 1;
  };
  onScopeDispose(end, true);

  async function ask(wanted: number) {
    const reply = await call(endpoint, {
      [pageKey]: wanted,
      [sizeKey]: limit,
      ...param,
    });
    if (reply === false) return false;
    const rows = reply ? transform(reply as Exclude<R, false>) : [];
    const found = Array.isArray(rows) ? rows : [];
    const more =
      reply && hasMore
        ? hasMore(reply as Exclude<R, false>)
        : found.length >= limit;
    return { found, more };
  }

  const askPages = (first: number, last: number) =>
    Promise.all(
      Array.from({ length: last - first + 1 }, (_, i) => ask(first + i)),
    );

  /** All that is shown, as the server has it now; the list itself stays as it is. */
  async function askShown(): Promise<T[] | false> {
    const replies = await askPages(1, page.value);
    return (
      replies.every(Boolean) &&
      replies.flatMap((reply) => (reply ? reply.found : []))
    );
  }

  /** Loads some pages in a row; those that begin with the first take the place of the list. */
  async function load(first: number, last = first): Promise<void> {
    const mine = generation;
    next = [first, last];
    try {
      beforeCallBack();
      const replies = await askPages(first, last);
      if (mine !== generation) return;
      const pages = replies.filter((reply) => reply !== false);
      isMore.value = pages.length === replies.length && !!pages.at(-1)?.more;
      if (pages.length === replies.length) {
        const { length } = list.value;
        const rows = pages.flatMap(({ found }) => found);
        if (first > 1) rows.unshift(...list.value);
        list.value = idOf ? onlyOnce(rows, idOf) : rows;
        // An empty page is asked for again when there may be more by then.
        const filled = pages.filter(({ found }) => found.length > 0).length;
        page.value = Math.max(1, first + filled - 1);
        next = [page.value + 1];
        // After a page of known rows nothing new would lead on: more can be asked for by hand.
        if (first > 1 && filled && isMore.value && list.value.length === length)
          error.value = "";
      } else if (list.value.length === 0) {
        // Refused is not empty. The student has been told why, and may ask again.
        error.value = "";
        needsLogin.value = false;
      }
      successCallBack(list.value);
    } catch (failure) {
      if (mine !== generation) return;
      error.value = errorMessage(failure);
      needsLogin.value = failure instanceof LoginNeeded;
      onError(failure);
      throw failure;
    } finally {
      if (mine === generation) completeCallBack(list.value);
    }
  }

  /** With `inPlace` everything shown stays, and is brought up to date once the replies are there. */
  async function refresh(newParam?: Params, inPlace = false): Promise<void> {
    if (ended) return;
    const mine = ++generation;
    const pages = inPlace ? page.value : 1;
    moreLoading.value = false;
    loading.value = true;
    error.value = false;
    if (!inPlace) {
      isMore.value = true;
      page.value = 1;
      list.value = [];
    }
    if (newParam) param = newParam;
    try {
      await load(1, pages);
    } finally {
      if (mine === generation) loading.value = false;
    }
  }

  async function run(): Promise<void> {
    // Never begun, as for a guest, it would start with its second page.
    if (generation === 0) return;
    // An update may have failed where no page follows.
    if (ended || !(isMore.value || error.value)) return;
    if (moreLoading.value || loading.value) return;
    const mine = generation;
    const isUpdate = next[0] === 1 && list.value.length > 0;
    moreLoading.value = true;
    error.value = false;
    try {
      await load(...next);
      // Asked for was more, which the update alone isn't.
      if (isUpdate && isMore.value && mine === generation) await load(...next);
    } catch {
      // It stands in the list.
    }
    if (mine === generation) moreLoading.value = false;
  }

  /** A refresh that nobody waits for: what goes wrong stands in the list. */
  const reload = (newParam?: Params, inPlace?: boolean) =>
    refresh(newParam, inPlace).catch(nothing);
  if (auto) void reload();
  if (watchRefresh.length) watch(watchRefresh, () => reload(), { deep: true });

  return {
    list,
    isMore,
    page,
    moreLoading,
    loading,
    error,
    needsLogin,
    run,
    refresh,
    reload,
    askShown,
  };
}
