/*
 * Runs the chapter tree on loaders held in memory and checks its paging, its treatment of
 * overtaken replies and its refresh. Each test builds its own tree and reloads it first, since
 * there is no next page to ask for before that.
 */
import { dialogState } from "@/platform/dialogs";
import { expect, test, vi } from "vitest";
import { useChapterTree, type ChapterPage } from "./use_chapter_tree";

interface Chapter {
  id: number;
  name: string;
}

const chapter = (id: number, name = `章${id}`): Chapter => ({ id, name });
const page = (hasMore: boolean, ...rows: Chapter[]) => ({ rows, hasMore });

test("a page that failed is asked for again, none is skipped or doubled", async () => {
  const loadTop = vi.fn(
    async (wanted: number): Promise<ChapterPage<Chapter>> => {
      // The call under way is already counted here: the reload is call 1, and the first request
      // for page 2 is the one that fails.
      if (loadTop.mock.calls.length === 2) throw new Error("断网");
      return page(wanted < 2, chapter(wanted));
    },
  );
  const tree = useChapterTree({ loadTop, loadChildren: async () => false });
  await tree.reload();
  const failed = tree.nextPage();
  await vi.waitFor(() => expect(dialogState.dialogs).toHaveLength(1));
  dialogState.dialogs[0]?.close("confirm");
  await failed;
  // The failure left the tree at page 1, so the first call asks for page 2 again. It sets
  // `loading` before it waits, and the second call returns without a request.
  await Promise.all([tree.nextPage(), tree.nextPage()]);
  await tree.nextPage();
  expect(loadTop.mock.calls.flat()).toEqual([1, 2, 2]);
  expect(tree.rows.map(({ id }) => id)).toEqual([1, 2]);
});

test("what another bank still answers is dropped", async () => {
  const replies: ((rows: ChapterPage<Chapter>) => void)[] = [];
  const tree = useChapterTree<Chapter>({
    loadTop: () => new Promise((resolve) => replies.push(resolve)),
    loadChildren: async () => false,
  });
  const loads = [tree.reload(), tree.reload()];
  // The newer reload is answered first. The older reply then finds its run number outdated, so
  // neither its row nor its `hasMore` gets in.
  replies[1]?.(page(false, chapter(2)));
  replies[0]?.(page(true, chapter(1)));
  await Promise.all(loads);
  expect(tree.rows.map(({ id }) => id)).toEqual([2]);
  expect(tree.hasMore).toBe(false);
});

test("a refresh renews all that is shown and leaves it open", async () => {
  let round = "旧";
  const tree = useChapterTree<Chapter>({
    loadTop: async (wanted) => page(wanted < 3, chapter(wanted, round)),
    loadChildren: async (parent, wanted) =>
      page(wanted < 2, chapter(parent.id * 10 + wanted, round)),
  });
  await tree.reload();
  await tree.nextPage();
  const [, second] = tree.rows;
  if (second) await tree.toggle(second);
  await tree.moreChildren();
  // Two pages are loaded on each level by now, so the refresh has to renew 1 and 2 as well as 21
  // and 22 below chapter 2.
  round = "新";
  await tree.refresh();
  const open = tree.rows.find(({ id }) => id === tree.openId);
  expect(open?.id).toBe(2);
  expect([...tree.rows, ...(open ? tree.childrenOf(open) : [])]).toEqual(
    [1, 2, 21, 22].map((id) => chapter(id, "新")),
  );
});
