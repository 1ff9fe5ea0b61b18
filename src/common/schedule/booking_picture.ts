import { settings } from "@/settings";

export const bookingPicture = (name: string) =>
  `${settings.pictureBaseUrl}/frontweb/common/yueke/${name}.png`;

/** Behind the header of such pages once they scroll. */
export const topBand = `var(--theme) url(${bookingPicture("top")}) top / 100% no-repeat`;
