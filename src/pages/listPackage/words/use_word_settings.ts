/** How the student wants to learn words: one record on the server, which is saved whole with every change. */
import { wordUserSetting, type WordStudySettings } from "@/common/api/word";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { alertError } from "@/common/utils/errors";
import { saveNewest } from "@/common/utils/save_newest";
import { computed, ref, shallowRef } from "vue";

/** Words that each practice draws. */
export const wordCounts = [
  { mode: "eglishExplain", label: "看英选义", field: "eglishExplanNum" },
  { mode: "chinesechose", label: "中文选词", field: "chinesechosenum" },
  { mode: "wordexplan", label: "听音选义", field: "wordexplannum" },
  { mode: "followread", label: "跟读填空", field: "followreadnum" },
  { mode: "fillword", label: "填空拼写", field: "fillwordnum" },
  { mode: "wordmoxie", label: "单词默写", field: "wordmoxienum" },
] as const;

export type WordCountField = (typeof wordCounts)[number]["field"];

export const fewestWords = 10;
export const mostWords = 60;

type SettingsRecord = Partial<WordStudySettings>;

/**
 * The newest that is known of one login's record. All pages share it: one that was covered for a while would bring
 * back an old copy.
 */
const known = shallowRef<{ token?: string; record: SettingsRecord }>();
const ofThisLogin = () =>
  known.value?.token === useUserStore().token ? known.value : undefined;

let newest: WordStudySettings;
/** One after the other: on a slow network an older choice would arrive last, and stay. */
const save = saveNewest(() =>
  wordUserSetting({
    m_id: merchantId(),
    set_type: "set",
    word_setting: newest,
  }),
);

/** Students who have never saved settings get an empty reply, in whichever form. */
const asRecord = (reply: unknown): SettingsRecord =>
  typeof reply === "object" && reply !== null && !Array.isArray(reply)
    ? reply
    : {};

/**
 * Reads the settings at once. `defaults` are shown until then, and fill the gaps of the record. `keep` gets the
 * record when it was read and before it is saved.
 */
export function useWordSettings(
  defaults: WordStudySettings,
  keep?: (record: WordStudySettings) => void,
) {
  /** Made before the record was there to take them. */
  const changes = shallowRef<SettingsRecord>({});
  const record = computed<WordStudySettings>(() => ({
    ...defaults,
    ...ofThisLogin()?.record,
    ...changes.value,
  }));
  const saves = ref(0);

  let reading: Promise<boolean> | undefined;
  /** False when the request layer has dealt with a refusal. */
  function read(): Promise<boolean> {
    const before = ofThisLogin();
    const { token } = useUserStore();
    reading ??= wordUserSetting({ m_id: merchantId(), set_type: "get" })
      .then((reply) => {
        if (reply === false || token !== useUserStore().token) return false;
        // What was saved meanwhile is newer.
        if (ofThisLogin() === before) {
          known.value = { token, record: asRecord(reply) };
        }
        keep?.(record.value);
        return true;
      })
      .finally(() => (reading = undefined));
    return reading;
  }

  async function set<K extends keyof WordStudySettings>(
    field: K,
    value: WordStudySettings[K],
  ): Promise<void> {
    changes.value = { ...changes.value, [field]: value };
    saves.value++;
    try {
      // Saved without it, the defaults would replace all that the student has ever chosen.
      if (!ofThisLogin() && !(await read())) return;
      newest = record.value;
      known.value = { token: useUserStore().token, record: newest };
      changes.value = {};
      keep?.(newest);
      await save();
    } catch (error) {
      void alertError(error);
    } finally {
      saves.value--;
    }
  }

  function step(field: WordCountField, by: 10 | -10): void {
    const count = Number(record.value[field]);
    if (by < 0 ? count > fewestWords : count < mostWords) {
      void set(field, count + by);
    }
  }

  // The defaults do until the next change, which asks again.
  void read().catch(() => undefined);

  return { record, set, step, isSaving: computed(() => saves.value > 0) };
}

export type WordSettings = ReturnType<typeof useWordSettings>;
