import { PullRefresh } from "vant";
import { defineComponent, h } from "vue";
import type { PropType } from "vue";
import type { PageEntry } from "./pages";
import "vant/es/pull-refresh/style/index";

/** The pull-down gesture of the pages whose route allows it. */
export default defineComponent({
  props: { entry: { type: Object as PropType<PageEntry>, required: true } },
  emits: ["refresh"],
  setup(props, { emit, slots }) {
    return () =>
      h(
        PullRefresh,
        {
          modelValue: props.entry.refreshing,
          onRefresh: () => emit("refresh"),
        },
        slots,
      );
  },
});
