/** What students have put aside for later. */
import { sampleLogin, userState, type Call, type UserCall } from "../school";
import { findProduct, products, typeNames, type Product } from "./products";

/** Of the sample student: more courses than fit on a page, and some of everything else. */
const favourites = userState(
  ({ mobile }) =>
    new Set(
      mobile === sampleLogin.mobile
        ? Object.keys(typeNames).flatMap((type) =>
            products
              .filter((product) => product.type === Number(type))
              .slice(type === "3" ? -24 : -3)
              .map(({ id }) => id),
          )
        : [],
    ),
);

export function isFavourite({ school, user }: Call, { id }: Product): boolean {
  return user !== undefined && favourites({ school, user }).has(id);
}

export function switchFavourite(call: UserCall, { id }: Product): void {
  const mine = favourites(call);
  if (!mine.delete(id)) mine.add(id);
}

/** The latest first. */
export const favouritesOf = (call: UserCall): Product[] =>
  [...favourites(call)].reverse().map(findProduct);
