import type { Id } from "@/common/api/endpoint";
import { questionIsGoOpenLevel, type BankAccess } from "@/common/api/question";
import type { MemberPrivilege } from "@/common/api/vip_level";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { askConfirm } from "@/platform/dialogs";
import { bankProduct, memberCentre } from "./main_pages";
import { authOpenPage, goLogin, openPage } from "./navigation";
import { stayOnPage } from "./stay";

interface AccessQuestion {
  power: BankAccess;
  bankId: Id | undefined;
  /** What opens the feature: 2 mock papers, 4 chapters, 6 smart practices. */
  key: MemberPrivilege;
  /** Open to everybody. */
  trial?: boolean;
  /** Why the bank must be opened first. */
  bankText: string;
  /** Of the confirming buttons, where it is not the theme's. */
  confirmColor?: string;
}

/** For what only members may do. */
export async function offerMembership(confirmColor?: string): Promise<void> {
  const joins = await askConfirm({
    title: "请先开通会员",
    text: "开通会员畅享更多会员权益！",
    confirmText: "开通会员",
    confirmColor,
  });
  if (joins) authOpenPage(memberCentre);
}

/** Whether the student's membership opens this. Undefined when the request layer has refused to tell. */
export async function isOpenToMember(
  key: MemberPrivilege,
): Promise<boolean | undefined> {
  const level = await stayOnPage()(
    questionIsGoOpenLevel({ m_id: merchantId(), key }),
  );
  return level === false ? undefined : Number(level) !== 0;
}

/**
 * Whether the student may go on; otherwise the way to the bank or to a membership has been offered. Failures are
 * thrown, as `useBusy` expects them.
 */
export async function ensureBankAccess({
  power,
  bankId,
  key,
  trial,
  bankText,
  confirmColor,
}: AccessQuestion): Promise<boolean> {
  if (trial || (power !== 0 && power !== 2)) return true;
  if (power === 0) {
    const opens = await askConfirm({
      title: "请先开通题库",
      text: bankText,
      confirmText: "开通题库",
      confirmColor,
    });
    if (opens) {
      openPage(bankProduct, "navigateTo", { id: bankId });
    }
    return false;
  }
  if (!useUserStore().isLogin) {
    goLogin();
    return false;
  }
  const isOpen = await isOpenToMember(key);
  if (isOpen === false) await offerMembership(confirmColor);
  return isOpen === true;
}
