/*
 * Holds the answer to one question while it is written or recorded, and sends it. Filling comes
 * first: it takes over the server's record, remembers the question and the student, and lays the
 * kept draft on top. From then on watchers store each change under those two ids. A recording is
 * uploaded as soon as it is made, and sending waits for its address.
 */
import type { Id } from "@/common/api/endpoint";
import {
  paidQaDetail,
  paidQaReply,
  type QaQuestion,
} from "@/common/api/paid_qa";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { returnAfterLogin } from "@/common/utils/login_return";
import { sureOnce } from "@/common/utils/sure_once";
import { uploadToObjectStorage } from "@/common/utils/upload";
import { registerSound } from "@/platform/files";
import { useCurrentPage } from "@/platform/pages";
import { reactive, ref, watch } from "vue";
import {
  forgetDraft,
  keepDraft,
  keepSound,
  readDraft,
  type AnswerDraft,
} from "./answer_drafts";

/**
 * Compares the server's record with what was sent, field by field. Pictures go out as one
 * comma-separated string but come back as a list, hence the join; missing fields count as empty.
 * `is_show` matters only if it was sent.
 */
async function hasArrived(answer: Parameters<typeof paidQaReply>[0]) {
  const { m_id, ask_id, reply_way, reply_text, reply_imgs, reply_audio } =
    answer;
  const now = await paidQaDetail({ m_id, ask_id });
  return (
    now &&
    Number(now.reply_way) === reply_way &&
    (now.reply_text ?? "") === reply_text &&
    (now.reply_imgs ?? []).join() === reply_imgs &&
    (now.reply_audio ?? "") === reply_audio &&
    (answer.is_show === undefined || Number(now.is_show) === answer.is_show)
  );
}

/** What is written or said in answer to `question`, while there is one. */
export function useAnswerForm(question: () => QaQuestion | undefined) {
  const user = useUserStore();
  const page = useCurrentPage();
  const form = reactive<AnswerDraft>({
    way: 1,
    text: "",
    pictures: [],
    voice: "",
    sound: "",
    isPrivate: false,
  });
  const askedId = ref<Id>(0);
  let student: Id | undefined;
  /** As the form was filled: that is no draft yet. */
  let untouched = "";

  // A `reply_way` of 0 keeps the way chosen in the form. Fields of the other way are emptied, so a
  // spoken answer brings no text along.
  function fill(asked: QaQuestion) {
    const way = Number(asked.reply_way);
    Object.assign(form, {
      way: way || form.way,
      text: way === 1 ? asked.reply_text : "",
      pictures: way === 1 ? [...(asked.reply_imgs ?? [])] : [],
      voice: way === 2 ? asked.reply_audio : "",
      sound: "",
      isPrivate: asked.id === askedId.value && form.isPrivate,
    });
    // Must follow the assignment above, which compares with the previous id: the private choice
    // survives a refill of the same question but not a change to another.
    askedId.value = asked.id;
    student = user.userInfo?.id;
    // Taken before the draft is laid on top, so that a restored draft counts as a change and is
    // kept.
    untouched = JSON.stringify(form);
    if (student) Object.assign(form, readDraft(student, asked.id));
  }

  // Synchronous, so that the form and `askedId` never lag behind the question and a draft can't
  // land under the wrong id.
  watch(question, (asked) => asked && fill(asked), {
    immediate: true,
    flush: "sync",
  });
  // Whoever changes everything back to the loaded state has no draft any more.
  watch(form, () => {
    if (!student) return;
    if (JSON.stringify(form) === untouched) forgetDraft(student, askedId.value);
    else keepDraft(student, askedId.value, form);
  });
  // A recording needs keeping only until it has an address; from then on the getter yields an
  // empty string.
  watch(
    () => (form.voice ? "" : form.sound),
    (unsent) => student && keepSound(student, askedId.value, unsent),
  );
  watch(
    () => user.token,
    (token) => {
      // Uses the student remembered when the form was filled, as the user's data may be gone along
      // with the token.
      if (!token && student && question()) returnAfterLogin(page, student, {});
    },
  );

  let upload: { sound: string; done: Promise<void> } | undefined;

  /** Once for each recording; one that has failed is uploaded anew. */
  function uploadSound(): Promise<void> {
    // Remembers which recording this upload is for, since a newer one may replace it in the form
    // meanwhile.
    const { sound } = form;
    if (!sound || form.voice) return Promise.resolve();
    if (upload?.sound === sound) return upload.done;
    const done = uploadToObjectStorage(registerSound(sound).path)
      .then((address) => {
        // The address of a recording that has been replaced is dropped.
        if (form.sound === sound) form.voice = address;
      })
      .finally(() => {
        // Clears only its own entry; a newer upload may have taken the place.
        if (upload?.sound === sound) upload = undefined;
      });
    upload = { sound, done };
    return done;
  }

  // The old address has to go, or `uploadSound` would return at once and the previous recording
  // would be sent.
  function record(sound: string) {
    Object.assign(form, { sound, voice: "" });
    // Sending the answer tries again, and says what is wrong.
    uploadSound().catch(() => undefined);
  }

  const once = sureOnce();

  /** False when the request layer has dealt with it. */
  async function send(): Promise<boolean> {
    // A failed upload rejects here, before anything has been sent.
    if (form.way === 2) await uploadSound();
    // Noted before the request: by the time it returns, the form may belong to another question.
    const answered = { student, id: askedId.value };
    const isText = form.way === 1;
    const answer = {
      m_id: merchantId(),
      ask_id: answered.id,
      reply_way: form.way,
      reply_text: isText ? form.text : "",
      reply_imgs: isText ? form.pictures.join() : "",
      reply_audio: isText ? "" : form.voice,
      ...(form.isPrivate && { is_show: 0 as const }),
    };
    // If only the school's word was lost, another try would put the same answer into the history again.
    const reply = await once(paidQaReply(answer), () => hasArrived(answer));
    // A refused answer keeps its draft.
    if (reply === false) return false;
    untouched = JSON.stringify(form);
    if (answered.student) forgetDraft(answered.student, answered.id);
    return true;
  }

  return { form, askedId, record, send };
}
