/** Notes, AI analyses and error reports. */
import type {
  CorrectionReport,
  QuestionNote,
  UserNote,
} from "../../src/common/api/question";
import { isMember } from "../memberships";
import { studyRecord } from "../question_bank/access";
import { analyseQuestion } from "../question_bank/ai";
import { findQuestion } from "../question_bank/banks";
import { publicUser } from "../classmates";
import { dayLength, timeText } from "../dates";
import { questionOf } from "../question_bank/lookups";
import { notes, type Note } from "../question_bank/notes";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  schoolState,
  signedIn,
  textOf,
  type SampleUser,
  type UserCall,
} from "../school";

/**
 * The count belongs to the school, so all its students share it.
 */
const analyses = schoolState(() => ({ count: 0 }));

/**
 * A missing note and someone else's note get the same refusal, so the reply does not tell that the
 * other note exists. Editing and deleting both go through here.
 */
function ownNote(call: UserCall): Note {
  const id = requiredNumber(call.body, "note_id");
  const note = notes(call.school).find((each) => each.id === id);
  if (note?.userId !== call.user.id) throw new Refusal("笔记不存在");
  return note;
}

/**
 * The likes shown add the note's own figure to the users in likedBy: 12 and 3 users show 15. Self
 * and is_like depend on who is asking.
 */
function noteRow(note: Note, user: SampleUser): QuestionNote {
  return {
    id: note.id,
    question_id: note.questionId,
    user: note.user,
    content: note.content,
    create_time: timeText(note.at),
    is_public: note.isPublic ? 1 : 0,
    self: note.userId === user.id ? 1 : 0,
    like: note.likes + note.likedBy.size,
    is_like: note.likedBy.has(user.id) ? 1 : 0,
  };
}

/**
 * Compared with the string's length, which counts UTF-16 units, so most emoji take two or more.
 */
const longestNote = 500;

export const handlers = defineHandlers({
  "/question/note": signedIn(({ school, user, body }) => {
    const questionId = requiredNumber(body, "question_id");
    // Others' notes show only if public, one's own in any case. The sort works on the filtered
    // copy; reordering the stored list would upset addNote, which takes the next id from its last
    // note.
    const visible = notes(school)
      .filter(
        (note) =>
          note.questionId === questionId &&
          (note.isPublic || note.userId === user.id),
      )
      .sort((a, b) => b.at - a.at);
    return pageOf(visible, body).map((note) => noteRow(note, user));
  }),

  "/question/addNote": signedIn((call) => {
    const { school, user, body } = call;
    const content = requiredText(body, "content");
    if (content.length > longestNote) throw new Refusal("笔记内容过长");
    const isPublic = textOf(body, "is_public") === "1";
    if (numberOf(body, "note_id")) {
      // An edit replaces only the text and the visibility; id, time and likes stay.
      Object.assign(ownNote(call), { content, isPublic });
      return;
    }
    const question = questionOf(call);
    const list = notes(school);
    // The note is tied to the latest practice that holds the question, or its parent if it is part
    // of a group. Without such a practice the id is 0, and the first note of a school gets id 1.
    list.push({
      id: (list.at(-1)?.id ?? 0) + 1,
      questionId: question.id,
      bankId: question.bankId,
      practiceId:
        studyRecord(call).practices.findLast(({ questionIds }) =>
          questionIds.includes(question.parentId || question.id),
        )?.id ?? 0,
      userId: user.id,
      user: publicUser(call),
      content,
      isPublic,
      at: Date.now(),
      likes: 0,
      likedBy: new Set(),
    });
  }),

  "/question/noteLike": signedIn(({ school, user, body }) => {
    const id = requiredNumber(body, "note_id");
    const note = notes(school).find((each) => each.id === id);
    if (!note) throw new Refusal("笔记不存在");
    // Set.delete returns false when the user was not in the set, so one call both takes a like
    // back and gives it.
    if (!note.likedBy.delete(user.id)) note.likedBy.add(user.id);
  }),

  "/user/myNote": signedIn(({ school, user, body }) => {
    const bankId = requiredNumber(body, "product_id");
    // Any other time_type gives Infinity, which lets notes of every age pass. Week and month are
    // counted back from this moment, not from the calendar.
    const days = { week: 7, month: 30 }[textOf(body, "time_type")] ?? Infinity;
    const direction = textOf(body, "sort") === "asc" ? 1 : -1;
    const found = notes(school)
      .filter(
        (note) =>
          note.userId === user.id &&
          note.bankId === bankId &&
          Date.now() - note.at < days * dayLength,
      )
      .sort((a, b) => (a.at - b.at || a.id - b.id) * direction);
    return pageOf(found, body).map((note): UserNote => ({
      id: note.id,
      create_time: timeText(note.at),
      content: note.content,
      question_id: note.questionId,
      practice_id: note.practiceId,
      question: { question: findQuestion(note.questionId)?.stem ?? "" },
    }));
  }),

  "/user/deleteNote": signedIn((call) => {
    const list = notes(call.school);
    // ownNote throws before splice runs. That matters because indexOf gives -1 for a note not in
    // the list, and splice would then remove the last one.
    list.splice(list.indexOf(ownNote(call)), 1);
  }),

  "/question/Aianalyze": signedIn((call) => {
    if (!isMember(call)) throw new Refusal("请先开通会员", 115);
    const state = analyses(call.school);
    // A forced request raises the count, so analyseQuestion is given a new number; the others pass
    // the current one again.
    if (numberOf(call.body, "force")) state.count += 1;
    return analyseQuestion(
      questionOf(call),
      textOf(call.body, "answer"),
      state.count,
    );
  }),

  "/question/aiLikeOrDislike": signedIn((call) => {
    const type = requiredNumber(call.body, "like_type");
    if (type !== 1 && type !== 2) throw new Refusal("参数错误 like_type");
    studyRecord(call).aiRatings.set(questionOf(call).id, type);
  }),

  "/question/addPowerByAd": signedIn((call) => {
    // The time is set anew rather than added up: a second call after 10 minutes leaves 15 minutes,
    // not 20.
    studyRecord(call).analysesOpenUntil.set(
      requiredNumber(call.body, "product_id"),
      Date.now() + 15 * 60_000,
    );
  }),

  "/question/correction": signedIn((call) => {
    questionOf(call);
    // New reports go to the front, so myCorrection pages them newest first without sorting. The
    // empty reply is what it shows as status 0.
    studyRecord(call).corrections.unshift({
      type: requiredText(call.body, "type"),
      content: requiredText(call.body, "content"),
      at: Date.now(),
      reply: "",
    });
  }),

  "/question/myCorrection": signedIn((call) =>
    pageOf(studyRecord(call).corrections, call.body).map(
      ({ type, content, at, reply }): CorrectionReport => ({
        type,
        content,
        create_time: timeText(at),
        status: reply ? 1 : 0,
        replay: reply,
      }),
    ),
  ),
});
