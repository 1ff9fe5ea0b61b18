/*
 * Checks which places `useStudyReport` sends, by which endpoint, and what it does with the answer.
 * `open` mounts the composable in a small app, since its leave hook needs a component, and the
 * three log calls are replaced by spies that write into `sent`. A test feeds positions to the
 * player, leaves by unmounting, and compares `sent` with the expected reports.
 */
import * as packs from "@/common/api/resource_pack";
import * as study from "@/common/api/study";
import * as camps from "@/common/api/train_camp";
import { useUserStore } from "@/common/store/user_store";
import * as pages from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { createApp, h, reactive } from "vue";
import { useStudyReport, type StudyPlayerProps } from "./use_study_report";

/** Lesson and second of every report, in order. */
let sent: string[] = [];

beforeEach(() => {
  // The spies write to whichever array `sent` holds now, so a new one is enough to start each test
  // empty.
  sent = [];
  setActivePinia(createPinia());
  const note = (way: string) => async (body: study.StudyReport) => {
    sent.push(`${way} ${body.source_id} ${body.time}`);
    return null;
  };
  vi.spyOn(study, "studyLog").mockImplementation(note("course"));
  vi.spyOn(camps, "trainCampLog").mockImplementation(note("camp"));
  vi.spyOn(packs, "resourcePackLog").mockImplementation(note("pack"));
});

function open(given: Partial<StudyPlayerProps>, reportedAt?: number) {
  const props: StudyPlayerProps = reactive({
    studyData: { id: 1, url: "" },
    ...given,
  });
  // Filled while `mount` runs `setup`, hence set by the time `open` returns.
  let player!: ReturnType<typeof useStudyReport>;
  const app = createApp({
    setup() {
      player = useStudyReport(props, reportedAt);
      return () => h("div");
    },
  });
  app.provide(pages.pageKey, { key: 1 } as pages.PageEntry);
  app.mount(document.createElement("div"));
  return {
    player,
    leave: () => app.unmount(),
    choose: (id: number) => (props.studyData = { id, url: "" }),
  };
}

test("the place is told every five seconds, and once more on leaving", () => {
  const { player, leave } = open({}, 100);
  // Places are cut to whole seconds: 104 is four past 100 and stays untold, 105 is told, then 110;
  // 111 is too near.
  for (const second of [100.2, 104.9, 105.9, 110.5, 111.9]) {
    player.onPosition(second);
  }
  // A jump back is told only on leaving.
  player.onPosition(30.7);
  leave();
  expect(sent).toEqual(["course 1 105", "course 1 110", "course 1 30"]);
});

test("a lesson that begins anew tells its new places", () => {
  // The first position, 0, pulls the reported place down from 300, so 5 is far enough from it to
  // be told.
  const { player } = open({}, 300);
  for (const second of [0.2, 4.9, 5.9]) player.onPosition(second);
  expect(sent).toEqual(["course 1 5"]);
});

test("nothing is told in the name of whoever has signed in meanwhile", () => {
  const { player, leave } = open({});
  player.onPosition(3);
  useUserStore().token = "another";
  leave();
  expect(sent).toEqual([]);
});

test("the end is told at once, and once", () => {
  const { player, leave } = open({});
  player.onPosition(5.9);
  player.onEnd(7.3);
  leave();
  expect(sent).toEqual(["course 1 5", "course 1 7"]);
});

test("what has played behind a locked screen doesn't set the course back later", () => {
  const onShow = vi.spyOn(pages, "onPageShow");
  const { player, leave } = open({});
  player.onPosition(5.9);
  player.onPosition(8.2);
  // Runs the handler that the player gave to `onPageShow`: 8 now counts as reported, and leaving
  // has nothing to add.
  onShow.mock.lastCall?.[0]();
  leave();
  expect(sent).toEqual(["course 1 5"]);
});

test("a look at a lesson tells nothing, nor does another lesson inherit a place", () => {
  open({ studyData: { id: 1, url: "", last_time: 80 } }, 80).leave();
  const { player, choose, leave } = open({});
  player.onPosition(500);
  // The lesson's watcher is synchronous, so the place 500 is forgotten before `leave` could report
  // it for lesson 2.
  choose(2);
  leave();
  expect(sent).toEqual(["course 1 500"]);
});

test.each<[Partial<StudyPlayerProps>, string]>([
  [{ comefrom: "0" }, "course 1 9"],
  [{ comefrom: 0 }, "course 1 9"],
  [{ comefrom: "1" }, "camp 1 9"],
  [{ packId: "7" }, "pack 1 9"],
])("reports of %o go to %s", (given, expected) => {
  open(given).player.onPosition(9);
  expect(sent).toEqual([expected]);
});

test("a picture in the answer is shown, and none leaves it as it was", async () => {
  const { player } = open({});
  for (const [at, nothing] of [null, "", [], {}].entries()) {
    // Replaces the spy's own answer for one call, which therefore adds nothing to `sent`.
    vi.mocked(study.studyLog).mockResolvedValueOnce(nothing);
    player.onPosition(5 * (at + 1));
    // Lets the answer's promise chain finish first; otherwise the picture would still be hidden
    // whatever came.
    await new Promise((done) => setTimeout(done));
    expect(player.isPictureShown.value).toBe(false);
  }
  vi.mocked(study.studyLog).mockResolvedValueOnce("/well-done.png");
  player.onPosition(25);
  await vi.waitFor(() => expect(player.isPictureShown.value).toBe(true));
  // This report gets the default answer, null, and is the only one in `sent`; the picture must
  // survive it.
  player.onPosition(30);
  await vi.waitFor(() => expect(sent).toHaveLength(1));
  expect(player.picture.value).toBe("/well-done.png");
});
