/** What students own. Whoever sells or gives a product away hands it over here. */
import type { OwnedProduct } from "../../src/common/api/product";
import { bankAccess, boughtBanks } from "../question_bank/access";
import { findBank } from "../question_bank/banks";
import { daysFromNow, dayText } from "../dates";
import type { Owner } from "../payments";
import { sampleLogin, userState, type Call, type UserCall } from "../school";
import { partsOf } from "./parts";
import { findProduct, products, specOf, type Product } from "./products";

/** Versions by their products. */
const owned = userState(
  (user) =>
    new Map<number, number>(
      user.mobile === sampleLogin.mobile
        ? [201, 303, 401, 601, 801, 901, 1002, 1101, 1201, 1401]
            .map(findProduct)
            .flatMap((product) => [product, ...partsOf(product)])
            .map((product) => [product.id, specOf(product, 0).id])
        : [],
    ),
);

export function giveProduct(
  call: UserCall,
  product: Product,
  specId: number,
): void {
  owned(call).set(product.id, specId);
  // A bank opens everywhere at once: in the shop, the study centre and smart practices.
  if (findBank(product.id)) {
    boughtBanks(call.school).add(`${call.user.id}:${product.id}`);
  }
  // Goods are sent, everything else in a class or a bundle opens with it.
  for (const part of partsOf(product)) {
    if (part.type !== 1 && !owns(call, part)) giveProduct(call, part, 0);
  }
}

/** The period of a camp that the student is in. */
export function ownedSpec(call: Call, { id }: Product): number | undefined {
  const { user } = call;
  return user && owned({ ...call, user }).get(id);
}

/** What was paid back is no longer the student's. */
export function takeProduct(owner: Owner, product: Product): void {
  owned(owner).delete(product.id);
  boughtBanks(owner.school).delete(`${owner.user.id}:${product.id}`);
}

export function owns(call: Call, { id }: Product): boolean {
  const { user } = call;
  if (findBank(id)) return bankAccess(call, id) === 1;
  return user !== undefined && owned({ ...call, user }).has(id);
}

export function ownedProducts(call: UserCall, type: number): OwnedProduct[] {
  return products
    .filter((product) => product.type === type && owns(call, product))
    .map((product) => {
      const spec = specOf(product, owned(call).get(product.id) ?? 0);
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
