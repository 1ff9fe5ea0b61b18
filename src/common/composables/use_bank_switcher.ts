import type { Id } from "@/common/api/endpoint";
import {
  questionJoinQuestionLog,
  type BankListItem,
} from "@/common/api/question";
import { currentBank } from "@/common/store/current_bank";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { changeBank } from "@/common/utils/bank_record";
import { sameValue } from "@/common/utils/same_value";
import { saveNewest } from "@/common/utils/save_newest";
import { showMessage } from "@/platform/dialogs";
import { readStorage, removeStorage, writeStorage } from "@/platform/storage";
import { computed, reactive, ref, shallowRef } from "vue";

/** What made another bank current. */
export type BankChange = "tab" | "picker";

interface BankSwitcherOptions {
  /** The bank the page was opened with. */
  entryId?: Id;
  /** Loads the page anew for the bank that has just become current. */
  reload: (change: BankChange) => unknown;
  /** The study centre brings its own list of banks; the pages of a bank's features read the one it kept. */
  mode?: "centre" | "feature";
}

/** The student's banks as the study centre keeps them for the pages it opens. */
export function readKeptBanks(): BankListItem[] {
  const kept = readStorage("qtopdata");
  return Array.isArray(kept) ? (kept as BankListItem[]) : [];
}

const unsavedKey = "qtopdata_unsaved";

/** The student has changed the list, and the server's is older. */
export function isBankListUnsaved(): boolean {
  return readStorage(unsavedKey) === true;
}

/** The bank on the page that has just changed the list. A link may have opened another than the current one. */
let shownBank: Id | undefined;

/** What has failed is sent again with the next change or the next study centre. */
export const saveBankList = saveNewest(async () => {
  const id = shownBank || currentBank();
  shownBank = undefined;
  if (!useUserStore().isLogin || !isBankListUnsaved()) return;
  const content = readKeptBanks();
  await questionJoinQuestionLog({ m_id: merchantId(), id, content });
  if (JSON.stringify(content) === JSON.stringify(readKeptBanks())) {
    removeStorage(unsavedKey);
  }
});

/** The student has gone on with the choice: it stands on the device and is sent again later. */
function ignoreFailure(saved: Promise<unknown>): void {
  saved.catch(() => undefined);
}

/**
 * The student's question banks: which of them is current, which are shown as tabs, and in which order.
 * Draw it with `<BankStrip :switcher>`.
 */
export function useBankSwitcher({
  entryId,
  reload,
  mode = "feature",
}: BankSwitcherOptions) {
  const isCentre = mode === "centre";
  const user = useUserStore();
  const bankId = ref<Id | undefined>(entryId);
  const banks = shallowRef<BankListItem[]>(isCentre ? [] : readKeptBanks());
  const pickerOpen = ref(false);

  const shown = computed(() =>
    banks.value.filter(({ is_select }) => Number(is_select) === 1),
  );
  const position = computed(() =>
    shown.value.findIndex(({ id }) => sameValue(id, bankId.value)),
  );
  const activeTab = computed(() => Math.max(position.value, 0));

  let chosen = currentBank();
  function makeCurrent(id: Id) {
    bankId.value = id;
    shownBank = undefined;
    ignoreFailure(changeBank(id));
    chosen = currentBank();
  }

  function pickTab(index: number) {
    const bank = shown.value[index];
    const isCurrent = sameValue(bank?.id, bankId.value);
    if (!bank || (isCentre && isCurrent)) return;
    makeCurrent(bank.id);
    if (user.isLogin) writeStorage("question_back_type", isCentre ? 0 : 1);
    reload("tab");
  }

  /** Makes a list of banks the page's own. When the current bank is not shown in it, the first one takes over. */
  function adopt(list: BankListItem[]) {
    banks.value = list;
    writeStorage("qtopdata", list);
    const [first] = shown.value;
    if (!first || position.value >= 0) return;
    if (bankId.value === undefined) bankId.value = first.id;
    else makeCurrent(first.id);
  }

  /** The study centre's first bank and list. */
  function begin(id: Id | undefined, list: BankListItem[]) {
    bankId.value = id;
    chosen = currentBank();
    adopt(list);
  }

  /** Back from a feature page, which may have changed the list and chosen another bank. */
  function follow() {
    const bank = currentBank();
    // A login that has ended leaves no bank at all: the one shown stays.
    if (bank !== chosen) bankId.value = bank ?? bankId.value;
    chosen = bank;
    const kept = readKeptBanks();
    if (kept.length > 0) adopt(kept);
  }

  /** For the page that the study centre is about to open. */
  function keepBankList() {
    writeStorage("qtopdata", banks.value);
    writeStorage("question_back_type", 0);
  }

  function changeBanks(list: BankListItem[]) {
    banks.value = list;
    // The other pages read the list from here: an older one would undo this choice.
    writeStorage("qtopdata", list);
    if (!user.isLogin) return;
    writeStorage(unsavedKey, true);
    shownBank = bankId.value;
    ignoreFailure(saveBankList());
  }

  function reorder(from: number, to: number) {
    const list = [...banks.value];
    const [moved] = list.splice(from, 1);
    if (!moved || from === to) return;
    list.splice(to, 0, moved);
    changeBanks(list);
  }

  /** Shows a bank as a tab or hides it; the last one stays. */
  async function toggle(id: Id) {
    const list = banks.value.map((bank) => {
      const is_select = Number(bank.is_select) === 1;
      return {
        ...bank,
        is_select: sameValue(bank.id, id) ? !is_select : is_select,
      };
    });
    if (list.some(({ is_select }) => is_select)) {
      changeBanks(list);
      return;
    }
    await showMessage("至少保留一个题库");
    if (position.value >= 0) pickerOpen.value = false;
    else await closePicker();
  }

  async function closePicker() {
    const [first] = shown.value;
    if (!first) {
      await showMessage("至少选择一个题库");
      return;
    }
    pickerOpen.value = false;
    if (isCentre || position.value < 0) {
      makeCurrent(first.id);
      reload("picker");
    }
  }

  return reactive({
    mode,
    bankId,
    banks,
    shown,
    activeTab,
    pickerOpen,
    pickTab,
    reorder,
    toggle,
    closePicker,
    begin,
    follow,
    keepBankList,
  });
}

export type BankSwitcher = ReturnType<typeof useBankSwitcher>;
