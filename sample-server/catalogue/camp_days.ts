/** Training camps from day to day: every student has a calendar of their own, which begins as they join. */
import type {
  CampCourseKind,
  HomeworkWay,
} from "../../src/common/api/train_camp";
import { dayAfter, dayText, daysFromNow } from "../dates";
import type { Owner } from "../payments";
import { pickFixed } from "../question_bank/papers";
import { questionIdsOfType } from "../question_bank/banks";
import {
  Refusal,
  sampleLogin,
  userState,
  type Call,
  type UserCall,
} from "../school";
import { chaptersOf } from "./contents";
import { heldNow } from "./holdings";
import {
  findProduct,
  products,
  specOf,
  specsOf,
  type Product,
} from "./products";

const camp = 9;

export interface CampPeriod {
  product: Product;
  spec: ReturnType<typeof specOf>;
  isHeld: boolean;
  /** The first day and the last one with a course, YYYY-MM-DD. */
  opens: string;
  closes: string;
}

export interface CampCourse {
  id: number;
  /** From 0. */
  place: number;
  title: string;
  kind: CampCourseKind;
  /** YYYY-MM-DD. */
  date: string;
  /** Its day has come, for a student of this period. */
  isOpen: boolean;
  /** Anybody may try it. */
  isTrial: boolean;
  period: CampPeriod;
  /** 0 none, 1 a text with files, 2 questions. */
  homework: HomeworkWay | 0;
  questionIds: number[];
  hasQuiz: boolean;
}

const kinds = ["video", "audio", "live_video", "live", "live"] as const;
const homeworkWays = [1, 2, 0, 2] as const;

/** Every seventh day is free. */
const dayOf = (place: number) => place + Math.floor(place / 6);

const titlesOf = (product: Product) =>
  chaptersOf(product).flatMap(({ name }) =>
    ["考点精讲", "跟读与练习", "当日小结"].map((part) => `${name}：${part}`),
  );

/** Throws when there is no such period. */
export function campPeriod({ school, user }: Call, specId: number): CampPeriod {
  const product = products.find(
    ({ type, id }) => type === camp && id === Math.floor(specId / 10),
  );
  const spec = product && specsOf(product).find(({ id }) => id === specId);
  if (!spec) throw new Refusal("营期不存在");
  const held =
    user &&
    // Getting the same period once more doesn't begin it anew.
    heldNow({ school, user }).findLast(
      (each) =>
        each.productId === product.id &&
        specOf(product, each.specId).id === specId,
    );
  const opens = held?.since ?? spec.open_start_str ?? "";
  const last = titlesOf(product).length - 1;
  const closes = dayAfter(opens, dayOf(last));
  return { product, spec, isHeld: !!held, opens, closes };
}

/** All that the student takes part in, the latest first: of one camp there may be several. */
export function heldPeriods(call: UserCall): CampPeriod[] {
  const held = heldNow(call).flatMap(({ productId, specId }) => {
    const product = findProduct(productId);
    return product.type === camp ? specOf(product, specId).id : [];
  });
  return [...new Set(held)].map((id) => campPeriod(call, id));
}

/** As its students see it. */
export const stageOf = ({ closes }: CampPeriod): string =>
  closes < dayText(Date.now()) ? "已结营" : "进行中";

/** The ids of a period's courses begin with its own; those of the one under way with that of the camp. */
const firstId = ({ product, spec }: CampPeriod) =>
  (spec.stage === 4 ? product.id : spec.id) * 100 + 1;

export function coursesOf(period: CampPeriod): CampCourse[] {
  const today = dayText(Date.now());
  return titlesOf(period.product).map((title, place) => {
    const id = firstId(period) + place;
    const date = dayAfter(period.opens, dayOf(place));
    const homework = homeworkWays[place % homeworkWays.length] ?? 0;
    return {
      id,
      place,
      title,
      kind: kinds[place % kinds.length] ?? "video",
      date,
      isOpen: period.isHeld && date <= today,
      isTrial: place < 2,
      period,
      homework,
      questionIds:
        homework === 2
          ? pickFixed(questionIdsOfType(501, [1, 2, 3]), 5, id)
          : [],
      hasQuiz: place % 3 < 2,
    };
  });
}

/** Throws when there is no such course. */
export function campCourse(call: Call, courseId: number): CampCourse {
  const head = Math.floor(courseId / 100);
  const underWay = products
    .filter(({ type, id }) => type === camp && id === head)
    .flatMap(specsOf)
    .find(({ stage }) => stage === 4);
  const course = coursesOf(campPeriod(call, underWay?.id ?? head)).find(
    ({ id }) => id === courseId,
  );
  if (!course) throw new Refusal("课程不存在");
  return course;
}

/** What the student may open now. */
export function openCourse(call: Call, id: number): CampCourse {
  const course = campCourse(call, id);
  if (!course.isOpen && !course.isTrial) {
    throw new Refusal(course.period.isHeld ? "课程未解锁" : "请先购买该训练营");
  }
  return course;
}

/* ---------- what is done ---------- */

export type CampPart = "lesson" | "homework" | "quiz";

/** When each part was done, 0 for not yet. */
type CampDone = Record<CampPart, number>;

const nothingDone: CampDone = { lesson: 0, homework: 0, quiz: 0 };

/** By courses. The sample student has done the first day of a camp, and then less. */
const campProgress = userState(({ mobile }) => {
  const first = daysFromNow(-4);
  return new Map<number, CampDone>(
    mobile === sampleLogin.mobile
      ? [[90101, { lesson: first, homework: first, quiz: first }]]
      : [],
  );
});

export const doneOf = (owner: Owner, courseId: number): CampDone =>
  campProgress(owner).get(courseId) ?? nothingDone;

export function finish(owner: Owner, courseId: number, part: CampPart): void {
  const done = doneOf(owner, courseId);
  campProgress(owner).set(courseId, {
    ...done,
    [part]: done[part] || Date.now(),
  });
}

/** Nobody reports from a live room: whoever is in the camp was there. */
export const isLessonDone = (owner: Owner, course: CampCourse): boolean =>
  doneOf(owner, course.id).lesson > 0 ||
  (course.kind === "live" &&
    course.isOpen &&
    course.date < dayText(Date.now()));

function isAllDone(owner: Owner, period: CampPeriod): boolean {
  return coursesOf(period).every((course) => {
    const done = doneOf(owner, course.id);
    return (
      isLessonDone(owner, course) &&
      (!course.homework || done.homework > 0) &&
      (!course.hasQuiz || done.quiz > 0)
    );
  });
}

const certificate = (kind: string, { product }: CampPeriod) =>
  `/pictures/certificate/camp-${kind}-${product.card.name}.png`;

export const admissionOf = (period: CampPeriod): string =>
  certificate("admission", period);

/** What is awarded once all is done, with the time of the last part. */
export function graduationOf(owner: Owner, period: CampPeriod) {
  if (!isAllDone(owner, period)) return undefined;
  const times = coursesOf(period).flatMap(({ id }) =>
    Object.values(doneOf(owner, id)),
  );
  return { at: Math.max(...times), picture: certificate("graduation", period) };
}
