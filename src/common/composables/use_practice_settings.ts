/**
 * The user's practice settings: one record on the server that several pages edit, each a part of it. All pages
 * share what is known of it, and a change is merged into that, so that no page undoes another's choices.
 */
import type { PracticeSettings } from "@/common/api/question";
import { userUserSetting } from "@/common/api/user";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { goLogin } from "@/common/utils/navigation";
import { showToast } from "@/platform/dialogs";
import { readStorage, writeStorage } from "@/platform/storage";
import { computed, shallowRef } from "vue";

type SettingsRecord = Partial<PracticeSettings>;

export const basicPracticeSettings: PracticeSettings = {
  nightType: 0,
  nextQuestion: 0,
  autoAnswer: 0,
  practiceNum: 10,
  wrongNum: 10,
  practicetype: 0,
  practicemode: 2,
};

export const smartPracticeSettings = {
  ...basicPracticeSettings,
  forgetPracticeNum: 10,
  forgetPracticemode: 2,
  weakPracticeNum: 10,
  weakPracticemode: 2,
  mindPracticeNum: 10,
  mindPracticemode: 2,
} satisfies PracticeSettings;

/** The copy on the device; the study centre and the question widgets look here first. */
const storageKey = "Question";

/** What the server holds, with the changes made here; of one login only. */
const known = shallowRef<{
  token: string | undefined;
  record: SettingsRecord;
}>();
let reading: Promise<SettingsRecord | false> | undefined;
let lastWrite: Promise<unknown> = Promise.resolve();

function knownRecord(): SettingsRecord | undefined {
  const { token } = useUserStore();
  return known.value?.token === token ? known.value?.record : undefined;
}

/** A user without settings gets an empty reply, in whichever form. */
function asRecord(value: unknown): SettingsRecord {
  return typeof value === "object" && value !== null && !Array.isArray(value)
    ? value
    : {};
}

async function fetchRecord(): Promise<SettingsRecord | false> {
  const user = useUserStore();
  // A page that opens right after a change must see it.
  await lastWrite;
  const { token } = user;
  const before = known.value;
  const reply = await userUserSetting({ set_type: "get", m_id: merchantId() });
  if (reply === false || user.token !== token) return false;
  // A change made meanwhile is newer than this reply.
  if (known.value === before) known.value = { token, record: asRecord(reply) };
  return knownRecord() ?? false;
}

function readRecord(): Promise<SettingsRecord | false> {
  reading ??= fetchRecord().finally(() => (reading = undefined));
  return reading;
}

function writeRecord(
  record: SettingsRecord & PracticeSettings,
): Promise<unknown> {
  const user = useUserStore();
  const { token } = user;
  known.value = { token, record };
  writeStorage(storageKey, record);
  // One after the other: the last choice must be the last to arrive.
  lastWrite = lastWrite
    .then(() =>
      user.token === token
        ? userUserSetting({
            set_type: "set",
            setting: record,
            m_id: merchantId(),
          })
        : undefined,
    )
    .catch(() => undefined);
  return lastWrite;
}

/**
 * For sessions, which only read: the settings as the server has them. `false` when the request layer has dealt
 * with a refusal; other failures are thrown.
 */
export async function readPracticeSettings(): Promise<
  PracticeSettings | false
> {
  const record = await readRecord();
  return record && { ...basicPracticeSettings, ...record };
}

/** The copy on the device; empty while there is none. */
export function keptPracticeSettings(): SettingsRecord {
  return asRecord(readStorage(storageKey));
}

/** For pages that start a chapter: the copy on the device, else the server's record, which becomes the copy. */
export async function practiceSettingsAtHand(): Promise<
  PracticeSettings | false
> {
  const copy = keptPracticeSettings();
  if (Object.keys(copy).length > 0) {
    return { ...basicPracticeSettings, ...copy };
  }
  const record = await readPracticeSettings();
  if (record) writeStorage(storageKey, record);
  return record;
}

/**
 * For pages that edit settings. `defaults` is the record of a user who has none, and fills the gaps of an older
 * one.
 */
export function usePracticeSettings<D extends PracticeSettings>(defaults: D) {
  /** Choices that wait for the record they are merged into; shown at once. */
  const waiting = shallowRef<SettingsRecord>({});
  const settings = computed<D>(() => ({
    ...defaults,
    ...knownRecord(),
    ...waiting.value,
  }));

  /** Reads the record and completes it on the server. False when it could not be read; nothing is saved then. */
  async function load(): Promise<boolean> {
    const record = await readRecord().catch(() => false as const);
    if (!record) return false;
    if (Object.keys(defaults).some((field) => !(field in record))) {
      void writeRecord({ ...defaults, ...record });
    }
    return true;
  }

  /** Resolves once the server has been told. Pages need not wait: whoever reads the record does. */
  async function save(patch: SettingsRecord): Promise<void> {
    if (!useUserStore().isLogin) {
      goLogin();
      return;
    }
    waiting.value = { ...waiting.value, ...patch };
    const record =
      knownRecord() ?? (await readRecord().catch(() => false as const));
    // Other choices may have been saved while this one waited.
    const latest = record && (knownRecord() ?? record);
    waiting.value = {};
    if (latest) await writeRecord({ ...defaults, ...latest, ...patch });
    else showToast("设置未保存，请检查网络后重试");
  }

  return { settings, load, save };
}
