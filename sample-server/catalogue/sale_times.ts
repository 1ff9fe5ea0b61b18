/** When things are cheaper. A sale's end holds everywhere: in lists, on product pages, in carts and orders. */
import { daysFromNow } from "../dates";

const hour = 3_600_000;
const thisHour = () => Math.floor(Date.now() / hour) * hour;

export type SaleName = "flash" | "rush" | "days" | "hourly" | "soon" | "over";

interface SaleTimes {
  isFlash?: boolean;
  /** The next one follows without a gap, so that there is always something on sale. */
  goesOn?: boolean;
  from: () => number;
  to: () => number;
}

const sales: Record<SaleName, SaleTimes> = {
  flash: {
    isFlash: true,
    goesOn: true,
    from: () => 0,
    to: () => daysFromNow(1),
  },
  /** Three quarters of every hour. */
  rush: {
    isFlash: true,
    from: thisHour,
    to: () => thisHour() + 0.75 * hour,
  },
  days: { goesOn: true, from: () => 0, to: () => daysFromNow(3) },
  hourly: { goesOn: true, from: thisHour, to: () => thisHour() + hour },
  soon: { from: () => daysFromNow(2), to: () => daysFromNow(2) + 12 * hour },
  over: {
    from: () => daysFromNow(-5),
    to: () => daysFromNow(-5) + 12 * hour,
  },
};

/** Set by the merchant's hand: no sale of this server outlasts it. */
let closing: number | undefined;

/** Without a time, sales run as planned. */
export function closeSalesAt(time?: number): void {
  closing = time;
}

const isPast = (time: number | undefined) =>
  time !== undefined && time <= Date.now();

export const isRunning = (name: SaleName): boolean => {
  const { from, to } = sales[name];
  return isPast(from()) && !isPast(to()) && !isPast(closing);
};

export const isFlash = (name: SaleName): boolean => !!sales[name].isFlash;

const inSeconds = (time: number) => Math.floor(time / 1000);

/** In seconds, as the server writes it. */
export function saleEnd(name: SaleName): number {
  const { goesOn, to } = sales[name];
  const planned = goesOn && closing ? Infinity : to();
  return inSeconds(Math.min(planned, closing ?? Infinity));
}

const clockText = (time: number) =>
  `${String(new Date(time).getHours()).padStart(2, "0")}:00`;

/** The parts of a sale, as its page lists them: their starts, and how long each takes. */
function partsOf(name: SaleName): [starts: number[], length: number] {
  const start = sales[name].from();
  if (name === "hourly") return [[start - hour, start, start + hour], hour];
  const isOneDay = name === "soon" || name === "over";
  return [isOneDay ? [start, start + 6 * hour] : [], 6 * hour];
}

export function salePeriods(name: SaleName) {
  const [starts, length] = partsOf(name);
  return starts.map((from) => {
    const isNow = isPast(from) && !isPast(from + length);
    const end = isNow ? saleEnd(name) : inSeconds(from + length);
    const type = isPast(end * 1000) ? 3 : isPast(from) ? 1 : 2;
    return { time: clockText(from), type, discount: type === 3 ? 0 : 8, end };
  });
}
