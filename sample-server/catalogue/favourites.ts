/** What students have put aside for later. */
import { userState, type Call, type UserCall } from "../school";
import type { Product } from "./products";

const favourites = userState(() => new Set<number>());

export function isFavourite({ school, user }: Call, { id }: Product): boolean {
  return user !== undefined && favourites({ school, user }).has(id);
}

export function switchFavourite(call: UserCall, { id }: Product): void {
  const mine = favourites(call);
  if (!mine.delete(id)) mine.add(id);
}
