/** The scanner of codes. */
import { showNativeScreen } from "./native_screen";

/**
 * Reads a code with the camera, or from a picture of it; nothing when the student has gone back. What it says comes
 * from outside: it may be anything.
 */
export async function scanCode(): Promise<string | undefined> {
  const { default: screen } = await import("./CodeScanner.vue").catch(
    (error: unknown) => {
      throw new Error("暂时无法扫码，请检查网络后重试", { cause: error });
    },
  );
  let found: string | undefined;
  await showNativeScreen(screen, { found: (text: string) => (found = text) });
  return found;
}
