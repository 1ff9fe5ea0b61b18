import type { Component } from "vue";
import ArticlesSection from "./layout/ArticlesSection.vue";
import CaptionSection from "./layout/CaptionSection.vue";
import CommunitySection from "./layout/CommunitySection.vue";
import CouponsSection from "./layout/CouponsSection.vue";
import DividerSection from "./layout/DividerSection.vue";
import FollowSection from "./layout/FollowSection.vue";
import IconsSection from "./layout/IconsSection.vue";
import LinkRowSection from "./layout/LinkRowSection.vue";
import MosaicSection from "./layout/MosaicSection.vue";
import NoticeSection from "./layout/NoticeSection.vue";
import PicturesSection from "./layout/PicturesSection.vue";
import SearchSection from "./layout/SearchSection.vue";
import ShopSection from "./layout/ShopSection.vue";
import VideoSection from "./layout/VideoSection.vue";

/** Sections that are drawn from their own record: each is given `section`, its record, and `host`. */
export const layoutSections: Record<string, Component> = {
  commoditysearch: SearchSection,
  follow: FollowSection,
  communitypowder: CommunitySection,
  communityfriend: CommunitySection,
  couponswitching: CouponsSection,
  storeinformation: ShopSection,
  pictureads: PicturesSection,
  graphicnavigation: IconsSection,
  captiontext: CaptionSection,
  notice: NoticeSection,
  magiccube: MosaicSection,
  auxiliarysegmentation: DividerSection,
  entertheshop: LinkRowSection,
  videoss: VideoSection,
  storenotecard: ArticlesSection,
};
