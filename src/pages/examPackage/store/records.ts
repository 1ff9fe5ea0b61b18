/** What a practice is made of. */
import type { Id } from "@/common/api/endpoint";
import type {
  PaperSection,
  PracticeType,
  QuestionOption,
  QuestionType,
} from "@/common/api/question";

/** "NOTHING" not answered, "DOING" an answer under way, "COMPLETE" committed or answered earlier. */
export type QuestionState = "NOTHING" | "DOING" | "COMPLETE";

/**
 * Answering; answers and analyses shown (reciting, reviews); wrong questions only; everything shown; a timed
 * paper that has ended.
 */
export type PracticeMode =
  "LIANTIM_MODE" | "BEITI_MODE" | "ERROR_MODE" | "ALL_MODE" | "END_MODE";

export type QuestionId = Id;

/** A question of the session. Until its detail is loaded it has no `state`, no `type` and no `title`. */
export interface SessionQuestion {
  id: QuestionId;
  type?: QuestionType;
  /** The stem, or the material of a material question, as HTML. */
  title?: string;
  options?: QuestionOption[];
  /** Keys of the right options, or reference answers. */
  answer?: string[];
  analysis?: string;
  /** Chosen option keys, texts of the blanks, or one typed text; [1] for a finished material question. */
  input?: (string | number)[];
  /** What stands in each blank of a fill-in, by position; `input` leaves empty ones out. */
  blanks?: (string | undefined)[];
  state?: QuestionState;
  /** The school has removed it, or refuses it: there is nothing to answer. */
  isGone?: boolean;
  /** The student has answered it here: nothing else is sent, kept on the device or put over a recorded answer. */
  given?: boolean;
  /** An answer has gone out from here, and no reply has come: the server may have it. */
  posted?: boolean;
  /** The answer that the server is known to have. */
  recorded?: (string | number)[];
  has_input?: number;
  /** The student has just asked for its explanation, which may lie below what the screen shows. */
  isAsked?: boolean;
  /** The server's verdict on the last recorded answer. */
  is_correct?: number;
  is_collect?: number;
  is_prvent_forget?: number;
  rightRate?: number;
  answerCount?: number;
  analyze_power?: number;
  power?: number;
  material_id?: number;
  question_voice?: string;
  /** The sub-questions of a material question. */
  materials?: SessionQuestion[];
  ai_like_num?: number;
  ai_user_like_log?: number;
  ai_dislike_num?: number;
  score?: number;
  parent_score?: number;
  lname?: string;
}

export const materialType = 9;

/** Sections of a paper, records of a collected-question view, or bare question ids. */
export type PracticeData = (
  | PaperSection
  | { practice_type?: PracticeType; question_id?: QuestionId }
  | QuestionId
)[];

/** No value, or nothing but one empty text. */
export function isEmptyInput(input: SessionQuestion["input"]): boolean {
  return !input || input.join(",") === "";
}

export function isPaperSection(entry: unknown): entry is PaperSection {
  return typeof entry === "object" && entry !== null && "children" in entry;
}
