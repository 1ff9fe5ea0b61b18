import type { ResourcePack } from "@/common/api/resource_pack";

/** Where the page of a pack on the merchant's tab bar differs from that of any other pack. */
export interface PackLook {
  /** When the page is opened without a title. */
  title: (pack: ResourcePack) => string;
  /** Behind the header once the page scrolls. `ground`: what the pack's name stands on, if it has no cover. */
  band: (ground: string | undefined) => string;
  /** Whether the rows go without pictures in a shop that shows none of question banks. */
  isPlain: (pack: ResourcePack) => boolean;
  /** Stands before currency signs. */
  space: string;
  yuanOnIos: boolean;
  /** Recorded live sessions play at once, without a page of their own. */
  playsReplays: boolean;
  /** What friends read, also as the title of the page that they open. */
  shareTitle?: string;
}

const wide = 2;

export const packLooks: Record<"tab" | "page", PackLook> = {
  tab: {
    title: ({ name, cover_img }) => (cover_img ? name : ""),
    band: () => "var(--theme)",
    isPlain: () => true,
    space: "",
    yuanOnIos: true,
    playsReplays: false,
  },
  page: {
    title: ({ cover_img }) => (cover_img ? "资料包" : ""),
    band: (ground) => ground ?? "var(--surface)",
    isPlain: ({ showimgtype, hasQuestion }) =>
      Number(showimgtype) === wide && Number(hasQuestion) === 1,
    space: " ",
    yuanOnIos: false,
    playsReplays: true,
    shareTitle: "资料包",
  },
};
