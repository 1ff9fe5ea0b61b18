import { studyTab } from "@/common/utils/main_pages";
import { openPage } from "@/common/utils/navigation";
import { askConfirm } from "@/platform/dialogs";

function goStudyCentre() {
  openPage(studyTab, "reLaunch");
}

/** There are too few questions for a smart practice: the student may go and practise first. */
export async function offerMorePractice(
  text: string,
  go: () => void = goStudyCentre,
): Promise<void> {
  const goes = await askConfirm({
    title: "温馨提示",
    text,
    cancelText: "我知道了",
    confirmText: "去刷题",
  });
  if (goes) go();
}
