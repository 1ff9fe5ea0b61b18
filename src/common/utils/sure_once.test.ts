/*
 * Plays sequences of tries through `sureOnce`. Each try pairs how the request ends with what
 * asking afterwards finds, and names the expected outcome.
 */
import { expect, test } from "vitest";
import { LoginNeeded, Refused } from "./errors";
import { sureOnce } from "./sure_once";

/**
 * Functions, not promises, so that a rejection arises only when its try begins and is handled
 * there.
 */
const replies = {
  taken: () => Promise.resolve("taken"),
  dealtWith: () => Promise.resolve(false),
  lost: () => Promise.reject(new Error("lost")),
  refused: () => Promise.reject(new Refused("refused")),
  signedOut: () => Promise.reject(new LoginNeeded("signedOut")),
};
const findings = {
  done: () => Promise.resolve("done"),
  open: () => Promise.resolve(false),
  offline: () => Promise.reject(new Error("offline")),
};
/**
 * The outcome is the resolved value or, after a failure, the error's message, which is the name of
 * the reply.
 */
type Try = [keyof typeof replies, keyof typeof findings, outcome: unknown];

test.each<[string, Try[], { mayBeDone: boolean }?]>([
  ["a lost answer is made up for", [["lost", "done", "done"]]],
  ["what never arrived has failed", [["lost", "open", "lost"]]],
  ["a first refusal is believed", [["refused", "done", "refused"]]],
  ["unless it may be done", [["refused", "done", "done"]], { mayBeDone: true }],
  ["a login is still asked for", [["signedOut", "done", "signedOut"]]],
  ["what is dealt with is no success", [["dealtWith", "done", false]]],
  [
    "the refusal of a second try is looked into, that of a third no more",
    [
      ["lost", "offline", "lost"],
      ["refused", "done", "done"],
      ["refused", "done", "refused"],
    ],
  ],
  [
    "an answer ends the doubt",
    [
      ["lost", "open", "lost"],
      ["taken", "done", "taken"],
      ["refused", "done", "refused"],
    ],
  ],
])("%s", async (_, tries, options) => {
  // One instance serves a whole row, because the doubt left by one try decides whether the next
  // refusal is looked into.
  const once = sureOnce(options);
  for (const [reply, finding, outcome] of tries) {
    const result = await once<unknown, unknown>(
      replies[reply](),
      findings[finding],
    ).catch((error: Error) => error.message);
    expect(result).toBe(outcome);
  }
});
