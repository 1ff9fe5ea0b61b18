/**
 * The user's practice settings: one record on the server that several pages edit, each a part of it. What the
 * student changes counts on the device at once and is merged into the record when that can be sent.
 */
import type { PracticeSettings } from "@/common/api/question";
import { userUserSetting } from "@/common/api/user";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { goLogin } from "@/common/utils/navigation";
import { saveNewest } from "@/common/utils/save_newest";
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

/** The whole record, for widgets that only look something up. */
const storageKey = "Question";
/** The student's choices that the server has not confirmed; they outlive the app. */
const changesKey = "Question_unsaved";

interface Known {
  token: string | undefined;
  /** As the server has it; absent until it has been read. */
  record?: SettingsRecord;
  changes: SettingsRecord;
  /** What a record must hold for the pages that were opened. */
  defaults: SettingsRecord;
}

/** Of one login only. */
const latest = shallowRef<Known>();

function known(): Known {
  const { token } = useUserStore();
  if (latest.value?.token === token && latest.value) return latest.value;
  return { token, changes: asRecord(readStorage(changesKey)), defaults: {} };
}

function learn(news: Partial<Known>): void {
  const now = { ...known(), ...news };
  latest.value = now;
  const isSaved = Object.keys(now.changes).length === 0;
  writeStorage(changesKey, isSaved ? undefined : now.changes);
  if (now.record) writeStorage(storageKey, { ...now.record, ...now.changes });
}

/** A user without settings gets an empty reply, in whichever form. */
function asRecord(value: unknown): SettingsRecord {
  return typeof value === "object" && value !== null && !Array.isArray(value)
    ? value
    : {};
}

let reading: { token?: string; reply: Promise<boolean> } | undefined;

/** False when the request layer has dealt with a refusal. */
function askRecord(): Promise<boolean> {
  const { token, record } = known();
  if (reading && reading.token === token) return reading.reply;
  const ask = async () => {
    const body = { set_type: "get", m_id: merchantId() } as const;
    const reply = await userUserSetting(body);
    if (reply === false || useUserStore().token !== token) return false;
    // A save that has ended meanwhile is newer than this reply.
    if (known().record === record) {
      // Nothing that was there goes missing with an empty reply.
      learn({ record: { ...record, ...asRecord(reply) } });
    }
    return true;
  };
  const mine = {
    token,
    reply: ask().finally(() => {
      if (reading === mine) reading = undefined;
    }),
  };
  reading = mine;
  return mine.reply;
}

/**
 * Asks the server, which may know of choices made on another phone. Nobody waits for it while it lacks the
 * student's newest choice.
 */
async function readRecord(): Promise<boolean> {
  const { record, changes } = known();
  return record && Object.keys(changes).length > 0 ? true : askRecord();
}

function isSaved({ record, changes, defaults }: Known): boolean {
  return (
    !!record &&
    Object.keys(changes).length === 0 &&
    Object.keys(defaults).every((field) => field in record)
  );
}

/** Sends what the server lacks. What has failed goes out with the next choice or the next practice. */
const send = saveNewest(async () => {
  // The record is saved whole: an old copy would undo what was chosen on another phone.
  if (isSaved(known()) || !(await askRecord()) || isSaved(known())) return;
  const { token, record, changes, defaults } = known();
  const setting = {
    ...basicPracticeSettings,
    ...defaults,
    ...record,
    ...changes,
  };
  const reply = await userUserSetting({
    set_type: "set",
    setting,
    m_id: merchantId(),
  });
  if (reply === false || useUserStore().token !== token) return;
  const since = Object.entries(known().changes).filter(
    ([field, value]) => value !== changes[field as keyof SettingsRecord],
  );
  learn({ record: setting, changes: Object.fromEntries(since) });
});
const sendQuietly = () => void send().catch(() => undefined);

/** Takes a change at once, wherever it is made. */
export function savePracticeSettings(patch: SettingsRecord): void {
  learn({ changes: { ...known().changes, ...patch } });
  sendQuietly();
}

/**
 * For sessions, which only read. `false` when the request layer has dealt with a refusal; other failures are thrown.
 */
export async function readPracticeSettings(): Promise<
  PracticeSettings | false
> {
  if (!(await readRecord())) return false;
  sendQuietly();
  const { record, changes } = known();
  return { ...basicPracticeSettings, ...record, ...changes };
}

/** The copy on the device; empty while there is none. */
export function keptPracticeSettings(): SettingsRecord {
  return asRecord(readStorage(storageKey));
}

/** For pages that start a chapter: what the device knows is enough, as the session reads the record anew. */
export async function practiceSettingsAtHand(): Promise<
  PracticeSettings | false
> {
  const copy = keptPracticeSettings();
  if (Object.keys(copy).length === 0) return readPracticeSettings();
  return { ...basicPracticeSettings, ...copy, ...known().changes };
}

/**
 * For pages that edit settings. `defaults` is the record of a user who has none, and fills the gaps of an older
 * one.
 */
export function usePracticeSettings<D extends PracticeSettings>(defaults: D) {
  const settings = computed<D>(() => {
    const { record, changes } = known();
    return { ...defaults, ...record, ...changes };
  });

  /** Reads the record and completes it on the server. False when it could not be read. */
  async function load(): Promise<boolean> {
    if (!(await readRecord().catch(() => false))) return false;
    learn({ defaults: { ...known().defaults, ...defaults } });
    sendQuietly();
    return true;
  }

  function save(patch: SettingsRecord): void {
    if (useUserStore().isLogin) savePracticeSettings(patch);
    else goLogin();
  }

  return { settings, load, save };
}
