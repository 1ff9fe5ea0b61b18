import { showNativeScreen } from "./native_screen";

/** Shows pictures over the whole screen, where they can be saved. Resolves when the preview is closed. */
export async function previewPictures(
  pictures: string[],
  current = 0,
): Promise<void> {
  const { default: screen } = await import("./PicturePreview.vue");
  await showNativeScreen(screen, { pictures, current });
}
