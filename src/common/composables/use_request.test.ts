/*
 * Drives `usePagedList` and `useRequest` with endpoints made up in each test, so that paging,
 * failures and late replies can be followed without a server. The tests load by hand with `auto:
 * false`: `refresh` begins a list, `run` goes on, and the refs they return are then checked. Some
 * endpoints read a variable that the test changes between calls, others hand out their `resolve`,
 * so that the test decides the order of the replies.
 */
import { expect, test, vi } from "vitest";
import { usePagedList, useRequest } from "./use_request";

type Query = { page: number; limit: number; sort?: string };

/**
 * Names carry page and row, so a misplaced or repeated page shows: `rows(2, 3)` gives `2-0`,
 * `2-1`, `2-2`.
 */
function rows(page: number, length: number): string[] {
  return Array.from({ length }, (_, row) => `${page}-${row}`);
}

test("a list ends with its first short page", async () => {
  const fetchPage = vi.fn(async ({ page }: Query) =>
    rows(page, page === 1 ? 10 : 3),
  );
  const list = usePagedList(fetchPage, { auto: false });
  await list.refresh();
  expect(list.isMore.value).toBe(true);
  await list.run();
  // Page 2 brought 3 rows of a possible 10, so `isMore` is false and this run returns without a
  // call.
  await list.run();
  expect(fetchPage).toHaveBeenCalledTimes(2);
  expect(list.list.value).toHaveLength(13);
});

test("the end of a page doesn't continue a list that was never begun", async () => {
  const fetchPage = vi.fn(async ({ page }: Query) => rows(page, 10));
  const list = usePagedList(fetchPage, { auto: false });
  await list.run();
  expect(fetchPage).not.toHaveBeenCalled();
});

test("a failed page is asked for again, the first one too", async () => {
  const asked: number[] = [];
  let fails = true;
  const list = usePagedList(
    async ({ page }: Query) => {
      asked.push(page);
      if (fails) throw new Error("断网");
      return rows(page, 10);
    },
    { auto: false },
  );
  // `refresh` passes its failure on to the caller, whereas `run` swallows it and leaves it in
  // `error`.
  await expect(list.refresh()).rejects.toThrow("断网");
  expect(list.error.value).toBe("断网");
  fails = false;
  await list.run();
  fails = true;
  await list.run();
  fails = false;
  await list.run();
  // The page number moves only on success: 1 fails and is repeated, then 2 fails and is repeated.
  expect(asked).toEqual([1, 1, 2, 2]);
  expect(list.list.value).toEqual([...rows(1, 10), ...rows(2, 10)]);
});

test.each([
  ["and leads on to the next page", 1],
  ["also where no page follows", 2],
])("an update that has failed is asked for again, %s", async (_, pages) => {
  let round = "old";
  const list = usePagedList(
    async ({ page }: Query) => {
      if (round === "lost") throw new Error("断网");
      return rows(page, page === 1 ? 10 : 3).map((row) => round + row);
    },
    { auto: false },
  );
  await list.refresh();
  if (pages > 1) await list.run();
  round = "lost";
  await list.reload(undefined, true);
  expect(list.error.value).toBe("断网");
  round = "new";
  // With one page shown, this run renews page 1 and then loads page 2, since an update alone
  // brings nothing further. With two, `isMore` is already false and only `error` lets the run
  // through; it asks for both pages at once. Either way 10 + 3 rows result.
  await list.run();
  expect(list.error.value).toBe(false);
  expect(list.list.value).toHaveLength(13);
  expect(list.list.value.every((row) => row.startsWith("new"))).toBe(true);
});

test("what has moved on to the next page meanwhile is shown once, and a page of nothing else leads on", async () => {
  const row = (id?: number | string) => ({ id });
  let all = Array.from({ length: 25 }, (_, index) => row(25 - index));
  const list = usePagedList(
    async ({ page, limit }: Query) =>
      all.slice((page - 1) * limit, page * limit),
    { auto: false, idOf: ({ id }) => id },
  );
  await list.refresh();
  const added = Array.from({ length: 10 }, (_, index) => row(35 - index));
  // Ten newer rows push the known ones to page 2, now with ids as strings, which must still match
  // the numbers. The two rows without an id must both stay.
  all = [...added, ...all.map(({ id }) => row(String(id))), row(), row()];
  await list.run();
  expect(list.list.value).toHaveLength(10);
  // Asked for by hand.
  expect(list.error.value).toBe("");
  // Page 2 held only ids 25 to 16, already shown. Pages 3 and 4 now bring 15 to 6, then 5 to 1
  // with the two rows lacking an id.
  await list.run();
  await list.run();
  expect(list.list.value.map(({ id }) => id && Number(id))).toEqual([
    ...Array.from({ length: 25 }, (_, index) => 25 - index),
    undefined,
    undefined,
  ]);
  expect(list.error.value).toBe(false);
});

test("a refused list is not taken for an empty one", async () => {
  let answer: string[] | false = false;
  const list = usePagedList(async (_query: Query) => answer, { auto: false });
  await list.refresh();
  // The error is an empty string here, which is falsy, so only a comparison with `false` tells it
  // from no error.
  expect(list.error.value).not.toBe(false);
  answer = ["row"];
  await list.refresh();
  expect(list.error.value).toBe(false);
  expect(list.list.value).toEqual(["row"]);
});

test("one page loads at a time, and a refresh drops what comes late", async () => {
  const replies: ((rows: string[]) => void)[] = [];
  const list = usePagedList(
    (_query: Query) =>
      new Promise<string[]>((resolve) => replies.push(resolve)),
    { auto: false },
  );
  const first = list.refresh({ sort: "old" });
  await list.run();
  expect(replies).toHaveLength(1);
  const second = list.refresh({ sort: "new" });
  // The newer request is answered first; the older reply then belongs to a past generation and is
  // dropped.
  replies[1]?.(["new"]);
  replies[0]?.(rows(1, 10));
  await Promise.all([first, second]);
  expect(list.list.value).toEqual(["new"]);
});

test("a list without an end asks on, and is renewed in place", async () => {
  const asked: number[] = [];
  let round = "old";
  const list = usePagedList(
    async ({ page }: Query) => {
      asked.push(page);
      return page < 3 ? [`${round} ${page}`] : [];
    },
    { auto: false, hasMore: () => true },
  );
  await list.refresh();
  for (let turn = 0; turn < 3; turn++) await list.run();
  // Page 3 came back empty, so the list stays at page 2 and asks for page 3 again.
  expect(asked).toEqual([1, 2, 3, 3]);
  round = "new";
  const renewed = list.refresh(undefined, true);
  // Checked before awaiting: the old rows stay until pages 1 and 2 have both arrived.
  expect(list.list.value).toEqual(["old 1", "old 2"]);
  await renewed;
  expect(list.list.value).toEqual(["new 1", "new 2"]);
});

test("of two runs the newest wins, and a reply of false is no success", async () => {
  const replies: ((value: string | false) => void)[] = [];
  const onSuccess = vi.fn();
  const request = useRequest(
    (_body: object) =>
      new Promise<string | false>((resolve) => replies.push(resolve)),
    { auto: false, successCallBack: onSuccess },
  );
  const runs = [request.run(), request.run()];
  replies[1]?.("new");
  replies[0]?.("old");
  await Promise.all(runs);
  expect(request.data.value).toBe("new");
  const refused = request.run();
  replies[2]?.(false);
  await refused;
  // The one call comes from "new": neither the overtaken "old" nor the `false` reaches the
  // callback.
  expect(onSuccess).toHaveBeenCalledOnce();
  expect(request.success.value).toBe(false);
});
