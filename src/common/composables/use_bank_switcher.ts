import type { Id } from "@/common/api/endpoint";
import {
  questionJoinQuestionLastID,
  questionJoinQuestionLog,
  type BankListItem,
} from "@/common/api/question";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { errorMessage } from "@/common/utils/errors";
import { sameValue } from "@/common/utils/same_value";
import { showMessage, showToast } from "@/platform/dialogs";
import { readStorage, writeStorage } from "@/platform/storage";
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

/** Quick changes must reach the server in their order, or an older one would be the last. */
let lastSave: Promise<unknown> = Promise.resolve();
function saveInOrder<T>(save: () => Promise<T>): Promise<T> {
  const saved = lastSave.then(save);
  lastSave = saved.catch(() => undefined);
  return saved;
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

  /** The current bank is remembered on the server, where the next study centre looks for it. */
  function saveCurrent() {
    const id = bankId.value;
    if (!user.isLogin || id === undefined) return Promise.resolve();
    return saveInOrder(() =>
      questionJoinQuestionLastID({ m_id: merchantId(), id }),
    );
  }

  function pickTab(index: number) {
    const bank = shown.value[index];
    const isCurrent = sameValue(bank?.id, bankId.value);
    if (!bank || (isCentre && isCurrent)) return;
    bankId.value = bank.id;
    if (user.isLogin) {
      writeStorage("question_back_type", isCentre ? 0 : 1);
      saveCurrent().catch(() => undefined);
    }
    reload("tab");
  }

  /** Makes a list of banks the page's own. When the current bank is not shown in it, the first one takes over. */
  function adopt(list: BankListItem[]) {
    banks.value = list;
    writeStorage("qtopdata", list);
    const [first] = shown.value;
    if (!first || position.value >= 0) return;
    const replaced = bankId.value !== undefined;
    bankId.value = first.id;
    if (replaced) saveCurrent().catch(() => undefined);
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
    saveInOrder(() =>
      questionJoinQuestionLog({
        m_id: merchantId(),
        id: bankId.value,
        content: list,
      }),
    ).catch(() => undefined);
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
    if (isCentre || position.value < 0) {
      bankId.value = first.id;
      try {
        if ((await saveCurrent()) === false) return;
      } catch (error) {
        void showToast(errorMessage(error));
        return;
      }
      reload("picker");
    }
    pickerOpen.value = false;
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
    adopt,
    keepBankList,
  });
}

export type BankSwitcher = ReturnType<typeof useBankSwitcher>;
