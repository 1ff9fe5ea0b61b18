/** What students own. Whoever sells or gives a product away hands it over here. */
import type { OwnedProduct } from "../../src/common/api/product";
import { bankAccess, boughtBanks } from "../question_bank/access";
import { findBank } from "../question_bank/banks";
import { daysFromNow, dayText } from "../dates";
import { isOpenToMember } from "../memberships";
import type { Owner } from "../payments";
import { sampleLogin, userState, type Call, type UserCall } from "../school";
import { partsOf } from "./parts";
import { findProduct, products, specOf, type Product } from "./products";

interface Holding {
  productId: number;
  specId: number;
  /** The line of the order that it came with, if any. One product may be held for several reasons. */
  line?: object;
}

export const holdings = userState((user): Holding[] =>
  user.mobile === sampleLogin.mobile
    ? [201, 303, 401, 601, 801, 901, 1002, 1101, 1201, 1401]
        .map(findProduct)
        .flatMap((product) => [product, ...partsOf(product)])
        .map((product) => ({
          productId: product.id,
          specId: specOf(product, 0).id,
        }))
    : [],
);

const holdingOf = (owner: Owner, id: number) =>
  holdings(owner).findLast(({ productId }) => productId === id);

export function giveProduct(
  call: UserCall,
  product: Product,
  specId: number,
  line?: object,
): void {
  holdings(call).push({ productId: product.id, specId, line });
  // A bank opens everywhere at once: in the shop, the study centre and smart practices.
  if (findBank(product.id)) {
    boughtBanks(call.school).add(`${call.user.id}:${product.id}`);
  }
  // Goods are sent, everything else in a class or a bundle opens with it.
  for (const part of partsOf(product)) {
    if (part.type !== 1) giveProduct(call, part, 0, line);
  }
}

/** The period of a camp that the student is in. */
export function ownedSpec(call: Call, { id }: Product): number | undefined {
  const { user } = call;
  return user && holdingOf({ ...call, user }, id)?.specId;
}

/** What came with a line that was paid back is lost, unless the student has it for another reason too. */
export function takeProducts(owner: Owner, line: object): void {
  const held = holdings(owner);
  const gone = held.filter((holding) => holding.line === line);
  for (const holding of gone) held.splice(held.indexOf(holding), 1);
  for (const { productId } of gone) {
    if (!holdingOf(owner, productId)) {
      boughtBanks(owner.school).delete(`${owner.user.id}:${productId}`);
    }
  }
}

export function owns(call: Call, { id }: Product): boolean {
  const { user } = call;
  if (user && isOpenToMember({ ...call, user }, id)) return true;
  if (findBank(id)) return bankAccess(call, id) === 1;
  return user !== undefined && !!holdingOf({ ...call, user }, id);
}

export function ownedProducts(call: UserCall, type: number): OwnedProduct[] {
  return products
    .filter((product) => product.type === type && owns(call, product))
    .map((product) => {
      const spec = specOf(product, ownedSpec(call, product) ?? 0);
      const { id, name, stage_str = "" } = spec;
      return {
        id: product.id * 10,
        product_id: product.id,
        product: {
          ...product.card,
          ...(spec.stage && { spe: { id, name, stage_str } }),
        },
        extra: product.card.extra ?? "",
        end_time: dayText(daysFromNow(365)),
      };
    });
}
