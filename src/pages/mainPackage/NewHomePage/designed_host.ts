import type { Coupon } from "@/common/api/coupon";
import type { LiveSession } from "@/common/api/live";
import type { SectionLink } from "@/common/api/section_types";

/** What the sections of a designed page need from the page they stand on. */
export interface DesignedHost {
  route: string;
  /** 0 the page has a title bar, 1 the search section is the header. */
  headerPosition: number;
  /** Undefined until the server has answered. */
  coupons: Coupon[] | undefined;
  claimCoupon: (coupon: Coupon) => unknown;
  /** Shown above the first section of live courses. Undefined until the server has answered. */
  lives: LiveSession[] | undefined;
  openLink: (link: SectionLink) => unknown;
}
