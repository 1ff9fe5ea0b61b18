/*
 * Serves a pack, its items and their content, and keeps a place for signed-in users. The detail
 * reply leaves out id and entries.
 */
import { keepPlace, packContent, packItems, packOf } from "../catalogue/packs";
import { defineHandlers } from "../handlers";
import { pagedList, signedIn } from "../school";

export const handlers = defineHandlers({
  "/ResourcePack/detail": (call) => {
    const { id: _id, entries: _entries, ...pack } = packOf(call);
    return pack;
  },
  "/ResourcePack/source": (call) => pagedList(packItems(call), call.body),
  "/ResourcePack/sourceDetail": packContent,
  "/ResourcePack/log": signedIn(keepPlace),
});
