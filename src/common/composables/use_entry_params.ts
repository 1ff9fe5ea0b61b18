import { useGlobalStore } from "@/common/store/global_store";
import { readQuery, useCurrentPage, type PageParams } from "@/platform/pages";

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
  return readQuery(text.replace(/^\?/, ""))[key];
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
 * The entry parameters of the page, with their types: `useEntryParams({ id: 0, shareId: 0 }, { title: "" })`. Values of
 * a share scene win, but for those of the second record. Who names `shareId` or `yguserid` has them remembered for the
 * student's orders.
 */
export function useEntryParams<E extends Expected, P extends Expected = {}>(
  expected: E,
  neverFromScene?: P,
): Values<E> & Values<P> {
  const { params } = useCurrentPage();
  const values = readParams(params, expected);
  const { shareId, yguserid } = values;
  const store = useGlobalStore();
  // Links shared by somebody who was signed out name user 0.
  if (Number(shareId) > 0) store.setShareId(Number(shareId));
  if (yguserid && yguserid !== "0") store.setYuanGongId(String(yguserid));
  const { scene: _, ...plain } = params;
  return { ...values, ...readParams(plain, neverFromScene ?? ({} as P)) };
}
