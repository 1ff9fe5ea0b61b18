import type { PointsOrder } from "@/common/api/integral_product";

/** Coupons, courses and memberships are there at once and go nowhere. */
export const isGoods = ({
  status,
  user_address,
  express_info,
}: PointsOrder): boolean =>
  !!user_address || !!express_info || Number(status) !== 4;
