/*
 * Feeds raw records to `readPlace` and compares latitude, then longitude.
 */
import { expect, test } from "vitest";
import { readPlace } from "./place";

// Missing values become NaN and fail the range check; swapped ones fail as 121.47 exceeds 85.
test.each([
  [{ latitude: "31.23", longitude: "121.47" }, [31.23, 121.47]],
  [{ latitude: 0, longitude: 0 }, undefined],
  [{ latitude: "", longitude: null }, undefined],
  [{ latitude: 121.47, longitude: 31.23 }, undefined],
  [{}, undefined],
  [undefined, undefined],
])("%j lies at %j", (given, found) => {
  const place = readPlace(given);
  expect(place && [place.latitude, place.longitude]).toEqual(found);
});
