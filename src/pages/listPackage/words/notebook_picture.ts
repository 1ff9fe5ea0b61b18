import { settings } from "@/settings";

/** The art of vocabulary learning, by its name on the picture server. */
export const notebookPicture = (name: string): string =>
  `${settings.pictureBaseUrl}/frontweb/common/notebook/${name}.png`;
