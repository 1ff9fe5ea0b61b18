/*
 * Checks which value wins when a scene and plain parameters name the same thing, and which ids
 * stay in the global store. The current page is a spy's answer, so `openWith` has to run before
 * the `useEntryParams` call it is meant for.
 */
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import * as pages from "@/platform/pages";
import { createPinia, setActivePinia } from "pinia";
import { beforeEach, expect, test, vi } from "vitest";
import { useEntryParams } from "./use_entry_params";

beforeEach(() => {
  localStorage.clear();
  setActivePinia(createPinia());
});

function openWith(params: Record<string, string>) {
  vi.spyOn(pages, "useCurrentPage").mockReturnValue({
    params,
  } as unknown as pages.PageEntry);
}

test("a scene wins, except for what only a parameter may name", () => {
  // Decoded once, the scene reads id=3&title=x. Its id beats the plain 4, but the second record is
  // read without the scene.
  openWith({ scene: "id%3D3%26title%3Dx", id: "4", title: "题库" });
  expect(useEntryParams({ id: 0 }, { title: "" })).toEqual({
    id: 3,
    title: "题库",
  });
});

test("the ids of sharers and staff last until the logout, and only where a page takes them", async () => {
  openWith({ shareId: "7", yguserid: "ab-12" });
  useEntryParams({ id: 0 });
  expect(useGlobalStore()).toMatchObject({ share_id: 0, yguserid: "" });
  useEntryParams({ shareId: 0, yguserid: "" });
  // A 0 names nobody, so this later page leaves the stored 7 and ab-12 alone.
  openWith({ shareId: "0", yguserid: "0" });
  useEntryParams({ shareId: 0, yguserid: "" });
  expect(useGlobalStore()).toMatchObject({ share_id: 7, yguserid: "ab-12" });
  await useUserStore().logout();
  expect(useGlobalStore()).toMatchObject({ share_id: 0, yguserid: "" });
});
