import { settings } from "@/settings";

export const bookingPicture = (name: string) =>
  `${settings.pictureBaseUrl}/frontweb/common/yueke/${name}.png`;
