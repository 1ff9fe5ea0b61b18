/*
 * Loads the notes on one question page by page and lets the student like them. The first page is
 * requested as soon as the composable is set up, and again whenever `savedNotes` changes;
 * `loadMore` adds the page after the last one that arrived. Every load goes through the same
 * function, which numbers its requests so that only the newest may change the list.
 */
import {
  questionNote,
  questionNoteLike,
  type QuestionNote,
} from "@/common/api/question";
import { useBusy } from "@/common/composables/use_busy";
import { onlyOnce } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { showToast } from "@/platform/dialogs";
import { ref, watch } from "vue";
import type { QuestionId } from "../store/records";

const pageSize = 10;

/** Counts the notes written and changed, wherever that happens. */
export const savedNotes = ref(0);

/** The notes on a question, page by page. */
export function useNotes(questionId: QuestionId) {
  const notes = ref<QuestionNote[]>([]);
  const hasMore = ref(false);
  const status = ref<"loading" | "ready" | "failed">("loading");
  let page = 0;
  let latest = 0;

  async function load(next: number): Promise<boolean> {
    const mine = ++latest;
    const reply = await questionNote({
      question_id: questionId,
      page: next,
      limit: pageSize,
      m_id: merchantId(),
    }).catch(() => false as const);
    // A reply overtaken by a newer request is dropped without touching the status. If request 3
    // starts while 2 is under way, 2 no longer equals `latest`.
    if (mine !== latest) return false;
    status.value = reply ? "ready" : "failed";
    if (!reply) return false;
    // Moves only after a success, so `loadMore` asks for a failed page again.
    page = next;
    // A full page of 10 suggests that more follow. If the notes end exactly there, the next reply
    // is empty, which still counts as ready and sets this to false.
    hasMore.value = reply.length >= pageSize;
    // A note written meanwhile shifts the pages: what is there already comes again.
    const rows = next > 1 ? [...notes.value, ...reply] : reply;
    notes.value = onlyOnce(rows, ({ id }) => id);
    return true;
  }

  const [loadMore, busy] = useBusy(() => load(page + 1));
  const [refresh] = useBusy(async () => {
    if (await load(1)) void showToast("刷新完成", { icon: "success" });
  });
  watch(savedNotes, () => load(1));
  void load(1);

  // Holds the ids of likes under way, so one note waits without blocking the others.
  const liking = new Set<number>();
  async function like(note: QuestionNote): Promise<void> {
    if (liking.has(note.id)) return;
    liking.add(note.id);
    const reply = await questionNoteLike({
      note_id: note.id,
      m_id: merchantId(),
    }).catch(() => false);
    // Reached after a failure too, because the catch turns it into `false`; the note can then be
    // liked again.
    liking.delete(note.id);
    if (reply === false) return;
    note.is_like = note.is_like === 1 ? 0 : 1;
    // Reads the value just switched: from 0 to 1 the count goes from 3 to 4, and back again on the
    // next like.
    note.like += note.is_like ? 1 : -1;
  }

  return { notes, hasMore, status, busy, loadMore, refresh, like };
}
