/** Where the banners, pictures and icons of the home page and of designed pages lead. */
import type { SectionLink } from "@/common/api/section_types";
import type { AdvertItem, HomeGridItem } from "@/common/api/shop_index";
import { goCategoryPage } from "@/common/utils/goCategoryPage";
import { goPageLink, goProduct } from "@/common/utils/goProduct";
import {
  courseList,
  customPage,
  isTab,
  pointsCentre,
} from "@/common/utils/main_pages";
import {
  authOpenPage,
  openPage,
  withParams,
  type EntryParams,
} from "@/common/utils/navigation";
import { productTypes } from "@/common/utils/product_routes";

export const articlePage =
  "/pages/shopPackage/InformationPage/InformationDetailPage";
export const examList = "/pages/otherPackage/examListPage/examListPage";
export const clockList = "/pages/otherPackage/clockListPage/clockListPage";

export async function goHomeBanner({
  pageInfo,
  page_param,
}: Pick<AdvertItem, "pageInfo" | "page_param">): Promise<void> {
  if (pageInfo?.path_url) await goPageLink(pageInfo, page_param);
}

/** `takesType`: the pages that are told which products to list. */
function sectionRouter(takesType: string[]) {
  return async (link: SectionLink): Promise<void> => {
    const { text_id = "", textval = "", product_type = "", pageInfo } = link;
    switch (Number(link.linktype) || 0) {
      case 0:
      case 13:
        break;
      case 9:
        openPage(articlePage, "navigateTo", { id: text_id, title: textval });
        break;
      case 11:
        goCategoryPage(text_id, product_type, textval);
        break;
      case 12: {
        if (!pageInfo?.path_url) break;
        const { path_url: path, default_param: type, id } = pageInfo;
        const target = pageInfo.target || "navigateTo";
        if (path === customPage) {
          // Its address says which one it is: several may lie on each other.
          openPage(withParams(path, { id }), target);
          break;
        }
        openPage(
          path === examList && Number(type) === productTypes.clockIn
            ? clockList
            : path,
          target,
          takesType.includes(path) ? { product_type: type } : {},
        );
        break;
      }
      default:
        await goProduct(text_id, product_type);
    }
  };
}

export const goSectionLink = sectionRouter([courseList, examList]);
/** On the merchant's further pages. */
export const goCustomPageLink = sectionRouter([courseList]);
/** Of rows that are nothing but a link, on every page. */
export const goRowLink = sectionRouter([courseList]);

const shop = "/pages/shopPackage";
const NavKey: Record<string, [route: string, params?: EntryParams]> = {
  course: [courseList, { product_type: 3 }],
  live: [courseList, { product_type: 6 }],
  groupcourse: [courseList, { product_type: 7 }],
  question: [
    `${shop}/QuestionCenterPage/QuestionListPage`,
    { id: 0, title: "题库" },
  ],
  shop: ["/pages/mainPackage/ShopCenterPage/ShopCenterPage"],
  article: ["/pages/mainPackage/InformationCenterPage/InformationCenterPage"],
  poiont_center: [pointsCentre],
  seckill: [`${shop}/skillCenterPage/skillCenterPage`],
  discount: [`${shop}/discountCenterPage/discountCenterPage`],
  coupon: [`${shop}/couponCenterPage/couponCenterPage`],
  traincamp: [`${shop}/trainCampListPage/trainCampListPage`],
  exam: [examList, { product_type: 10 }],
  clock: [clockList],
  class: [`${shop}/classListPage/classListPage`],
  assess: ["/pages/otherPackage/assessCenterPage/assessListPage"],
  paidqa: ["/pages/otherPackage/qaCenterPage/qaCenterPage"],
  notebook: ["/pages/listPackage/notebookCenterPage/notebookCenterPage"],
};

/** Opens what an icon of the fixed home page stands for; most blocks and lists lead to all of their kind by it. */
export function goNavKey({ type }: Pick<HomeGridItem, "type">): void {
  const [route, params] = NavKey[type] ?? [];
  if (!route) return;
  const open = route === pointsCentre ? authOpenPage : openPage;
  open(route, isTab(route) ? "switchTab" : "navigateTo", params);
}
