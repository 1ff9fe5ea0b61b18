/** What the body of a call names; a name that stands for nothing is refused. */
import type { ReviewQuestionRow } from "../../src/common/api/question";
import { Refusal, requiredNumber, type Call, type UserCall } from "../school";
import { studyRecord } from "./access";
import {
  findChapter,
  findQuestion,
  type Chapter,
  type Question,
} from "./banks";
import { findPractice, type Practice, type StudyRecord } from "./study_record";

export function questionOf({ body }: Call): Question {
  const question = findQuestion(requiredNumber(body, "question_id"));
  if (!question) throw new Refusal("题目不存在");
  return question;
}

export function chapterOf({ body }: Call): Chapter {
  const chapter = findChapter(requiredNumber(body, "chapter_id"));
  if (!chapter) throw new Refusal("章节不存在");
  return chapter;
}

export function practiceOf(call: UserCall): Practice {
  const id = requiredNumber(call.body, "practice_id");
  const practice = findPractice(studyRecord(call), id);
  if (!practice) throw new Refusal("练习记录不存在");
  return practice;
}

/** A question to look at again, with the practice that holds its answer. */
export function reviewRow(
  record: StudyRecord,
  question_id: number,
  practice_id: number,
): ReviewQuestionRow {
  const practice = findPractice(record, practice_id);
  return {
    question_id,
    practice_id,
    practice_type: practice?.type ?? "chapter",
    target_id: practice?.targetId ?? 0,
  };
}
