/*
 * Tests small helpers of several modules: image fitting, formatting, query strings, scene
 * parameters and upload signing. Most compare fixed inputs with exact results. The upload test
 * instead sends a signed form through the sample server's object store, so signing and checking
 * are tried together.
 */
import { getSceneParam } from "@/common/composables/use_entry_params";
import { settings } from "@/settings";
import { expect, test } from "vitest";
import { storeObject } from "../../../sample-server/object_store";
import { createSchool } from "../../../sample-server/school";
import {
  getFileExtension,
  getWeekdayName,
  hexToRgba,
  maskMobile,
  maskName,
} from "./format";
import { buildQueryString } from "./navigation";
import { fitRichTextImages } from "./rich_text_images";
import { signUpload } from "./upload";

/**
 * What an image gets when no width can be found for it.
 */
const unsized = "max-width: 100% !important; height: auto;";

test.each([
  [
    '<img src="a.png" style="width: 1200px; height: 800px">',
    '<img src="a.png" style="width: 1200rpx; max-width: 100% !important; height: 800rpx;"/>',
  ],
  [
    '<IMG width="500" height="250" src="a.png" />',
    '<IMG src="a.png" style="width: 1000rpx; max-width: 100% !important; height: 500rpx;"/>',
  ],
  [
    "<p>x</p><img data-width=\"300.6px\" src='a.png'>",
    '<p>x</p><img data-width="300.6px" src=\'a.png\' style="width: 601rpx; max-width: 100% !important;"/>',
  ],
  ['<img src="a.png">', `<img src="a.png" style="${unsized}"/>`],
])("images fit the screen: %s", (html, fitted) => {
  expect(fitRichTextImages(html)).toBe(fitted);
});

test("colours, names, dates and extensions", () => {
  expect(hexToRgba("#FA6234", 0.1)).toBe("rgba(250, 98, 52, 0.1)");
  expect(hexToRgba("#ccc", 2)).toBe("rgb(204, 204, 204)");
  expect(hexToRgba("")).toBeUndefined();
  expect(["欧阳小红", "小红", "红", ""].map(maskName)).toEqual([
    "欧阳***红",
    "小红***红",
    "红***",
    "",
  ]);
  expect(["13800138000", "110110"].map(maskMobile)).toEqual([
    "138****8000",
    "110110",
  ]);
  expect(getWeekdayName("2024-05-06")).toBe("星期一");
  expect(
    ["https://a.cn/b.mp4?t=3", "photo.JPG", "none"].map(getFileExtension),
  ).toEqual(["mp4", "JPG", ""]);
});

test("every entry parameter arrives as it was given", () => {
  // The title holds `&` and `=`, which would split the query if they were not encoded. An empty
  // text must arrive, while an undefined value is left out.
  const params = {
    id: 12,
    title: "会计 & 税法=?",
    empty: "",
    missing: undefined,
  };
  const query = buildQueryString(params);
  expect(Object.fromEntries(new URLSearchParams(query))).toEqual({
    id: "12",
    title: "会计 & 税法=?",
    empty: "",
  });
  expect(buildQueryString({})).toBe("");
});

test("a scene gives its values, encoded or not", () => {
  expect(getSceneParam("shareId=7&id=3", "id")).toBe("3");
  expect(getSceneParam("shareId%3D7%26id%3D3", "shareId")).toBe("7");
  // Text that directly follows the digits is not part of the value.
  expect(getSceneParam("id=3&shareId=7查看", "shareId")).toBe("7");
  expect(getSceneParam("id=3", "shareId")).toBeUndefined();
});

test("the object store takes a signed upload and no altered one", async () => {
  // `changes` is spread last, so a case can replace a field after the signature has been made.
  const upload = async (changes: Record<string, string>) => {
    const form = new FormData();
    const fields = { ...signUpload(new Date()), key: "a.png", ...changes };
    for (const [name, value] of Object.entries(fields)) {
      form.append(name, value);
    }
    form.append("file", new File(["x"], "a.png"));
    const request = new Request("http://store.test", {
      method: "POST",
      body: form,
    });
    // The body and the content type must come from the same request, because the header names the
    // boundary that separates the parts.
    return storeObject(
      createSchool(),
      Buffer.from(await request.arrayBuffer()),
      request.headers.get("content-type") ?? "",
    );
  };
  expect(settings.storageSigningKey).not.toBe("");
  expect(await upload({})).toBe(204);
  // Forty digits are the length of a SHA-1 in hex, so the signature is wrong only in its content.
  expect(await upload({ "q-signature": "0".repeat(40) })).toBe(403);
  // Here the signature stays as made, but the policy it was made for has been exchanged.
  expect(await upload({ policy: btoa('{"conditions":[]}') })).toBe(403);
});
