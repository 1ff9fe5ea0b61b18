/** The home page as the merchant has laid it out: designed by sections, or with the fixed blocks. */
import type {
  AdvertItem,
  DesignedTemplate,
  FixedHomeData,
  PageRef,
  TemplateMode,
  TemplateSection,
} from "../../src/common/api/shop_index";
import type { SectionLink } from "../../src/common/api/section_types";
import { Refusal, schoolState } from "../school";
import {
  caption,
  gap,
  layoutSections,
  newsSection,
  toPage,
  toProduct,
} from "./layout_sections";
import { discountItems, flashItems, listSections } from "./list_sections";
import { featured } from "./products";

/** Tests change it. */
export const homeLayout = schoolState((): { mode: TemplateMode } => ({
  mode: 1,
}));

/**
 * Keeps the order of `featured` and gives fewer cards, or none, when the type has not enough of
 * them.
 */
const cardsOf = (type: number, count = 6) =>
  featured
    .filter((product) => product.type === type)
    .slice(0, count)
    .map(({ card }) => card);

/**
 * Used for recorded courses and live lessons alike: the parameter, 3 or 6, tells the page which
 * type to list. The first banner list below uses it too.
 */
const courseList = "/pages/shopPackage/courseListPage/courseListPage";
/**
 * Has its query added by hand where it is used, because that section passes a bare `path_url`.
 */
const packPage = "/pages/otherPackage/wordCenterPage/wordDetailPage";
/**
 * Serves two entries, told apart by the parameter 10 or 11. Like the other paths it must stand
 * above `entries`, which is built as soon as the module loads.
 */
const exams = "/pages/otherPackage/examListPage/examListPage";

/** The label, the key of the fixed page's icon, and where the designed page's leads. */
const entries: [label: string, key: string, link: SectionLink][] = [
  ["课程", "course", toPage(courseList, 3)],
  ["直播", "live", toPage(courseList, 6)],
  [
    "题库",
    "question",
    toPage("/pages/shopPackage/QuestionCenterPage/QuestionListPage"),
  ],
  ["班课", "class", toPage("/pages/shopPackage/classListPage/classListPage")],
  [
    "训练营",
    "traincamp",
    toPage("/pages/shopPackage/trainCampListPage/trainCampListPage"),
  ],
  ["考试", "exam", toPage(exams, 10)],
  ["打卡", "clock", toPage(exams, 11)],
  [
    "测评",
    "assess",
    toPage("/pages/otherPackage/assessCenterPage/assessListPage"),
  ],
  ["问答", "paidqa", toPage("/pages/otherPackage/qaCenterPage/qaCenterPage")],
  [
    "背单词",
    "notebook",
    // Leads on to the word books as long as none is being studied.
    toPage("/pages/listPackage/notebookCenterPage/wordStudyPage"),
  ],
];

/**
 * The common start of several paths in `moreEntries`, which reads it while the module loads, so it
 * has to stay above that list.
 */
const centres = "/pages/mainPackage";
/**
 * A link to a category instead of a page: it carries the number of the category and the type of
 * product, and no `pageInfo`.
 */
const category = (text_id: number, product_type: number): SectionLink => ({
  linktype: 11,
  text_id,
  product_type,
});

/** At the foot of the home page, for whoever looks around. */
const moreEntries: typeof entries = [
  [
    "课程中心",
    "course",
    toPage(`${centres}/CourseCenterPage/CourseCenterPage`),
  ],
  ["班级中心", "class", toPage(`${centres}/ClassCenterPage/ClassCenterPage`)],
  ["直播中心", "live", toPage(`${centres}/CourseCenterPage/LiveCenterPage`)],
  ["直播课表", "live", toPage("/pages/userPackage/LiveClass/LiveClass")],
  ["组合优惠", "bundle", toPage(`${centres}/CourseCenterPage/GroupCenterPage`)],
  [
    "题库分类",
    "category",
    toPage("/pages/shopPackage/QuestionCenterPage/QuestioncatPage"),
  ],
  ["秒杀专场", "seckill", toPage(`${centres}/SkillCenterPage/SkillCenterPage`)],
  [
    "折扣专场",
    "discount",
    toPage(`${centres}/DiscountCenterPage/DiscountCenterPage`),
  ],
  [
    "限时直降",
    "income",
    toPage("/pages/shopPackage/discountCenterPage/discountCenterPage"),
  ],
  ["教资教材", "book", category(1, 1)],
  [
    "领券中心",
    "coupon",
    toPage("/pages/shopPackage/couponCenterPage/couponCenterPage"),
  ],
];
/**
 * The key must be the name of a picture in that folder: "course" gives /pictures/nav/course.png.
 * The icon strips, the tabs of the fixed page and the entrance to the resource pack all go through
 * here.
 */
const iconOf = (key: string) => `/pictures/nav/${key}.png`;

/** How the designer draws a list: `commodityType` 1 two columns, 3 rows, 5 a strip. */
function list(name: string, commodityType: number, imageList: object[]) {
  // Only the title, the layout and the items differ between the lists of the home page.
  // `commoditylisttype` 0 goes with items directly in `imageList`; the lists with tabs in
  // `list_sections.ts` use 1 and another field.
  return {
    name,
    commoditylisttype: 0,
    commodityType,
    imageList,
    pageMargin: 15,
    commodityMargin: 10,
    borderRadius: 8,
    commoditycorner: true,
    tagPosition: 3,
    textWeight: "bold",
  };
}

/**
 * Makes one strip of icons from a list of entries. The fields of the link are spread beside text
 * and picture, so each item is its own link.
 */
const icons = (list: typeof entries): [key: string, setStyle: object] => [
  "graphicnavigation",
  {
    imageList: list.map(([text, key, link]) => ({
      text,
      src: iconOf(key),
      ...link,
    })),
  },
];

/**
 * The order here is the order on the page. It is a function so that flash sale, discounts and news
 * are asked for anew each time the page is built, not once when the module loads. Each pair holds
 * the name of the component and its settings; `designedPage` adds the numbers.
 */
const sections = (): [key: string, setStyle: object][] => [
  [
    "commoditysearch",
    { borderColor: "#fff", borderRadius: 1, textPosition: 0 },
  ],
  [
    "pictureads",
    {
      imageList: [
        { src: "/pictures/poster/teacher-720x344.png", ...toProduct(301) },
        { src: "/pictures/poster/accounting-720x344.png", ...toProduct(302) },
        { src: "/pictures/poster/english-720x344.png", ...toProduct(901) },
      ],
    },
  ],
  icons(entries),
  [
    "notice",
    {
      backColor: "#fff7e8",
      textColor: "#8a5a00",
      noticeText: "下半年教师资格证笔试报名即将开始，点击课程了解详情",
    },
  ],
  ["couponswitching", {}],
  ["listswitchskill", list("限时秒杀", 1, flashItems())],
  ["listswitching5", list("名师直播", 1, cardsOf(6, 2))],
  ["listswitching", list("精选课程", 3, cardsOf(3, 3))],
  [
    "entertheshop",
    {
      icon: iconOf("book"),
      shopName: "教资备考资料包",
      copywriting: "讲义、音视频免费看",
      type: 12,
      pageInfo: { path_url: `${packPage}?id=1&name=备考资料包` },
    },
  ],
  [
    "magiccube",
    {
      rubiksCubeType: 4,
      pageMargin: 10,
      imgMargin: 10,
      imageList: [
        ["nurse-350x620", "护士资格历年真题集", 801],
        ["english-350x300", "英语四级30天训练营", 901],
        ["accounting-350x300", "初级会计职称考前冲刺班", 302],
      ].map(([picture, textval, id]) => ({
        src: `/pictures/poster/${picture}.png`,
        textval,
        ...toProduct(Number(id)),
      })),
    },
  ],
  ["listswitching4", list("热门题库", 3, cardsOf(5, 3))],
  ["listswitchdiscount", list("限时折扣", 5, discountItems())],
  ["listswitching19", list("训练营", 3, cardsOf(9))],
  ["listswitching2", list("教材好物", 1, cardsOf(1, 4))],
  newsSection(3),
  gap,
  caption("全部频道", { wordSize: 17 }),
  icons(moreEntries),
  [
    "communitypowder",
    {
      backColor: "#fff4ec",
      mainImg: "/pictures/avatar/teacher.png",
      title: "教资备考交流群",
      describe: "每天一道真题，老师在线答疑",
      buttonName: "立即加入",
      qrcodeImg: "/pictures/qr/teacher.png",
    },
  ],
];

/** The home page, and pages on which the merchant can see what the designer offers. */
const designs: Record<
  number,
  { name: string; headerPosition: number; sections: typeof sections }
> = {
  0: { name: "启明网校", headerPosition: 1, sections },
  1: { name: "图文版式", headerPosition: 0, sections: layoutSections },
  2: { name: "商品版式", headerPosition: 0, sections: listSections },
};

/**
 * Builds any of the designs. The mode is passed through unchanged for whichever page is asked for.
 * Sections are numbered from 1 by their position, so one that is inserted shifts the numbers of
 * all that follow.
 */
export function designedPage(id: number, mode: TemplateMode): DesignedTemplate {
  const design = designs[id];
  // Numbers without a design end in a refusal, before any section is built.
  if (!design) throw new Refusal("页面不存在");
  const { name, headerPosition } = design;
  // `setStyle` is copied because some sections, such as `gap`, are one object used several times.
  // The copy is shallow: lists inside a style are still shared and must not be changed by whoever
  // receives them.
  return {
    customerHomePage: mode,
    templateJson: { name, headerPosition },
    component: design
      .sections()
      .map(([component, setStyle], i): TemplateSection => ({
        id: i + 1,
        component,
        setStyle: { ...setStyle },
      })),
  };
}

/**
 * The page with fixed blocks. Its tabs come from the same `entries` as the icons of the designed
 * page, but pass on the key as `type` and leave out the link.
 */
export function fixedHome(): FixedHomeData {
  // Each block has a switch, here set to 1, and most have a list next to it. The lists come from
  // `cardsOf` with its default, so none is longer than six. Flash sale, discount, articles and
  // points centre have only the switch.
  return {
    tab: entries.map(([name, type]) => ({ name, icon: iconOf(type), type })),
    seckill: 1,
    discount: 1,
    article: 1,
    poiont_center: 1,
    live: 1,
    livelist: cardsOf(6),
    course: 1,
    courselist: cardsOf(3),
    shop: 1,
    shoplist: cardsOf(1),
    class: 1,
    classlist: cardsOf(4),
    traincamp: 1,
    camplist: cardsOf(9),
    question: 1,
    questionlist: cardsOf(5),
    exam: 1,
    examlist: cardsOf(10),
    clock: 1,
    clocklist: cardsOf(11),
    assess: 1,
    assesslist: cardsOf(12),
  };
}

/**
 * `picture` is the path below /pictures without its ending. What the target needs can be given in
 * two places: as `page_param` or as `default_param` inside `pageInfo`.
 */
const banner = (
  id: number,
  picture: string,
  page_param: number,
  pageInfo: PageRef,
): AdvertItem => ({
  id,
  img: `/pictures/${picture}.png`,
  page_param,
  pageInfo,
});

/**
 * Shows both ways of linking: the first banner hands product 301 to the detail page in
 * `page_param`, the second leaves that at 0 and opens the course list with `default_param` 3.
 */
export const homeBanners: AdvertItem[] = [
  banner(21, "poster/teacher-720x344", 301, {
    id: 0,
    path_url: "/pages/shopPackage/ShopDetailPage/ShopDetailPage",
  }),
  banner(22, "poster/accounting-720x344", 0, {
    id: 0,
    path_url: courseList,
    default_param: 3,
  }),
];

/**
 * Kept apart from the banners of the home page; its single picture leads to the detail page of the
 * news with 4 as the parameter.
 */
export const newsBanners: AdvertItem[] = [
  banner(11, "poster/english-686x240", 4, {
    id: 0,
    path_url: "/pages/shopPackage/InformationPage/InformationDetailPage",
  }),
];
