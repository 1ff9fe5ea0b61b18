import type { PageRef } from "@/common/api/shop_index";
import { confirmBank, currentBank } from "@/common/store/current_bank";
import { reLaunch, switchTab } from "@/platform/pages";
import { writeStorage } from "@/platform/storage";
import { changeBank } from "./bank_record";
import {
  bankProduct,
  courseList,
  homeTab,
  isTab,
  studyCenter,
  studyTab,
} from "./main_pages";
import { alertOrLogin, openPage } from "./navigation";
import { productRoutes, productTypes } from "./product_routes";
import { stayOnPage } from "./stay";

/** Makes a question bank the current one, then opens the study centre with it. An action for `useBusy`. */
export async function enterQuestionBank(
  id: number | string,
  page = studyCenter,
): Promise<void> {
  // The kept list of banks may lack this one.
  writeStorage("question_back_type", 0);
  if (Number(id) > 0) {
    const stay = stayOnPage();
    const before = currentBank();
    const accepted = await stay(changeBank(id));
    // The study centre goes on with the bank that the server has kept.
    if (!accepted && before && currentBank() === Number(id))
      confirmBank(before);
    // A bank that was tapped meanwhile opens by itself.
    if (!accepted || currentBank() !== Number(id)) return;
  }
  reLaunch(page);
}

/** Opens the page where a product is looked at, and bought. */
export function openProduct(
  id: number | string,
  type: number | string | undefined,
): void {
  const route =
    Number(type) === productTypes.questionBank
      ? bankProduct
      : productRoutes[Number(type)];
  if (route) openPage(route, "navigateTo", { id });
}

/** The same for what the student has, or comes to practise: a question bank becomes the current one instead. */
export async function goProduct(
  id: number | string,
  type: number | string | undefined,
): Promise<void> {
  if (Number(type) === productTypes.questionBank) {
    await enterQuestionBank(id, studyTab).catch(alertOrLogin);
    return;
  }
  openProduct(id, type);
}

/** Opens the destination of a banner, an advert or a menu entry. */
export async function goPageLink(
  page: PageRef | null | undefined,
  param: number | string | undefined,
): Promise<void> {
  // The study centre must load its banks anew instead of restoring the list it kept.
  writeStorage("question_back_type", 0);
  if (!page?.path_url) return;
  const { path_url: path } = page;
  if (path === homeTab) {
    reLaunch(path);
  } else if (path === studyTab) {
    await enterQuestionBank(param ?? "").catch(alertOrLogin);
  } else if (isTab(path)) {
    switchTab(path);
  } else if (path === courseList) {
    openPage(path, "navigateTo", { product_type: page.default_param });
  } else {
    openPage(path, "navigateTo", {
      id: param ?? "",
      product_type: Number(page.default_param) || undefined,
    });
  }
}
