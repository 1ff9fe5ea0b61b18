/** Who may use what: banks that are free, sold or for members, and papers within them. */
import type {
  BankAccess,
  BankListItem,
  PaperAccess,
} from "../../src/common/api/question";
import {
  Refusal,
  sampleLogin,
  schoolState,
  userState,
  type Call,
  type UserCall,
} from "../school";
import { isMember } from "../memberships";
import { banks, findBank, shopBanks } from "./banks";
import { seedRecord } from "./history";
import type { Paper } from "./papers";
import { emptyRecord, type StudyRecord } from "./study_record";

/** Everything a user has done in the banks; the sample student has a past. */
export const studyRecord = userState((user): StudyRecord => {
  const record = emptyRecord();
  if (user.mobile === sampleLogin.mobile) seedRecord(record, user.id);
  return record;
});

/** Banks that were bought, as "user:bank". Whoever sells one adds it here. */
export const boughtBanks = schoolState(() => new Set<string>());

export function bankAccess({ school, user }: Call, bankId: number): BankAccess {
  const bank = findBank(bankId);
  if (!bank) return 0;
  if (bank.opens === "free") return 1;
  if (user && boughtBanks(school).has(`${user.id}:${bankId}`)) return 1;
  return bank.opens === "members" ? 2 : 0;
}

/** Refuses as the real server does: 110 offers the bank, 115 a membership. */
export function requireBank(call: Call, bankId: number): void {
  const access = bankAccess(call, bankId);
  if (access === 0) throw new Refusal("请先开通题库", 110);
  if (access === 2 && !isMember(call)) {
    throw new Refusal("请先开通会员", 115);
  }
}

export function paperAccess(call: UserCall, paper: Paper): PaperAccess {
  if (paper.opens === "buyers") {
    return studyRecord(call).boughtPapers.has(paper.id) ? 1 : 3;
  }
  if (bankAccess(call, paper.bankId) === 0) return 0;
  return paper.opens === "members" ? 2 : 1;
}

/** The user's banks in their order; new ones come last. */
export function bankList(call: Call): BankListItem[] {
  const { user, body } = call;
  const kept = user ? studyRecord({ ...call, user }).banks : [];
  const asked = Number(body.id);
  const fresh = [...banks, ...shopBanks.filter(({ id }) => id === asked)]
    .filter(({ id }) => !kept.some((item) => item.id === id))
    .map(({ id, name }): BankListItem => ({
      id,
      name,
      // Whoever is not signed in has nothing but this request to choose a bank with.
      is_select: id < 504 || (!user && asked === id) ? 1 : 0,
    }));
  return [...kept, ...fresh];
}
