import type { Id } from "@/common/api/endpoint";
import type { LiveSession } from "@/common/api/live";
import { productCategory, type Category } from "@/common/api/product";
import {
  questionIndex,
  questionQuestionNames,
  type BankListItem,
} from "@/common/api/question";
import { indexGetGoodsSetStyle } from "@/common/api/shop_index";
import {
  isBankListUnsaved,
  readKeptBanks,
  saveBankList,
  type BankSwitcher,
} from "@/common/composables/use_bank_switcher";
import { askRecentLives, useRecentLives } from "@/common/composables/use_live";
import {
  currentBank,
  isBankSuggested,
  isBankUnsaved,
} from "@/common/store/current_bank";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { askAhead } from "@/common/utils/ask_ahead";
import { alertError, errorMessage } from "@/common/utils/errors";
import { findCurrentBank, saveCurrentBank } from "@/common/utils/bank_record";
import { categoryKinds } from "@/common/utils/product_routes";
import { sameValue } from "@/common/utils/same_value";
import { readStoredNumber, writeStorage } from "@/platform/storage";
import { ref, shallowRef } from "vue";

/** The design of the dashboard, chosen by the merchant. */
export type DashboardTemplate = 0 | 1 | 2;

/** The design seen last; what is asked for ahead most likely has it again. */
const styleKey = "question_main_style";

export function dashboardBody(id: Id, style_version: number) {
  return {
    m_id: merchantId(),
    id,
    version: 2,
    page: 1,
    style_version,
  } as const;
}

/** What the study centre loads once, and which bank it begins with. */
export function useStudyCentre(bank: BankSwitcher, entryId: Id | undefined) {
  /** Absent until it is known: the dashboards are asked for by template. */
  const template = ref<DashboardTemplate>();
  const categories = shallowRef<Category[]>([]);
  const sessions = shallowRef<LiveSession[]>([]);
  useRecentLives(sessions);
  const state = ref<"loading" | "banks" | "categories" | "empty" | "error">(
    "loading",
  );
  const error = ref("");
  const m_id = merchantId();

  async function loadTemplate() {
    const style = await indexGetGoodsSetStyle({ m_id }).catch(() => undefined);
    const chosen = Number(style && style.question_main_style);
    template.value = chosen === 1 || chosen === 2 ? chosen : 0;
    writeStorage(styleKey, template.value);
  }

  async function loadCategories() {
    const body = { m_id, product_type: categoryKinds.questionBanks };
    const reply = await productCategory(body).catch(() => undefined);
    if (Array.isArray(reply)) categories.value = reply;
  }

  async function loadSessions() {
    try {
      sessions.value = (await askRecentLives()) || sessions.value;
    } catch (failure) {
      // Without a network the page itself says so.
      await bankChosen;
      if (state.value !== "error") await alertError(failure);
    }
  }

  /**
   * Most likely the bank to begin with; the server may know of a newer choice. What only the merchant has named may
   * have to be bought, which nobody wants to hear who has another.
   */
  const likely =
    entryId ??
    (useUserStore().isLogin && isBankSuggested() ? undefined : currentBank());

  /** The list as the student has left it on a feature page or before it could be saved. */
  function keptList(): BankListItem[] {
    const isUnsaved = isBankListUnsaved();
    const isLatest = isUnsaved || readStoredNumber("question_back_type") === 1;
    writeStorage("question_back_type", 0);
    if (isUnsaved) saveBankList().catch(() => undefined);
    return isLatest ? readKeptBanks() : [];
  }

  async function askList(id: Id | undefined): Promise<BankListItem[]> {
    const reply = await questionQuestionNames({ m_id, id, cat_id: 0 });
    return (reply && reply.list) || [];
  }

  function holds(list: BankListItem[], wanted: Id | undefined) {
    return list.some(
      ({ id, is_select }) => Number(is_select) === 1 && sameValue(id, wanted),
    );
  }

  const kept = keptList();
  let earlyList = kept.length > 0 ? undefined : askList(likely);
  earlyList?.catch(() => undefined);
  const dashboard = askAhead(questionIndex);
  if (likely !== undefined) {
    dashboard.ahead(dashboardBody(likely, readStoredNumber(styleKey)));
  }

  async function loadList(wanted: Id | undefined): Promise<BankListItem[]> {
    if (holds(kept, wanted)) return kept;
    const isNew = isBankUnsaved();
    const early = earlyList;
    earlyList = undefined;
    const list = await (early ?? askList(wanted));
    if (holds(list, wanted)) return list;
    // Once the server knows of the bank, the list holds it too.
    if (isNew) await saveCurrentBank().catch(() => undefined);
    return isNew || (early && likely !== wanted) ? askList(wanted) : list;
  }

  async function loadBanks(): Promise<void> {
    const wanted = entryId ?? (await findCurrentBank());
    if (wanted === undefined && useUserStore().isLogin) {
      await categoriesLoaded;
      if (categories.value.length > 0) {
        state.value = "categories";
        return;
      }
    }
    bank.begin(wanted, await loadList(wanted));
    if (bank.shown.length > 0) {
      state.value = "banks";
      return;
    }
    await categoriesLoaded;
    state.value = categories.value.length > 0 ? "categories" : "empty";
  }

  async function chooseBank() {
    state.value = "loading";
    try {
      await loadBanks();
    } catch (failure) {
      error.value = errorMessage(failure);
      state.value = "error";
    }
  }

  void loadTemplate();
  const categoriesLoaded = loadCategories();
  const bankChosen = chooseBank();
  void loadSessions();

  return {
    template,
    categories,
    sessions,
    state,
    error,
    chooseBank,
    askDashboard: dashboard.ask,
  };
}
