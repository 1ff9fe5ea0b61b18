/** What students hold, and until when. Whoever sells or gives a product away does it through `owned.ts`. */
import { daysFromNow, dayText } from "../dates";
import type { Owner } from "../payments";
import { sampleLogin, userState } from "../school";
import { partsOf } from "./parts";
import {
  findProduct,
  products,
  specOf,
  specsOf,
  type Product,
} from "./products";

export interface Holding {
  productId: number;
  specId: number;
  /** The first day, which is also that of a training camp. */
  since: string;
  /** The last day, or `forever`, which as a text comes after every day. */
  until: string;
  /** The line of the order that it came with, if any. One product may be held for several reasons. */
  line?: object;
}

export const forever = "永久";

/** For as long as the version says that was bought. */
export function untilOf(product: Product, specId: number): string {
  const { name } = specOf(product, specId);
  const days = Number(/^(\d+) 天有效$/.exec(name)?.[1] ?? 365);
  return name === "永久有效" ? forever : dayText(daysFromNow(days));
}

/** Lists of the sample student that are longer than a page, or have more than the one product named below. */
const howMany: Record<number, number> = {
  3: 13,
  4: 2,
  5: 11,
  9: 1,
  10: 3,
  11: 2,
  12: 2,
};

const firstOnes = () => [
  ...[303, 401, 601, 801, 901, 1002, 1101, 1201, 1401].map(findProduct),
  ...Object.entries(howMany).flatMap(([type, count]) =>
    products.filter((each) => each.type === Number(type)).slice(-count),
  ),
];

/** The student is in the middle of a camp. */
const periodUnderWay = (product: Product) =>
  specsOf(product).find(({ stage }) => stage === 4);

export const holdings = userState(({ mobile }): Holding[] =>
  mobile === sampleLogin.mobile
    ? firstOnes().flatMap((product, i) => {
        // Some end soon, and a few never do.
        const until =
          i % 6 === 5 ? forever : dayText(daysFromNow(3 + ((i * 29) % 360)));
        return [product, ...partsOf(product)].map((each) => ({
          productId: each.id,
          specId: (periodUnderWay(each) ?? specOf(each, 0)).id,
          since: dayText(daysFromNow(-4)),
          until,
        }));
      })
    : [],
);

/** What has not ended yet, the latest first. */
export function heldNow(owner: Owner): Holding[] {
  const today = dayText(Date.now());
  return holdings(owner)
    .filter(({ until }) => until >= today)
    .reverse();
}

export const holdingOf = (owner: Owner, id: number) =>
  heldNow(owner).find(({ productId }) => productId === id);
