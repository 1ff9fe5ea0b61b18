import type { AssessPaperDimension } from "@/common/api/assess_analysis";
import type { Id } from "@/common/api/endpoint";
import {
  questionDetail,
  type QuestionDetail,
  type QuestionOption,
  type QuestionType,
} from "@/common/api/question";
import { alertError, LoginNeeded } from "@/common/utils/errors";
import { useCurrentPage } from "@/platform/pages";
import { defineStore, getActivePinia } from "pinia";
import {
  changeAttempt,
  keepAnswer,
  keepAttempt,
  keptAttempt,
  sendAnswers,
} from "./kept_attempts";

/** "DOING": several may be chosen, and the student isn't done yet. */
type QuestionState = "NOTHING" | "DOING" | "COMPLETE";

/** Until the question has loaded it has no `type`. */
export interface AssessQuestionEntry {
  id: number;
  /** The place of its dimension. */
  p_id: number;
  /** Keys of the chosen options. */
  input: string[];
  state?: QuestionState;
  type?: QuestionType;
  title?: string;
  options?: QuestionOption[];
  answer?: string[];
  analysis?: string;
}

/** What the school has removed, or gives nothing to choose from, can't be answered and holds up nobody. */
export const isUnanswered = ({ input, type, options }: AssessQuestionEntry) =>
  !input.length && (type === 1 || type === 2) && !!options?.length;

interface SessionDimension {
  name: string;
  question_ids: AssessQuestionEntry[];
}

interface AssessPaperState {
  store_id: number;
  product_id: Id;
  topname: string;
  practicedata: SessionDimension[];
  /** The same entries in one row. */
  rawList: AssessQuestionEntry[];
  current: number;
  /** Answering; looking at it again; handed in, or out of time. */
  mode: "LIANTIM_MODE" | "BEITI_MODE" | "END_MODE";
  /** Set while a finished practice is looked at again, when nothing may be written. */
  question_ids: string | null;
  testResId: number;
  /** 1 with a time limit, which ends at `deadline`. */
  isExam: number;
  deadline: number;
  loading: boolean;
  /** Where the attempt is kept on the phone. */
  attempt: string;
  student: Id;
  isHandingIn: boolean;
  /** The id of the report, once the server has taken the answers. */
  report: number;
}

const initialState = (): AssessPaperState => ({
  store_id: 0,
  product_id: 0,
  topname: "",
  practicedata: [],
  rawList: [],
  current: 0,
  mode: "LIANTIM_MODE",
  question_ids: null,
  testResId: 0,
  isExam: 0,
  deadline: 0,
  loading: false,
  attempt: "",
  student: 0,
  isHandingIn: false,
  report: 0,
});

const storeOfPage = (page: number) =>
  defineStore(`assessPaperStore ${page}`, {
    state: initialState,

    getters: {
      list: (state) => state.rawList,
      count: (state) => state.rawList.length,
      currentData: (state) => state.rawList[state.current],
      isLast: (state) => state.current === state.rawList.length - 1,
      isReview: (state) => state.question_ids !== null,
      takesAnswers(state): boolean {
        return (
          state.mode === "LIANTIM_MODE" && !this.isReview && !state.isHandingIn
        );
      },
    },

    actions: {
      fill(dimensions: AssessPaperDimension[]): void {
        const filled = dimensions.map(({ name, question_ids }, p_id) => ({
          name,
          question_ids: question_ids.map((id): AssessQuestionEntry => ({
            id,
            p_id,
            input: [],
          })),
        }));
        this.practicedata = filled;
        this.rawList = filled.flatMap(({ question_ids }) => question_ids);
      },

      /** Loads the question shown, unless it is there. */
      async getTestPaperData(): Promise<void> {
        const entry = this.currentData;
        this.loading = entry !== undefined && !entry.type;
        if (!entry || !this.loading) return;
        try {
          await this.load(entry);
        } catch (error) {
          // The page itself leads to the login.
          if (!(error instanceof LoginNeeded)) void alertError(error);
        } finally {
          // The student may have gone on to another that is still on its way.
          if (this.currentData === entry) this.loading = false;
        }
      },

      /** False when the request layer has refused. */
      async load(entry: AssessQuestionEntry): Promise<boolean> {
        const detail = await questionDetail({
          question_id: entry.id,
          practice_id: this.isReview ? this.testResId : 0,
          mode: this.isReview ? "assess" : "",
          m_id: this.store_id,
        });
        if (detail && !entry.type) this.merge(entry, detail);
        return detail !== false;
      },

      merge(entry: AssessQuestionEntry, detail: QuestionDetail): void {
        const { options, answer, user_answer } = detail;
        // Some servers write it as text.
        const type = Number(detail.type) as QuestionType;
        Object.assign(entry, {
          type,
          options,
          answer,
          title: type === 9 ? detail.material : detail.question,
          analysis: detail.analyze,
          state: user_answer ? "COMPLETE" : "NOTHING",
          input: this.isReview ? (user_answer?.answer ?? []) : entry.input,
        } satisfies Partial<AssessQuestionEntry>);
      },

      choose(entry: AssessQuestionEntry, key: string): void {
        if (!this.takesAnswers) return;
        const { input } = entry;
        if (entry.type === 2) {
          entry.input = input.includes(key)
            ? input.filter((chosen) => chosen !== key)
            : [...input, key];
          entry.state = "DOING";
        } else {
          entry.input = [key];
          entry.state = "COMPLETE";
        }
        // Handed in elsewhere meanwhile: what is changed here makes another attempt of it.
        if (keptAttempt(this.attempt))
          keepAnswer(this.attempt, entry.id, entry.input);
        else this.keepAnswers(this.testResId);
        // Opened twice before the first answer, it may be kept with the other page's practice.
        this.readAnswers();
      },

      /** All that is on the screen, for a practice that may have none of it. */
      keepAnswers(practice: number): void {
        this.testResId = practice;
        keepAttempt(this.attempt, {
          student: this.student,
          practice,
          paper: this.list.map(({ id }) => id).join(),
          current: this.current,
          secondsLeft: this.secondsLeft(),
          answers: Object.fromEntries(
            this.list
              .filter(({ input }) => input.length)
              .map(({ id, input }) => [id, { input, sent: false }]),
          ),
        });
      },

      readAnswers(): void {
        const attempt = keptAttempt(this.attempt);
        if (!attempt) return;
        this.testResId = attempt.practice;
        for (const entry of this.list) {
          entry.input = attempt.answers[entry.id]?.input ?? [];
        }
      },

      /** However a question is left, its answer goes out. Nobody waits for it: what fails goes out later. */
      async moveTo(index: number): Promise<void> {
        if (index < 0 || index >= this.count) return;
        this.current = index;
        this.keepPlace();
        this.sendLeft();
        await this.getTestPaperData();
      },

      next(): Promise<void> {
        return this.moveTo(this.current + 1);
      },

      sendLeft(): void {
        if (!this.isReview) sendAnswers(this.attempt).catch(() => undefined);
      },

      secondsLeft(): number {
        return Math.max(0, Math.ceil((this.deadline - Date.now()) / 1000));
      },

      keepPlace(): void {
        if (this.isReview) return;
        changeAttempt(this.attempt, {
          current: this.current,
          secondsLeft: this.secondsLeft(),
        });
      },
    },
  });

export type AssessPaperStore = ReturnType<ReturnType<typeof storeOfPage>>;

/** Each answering page has its own, as one may lie on top of another. */
export const useAssessPaperStore = (): AssessPaperStore =>
  storeOfPage(useCurrentPage().key)();

export function endSession(store: AssessPaperStore): void {
  store.$dispose();
  // Pinia would keep the whole paper for as long as the app is open.
  delete getActivePinia()?.state.value[store.$id];
}
