import { showNativeScreen } from "../native_screen";
import ChoiceSheet from "./ChoiceSheet.vue";

/** Asks for one of several ways to do something; undefined when the student wants none of them. */
export async function askChoice<T extends string>(
  title: string,
  choices: readonly T[],
): Promise<T | undefined> {
  let chosen: T | undefined;
  const choose = (choice: T) => (chosen = choice);
  await showNativeScreen(ChoiceSheet, { title, choices, choose });
  return chosen;
}
