/** The timetable of every campus, worked out day by day: a session's number tells its place in it and its day. */
import type { ScheduleClassType } from "../../src/common/api/schedule_types";
import { calendarDays, dayAfter, dayLength, dayText } from "../dates";
import { hashOf } from "../random";
import { Refusal } from "../school";
import {
  campuses,
  courses,
  findCampus,
  teachersFor,
  type Campus,
  type Course,
  type Teacher,
} from "./school";

export interface Session {
  id: number;
  kind: ScheduleClassType;
  campus: Campus;
  room: string;
  course: Course;
  teacher: Teacher;
  assistants: Teacher[];
  /** YYYY-MM-DD; empty for a package. */
  date: string;
  start: string;
  end: string;
  /** Minutes of a lesson. */
  duration: number;
  /** Fewer students, and the class is called off. */
  needed: number;
  seats: number;
  /** By others than those who use the app. */
  othersBooked: number;
  price: number;
  trialPrice: number;
  /** Packages only. */
  series?: Series;
}

export interface Series {
  id: number;
  name: string;
  note: string;
  /** Of its lessons. */
  dates: string[];
}

const daysKept = 1000;
const numberOfDay = (day: string) => Math.round(Date.parse(day) / dayLength);
const today = () => dayText(Date.now());

/** Days are counted from the school's first one: what was booked takes place as it was offered. */
let firstDay = "";
export function openTimetable(): void {
  firstDay = today();
}

/** Before the packages run out, others take their place. */
const daysOffered = 12;
function startOfOffer(): string {
  const age = numberOfDay(today()) - numberOfDay(firstDay);
  if (!(age >= 0 && age < daysOffered)) openTimetable();
  return firstDay;
}

/** Numbers of days start again after some years: the nearest one is meant. */
function dayOf(id: number): string {
  const now = numberOfDay(today());
  const ahead = (((id - now) % daysKept) + daysKept) % daysKept;
  return dayAfter(today(), ahead > daysKept / 2 ? ahead - daysKept : ahead);
}

const lessons: [start: string, end: string, minutes: number][] = [
  ["08:00", "09:00", 60],
  ["09:00", "10:30", 90],
  ["10:00", "11:30", 90],
  ["11:00", "12:00", 60],
  ["13:00", "14:30", 90],
  ["14:00", "15:30", 90],
  ["15:00", "16:30", 90],
  ["16:00", "17:00", 60],
  ["17:00", "18:00", 60],
  ["18:30", "20:00", 90],
  ["19:00", "20:30", 90],
  ["20:30", "21:30", 60],
];

/** Two full days, a quieter one, and a day off. */
function isHeld(slot: number, day: string): boolean {
  const turn = (((numberOfDay(day) - numberOfDay(startOfOffer())) % 4) + 4) % 4;
  return turn < 2 || (turn === 2 && slot % 2 === 0);
}

const coursesAt = (campus: Campus, kind: ScheduleClassType) =>
  courses.filter(
    (course) => course.kind === kind && course.campuses.includes(campus.id),
  );

const pick = <T>(list: T[], at: number): T => list[at % list.length]!;

function classAt(campus: Campus, slot: number, date: string): Session {
  const id = (campus.id * 100 + slot + 1) * daysKept;
  const course = pick(coursesAt(campus, 0), slot);
  const [start, end, duration] = lessons[slot]!;
  const staff = teachersFor(campus.id);
  const expert = staff.filter(({ subject }) => subject === course.subject);
  const teacher = pick(expert.length ? expert : staff, slot);
  const others = staff.filter((each) => each !== teacher);
  const seats = [12, 20, 8, 16][slot % 4]!;
  const isSecondDay = date === dayAfter(startOfOffer(), 1);
  return {
    id: id + (numberOfDay(date) % daysKept),
    kind: 0,
    campus,
    room: pick(campus.rooms, slot),
    course,
    teacher,
    assistants: others.slice(0, [0, 1, 0, 2][slot % 4]),
    date,
    start,
    end,
    duration,
    needed: 3,
    seats,
    othersBooked:
      slot % 5 === 3
        ? seats
        : slot === 2 && isSecondDay
          ? seats - 2
          : hashOf(`${id}${date}`) % (seats - 3),
    price: course.price,
    trialPrice: Math.round(course.price * 0.3),
  };
}

function privateLesson(
  campus: Campus,
  teacher: Teacher,
  date: string,
): Session {
  const offers = coursesAt(campus, 1);
  const course =
    offers.find(({ subject }) => subject === teacher.subject) ??
    pick(offers, teacher.id);
  return {
    id:
      (campus.id * 100 + 50 + teacher.id) * daysKept +
      (numberOfDay(date) % daysKept),
    kind: 1,
    campus,
    room: pick(campus.rooms, teacher.id),
    course,
    teacher,
    assistants: [],
    date,
    start: "09:00",
    end: "20:30",
    duration: 90,
    needed: 1,
    // One at a time: so many lessons fit into the day.
    seats: 6,
    othersBooked: teacher.id % 7 === 4 ? 6 : teacher.id % 4,
    price: course.price,
    trialPrice: Math.round(course.price * 0.5),
  };
}

const terms: [name: string, start: string, end: string][] = [
  ["晚间班", "18:30", "20:30"],
  ["日间班", "14:00", "16:00"],
];

function packageAt(campus: Campus, place: number): Session {
  const offers = coursesAt(campus, 2);
  const course = pick(offers, place);
  const id = campus.id * 100 + 80 + place;
  const staff = teachersFor(campus.id);
  const [term, start, end] = pick(terms, Math.floor(place / offers.length));
  const count = [8, 12, 20, 10, 16][place % 5]!;
  const first = dayAfter(startOfOffer(), 2 + place);
  const seats = 12 + (place % 3) * 6;
  return {
    id: id * daysKept,
    kind: 2,
    campus,
    room: pick(campus.rooms, place),
    course,
    teacher:
      staff.find(({ subject }) => subject === course.subject) ?? staff[0]!,
    assistants: [],
    date: "",
    start,
    end,
    duration: 120,
    needed: 6,
    seats,
    othersBooked: place === 3 ? seats : (place * 5) % (seats - 2),
    price: course.price,
    trialPrice: course.price,
    series: {
      id,
      name: `${course.name}·${term}`,
      note:
        place % 3 === 2
          ? ""
          : `${term}每两天一次课，共${count}节。开课后三天内可以无理由退费，中途请假可插班补课。`,
      dates: Array.from({ length: count }, (_, i) => dayAfter(first, i * 2)),
    },
  };
}

const packageCounts: Record<number, number> = { 1: 12, 2: 3, 4: 2 };

export const packagesAt = (campus: Campus): Session[] =>
  Array.from({ length: packageCounts[campus.id] ?? 0 }, (_, place) =>
    packageAt(campus, place),
  );

/** What takes place at a campus; of packages, those with a lesson on that day. */
export function sessionsOn(
  campus: Campus,
  kind: ScheduleClassType,
  date: string,
): Session[] {
  if (kind === 2) {
    return packagesAt(campus).filter(({ series }) =>
      series?.dates.includes(date),
    );
  }
  if (kind === 1) {
    // A teacher has every third day off, and nobody can be booked at a campus without private lessons.
    return coursesAt(campus, 1).length
      ? teachersFor(campus.id)
          .filter(({ id }) => (id + numberOfDay(date)) % 3 > 0)
          .map((teacher) => privateLesson(campus, teacher, date))
      : [];
  }
  return lessons.flatMap((_, slot) =>
    isHeld(slot, date) ? [classAt(campus, slot, date)] : [],
  );
}

/** Holds for days that are over as well, so that bookings keep their session. */
export function sessionOf(id: number): Session {
  const place = Math.floor(id / daysKept);
  const campus = findCampus(Math.floor(place / 100));
  const at = place % 100;
  const session =
    at >= 80
      ? packagesAt(campus)[at - 80]
      : at > 50
        ? sessionsOn(campus, 1, dayOf(id)).find((each) => each.id === id)
        : lessons[at - 1] && classAt(campus, at - 1, dayOf(id));
  if (!session) throw new Refusal("课程安排不存在");
  return session;
}

/** Too late to come: for a private lesson, when its day has no room for another. */
export function hasStarted({ kind, date, start, series }: Session): boolean {
  const day = series?.dates[0] ?? date;
  return Date.parse(`${day}T${kind === 1 ? "19:00" : start}`) <= Date.now();
}

/** The days ahead on which a teacher or a course can be met. */
export function daysAhead(isMet: (session: Session) => boolean): string[] {
  return calendarDays(today(), 14).filter((day) =>
    campuses.some((campus) =>
      ([0, 1] as const).some((kind) =>
        sessionsOn(campus, kind, day).some(isMet),
      ),
    ),
  );
}
