/** The records of a designed page's own sections. Styles are the merchant's, and sizes in pixels. */
import type { Id } from "./endpoint";
import type { SectionLink } from "./section_types";

export interface LinkedPicture extends SectionLink {
  src?: string;
  /** The label of an icon. */
  text?: string;
}

export interface SearchStyle {
  borderColor?: string;
  /** 1 rounds the ends of the box. */
  borderRadius?: Id;
  /** 1 centres its text. */
  textPosition?: Id;
}

export interface FollowStyle {
  heade?: string;
  followName?: string;
}

export interface CommunityStyle {
  backColor?: string;
  mainImg?: string;
  title?: string;
  describe?: string;
  buttonName?: string;
  qrcodeImg?: string;
}

export interface ShopStyle {
  /** 0 and 2 a low banner, 1 a card at the left, 3 and 4 in the middle. */
  rubiksCubeType: Id;
  bakcgroundImg?: string;
  headPortrait?: string;
  name?: string;
  Discount?: string;
}

export interface PicturesStyle {
  imageList?: LinkedPicture[];
}

export interface MosaicStyle extends PicturesStyle {
  /** How the pictures are laid out, 0 to 6. */
  rubiksCubeType: Id;
  pageMargin?: Id;
  imgMargin?: Id;
}

export interface CaptionStyle {
  backColor?: string;
  positions?: "left" | "center" | "right";
  borderBott?: unknown;
  name?: string;
  wordColor?: string;
  wordSize?: Id;
  wordWeight?: Id;
  wordHeight?: Id;
  description?: string;
  descriptionColor?: string;
  /** With its unit. */
  descriptionSize?: string;
  descriptionWeight?: Id;
}

export interface NoticeStyle {
  backColor?: string;
  textColor?: string;
  noticeText?: string;
}

export interface DividerStyle {
  /** 0 empty space, any other a line in its middle. */
  segmentationtype: Id;
  /** 0 from edge to edge, 1 with a margin. */
  paddType?: Id;
  blankHeight?: Id;
  bordertp?: string;
  auxliarColor?: string;
}

export interface LinkRowStyle extends Omit<SectionLink, "linktype"> {
  /** As `linktype` elsewhere. */
  type?: Id;
  icon?: string;
  shopName?: string;
  copywriting?: string;
}

export interface VideoStyle {
  src?: string;
  coverUrl?: string;
  autoplay?: Id | boolean;
}

export interface ArticlesStyle {
  name?: string;
  textWeight?: Id;
  imageList?: {
    id: Id;
    img?: string;
    name: string;
    cat_name?: string;
    create_time?: string;
  }[];
}
