export const sortKeys = [
  { key: "id", label: "综合排序" },
  { key: "sale_number", label: "销量优选" },
  { key: "create_time", label: "最新资料" },
  { key: "price", label: "价格" },
] as const;

export type SortKey = (typeof sortKeys)[number]["key"];
export interface PaperOrder {
  order_by: SortKey;
  sort: "asc" | "desc";
}

/** The order after a tap on a key: a price turns round, and begins with the cheapest. */
export function nextOrder(
  key: SortKey = "id",
  before?: PaperOrder,
): PaperOrder {
  const rises = key === "price" && before?.sort !== "asc";
  return { order_by: key, sort: rises ? "asc" : "desc" };
}
