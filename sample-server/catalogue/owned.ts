/** What students own. Whoever sells or gives a product away hands it over here. */
import type { OwnedProduct } from "../../src/common/api/product";
import { bankAccess } from "../question_bank/access";
import { findBank } from "../question_bank/banks";
import { isOpenToMember } from "../memberships";
import { dayText } from "../dates";
import type { Owner } from "../payments";
import type { Call, UserCall } from "../school";
import { heldPeriods, stageOf } from "./camp_days";
import { allLessonsOf } from "./contents";
import { forever, heldNow, holdingOf, holdings, untilOf } from "./holdings";
import { openedBy } from "./parts";
import { findProduct, type Product } from "./products";

export function giveProduct(
  call: UserCall,
  product: Product,
  specId: number,
  line?: object,
): void {
  for (const each of openedBy(product)) {
    const version = each === product ? specId : 0;
    holdings(call).push({
      productId: each.id,
      specId: version,
      since: dayText(Date.now()),
      until: untilOf(each, version),
      line,
    });
  }
}

/** A bank that is open to everybody becomes the student's by being chosen. */
export function takeUpBank(call: UserCall, id: number): void {
  if (findBank(id)?.opens !== "free" || holdingOf(call, id)) return;
  const since = dayText(Date.now());
  holdings(call).push({ productId: id, specId: 0, since, until: forever });
}

/** What came with a line that was paid back is lost, unless the student has it for another reason too. */
export function takeProducts(owner: Owner, line: object): void {
  const held = holdings(owner);
  const gone = held.filter((holding) => holding.line === line);
  for (const holding of gone) held.splice(held.indexOf(holding), 1);
}

export function owns(call: Call, { id }: Product): boolean {
  const { user } = call;
  if (user && isOpenToMember({ ...call, user }, id)) return true;
  if (findBank(id)) return bankAccess(call, id) === 1;
  return user !== undefined && !!holdingOf({ ...call, user }, id);
}

/** The last day of what the student holds, for the longest of its reasons. */
export function ownedUntil(call: Call, { id }: Product): string {
  const { user } = call;
  if (!user) return "";
  return heldNow({ ...call, user })
    .filter(({ productId }) => productId === id)
    .reduce((latest, { until }) => (until > latest ? until : latest), "");
}

/** The latest first. */
export function ownedProducts(call: UserCall, type: number): OwnedProduct[] {
  if (type === 9) return ownedPeriods(call);
  return [...new Set(heldNow(call).map(({ productId }) => productId))]
    .map(findProduct)
    .filter((product) => product.type === type)
    .map((product) => ({
      id: product.id * 10,
      product_id: product.id,
      product: product.card,
      extra: extraOf(product),
      end_time: ownedUntil(call, product),
    }));
}

const ownedPeriods = (call: UserCall): OwnedProduct[] =>
  heldPeriods(call).map((period) => {
    const { product, spec } = period;
    return {
      id: spec.id,
      product_id: product.id,
      product: {
        ...product.card,
        spe: { id: spec.id, name: spec.name, stage_str: stageOf(period) },
      },
      extra: extraOf(product),
      end_time: ownedUntil(call, product),
    };
  });

const extraOf = (product: Product): string =>
  product.card.extra ??
  (product.type === 3 ? `共 ${allLessonsOf(product).length} 讲` : "");
