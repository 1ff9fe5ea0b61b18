/*
 * Checks that a nonzero single_seat decides even when rest_number is lower, that zero falls back
 * to rest_number, and that class_type 1 gives 1.
 */
import { expect, test } from "vitest";
import { mostSeats } from "./booking_choice";

test.each([
  ["all free seats", 0, 0, 3, 3],
  ["as many as one may take", 0, 2, 10, 2],
  ["the limit alone where there is one", 0, 5, 2, 5],
  ["one of a private lesson", 1, 0, 8, 1],
  ["none of a full session", 2, 0, 0, 0],
] as const)("offers %s", (_, class_type, single_seat, rest_number, most) => {
  expect(mostSeats({ class_type, single_seat, rest_number })).toBe(most);
});
