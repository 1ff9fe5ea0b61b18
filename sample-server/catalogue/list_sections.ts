/** A designed page with every list of products, in every layout. */
import type {
  ExchangeItem,
  ProductSection,
  SaleItem,
} from "../../src/common/api/list_section_types";
import type { ProductCard } from "../../src/common/api/product";
import type { ListStyle } from "../../src/common/api/section_types";
import { pointsGoods } from "./points_goods";
import { featured, squarePicture } from "./products";
import { discountCampaigns, flashSale } from "./promotions";
import { vouchers } from "./vouchers";

/**
 * Takes several types at once and, unlike the function of that name in `home.ts`, sets no limit.
 * The cards keep the order of `featured`, not that of the types asked for.
 */
const cardsOf = (...types: number[]): ProductCard[] =>
  featured.filter(({ type }) => types.includes(type)).map(({ card }) => card);

/**
 * `price` stays the sale price, and `discount_price` is the amount saved, not what is left to pay.
 * The type is converted to a number because `squarePicture` is called with one.
 */
const saleItem = (
  { id, product_type, name, img, product_type_name, ...card }: ProductCard,
  saved: number,
): SaleItem => ({
  id,
  product_type,
  name,
  img: squarePicture(Number(product_type), img),
  goods_type_name: product_type_name,
  price: card.sale_price,
  original_price: card.original_price,
  discount_price: saved,
});

/**
 * Keeps the sale lists to products that the other lists can show as well.
 */
const isFeatured = (id: number) => featured.some((each) => each.id === id);

/**
 * Items of the flash sale name their product `product_id` and `product_name`; these are renamed so
 * that `saleItem` can treat them like cards.
 */
export const flashItems = (): SaleItem[] =>
  flashSale()
    .filter(({ product_id }) => isFeatured(product_id))
    .map(({ product_id, product_name, diff_price, ...item }) =>
      saleItem({ ...item, id: product_id, name: product_name }, diff_price),
    );

/**
 * Puts the goods of all campaigns in one list, and leaves out products that are not marked with
 * `is_discount`. A product in two campaigns would appear twice.
 */
export const discountItems = (): SaleItem[] =>
  discountCampaigns()
    .flatMap(({ goods }) => goods)
    .filter(({ product }) => isFeatured(product.id) && product.is_discount)
    .map(({ product }) => saleItem(product, product.diff_price));

/**
 * Here the price is a number of points, not money.
 */
const exchangeItems = (): ExchangeItem[] =>
  pointsGoods.map(({ integral, ...goods }) => ({
    ...goods,
    price: integral,
    goods_type_name: "积分商品",
  }));

/**
 * By `commodityType`, to be added to the titles. There is no 4, so a layout added to a list below
 * needs its name here as well.
 */
const layoutNames: Record<number, string> = {
  0: "大图",
  1: "两列",
  2: "三列",
  3: "列表",
  5: "横滑",
};

const all = [0, 1, 2, 3, 5];

/** Section, title, items, and the layouts that it knows. */
const lists = (): [string, string, object[], number[]][] => [
  ["listswitchskill", "限时秒杀", flashItems(), [5, 1, 3]],
  ["listswitchdiscount", "限时折扣", discountItems(), [5, 1, 3]],
  ["listswitching", "精选课程", cardsOf(3), all],
  ["listswitching2", "教材好物", cardsOf(1, 2), all],
  ["listswitching3", "全程班级", cardsOf(4), all],
  ["listswitching4", "热门题库", cardsOf(5, 8), all],
  ["listswitching5", "名师直播", cardsOf(6), all],
  ["listswitching6", "超值组合", cardsOf(7), all],
  ["listswitching9", "商品券", vouchers.slice(0, 3), [1, 3]],
  ["listswitching19", "训练营", cardsOf(9), [3]],
  ["listswitching20", "在线考试", cardsOf(10), [3]],
  ["listswitching21", "打卡督学", cardsOf(11), [3]],
  ["assessswitching", "专业测评", cardsOf(12), [1, 3]],
  ["listswitchexchange", "积分兑换", exchangeItems(), [5, 1, 3]],
];

/**
 * Shared by plain and tabbed lists, which spread it first and add their own fields.
 */
const look = {
  pageMargin: 12,
  commodityMargin: 12,
  borderRadius: 8,
  commoditycorner: true,
  textWeight: 500,
};

/**
 * The items sit in the tabs instead of in `imageList`. Tabs are numbered from 1 in the order of
 * the keys; a key that looks like a whole number would move to the front.
 */
const tabbed = (tabs: Record<string, ProductCard[]>): ProductSection => ({
  ...look,
  name: "",
  commoditylisttype: 1,
  commodityType: 3,
  tagPosition: 3,
  commoditylisttypetab: Object.entries(tabs).map(([text, imageList], i) => ({
    cat_id: i + 1,
    text,
    imageList,
  })),
});

/**
 * Every list appears once for each layout it knows, so the flash sale gives three sections, the
 * first titled 限时秒杀·横滑. Tags get position 1 in layout 0, 0 in layout 1 and 2 in layout 2; layouts
 * 3 and 5 fall outside that short list and get 3. The tabs at the end cut the courses by position,
 * so they depend on the order of `featured`.
 */
export const listSections = (): [key: string, setStyle: object][] => [
  ...lists().flatMap(([key, name, imageList, layouts]) =>
    layouts.map(
      (
        commodityType,
      ): [string, ListStyle<object> & { commoditylisttype: 0 }] => [
        key,
        {
          ...look,
          name: `${name}·${layoutNames[commodityType]}`,
          commoditylisttype: 0,
          commodityType,
          imageList,
          // Where the covers leave room for it.
          tagPosition: [1, 0, 2][commodityType] ?? 3,
        },
      ],
    ),
  ),
  [
    "listswitching",
    tabbed({
      教资: cardsOf(3).slice(0, 1),
      会计与护士: cardsOf(3).slice(1, 3),
      英语: cardsOf(3).slice(3),
    }),
  ],
  ["listswitching3", tabbed({ 班级: cardsOf(4) })],
  ["listswitching2", tabbed({ 教材: cardsOf(1), 电子资料: cardsOf(2) })],
];
