import type { Id } from "@/common/api/endpoint";
import { useUserStore } from "@/common/store/user_store";
import { useCurrentPage } from "@/platform/pages";
import { ref, watch, type Ref } from "vue";

/** `owner` is a student, or a session whose profile hasn't come yet. */
const kept = new Map<string, { text: string; owner: Id }>();

/**
 * What the student types on a page that may ask for a login: this opens the page anew, and the text is still there.
 * A guest's goes to whoever signs in, a student's to nobody else.
 */
export function useTypedText(): Ref<string> {
  const user = useUserStore();
  const { path } = useCurrentPage().route;
  const text = ref("");
  let aside = kept.get(path);
  kept.delete(path);
  let session = user.token;
  let owner: Id | undefined;
  watch(
    [() => user.token, () => user.userInfo?.id],
    ([token, student]) => {
      if (token && token !== session) {
        aside = { text: text.value, owner: owner ?? token };
        kept.set(path, aside);
        text.value = "";
      }
      session = token;
      owner = student ?? token ?? owner;
      if (aside && [token, student].includes(aside.owner)) {
        text.value ||= aside.text;
        aside = undefined;
      }
    },
    { immediate: true },
  );
  return text;
}
