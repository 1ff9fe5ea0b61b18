import { images } from "@/settings";

/** The picture of what points buy: memberships and coupons have none of their own. */
export function pointsCover(
  goodsType: number | string | undefined,
  img: string | undefined,
): string {
  switch (Number(goodsType)) {
    case 1:
    case 3:
      return img ?? "";
    case 2:
      return images.pointsCouponCoverImage;
    case 4:
      return images.pointsCardCoverImage;
    default:
      return "";
  }
}
