import type { PracticeSettings } from "@/common/api/question";
import { useBusy } from "@/common/composables/use_busy";
import { onPageReturn } from "@/common/composables/use_page_return";
import { usePracticeSettings } from "@/common/composables/use_practice_settings";
import { useUserStore } from "@/common/store/user_store";
import { goLogin } from "@/common/utils/navigation";
import { stayOnPage } from "@/common/utils/stay";
import { showMessage } from "@/platform/dialogs";
import { computed, reactive, ref, watch } from "vue";
import { offerMorePractice } from "./more_practice";
import { drawQuestions, type RangeRow } from "./setup_range";

interface SmartSetupOptions {
  /** The settings of a student who has none. */
  defaults: PracticeSettings;
  /** Where the settings keep the count and the mode of this practice. */
  countField:
    | "gwrongPracticeNum"
    | "weakPracticeNum"
    | "forgetPracticeNum"
    | "mindPracticeNum";
  modeField:
    | "wrongPracticemode"
    | "weakPracticemode"
    | "forgetPracticemode"
    | "mindPracticemode";
  /** Where they keep what was ticked at the last start. */
  rangeField?: "gwrongchooseIds" | "weakchooseIds";
  loadRange: (settings: PracticeSettings) => Promise<RangeRow[] | false>;
  draw: (rangeIds: string, count: number) => Promise<number[] | false>;
  /** A practice begins only with as many questions as were chosen; otherwise one will do. */
  needsFullCount?: boolean;
  shortageText: string;
  /** Where the student practises more; the study centre without it. */
  goPractise?: () => void;
  /** Opens the session. */
  open: (rangeIds: string, questionIds: number[]) => unknown;
}

/** A practice whose questions the server picks: how many, in which mode, and out of what. */
export function useSmartSetup(options: SmartSetupOptions) {
  const { defaults, countField, modeField } = options;
  const user = useUserStore();
  const { settings, load: readSettings, save } = usePracticeSettings(defaults);
  const count = computed({
    get: () => settings.value[countField] ?? 10,
    set: (value) => save({ [countField]: value }),
  });
  const mode = computed({
    get: () => settings.value[modeField],
    set: (value) => save({ [modeField]: value }),
  });
  const range = ref<RangeRow[]>([]);
  const state = ref<"idle" | "loading" | "ready" | "failed">("idle");

  async function load() {
    state.value = "loading";
    try {
      const isRead = await readSettings();
      if (isRead && !(count.value >= 10)) {
        save({
          [countField]: defaults[countField],
          [modeField]: defaults[modeField],
        });
      }
      const rows = isRead && (await options.loadRange(settings.value));
      range.value = rows || [];
      state.value = rows ? "ready" : "failed";
    } catch {
      state.value = "failed";
    }
  }
  watch(
    () => user.isLogin,
    (isLogin) => isLogin && load(),
    { immediate: true },
  );

  let returns = 0;
  // A bank may have been bought on the page that lay above. What the student has ticked stays.
  onPageReturn(async () => {
    const mine = ++returns;
    if (state.value !== "ready") return;
    const rows = await options
      .loadRange(settings.value)
      .catch(() => false as const);
    if (!rows || mine !== returns) return;
    const ticks = new Map(range.value.map((row) => [row.id, row.is_select]));
    range.value = rows.map((row) => ({
      ...row,
      is_select: ticks.get(row.id) ?? row.is_select,
    }));
  });

  const [start, starting] = useBusy(async () => {
    if (!user.isLogin) {
      goLogin();
      return;
    }
    // Without the range nobody can say whether there are enough questions.
    const stay = stayOnPage();
    if (state.value === "failed") await stay(load());
    if (state.value !== "ready") return;
    const drawn = await stay(
      drawQuestions(
        range.value,
        options.needsFullCount ? count.value : 1,
        (rangeIds) => options.draw(rangeIds, count.value),
      ),
    );
    if (drawn.outcome === "ready") {
      if (options.rangeField) {
        save({ [options.rangeField]: drawn.rangeIds });
      }
      await options.open(drawn.rangeIds, drawn.questionIds);
    } else if (drawn.outcome === "unticked") {
      await showMessage("请选择出题范围");
    } else if (drawn.outcome === "shortage") {
      await offerMorePractice(options.shortageText, options.goPractise);
    }
  });

  return reactive({ count, mode, range, state, load, start, starting });
}

export type SmartSetup = ReturnType<typeof useSmartSetup>;
