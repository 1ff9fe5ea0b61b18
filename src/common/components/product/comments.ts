import { commentList } from "@/common/api/comment";
import type { Id } from "@/common/api/endpoint";
import { usePagedList } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { ref } from "vue";

/** The reviews of a product, and how many there are in all. */
export function useComments(productId: Id) {
  const count = ref<number>();
  const paged = usePagedList(commentList, {
    defaultParam: { m_id: merchantId(), product_id: productId },
    transform: (reply) => {
      count.value = Number(reply.count) || 0;
      return reply.data;
    },
  });
  return { count, paged };
}
