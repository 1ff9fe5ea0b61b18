/** When things are cheaper. A sale's end holds everywhere: in lists, on product pages, in carts and orders. */
import { daysFromNow } from "../dates";

const hour = 3_600_000;

interface Period {
  from: number;
  to: number;
}

const lasting = (hours: number, from: number): Period => ({
  from,
  to: from + hours * hour,
});
const thisHour = () => Math.floor(Date.now() / hour) * hour;
const twoHalves = (from: number): [Period, Period] => [
  lasting(6, from),
  lasting(6, from + 6 * hour),
];

const sales = {
  // Their end moves on with the days, so that there is always something on sale.
  flash: () => [{ from: 0, to: daysFromNow(1) }],
  days: () => [{ from: 0, to: daysFromNow(3) }],
  rush: () => [lasting(0.75, thisHour())],
  hourly: () => [
    lasting(1, thisHour() - hour),
    lasting(1, thisHour()),
    lasting(1, thisHour() + hour),
  ],
  soon: () => twoHalves(daysFromNow(2)),
  over: () => twoHalves(daysFromNow(-5)),
} satisfies Record<string, () => [Period, ...Period[]]>;

export type SaleName = keyof typeof sales;

const periodsOf = (name: SaleName): [Period, ...Period[]] => sales[name]();

export const isFlash = (name: SaleName): boolean =>
  name === "flash" || name === "rush";

/** Set by the merchant's hand: no sale of this server outlasts it. */
let closing = Infinity;

/** Without a time, sales run as planned. */
export function closeSalesAt(time = Infinity): void {
  closing = time;
}

const isPast = (time: number) => time <= Date.now();

/** What is still to come keeps its plan. */
const endOf = ({ from, to }: Period) =>
  isPast(from) ? Math.min(to, closing) : to;

const isOn = (period: Period) => isPast(period.from) && !isPast(endOf(period));

export const isRunning = (name: SaleName): boolean =>
  periodsOf(name).some(isOn);

/** The server writes times in whole seconds. */
const inSeconds = (time: number) => Math.floor(time / 1000);

export function saleEnd(name: SaleName): number {
  const periods = periodsOf(name);
  return inSeconds(endOf(periods.find(isOn) ?? periods[0]));
}

const clockText = (time: number) =>
  `${String(new Date(time).getHours()).padStart(2, "0")}:00`;

/** The periods of a sale, as its page lists them; a sale in one piece has none. */
export function salePeriods(name: SaleName) {
  const periods = periodsOf(name);
  if (periods.length === 1) return [];
  return periods.map((period) => {
    const end = endOf(period);
    const type = isPast(end) ? 3 : isPast(period.from) ? 1 : 2;
    return {
      time: clockText(period.from),
      type,
      discount: type === 3 ? 0 : 8,
      end: inSeconds(end),
    };
  });
}
