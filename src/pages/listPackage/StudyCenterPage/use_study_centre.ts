import type { Id } from "@/common/api/endpoint";
import { liveRecentLiveList, type LiveSession } from "@/common/api/live";
import { productCategory, type Category } from "@/common/api/product";
import { questionQuestionNames } from "@/common/api/question";
import { indexGetGoodsSetStyle } from "@/common/api/shop_index";
import { userGetLastQuestionId } from "@/common/api/user";
import {
  readKeptBanks,
  type BankSwitcher,
} from "@/common/composables/use_bank_switcher";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { alertError, errorMessage } from "@/common/utils/errors";
import { sameValue } from "@/common/utils/same_value";
import { readStoredNumber, writeStorage } from "@/platform/storage";
import { ref, shallowRef } from "vue";

/** The design of the dashboard, chosen by the merchant. */
export type DashboardTemplate = 0 | 1 | 2;

/** What the study centre loads once, and which bank it begins with. */
export function useStudyCentre(bank: BankSwitcher, entryId: Id | undefined) {
  /** Absent until it is known: the dashboards are asked for by template. */
  const template = ref<DashboardTemplate>();
  const categories = shallowRef<Category[]>([]);
  const sessions = shallowRef<LiveSession[]>([]);
  const state = ref<"loading" | "banks" | "categories" | "empty" | "error">(
    "loading",
  );
  const error = ref("");
  const m_id = merchantId();

  async function loadTemplate() {
    const style = await indexGetGoodsSetStyle({ m_id }).catch(() => undefined);
    const chosen = Number(style && style.question_main_style);
    template.value = chosen === 1 || chosen === 2 ? chosen : 0;
  }

  async function loadCategories() {
    const body = { m_id, product_type: 4 };
    const reply = await productCategory(body).catch(() => undefined);
    if (Array.isArray(reply)) categories.value = reply;
  }

  async function loadSessions() {
    try {
      const reply = await liveRecentLiveList({ m_id, page: 1, limit: 4 });
      if (reply) sessions.value = reply.data ?? [];
    } catch (failure) {
      // Without a network the page itself says so.
      await bankChosen;
      if (state.value !== "error") await alertError(failure);
    }
  }

  async function lastBank(): Promise<Id | undefined> {
    const saved =
      useUserStore().isLogin && (await userGetLastQuestionId({ m_id }));
    if (Number(saved) > 0) return Number(saved);
    return readStoredNumber("q_id") || undefined;
  }

  async function loadBanks(): Promise<void> {
    const wanted = entryId ?? (await lastBank());
    if (wanted === undefined && useUserStore().isLogin) {
      await categoriesLoaded;
      if (categories.value.length > 0) {
        state.value = "categories";
        return;
      }
    }
    // A feature page has switched the bank: its list is the latest.
    const kept =
      readStoredNumber("question_back_type") === 1 ? readKeptBanks() : [];
    writeStorage("question_back_type", 0);
    let list = kept;
    if (!kept.some(({ id }) => sameValue(id, wanted))) {
      const reply = await questionQuestionNames({
        m_id,
        id: wanted,
        cat_id: 0,
      });
      list = (reply && reply.list) || [];
    }
    bank.bankId = wanted;
    bank.adopt(list);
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

  return { template, categories, sessions, state, error, chooseBank };
}
