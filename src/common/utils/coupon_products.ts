import type { Id } from "@/common/api/endpoint";
import { bankProduct } from "./main_pages";
import { authOpenPage, openPage } from "./navigation";
import { productRoutes, productTypes } from "./product_routes";

const { goods, course, klass, questionBank } = productTypes;

/** A bank is looked at here, not entered; what is of another type has no page to spend a coupon on. */
const routes: Record<number, string | undefined> = {
  [goods]: productRoutes[goods],
  [course]: productRoutes[course],
  [klass]: productRoutes[klass],
  [questionBank]: bankProduct,
};

/** Opens a product that a coupon is for. Types that aren't `forGuests` ask for a login first. */
export function openCouponProduct(
  { id, product_type }: { id: number; product_type: Id },
  forGuests = [goods, course, klass, questionBank],
): void {
  const type = Number(product_type);
  const open = forGuests.includes(type) ? openPage : authOpenPage;
  if (routes[type]) open(routes[type], "navigateTo", { id });
}
