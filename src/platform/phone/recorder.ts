/*
 * Reports a failed recording: with the microphone refused, the text comes with an offer to open
 * the settings, otherwise alone.
 */
import { showMessage } from "../dialogs";
import { bridge } from "./bridge";
import { offerSettings } from "./refusal";

export * from "../recorder";

export async function tellRecorderFailure(text: string): Promise<void> {
  const { state } = await bridge.permission({ name: "microphone" });
  await (state === "denied" ? offerSettings(text) : showMessage(text));
}
