/** The catalogue and what products hold. */
import type { ProductCard } from "../../src/common/api/product";
import { categoriesOf, isInCategory } from "../catalogue/categories";
import { chaptersOf, lessonsOf } from "../catalogue/contents";
import { detailOf, isOfGroup } from "../catalogue/details";
import { giveProduct } from "../catalogue/owned";
import { partsOf } from "../catalogue/parts";
import {
  priceOf,
  productOf,
  products,
  specOf,
  specsOf,
} from "../catalogue/products";
import {
  discountCampaigns,
  flashSale,
  multiItemCards,
} from "../catalogue/promotions";
import { purchasesOf } from "../catalogue/reviews";
import { posterOf, sharedItem } from "../catalogue/sharing";
import { defineHandlers } from "../handlers";
import { findBank } from "../question_bank/banks";
import { questionSetUnits } from "../question_bank/papers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
} from "../school";
import { cartCount } from "../shop/cart";
import { liveSessions } from "./live";

/**
 * Answers requests about the catalogue: lists are filtered, sorted and cut into pages here, while
 * details, contents, promotions and ownership come from other modules. Where a request is about
 * one product, its id is usually resolved first and the product passed on. The keys below are the
 * sort names that clients send, each giving the number to compare. Free products are handed over
 * at the end of the file, after a check of price or group.
 */
const sortKeys: Record<string, (card: ProductCard) => number> = {
  sort_price: ({ sale_price }) => Number(sale_price),
  real_sales: ({ virtual_sales = 0 }) => virtual_sales,
  create_time: ({ id }) => id,
};

export const handlers = defineHandlers({
  "/product/category": ({ body }) =>
    categoriesOf(requiredNumber(body, "product_type")),
  "/product/getWatermark": ({ body }) => {
    // A product that is no bank, and a bank with an empty watermark, both give 0 and an empty
    // text.
    const watermark = findBank(requiredNumber(body, "product_id"))?.watermark;
    return {
      open_watermark: watermark ? 1 : 0,
      watermark_text: watermark ?? "",
    };
  },
  "/product/list": ({ body }) => {
    const type = requiredNumber(body, "product_type");
    const keyword = textOf(body, "keyword");
    // The narrower category wins; the wider one counts only if no narrower one is given.
    const category = numberOf(body, "sub_cate_id") || numberOf(body, "cate_id");
    const found = products
      .filter(
        (product) =>
          product.type === type &&
          product.card.name.includes(keyword) &&
          isInCategory(product, category),
      )
      .map(({ card }) => card);
    // An unknown sort name finds no key, and the list stays in catalogue order.
    const keyOf = sortKeys[textOf(body, "sortType")];
    // Anything but "asc" sorts downwards, for sales and age too. With prices 30 and 10, (30 - 10)
    // * -1 is negative, so 30 comes first.
    const direction = textOf(body, "pricesort") === "asc" ? 1 : -1;
    // Sorts in place, which is fine on the new array from `filter` and `map` but would reorder the
    // catalogue if done on `products`. It must precede paging, or each page would be sorted by
    // itself.
    if (keyOf) found.sort((a, b) => (keyOf(a) - keyOf(b)) * direction);
    return pageOf(found, body);
  },
  "/product/recommend": ({ body }) => {
    const type = numberOf(body, "product_type");
    // The product being viewed is dropped before the cut, so it doesn't use up one of the places.
    // A count of 0 means six.
    return products
      .filter((product) => !type || product.type === type)
      .filter(({ id }) => id !== numberOf(body, "id"))
      .slice(0, numberOf(body, "count") || 6)
      .map(({ card }) => card);
  },
  "/product/sales": ({ body }) =>
    requiredText(body, "type") === "seckill"
      ? flashSale()
      : discountCampaigns(),
  "/product/getMultiItemProduct": ({ school, user, body }) => ({
    list: multiItemCards(school, productOf(body, "product_id")),
    cartnum: user ? cartCount({ school, user }) : 0,
  }),
  "/product/buyLog": ({ school, body }) =>
    pageOf(purchasesOf(school, productOf(body, "product_id")), body),
  "/product/shareInfo": ({ body }) => {
    const { name, img } = sharedItem(
      requiredNumber(body, "id"),
      numberOf(body, "type"),
    );
    return { title: name, img };
  },
  "/product/createPoster": signedIn(({ body }) =>
    posterOf(requiredNumber(body, "product_id"), numberOf(body, "type")),
  ),
  "/product/detail": (call) => detailOf(call, productOf(call.body, "id")),
  "/product/courseCata": ({ body }) =>
    pageOf(chaptersOf(productOf(body, "id")), body),
  "/product/classCourse": signedIn(({ body }) => {
    const type = requiredNumber(body, "product_type");
    const parts = partsOf(productOf(body, "id")).filter(
      (part) => !type || part.type === type,
    );
    return pageOf(parts, body).map((part) => {
      const spec = specOf(part, 0);
      // Takes the picture out of the card, as it goes out under the name `head_img`, empty if
      // there is none.
      const { img = "", ...product } = part.card;
      return {
        id: part.id,
        content: {
          product_id: part.id,
          name: spec.name,
          sale_price: priceOf(spec),
          product: { ...product, head_img: img },
        },
      };
    });
  }),
  "/product/sourceList": (call) => {
    const { body } = call;
    const chapter = numberOf(body, "cata_id");
    // One route with two kinds of answer: without a page number it returns the bare question ids
    // of a unit, and `product_id` is not even read; with one it returns a page of live sessions or
    // lessons.
    if (!numberOf(body, "page")) {
      const unit = questionSetUnits.find(({ id }) => id === chapter);
      if (!unit) throw new Refusal("目录不存在");
      return unit.questionIds;
    }
    const product = productOf(body, "product_id");
    const isLive = product.type === 6;
    return isLive
      ? pageOf(liveSessions(call, product.id, chapter), body)
      : pageOf(lessonsOf(product, chapter, call), body);
  },
  "/product/getFreePower": signedIn((call) => {
    const product = productOf(call.body, "product_id");
    // With 0 the first version that qualifies is taken: of versions at 50 and 0 that is the
    // second, but the first if `isOfGroup` holds, since the price then doesn't matter. A version
    // that is named must itself qualify.
    const wanted = numberOf(call.body, "attr_id");
    // Most pages name no version: they want the free one.
    const spec = specsOf(product).find(
      (each) =>
        (priceOf(each) === 0 || isOfGroup(call, product)) &&
        (!wanted || each.id === wanted),
    );
    if (!spec) throw new Refusal("该商品需要购买");
    giveProduct(call, product, spec.id);
    return 1;
  }),
});
