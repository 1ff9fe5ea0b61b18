import { hasNativeScreen, showNativeScreen } from "./native_screen";
import { currentVisit } from "./pages";

/** Shows pictures over the whole screen, where they can be saved. Resolves when the preview is closed. */
export async function previewPictures(
  pictures: string[],
  current = 0,
): Promise<void> {
  const visit = currentVisit();
  const { default: screen } = await import("./PicturePreview.vue");
  // The student has tapped twice, or gone on.
  if (hasNativeScreen() || currentVisit() !== visit) return;
  await showNativeScreen(screen, { pictures, current });
}
