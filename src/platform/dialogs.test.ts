/*
 * Each row passes a forced offer through `showUpgrade` and reads the shared state it overwrites.
 */
import { expect, test } from "vitest";
import { dialogState, showUpgrade } from "./dialogs";

test.each([
  // Over an open line anybody could hand the phone another app.
  ["http://school.example/app", "https://school.example/app"],
  ["itms-apps://apps.example/id1", "https://apps.example/id1"],
  ["itms-services://?action=download-manifest&url=https://a.example", ""],
  ["/app.apk", ""],
  ["", ""],
])("a newer app at '%s' is fetched from '%s'", (url, address) => {
  showUpgrade({ url, desc: "", force: true });
  expect(dialogState.upgrade?.url).toBe(address);
  // Force survives only with a usable address: `/app.apk` yields an empty one, so true becomes
  // false.
  expect(dialogState.upgrade?.force).toBe(address !== "");
});
