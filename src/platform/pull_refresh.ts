/*
 * Wraps Vant's pull-to-refresh around a page's slots. The loading state is only read from the
 * entry, so whoever hears "refresh" has to change it there.
 */
import { PullRefresh } from "vant/es/pull-refresh";
import { defineComponent, h, ref } from "vue";
import type { PropType } from "vue";
import type { PageEntry } from "./pages";
import "vant/es/pull-refresh/style/index";
import "./pull_refresh.css";

/** The pull-down gesture of the pages whose route allows it. */
export default defineComponent({
  props: { entry: { type: Object as PropType<PageEntry>, required: true } },
  emits: ["refresh"],
  setup(props, { emit, slots }) {
    const pulled = ref(0);
    return () =>
      h(
        PullRefresh,
        {
          class: [
            "pull-refresh",
            props.entry.route.customBar && "pull-refresh--own-bar",
          ],
          style: { "--pulled": `${pulled.value}px` },
          modelValue: props.entry.refreshing,
          // The distance goes into a ref that the render function reads, so each change renders
          // again and updates --pulled for the styles.
          onChange: ({ distance }: { distance: number }) =>
            (pulled.value = distance),
          onRefresh: () => emit("refresh"),
        },
        slots,
      );
  },
});
