/** Keeps the server's record of the current question bank in step with the device. */
import type { Id } from "@/common/api/endpoint";
import {
  questionJoinQuestionLastID,
  userGetLastQuestionId,
} from "@/common/api/user";
import {
  chooseBank,
  confirmBank,
  currentBank,
  isBankUnsaved,
} from "@/common/store/current_bank";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { saveNewest } from "./save_newest";

/** False when the server has refused the bank; what has failed is sent again with the next choice or start. */
export const saveCurrentBank = saveNewest(async (): Promise<boolean> => {
  const user = useUserStore();
  const { token } = user;
  const id = currentBank();
  if (!token || !id || !isBankUnsaved()) return true;
  const reply = await questionJoinQuestionLastID({ m_id: merchantId(), id });
  if (user.token === token && currentBank() === id) confirmBank(id);
  return reply !== false;
});

/** Makes a bank the current one, from wherever the student has chosen it. */
export function changeBank(id: Id): Promise<boolean> {
  chooseBank(id);
  return saveCurrentBank();
}

/** The bank that the study centre begins with. */
export async function findCurrentBank(): Promise<Id | undefined> {
  const user = useUserStore();
  if (!user.isLogin) return currentBank();
  if (!isBankUnsaved()) {
    const saved = await userGetLastQuestionId({ m_id: merchantId() });
    const known = currentBank();
    if (saved !== false && !isBankUnsaved()) {
      if (Number(saved) > 0) confirmBank(Number(saved));
      else if (known) chooseBank(known);
    }
  }
  // The device knows it: nobody waits for the server to learn of it.
  saveCurrentBank().catch(() => undefined);
  return currentBank();
}
