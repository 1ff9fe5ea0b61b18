import { useUserStore } from "@/common/store/user_store";
import { useCurrentPage } from "@/platform/pages";
import { ref, type Ref } from "vue";
import { onStudentChange } from "./use_page_return";

const kept = new Map<string, string>();

/** What the student types on a page that may ask for a login: this opens the page anew, and the text is still there. */
export function useTypedText(): Ref<string> {
  const user = useUserStore();
  const { path } = useCurrentPage().route;
  const text = ref(kept.get(path) ?? "");
  kept.delete(path);
  onStudentChange(() => {
    if (user.isLogin) kept.set(path, text.value);
  });
  return text;
}
