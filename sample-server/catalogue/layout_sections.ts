/** A designed page with every section of pictures, texts and links, in every layout. */
import type {
  CaptionStyle,
  CommunityStyle,
  DividerStyle,
  LinkedPicture,
  MosaicStyle,
  ShopStyle,
} from "../../src/common/api/layout_section_types";
import type { SectionLink } from "../../src/common/api/section_types";
import { articleCards } from "./articles";

/**
 * The name of the component that draws the section, then its settings.
 */
type Section = [key: string, setStyle: object];

/**
 * Reads the type off the number, since the numbers of products start with it: 301 gives 3 and 1201
 * gives 12. A product numbered in another way would get a wrong type here.
 */
export const toProduct = (text_id: number): SectionLink => ({
  linktype: 10,
  text_id,
  product_type: Math.floor(text_id / 100),
});

/** A link to a page of the app. */
export const toPage = (
  path_url: string,
  default_param: number | string = "",
): SectionLink => ({
  linktype: 12,
  pageInfo: { id: 0, path_url, target: "navigateTo", default_param },
});

/**
 * Must stand above `icons`, which is built while the module loads.
 */
const courseList = "/pages/shopPackage/courseListPage/courseListPage";
const examList = "/pages/otherPackage/examListPage/examListPage";

/**
 * Shows at most `count` articles, in the order of `articleCards`, with the title and category
 * under the names that this section uses. Being a function, it reads the articles at each call.
 */
export const newsSection = (count: number): Section => [
  "storenotecard",
  {
    name: "热门资讯",
    textWeight: "bold",
    imageList: articleCards()
      .slice(0, count)
      .map(({ id, img, title, cate_name, create_time }) => ({
        id,
        img,
        name: title,
        cat_name: cate_name,
        create_time,
      })),
  },
];

/**
 * The settings in `more` are spread last and win over the defaults, so a caller names only what
 * differs, as the home page does with `wordSize` 17.
 */
export const caption = (name: string, more: CaptionStyle = {}): Section => {
  const style: CaptionStyle = {
    backColor: "#ffffff",
    positions: "left",
    name,
    wordColor: "#1f2329",
    wordSize: 16,
    wordWeight: 700,
    wordHeight: 24,
    ...more,
  };
  return ["captiontext", style];
};

/**
 * Lines and empty space are the same component, told apart by `segmentationtype`: 0 for the space
 * of `gap`, 1 for the lines between the mosaics.
 */
const divider = (style: DividerStyle): Section => [
  "auxiliarysegmentation",
  style,
];
/**
 * One object that stands in many places, on the home page too, so its style must not be changed in
 * place.
 */
export const gap = divider({ segmentationtype: 0, blankHeight: 12 });

/**
 * The pictures of a mosaic take these from the front. The key is part of the file name, and the
 * last value is the product that a tap leads to.
 */
const subjects: [key: string, name: string, product: number][] = [
  ["teacher", "教师资格证", 301],
  ["accounting", "初级会计", 302],
  ["nurse", "护士资格", 303],
  ["english", "英语四六级", 901],
];

/** The sizes of the pictures, in the order of the layouts. */
const mosaics = [
  "350x200 350x200",
  "220x300 220x300 220x300",
  "160x300 160x300 160x300 160x300",
  "350x350 350x350 350x350 350x350",
  "350x620 350x300 350x300",
  "700x350 350x350 350x350",
  "350x620 350x300 164x300 164x300",
].map((sizes, rubiksCubeType): MosaicStyle => ({
  rubiksCubeType,
  pageMargin: 10,
  imgMargin: 10,
  imageList: sizes.split(" ").map((size, i) => {
    // There are four subjects, and no layout has more than four pictures. The fallback would only
    // matter for a fifth, which would get an empty name and product 0.
    const [key, textval, product] = subjects[i] ?? ["", "", 0];
    // Every pair of subject and size used above needs a file of its own. The layout at index 4
    // asks for teacher-350x620, accounting-350x300 and nurse-350x300.
    const src = `/pictures/poster/${key}-${size}.png`;
    return { src, textval, ...toProduct(product) };
  }),
}));

/**
 * The same school in four layouts. Layout 0 gets neither background nor logo, the others both.
 */
const banners: ShopStyle[] = [0, 1, 3, 4].map((rubiksCubeType) => ({
  rubiksCubeType,
  bakcgroundImg: rubiksCubeType
    ? "/pictures/shop/storeBackgroundImage.png"
    : "",
  headPortrait: rubiksCubeType ? "/pictures/logo/school.png" : "",
  name: "启明网校",
  Discount: "名师带学 · 真题精练 · 每日打卡",
}));

/**
 * For the sections that invite people to a group or a contact. One `code` names both the portrait
 * and the QR picture, so the two files must be called alike.
 */
const group = (title: string, describe: string, code: string) => {
  const style: CommunityStyle = {
    backColor: "#fff4ec",
    mainImg: `/pictures/avatar/${code}.png`,
    title,
    describe,
    buttonName: "立即加入",
    qrcodeImg: `/pictures/qr/${code}.png`,
  };
  return style;
};

/**
 * Has an example of each kind of link: page, product, article, category, and one with no target at
 * all. In the mapped rows the types of the three values are mixed, hence the conversions and the
 * cast.
 */
const icons: LinkedPicture[] = [
  ["课程", "course", toPage(courseList, "3")],
  ["直播", "live", toPage(courseList, "6")],
  ["考试", "exam", toPage(examList, "10")],
  ["训练营", "traincamp", toProduct(901)],
  ["备考经验", "question", { linktype: 9, text_id: 3, textval: "备考经验" }],
  ["会计课", "class", { linktype: 11, text_id: 2, product_type: 3 }],
  ["敬请期待", "clock", { linktype: 0 }],
].map(([text, icon, link]) => ({
  text: String(text),
  src: `/pictures/nav/${String(icon)}.png`,
  ...(link as SectionLink),
}));

/**
 * Each mosaic is followed by a line, solid after the even indexes and dashed after the odd ones,
 * so that both kinds can be seen. Each school banner is followed by a gap. The whole list is put
 * together anew at each call.
 */
export const layoutSections = (): Section[] => [
  [
    "commoditysearch",
    { borderColor: "#f0f0f0", borderRadius: 1, textPosition: 1 },
  ],
  [
    "notice",
    {
      backColor: "#fff7e8",
      textColor: "#8a5a00",
      noticeText: "国庆期间直播课照常进行，教材订单节后第一个工作日统一发出",
    },
  ],
  [
    "pictureads",
    {
      imageList: ["teacher", "english"].map((key, i) => ({
        src: `/pictures/poster/${key}-720x344.png`,
        ...toProduct(i ? 901 : 301),
      })),
    },
  ],
  ["graphicnavigation", { imageList: icons }],
  gap,
  ["couponswitching", {}],
  caption("找到适合你的科目", {
    positions: "center",
    wordSize: 18,
    description: "四大热门考试，名师全程带学",
    descriptionColor: "#5c6370",
    descriptionSize: "13px",
  }),
  ...mosaics.flatMap((style, i): Section[] => [
    ["magiccube", style],
    divider({
      segmentationtype: 1,
      paddType: i % 2,
      blankHeight: 20,
      bordertp: i % 2 ? "dashed" : "solid",
      auxliarColor: "#d9dce1",
    }),
  ]),
  caption("关于我们"),
  ...banners.flatMap((style): Section[] => [["storeinformation", style], gap]),
  [
    "communitypowder",
    group("教资备考交流群", "每天一道真题，老师在线答疑", "teacher"),
  ],
  gap,
  [
    "communityfriend",
    group("添加班主任", "领取学习计划和资料包", "class-teacher"),
  ],
  [
    "follow",
    {
      heade: "/pictures/qr/school.png",
      followName: "关注启明网校，考试动态不错过",
    },
  ],
  [
    "entertheshop",
    {
      icon: "/pictures/icon/icon_shop.png",
      shopName: "进入商城",
      copywriting: "黄金会员教材包邮",
      type: 12,
      pageInfo: {
        path_url: "/pages/mainPackage/ShopCenterPage/ShopCenterPage",
        target: "switchTab",
      },
    },
  ],
  gap,
  caption("三分钟了解学习方法"),
  [
    "videoss",
    {
      src: "/media/lesson.mp4",
      coverUrl: "/pictures/poster/teacher-640x360.png",
      autoplay: 0,
    },
  ],
  gap,
  newsSection(4),
];
