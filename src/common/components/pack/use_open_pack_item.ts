/*
 * Opens one item of a pack. Products go to their own page; other items must be open, or membership
 * is offered instead, and what is open is shown as a file, a replay or a practice session. `open`
 * runs these steps behind one busy guard and marks the item in `opening`. A Word file's download
 * is let go from that guard and marked in `downloading`, and the caller sees both marks as one id.
 */
import type { Id } from "@/common/api/endpoint";
import {
  holdsProducts,
  PackType,
  resourcePackSourceDetail,
  type PackItem,
  type ResourcePack,
} from "@/common/api/resource_pack";
import { useBusy } from "@/common/composables/use_busy";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { goProduct } from "@/common/utils/goProduct";
import { memberCentre } from "@/common/utils/main_pages";
import { authOpenPage, goLogin } from "@/common/utils/navigation";
import { askResume } from "@/common/utils/practice_start";
import { openReplay } from "@/common/utils/replay";
import { stayOnPage } from "@/common/utils/stay";
import { askConfirm, showMessage } from "@/platform/dialogs";
import { openRemoteDocument } from "@/platform/files";
import { computed, ref } from "vue";

/**
 * Either field is enough. Both pass through Number, so "1" counts like 1.
 */
const isOpen = ({ is_open, study_way }: PackItem) =>
  Number(is_open) === 1 || Number(study_way) === 0;

/** Opens what is in a pack, each kind in its own way. `opening` is the item that waits for the server. */
export function useOpenPackItem(packId: Id, playsReplays: boolean) {
  const opening = ref<Id>();

  const downloading = ref<Id>();
  /** By itself: a slow one may take minutes, and nobody waits for it with the rest of the pack. */
  const [download] = useBusy(async (item: Id, url: string) => {
    downloading.value = item;
    await stayOnPage()(openRemoteDocument(url)).finally(
      () => (downloading.value = undefined),
    );
  });

  const detailOf = ({ source_id }: PackItem) =>
    stayOnPage()(
      resourcePackSourceDetail({
        m_id: merchantId(),
        pack_id: packId,
        source_id,
      }),
    );

  async function offerMembership({ pay_level_id }: PackItem) {
    const confirmed = await askConfirm({
      title: "请先开通会员",
      text: "开通会员畅享更多会员权益！",
      confirmText: "开通会员",
    });
    if (!confirmed) return;
    authOpenPage(memberCentre, "navigateTo", {
      level_id: pay_level_id,
      type: 1,
    });
  }

  async function openFile(item: PackItem) {
    const { source_id, file_type, file_name } = item;
    const isReplay = playsReplays && file_type === "live_video";
    // With `playsReplays` off, a "live_video" takes this branch too and opens on the study page
    // like other files.
    if (file_type !== "word" && !isReplay) {
      authOpenPage(
        "/pages/otherPackage/wordCenterPage/wordStudyPage",
        "navigateTo",
        { id: source_id, pack_id: packId, name: file_name },
      );
      return;
    }
    // A guest is led to the login before the server is asked to let anybody in.
    if (isReplay && !useUserStore().isLogin) return goLogin();
    const file = await detailOf(item);
    // The same request answers with an array for question sets, which `practise` reads. Here an
    // array, like false, ends the opening.
    if (file === false || Array.isArray(file)) return;
    if (!isReplay) {
      // Not awaited, so `open` ends and clears `opening` while the download goes on under
      // `downloading`.
      void download(source_id, file?.url ?? "");
      return;
    }
    openReplay(file.id, file);
  }

  async function practise(item: PackItem) {
    if (!useUserStore().isLogin) return goLogin();
    const practice_id = await askResume({
      targetId: item.source_id,
      practiceType: "packquestion",
      title: "练题提示",
      text: "您上次有未完成的练题，是否继续?",
      finishedText: "您有已完成的练题，是否查看报告?",
    });
    if (practice_id === undefined) return;
    let start: object = { practice_id, practice_from: 1 };
    // Undefined has already ended the function. Another falsy answer, such as 0, means there is
    // nothing to resume, so the question ids are fetched for a new start.
    if (!practice_id) {
      const ids = await detailOf(item);
      if (ids === false) return;
      if (!Array.isArray(ids) || !ids.length) {
        return showMessage("习题单题目为0");
      }
      // Ids 3 and 5 travel as "3,5".
      start = { question_ids: ids.join(), practice_from: 0 };
    }
    authOpenPage(
      "/pages/examPackage/examCenterPage/packPracticePage",
      "navigateTo",
      {
        id: packId,
        source_id: item.source_id,
        practice_title: item.extra.name,
        chooseQindex: 0,
        practice_type: "packquestion",
        ...start,
      },
    );
  }

  const [open] = useBusy(async (item: PackItem, pack: ResourcePack) => {
    const type = Number(pack.pack_type);
    opening.value = item.source_id;
    try {
      // Asked before `isOpen`, so a product with `is_open` 0 still goes to its page.
      if (holdsProducts(type)) {
        await goProduct(item.source_id, item.extra.product_type);
      } else if (!isOpen(item)) await offerMembership(item);
      else if (type === PackType.files) await openFile(item);
      else await practise(item);
    } finally {
      // In `finally`, so that a failed request doesn't leave the item marked as waiting.
      opening.value = undefined;
    }
  });

  // An item being opened hides the mark of a running download, which shows again once `opening` is
  // cleared.
  return { open, opening: computed(() => opening.value ?? downloading.value) };
}
