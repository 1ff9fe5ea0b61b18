/**
 * The phone's own storage. Unlike that of web views it isn't cleared when space runs short. It answers late, so all
 * of it is held here too.
 */
import { Preferences } from "@capacitor/preferences";
import { bridge } from "./bridge";

const texts = new Map<string, string>();

export async function loadStoredTexts(): Promise<void> {
  const { keys } = await Preferences.keys();
  // One that can't be read takes no other with it.
  await Promise.allSettled(
    keys.map(async (key) => {
      const { value } = await Preferences.get({ key });
      // The app may have started without them, and kept something newer.
      if (value !== null && !texts.has(key)) texts.set(key, value);
    }),
  );
}

/** The phone carries them out in turn. What it can't keep still counts until the app ends. */
const pass = (change: Promise<void>) => void change.catch(() => undefined);

export function readText(key: string): string | undefined {
  return texts.get(key);
}

export function writeText(key: string, text: string): void {
  texts.set(key, text);
  pass(Preferences.set({ key, value: text }));
}

export function removeText(key: string): void {
  texts.delete(key);
  pass(Preferences.remove({ key }));
}

export function clearTexts(): void {
  texts.clear();
  pass(Preferences.clear());
  // The customer service's chat, for one, would take the next student for this one.
  pass(bridge.forgetWebPages());
}

/** The app has one window. */
export function onTextChange(): void {}
