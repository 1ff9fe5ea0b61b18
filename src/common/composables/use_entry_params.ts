import { useGlobalStore } from "@/common/store/global_store";
import { useCurrentPage, type PageParams } from "@/platform/pages";

/** Reads a value from a share scene, which carries `key=value` pairs, possibly encoded. */
export function getSceneParam(
  scene: string | undefined,
  key: string,
): string | undefined {
  if (!scene) return undefined;
  let text = scene;
  // A scene read from a code may arrive encoded once more than one from a link.
  for (let round = 0; round < 2 && !text.includes("="); round++) {
    try {
      text = decodeURIComponent(text);
    } catch {
      break;
    }
  }
  return new URLSearchParams(text.replace(/^\?/, "")).get(key) ?? undefined;
}

/** What a page expects: a number with its default, or a text with its default. */
type Expected = Record<string, number | string>;
type Values<E extends Expected> = {
  [K in keyof E]: E[K] extends number ? number : string;
};

export function readParams<E extends Expected>(
  params: PageParams,
  expected: E,
): Values<E> {
  const values = Object.entries(expected).map(([name, fallback]) => {
    const given = getSceneParam(params.scene, name) ?? params[name];
    if (given === undefined || given === "") return [name, fallback];
    if (typeof fallback === "string") return [name, given];
    const number = Number(given);
    return [name, Number.isNaN(number) ? fallback : number];
  });
  return Object.fromEntries(values) as Values<E>;
}

/**
 * The entry parameters of the page, with their types: `useEntryParams({ id: 0, title: "" })`. Values of a
 * share scene win, and the user who shared the page is remembered.
 */
export function useEntryParams<E extends Expected>(expected: E): Values<E> {
  const { params } = useCurrentPage();
  const { shareId, yguserid } = readParams(params, { shareId: 0, yguserid: 0 });
  const store = useGlobalStore();
  if (shareId > 0) store.setShareId(shareId);
  if (yguserid > 0) store.setYuanGongId(yguserid);
  return readParams(params, expected);
}
