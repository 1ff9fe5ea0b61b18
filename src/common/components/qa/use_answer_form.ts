import type { Id } from "@/common/api/endpoint";
import { paidQaReply, type QaQuestion } from "@/common/api/paid_qa";
import { merchantId } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { returnAfterLogin } from "@/common/utils/login_return";
import { uploadToObjectStorage } from "@/common/utils/upload";
import type { ChosenFile } from "@/platform/files";
import { useCurrentPage } from "@/platform/pages";
import { reactive, ref, watch } from "vue";
import { keepDraft, readDraft, type AnswerDraft } from "./answer_drafts";

/** What is written or said in answer to `question`, while there is one. */
export function useAnswerForm(question: () => QaQuestion | undefined) {
  const user = useUserStore();
  const page = useCurrentPage();
  const form = reactive<AnswerDraft>({
    way: 1,
    text: "",
    pictures: [],
    voice: "",
    sound: undefined,
    isPrivate: false,
  });
  const askedId = ref<Id>(0);
  let student: Id | undefined;
  /** As the form was filled: that is no draft yet. */
  let untouched = "";

  function fill(asked: QaQuestion) {
    const { reply_way: way } = asked;
    Object.assign(form, {
      way: way || form.way,
      text: way === 1 ? asked.reply_text : "",
      pictures: way === 1 ? [...(asked.reply_imgs ?? [])] : [],
      voice: way === 2 ? asked.reply_audio : "",
      sound: undefined,
      isPrivate: asked.id === askedId.value && form.isPrivate,
    });
    askedId.value = asked.id;
    student = user.userInfo?.id;
    untouched = JSON.stringify(form);
    if (student) Object.assign(form, readDraft(student, asked.id));
  }

  watch(question, (asked) => asked && fill(asked), {
    immediate: true,
    flush: "sync",
  });
  watch(form, () => {
    if (!student) return;
    const isTouched = JSON.stringify(form) !== untouched;
    keepDraft(student, askedId.value, isTouched ? form : undefined);
  });
  watch(
    () => user.token,
    (token) => {
      if (!token && student && question()) returnAfterLogin(page, student, {});
    },
  );

  let upload: { path: string; done: Promise<void> } | undefined;

  /** Once for each recording; one that has failed is uploaded anew. */
  function uploadSound(): Promise<void> {
    const path = form.sound?.path;
    if (!path || form.voice) return Promise.resolve();
    if (upload?.path === path) return upload.done;
    const done = uploadToObjectStorage(path)
      .then((address) => {
        if (form.sound?.path === path) form.voice = address;
      })
      .finally(() => {
        if (upload?.path === path) upload = undefined;
      });
    upload = { path, done };
    return done;
  }

  function record(sound: ChosenFile) {
    Object.assign(form, { sound, voice: "" });
    // Sending the answer tries again, and says what is wrong.
    uploadSound().catch(() => undefined);
  }

  /** False when the request layer has dealt with it. */
  async function send(): Promise<boolean> {
    if (form.way === 2) await uploadSound();
    const answered = { student, id: askedId.value };
    const isText = form.way === 1;
    const reply = await paidQaReply({
      m_id: merchantId(),
      ask_id: answered.id,
      reply_way: form.way,
      reply_text: isText ? form.text : "",
      reply_imgs: isText ? form.pictures.join() : "",
      reply_audio: isText ? "" : form.voice,
      ...(form.isPrivate && { is_show: 0 }),
    });
    if (reply === false) return false;
    untouched = JSON.stringify(form);
    if (answered.student) keepDraft(answered.student, answered.id);
    return true;
  }

  return { form, askedId, record, send };
}
