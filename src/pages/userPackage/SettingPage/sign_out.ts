import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { loginPage } from "@/common/utils/main_pages";
import { openPage } from "@/common/utils/navigation";

/** Ends the session here, and leads to the ordinary login, also in college mode. */
export async function signOut(): Promise<void> {
  await useUserStore().logout();
  openPage(loginPage, "navigateTo", { store_id: merchantId() });
}
