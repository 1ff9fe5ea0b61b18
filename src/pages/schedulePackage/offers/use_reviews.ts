/*
 * Loads the reviews of one target page by page and takes their total from the same replies.
 */
import type { Id } from "@/common/api/endpoint";
import { scheduleCommentList } from "@/common/api/schedule_comment";
import { usePagedList } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { ref } from "vue";

/** What students say of a course (1), a teacher (2) or a campus (3), and how many do. */
export function useReviews(type: number, target: Id) {
  // Undefined until a reply has come, which tells "not known yet" from 0.
  const count = ref<number>();
  const paged = usePagedList(scheduleCommentList, {
    defaultParam: { m_id: merchantId(), target_id: target, type },
    transform: (reply) => {
      count.value = Number(reply.total) || 0;
      // The nested user is flattened into its review, with empty strings where it is missing.
      return (reply.data ?? []).map(({ user, ...review }) => ({
        ...review,
        avatar: user?.avatar ?? "",
        nickname_two: user?.nickname_two ?? "",
      }));
    },
  });
  return { count, paged };
}
