import type { Id } from "@/common/api/endpoint";
import type {
  PaperSlot,
  PracticeSettings,
  PracticeType,
} from "@/common/api/question";
import { authOpenPage } from "@/common/utils/navigation";
import { defineStore } from "pinia";
import { answerKeys } from "./answer_keys";
import { recordAnswer } from "./answers";
import { handIn } from "./hand_in";
import { loadQuestion } from "./question_loading";
import {
  isPaperSection,
  type PracticeData,
  type PracticeMode,
  type QuestionId,
  type QuestionState,
  type SessionQuestion,
} from "./records";

export interface TestPaperState {
  qId: QuestionId | null;
  setId: QuestionId | null;
  target_id: QuestionId | null;
  store_id: number;
  practicedata: PracticeData;
  isCollects: number;
  comeform: string;
  practice_type: PracticeType | "";
  data: SessionQuestion[] | null;
  topname: string;
  rawList: SessionQuestion[];
  question_ids: string | null;
  sessionInfo: Partial<PracticeSettings>;
  current: number;
  clcurrent: number;
  mode: PracticeMode;
  state: QuestionState;
  isExam: number;
  test_time: number;
  aiopen: number;
  testResId: QuestionId;
  certImg: string;
  daysignpic: string;
  exam_type: string;
  /** It was begun at an earlier visit. */
  isContinued: boolean;
  /** When the time of a timed session is up; 0 until its countdown has begun. */
  deadline: number;
  /** The page whose session this is; a session opened on top of another takes the store over for a while. */
  owner: number;
  /** Whose answers these are; known from the first one on. */
  student: Id | undefined;
  /** A hand-in was sent and its reply never came. */
  mayBeClosed: boolean;
  /** The hand-in is under way, or has failed and must be offered again. */
  handInState: "none" | "running" | "failed";
  /** The homework that goes with the hand-in has been taken, so a repeated hand-in leaves it out. */
  homeworkSent: boolean;
}

function initialState(): TestPaperState {
  return {
    qId: null,
    setId: null,
    target_id: null,
    store_id: 0,
    practicedata: [],
    isCollects: 0,
    comeform: "",
    practice_type: "",
    data: null,
    topname: "",
    rawList: [],
    question_ids: null,
    sessionInfo: {},
    current: 0,
    clcurrent: 0,
    mode: "LIANTIM_MODE",
    state: "NOTHING",
    isExam: 0,
    test_time: 0,
    aiopen: 0,
    testResId: 0,
    certImg: "",
    daysignpic: "",
    exam_type: "",
    isContinued: false,
    deadline: 0,
    owner: 0,
    student: undefined,
    mayBeClosed: false,
    handInState: "none",
    homeworkSent: false,
  };
}

/** An answer is right when it holds exactly the values of the right one, in any order. */
export function checkYesOrNo(question: SessionQuestion): boolean {
  if (!question.input || !question.answer) return false;
  const input = answerKeys(question, question.input);
  const answer = answerKeys(question, question.answer);
  return (
    input.length === answer.length &&
    answer.every((value) => input.includes(value))
  );
}

export const useTestPaperStore = defineStore("testPaperStore", {
  state: initialState,

  getters: {
    errorList: (state) =>
      state.rawList.filter(
        (question) => question.state === "COMPLETE" && !checkYesOrNo(question),
      ),
    list(state): SessionQuestion[] {
      return state.mode === "ERROR_MODE" ? this.errorList : state.rawList;
    },
    count(): number {
      return this.list.length;
    },
    currentData(state): SessionQuestion | undefined {
      return this.list[state.current];
    },
    currentState(): QuestionState | undefined {
      return this.currentData?.state;
    },
    currentType(): number | undefined {
      return this.currentData?.type;
    },
    currentMaterials(): SessionQuestion[] {
      return this.currentData?.materials ?? [];
    },
    currentMaterialvoice(): string {
      return this.currentData?.question_voice ?? "";
    },
    answerCount(): number {
      return this.list.filter((question) => question.state !== "NOTHING")
        .length;
    },
    /** The slots of a paper, by the questions that they stand for. */
    slots(state): Map<string, PaperSlot[]> {
      const slots = new Map<string, PaperSlot[]>();
      for (const { children } of state.practicedata.filter(isPaperSection)) {
        for (const slot of children) {
          const id = String(slot.question_id);
          slots.set(id, [...(slots.get(id) ?? []), slot]);
        }
      }
      return slots;
    },
    /** A finished practice is looked at again: nothing may be written. */
    isReview: (state) => state.state === "COMPLETE",
    /** Answers and analyses are shown. */
    showsAnswers: (state) =>
      ["BEITI_MODE", "ERROR_MODE", "ALL_MODE"].includes(state.mode),
  },

  actions: {
    checkYesOrNo,

    /** Loads the question at `current` and merges it into the session. */
    getTestPaperData(): Promise<void> {
      return loadQuestion(this);
    },

    /** Records the answer at a position of `list`; with `final` 1 the practice is handed in. */
    async submit(index: number, final: 0 | 1): Promise<void> {
      if (final) await handIn(this);
      else await recordAnswer(this, this.list[index], "committed");
    },

    /** Records the question before the one at `index`, which the student has just left. */
    async swipersubmit(index: number, final: 0 | 1): Promise<void> {
      if (final) await handIn(this);
      else await recordAnswer(this, this.list[index - 1], "left");
    },

    /** Records a sub-question of a material question. */
    materialsSubmit(index: number, subIndex: number): Promise<void> {
      const question = this.list[index]?.materials?.[subIndex];
      return recordAnswer(this, question, "left");
    },

    next() {
      if (this.current < this.count - 1) this.current += 1;
    },

    setCertimg() {
      this.certImg = "";
    },

    /** Replaces the session by its report. */
    practiceGoUrl() {
      const page =
        this.practice_type === "professional"
          ? "examReportPage"
          : "TestReportPage";
      authOpenPage(`/pages/examPackage/examCenterPage/${page}`, "redirectTo", {
        id: this.testResId,
      });
    },

    slotsOf(question: SessionQuestion): PaperSlot[] {
      return this.slots.get(String(question.id)) ?? [];
    },
  },
});

export type TestPaperStore = ReturnType<typeof useTestPaperStore>;
