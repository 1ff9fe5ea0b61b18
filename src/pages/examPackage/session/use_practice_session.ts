import { readPracticeSettings } from "@/common/composables/use_practice_settings";
import { merchantId } from "@/common/store/global_store";
import { loginStateEvent, useUserStore } from "@/common/store/user_store";
import { alertError } from "@/common/utils/errors";
import { goBack } from "@/common/utils/navigation";
import {
  onPageHide,
  onPageShow,
  onPageUnload,
  topPage,
  useCurrentPage,
} from "@/platform/pages";
import { computed, onScopeDispose, ref, toRaw, watch } from "vue";
import { holdHalfAnswers, sendUnsent } from "../store/answers";
import { reopen } from "../store/hand_in";
import {
  bringQuestion,
  doubtLocked,
  renewHeld,
} from "../store/question_loading";
import {
  useTestPaperStore,
  type TestPaperState,
  type TestPaperStore,
} from "../store/testPaperStore";
import { forgetSession, keepSession, restoreSession } from "./session_reload";
import type { SessionPolicy } from "./session_policy";

/** Entry parameters that every kind of practice knows. */
export interface SessionEntry {
  /** "lianti" shows every question with its answer. */
  mode?: string;
  /** "complate" looks at a finished practice again. */
  state?: string;
}

/**
 * The life of a practice session: it takes the store over while its page lives, loads once, keeps every answer
 * safe when the student leaves the page, and gives the store back to a session that lies below.
 */
export function usePracticeSession(
  entry: SessionEntry,
  initial: Partial<TestPaperState>,
  policy: SessionPolicy,
) {
  const store = useTestPaperStore();
  const user = useUserStore();
  const page = useCurrentPage();
  const below = { ...toRaw(store.$state) };
  const loading = ref(true);

  store.$reset();
  store.$patch((state) => {
    Object.assign(state, {
      owner: page.key,
      store_id: merchantId(),
      mode: entry.mode === "lianti" ? "BEITI_MODE" : "LIANTIM_MODE",
      state: entry.state === "complate" ? "COMPLETE" : "NOTHING",
      ...initial,
    } satisfies Partial<TestPaperState>);
  });

  const isMine = computed(() => store.owner === page.key);

  /* A reply that comes late must not fill the session of another page: it ends the loading instead. */
  function stillMine(): TestPaperStore {
    if (!isMine.value) throw new Error("The session has ended");
    return store;
  }
  const ownStore = new Proxy(store, {
    get: (_store, field) => Reflect.get(stillMine(), field),
    set: (_store, field, value) => Reflect.set(stillMine(), field, value),
  });

  async function load(): Promise<void> {
    loading.value = true;
    try {
      const settings = await readPracticeSettings();
      if (!settings) return;
      ownStore.sessionInfo = settings;
      const found = page.restored && restoreSession(store, page);
      if (!found && !(await policy.load(ownStore))) return;
      if (ownStore.rawList.length === 0) return;
      if (store.current >= store.rawList.length) store.current = 0;
      await (policy.needsQuestion
        ? bringQuestion(store)
        : store.getTestPaperData());
    } catch (error) {
      if (!isMine.value) return;
      await alertError(error);
      // On the student's return it loads again.
      if (topPage() === page) goBack();
    } finally {
      loading.value = false;
    }
  }

  // What an earlier visit has left is over.
  if (!page.restored) forgetSession(page);
  policy.prepare?.();
  void load();
  /* Short of memory, a phone builds even the page in front anew. */
  watch(
    () => [
      loading.value,
      store.deadline,
      store.current,
      store.clcurrent,
      store.currentData?.recorded,
      store.currentMaterials[store.clcurrent]?.recorded,
    ],
    () => {
      if (isMine.value && !loading.value) keepSession(store, page);
    },
    { flush: "post" },
  );

  /** A running exam has no analyses to show. */
  const explains = () => store.showsAnswers || policy.explainsAtOnce?.(store);

  /* On return the paper stays as it is; what was locked may have been bought meanwhile. */
  let left = false;
  onPageShow(() => {
    const returns = left && !loading.value && isMine.value;
    left = false;
    if (!returns) return;
    if (store.rawList.length === 0) {
      void load();
      return;
    }
    if (explains()) doubtLocked(store);
    void store.getTestPaperData();
    void renewHeld(store);
  });
  onPageHide(() => {
    left = true;
    if (!isMine.value) return;
    keepSession(store, page);
    // Where half an answer would be final, it waits until the student is done with it.
    const mayWait = explains() ? holdHalfAnswers(store) : undefined;
    sendUnsent(store, mayWait).catch(() => undefined);
  });
  /* The app may start afresh right after a login has ended. */
  onScopeDispose(
    loginStateEvent.on(() => {
      if (isMine.value && !user.isLogin) keepSession(store, page);
    }),
  );
  onPageUnload(() => {
    if (user.isLogin && topPage() === page) {
      // The browser's "forward" gives it back, with the time that is left now.
      store.deadline = 0;
      keepSession(store, page);
    } else forgetSession(page);
    store.$patch((state) => Object.assign(state, below));
    // This page has cut its hand-in short.
    if (store.handInState === "running") reopen(store);
  });

  return { store, loading, isMine };
}

export type PracticeSession = ReturnType<typeof usePracticeSession>;
