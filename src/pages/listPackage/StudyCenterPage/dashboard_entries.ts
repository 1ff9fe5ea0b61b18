import type { DashboardEntry } from "@/common/api/question";

/** The sections from top to bottom, by template. */
export const layouts = {
  0: [
    "banners",
    "allEntries",
    "live",
    "statistics",
    "levels",
    "products",
    "tasks",
    "chapters",
    "collegeTasks",
  ],
  1: [
    "today",
    "cards",
    "banners",
    "gridMenu",
    "live",
    "levels",
    "lowerCards",
    "products",
    "tasks",
  ],
  2: [
    "banners",
    "smallEntries",
    "live",
    "daily",
    "today",
    "levels",
    "cards",
    "lowerCards",
    "products",
    "tasks",
  ],
} as const;

const cardPages = ["142", "143", "144", "145", "146", "157", "160"];
const chapters = "142";
const forgetting = "157";

export interface EntryGroups {
  /** Stands large before the others; only banks with chapters have it. */
  large: DashboardEntry | undefined;
  cards: DashboardEntry[];
  /** Further down the page. */
  lowerCards: DashboardEntry[];
  small: DashboardEntry[];
}

/** Templates 1 and 2 draw a bank's main features as cards and the others as small icons. */
export function groupEntries(
  nav: DashboardEntry[],
  template: number,
): EntryGroups {
  const isCard = ({ page_id }: DashboardEntry) =>
    cardPages.includes(String(page_id));
  const big = nav.filter(isCard);
  const large = big.some(({ page_id }) => String(page_id) === chapters)
    ? big[0]
    : undefined;
  const rest = large ? big.slice(1) : big;
  return {
    large,
    cards: rest.slice(0, 2),
    lowerCards: rest
      .slice(2)
      .filter(
        ({ page_id }) => template === 2 || String(page_id) !== forgetting,
      ),
    small: nav.filter((entry) => !isCard(entry)),
  };
}
