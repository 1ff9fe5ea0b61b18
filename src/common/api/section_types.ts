/** Designed pages: their sections, and where a tap on them leads. */
import type { Id } from "./endpoint";
import type { PageRef } from "./shop_index";

/** Where the merchant lets a picture or an icon lead. */
export interface SectionLink {
  /** 9 an article, 11 a category, 12 a page of the app, any other a product; 0, 13 or nothing: nowhere. */
  linktype?: Id;
  /** The linked article, category or product, and its title. */
  text_id?: Id;
  textval?: string;
  product_type?: Id;
  pageInfo?: PageRef | null;
}

/** What all lists of a designed page have in common. Margins and corners are in pixels. */
export interface ListStyle<Item> {
  name: string;
  imageList?: Item[];
  /** 0 large pictures, 1 two columns, 2 three a row, 3 rows, 5 a strip that scrolls sideways. */
  commodityType: Id;
  pageMargin?: Id;
  commodityMargin?: Id;
  borderRadius?: Id;
  /** Whether covers carry a tag, and in which corner: 0 top left, 1 bottom left, 2 top right, 3 bottom right. */
  commoditycorner?: unknown;
  tagPosition?: Id;
  textWeight?: string | number;
}
