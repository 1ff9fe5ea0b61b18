import type { Id } from "@/common/api/endpoint";
import {
  vipLevelDetail,
  vipLevelList,
  type MemberLevel,
  type SavingCard,
} from "@/common/api/vip_level";
import {
  onStudentChange,
  useLongAbsence,
} from "@/common/composables/use_page_return";
import { useRequest } from "@/common/composables/use_request";
import { merchantId } from "@/common/store/global_store";
import { alertError } from "@/common/utils/errors";
import { sameValue } from "@/common/utils/same_value";
import { onPageShow } from "@/platform/pages";
import { computed, reactive, ref } from "vue";

export type ItemKind = "level" | "card";

/** The member levels and saving cards of the shop, and the one that the student looks at. */
export function useMemberCentre(first: { kind: ItemKind; id: Id }) {
  const m_id = merchantId();
  const {
    data: offers,
    state,
    run,
  } = useRequest(vipLevelList, {
    defaultParam: { m_id },
    // It is of the time before the purchase that brought the new list.
    successCallBack: () => (detail.value = undefined),
  });
  const { data: detail, run: loadDetail } = useRequest(vipLevelDetail, {
    auto: false,
    errorCallBack: alertError,
  });

  const levels = computed((): MemberLevel[] => offers.value?.list ?? []);
  const cards = computed((): SavingCard[] => offers.value?.cards ?? []);
  const tabs = computed(() =>
    [
      { kind: "level" as const, name: "会员", has: levels.value.length > 0 },
      { kind: "card" as const, name: "省钱", has: cards.value.length > 0 },
    ].filter(({ has }) => has),
  );

  const wanted = ref(first);
  const tab = computed(() =>
    Math.max(
      0,
      tabs.value.findIndex(({ kind }) => kind === wanted.value.kind),
    ),
  );
  const kind = computed(() => tabs.value[tab.value]?.kind ?? "level");
  const items = computed(() =>
    kind.value === "level" ? levels.value : cards.value,
  );
  const position = computed(() =>
    Math.max(
      0,
      items.value.findIndex(({ id }) => sameValue(id, wanted.value.id)),
    ),
  );

  /** Never another level than the one in view, however its details fare: it is what gets bought. */
  const level = computed(() => {
    if (kind.value !== "level") return undefined;
    const listed = levels.value[position.value];
    return sameValue(detail.value?.id, listed?.id) ? detail.value : listed;
  });
  const card = computed(() =>
    kind.value === "card" ? cards.value[position.value] : undefined,
  );

  function openTab(index: number) {
    wanted.value = { kind: tabs.value[index]?.kind ?? "level", id: 0 };
  }
  function show(index: number) {
    const id = items.value[index]?.id;
    if (id === undefined || index === position.value) return;
    wanted.value = { kind: kind.value, id };
    if (kind.value === "level") void loadDetail({ m_id, id });
  }

  /** What is in view stays there, also when it stands elsewhere in the new list. */
  function load() {
    const id = items.value[position.value]?.id;
    if (id !== undefined) wanted.value = { kind: kind.value, id };
    return run();
  }
  onStudentChange(load);
  // The coupons of a saving card change with the week.
  const wasAway = useLongAbsence();
  onPageShow(() => void (wasAway() && load()));

  return reactive({
    offers,
    state,
    load,
    levels,
    cards,
    tabs,
    tab,
    openTab,
    position,
    show,
    level,
    card,
  });
}

export type MemberCentreState = ReturnType<typeof useMemberCentre>;
