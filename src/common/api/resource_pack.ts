import {
  endpoint,
  publicEndpoint,
  type Id,
  type PagedList,
  type PageQuery,
} from "./endpoint";
import type { ProductCard } from "./product_types";
import type { LiveRecording, PlayableMedia, StudyReport } from "./study";

/** Values of `pack_type`: what a pack holds. */
export const PackType = { products: 1, files: 2, sheets: 3 };

/** So do packs of kinds that the app doesn't know. */
export const holdsProducts = (packType: number): boolean =>
  packType !== PackType.files && packType !== PackType.sheets;

/** Rows with 0 texts, 1 square pictures, 2 wide pictures, 3 red titles. */
export type PackImageStyle = 0 | 1 | 2 | 3;

export interface ResourcePack {
  name: string;
  desc: string;
  cover_img: string;
  page_background: string;
  showimgtype: PackImageStyle;
  /** One of `PackType`. */
  pack_type: number;
  /** 1: questions are among the items. */
  hasQuestion: number;
}

export interface PackItem {
  source_id: number;
  /** Files. */
  file_type?: string;
  file_name?: string;
  /** Question sheets. */
  type_name?: string;
  /** 1 when the student may open it. */
  is_open: number;
  /** 0 free for everybody; else members of `pay_level_id` may open it. */
  study_way: number;
  pay_level_id: number;
  level_name: string;
  /** The product, file or sheet in short. */
  extra: Partial<
    Pick<
      ProductCard,
      | "name"
      | "img"
      | "tags"
      | "sub_title"
      | "product_type"
      | "product_type_name"
      | "sale_price"
      | "original_price"
      | "virtual_sales"
      | "is_discount"
      | "is_seckill"
    >
  > & { type_name?: string; q_number?: number };
}

/** A file; documents have a `url` alone. */
export interface PackFile
  extends Partial<PlayableMedia>, Partial<LiveRecording> {
  file_type?: string;
  /** HTML. */
  text_content?: string;
}

/** Of a question sheet, the ids of its questions. */
export type PackItemDetail = PackFile | number[];

export const resourcePackDetail = publicEndpoint<{ pack_id: Id }, ResourcePack>(
  "/ResourcePack/detail",
);
export const resourcePackLog = endpoint<StudyReport & { pack_id: Id }, unknown>(
  "/ResourcePack/log",
);
export const resourcePackSource = publicEndpoint<
  PageQuery & { pack_id: Id },
  PagedList<PackItem>
>("/ResourcePack/source");
export const resourcePackSourceDetail = publicEndpoint<
  { pack_id: Id; source_id: Id },
  PackItemDetail
>("/ResourcePack/sourceDetail");
