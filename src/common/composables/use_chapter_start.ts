/*
 * Opens the practice page of a chapter or resets its progress, and writes fresh figures into the
 * nodes of the given tree. Both ways store the chapter's id first, and refreshLast reads it back
 * to know which chapter to ask about. Starting and resetting each have their own busy guard, so
 * neither blocks the other.
 */
import type { Id } from "@/common/api/endpoint";
import {
  questionGetChapterStatistics,
  questionResetChapterProcess,
  type BankAccess,
  type ChapterNode,
} from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { ensureBankAccess } from "@/common/utils/bank_access";
import { authOpenPage, goLogin } from "@/common/utils/navigation";
import { askResume } from "@/common/utils/practice_start";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm } from "@/platform/dialogs";
import { readStoredText, writeStorage } from "@/platform/storage";
import { toValue, type MaybeRefOrGetter } from "vue";
import { useBusy } from "./use_busy";
import type { ChapterTree } from "./use_chapter_tree";
import { practiceSettingsAtHand } from "./use_practice_settings";

/** 1 a top-level chapter, 2 a child. */
export type ChapterLevel = 1 | 2;

/** Starts and resets the practice of a bank's chapters, and brings their figures up to date afterwards. */
export function useChapterStart(
  bankId: MaybeRefOrGetter<Id | undefined>,
  power: MaybeRefOrGetter<BankAccess>,
  tree: ChapterTree<ChapterNode>,
) {
  const user = useUserStore();

  /** Whichever page with chapters is shown next brings this one up to date. */
  function remember(chapter: ChapterNode, level: ChapterLevel) {
    writeStorage("practice_chapter_id", chapter.id);
    writeStorage("practice_type", level);
  }

  async function open(chapter: ChapterNode, level: ChapterLevel) {
    if (!user.isLogin) {
      goLogin();
      return;
    }
    // Read at the tap, since the id may be a ref or getter whose value comes later.
    const product_id = toValue(bankId);
    const allowed = await ensureBankAccess({
      power: toValue(power),
      bankId: product_id,
      key: 4,
      trial: Number(chapter.is_trial) === 1,
      bankText: "该章节需开通题库才能练习！",
    });
    if (!allowed) return;
    const settings = await stayOnPage()(practiceSettingsAtHand());
    if (!settings) return;
    // 0 opens a new practice, an id continues that one, and undefined from the question below
    // gives up the start.
    let practice_id: Id | undefined = 0;
    if (Number(settings.practicetype) === 1) {
      practice_id = await askResume({
        targetId: chapter.id,
        practiceType: "chapter",
        title: "练题提示",
        text: "您上次有未完成的练题，是否继续?",
      });
      if (practice_id === undefined) return;
    }
    // Not before every question is answered: a start that is given up leaves the chapter
    // remembered earlier in place.
    remember(chapter, level);
    authOpenPage(
      "/pages/examPackage/examCenterPage/chapterPracticePage",
      "navigateTo",
      {
        id: chapter.id,
        product_id,
        chooseQindex: 0,
        qtype: 0,
        practice_type: "chapter",
        ...(practice_id ? { practice_id, practice_from: 1 } : {}),
      },
    );
  }

  const [start, starting] = useBusy(open);

  async function refresh(chapter_id: Id) {
    const figures = await questionGetChapterStatistics({
      m_id: merchantId(),
      chapter_id,
    });
    // Looked up by the id in the reply. A refused request or a chapter that is not in this tree
    // changes nothing.
    const chapter = figures && tree.find(figures.chapter_id);
    if (!chapter) return;
    chapter.practice_number = figures.practice_number;
    chapter.right_rate = figures.right_rate;
  }

  /** After a practice: the figures of the chapter last started or reset. */
  async function refreshLast() {
    const chapter = tree.find(readStoredText("practice_chapter_id"));
    if (chapter && user.isLogin) {
      // Runs without a tap, so a failure is kept quiet and the old figures stay.
      await refresh(chapter.id).catch(() => undefined);
    }
  }

  const [reset] = useBusy(
    async (chapter: ChapterNode, level: ChapterLevel, byLongPress = false) => {
      // A long press on a chapter with nothing practised ends here, before any login or question.
      // The negated comparison also covers a missing number.
      if (byLongPress && !(chapter.practice_number > 0)) return;
      if (!user.isLogin) {
        goLogin();
        return;
      }
      const confirmed = await askConfirm({
        title: "练题量重置提醒",
        text: "确认重置清零当前章节练题数？",
        confirmText: "确认",
      });
      if (!confirmed) return;
      // Stored before the request: if the answer is lost after the server has reset the chapter,
      // refreshLast can still fetch the true figures.
      remember(chapter, level);
      const reply = await questionResetChapterProcess({
        m_id: merchantId(),
        chapter_id: chapter.id,
      });
      // Not caught here, so a failed refresh is shown to the student through useBusy.
      if (reply !== false) await refresh(chapter.id);
    },
  );

  return { start, starting, reset, refreshLast };
}

export type ChapterStart = ReturnType<typeof useChapterStart>;
