/*
 * Turns a product into the texts and prices of its running promotion, or undefined if it has none.
 * `promotionOf` checks the flash sale first and the discount second, and both branches fill the
 * same `Promotion` shape, so a page needs no knowledge of which one applies. `priceOf` works on a
 * single version instead.
 */
import type { ProductDetail, ProductSpec } from "@/common/api/product";
import { isGoods, productTypes } from "@/common/utils/product_routes";

/** What a product's page says while it is cheaper for a time. */
export interface Promotion {
  label: string;
  price: number;
  /** What it costs otherwise. */
  before: number | undefined;
  /**
   * Empty where the earlier price stands without words.
   */
  beforeLabel: string;
  sales: string;
  title: string;
  /** Stands before the time left. */
  ends: string;
  detail: { end_time: number } | undefined;
}

/** What a version costs now. */
export const priceOf = ({ activity, sale_price }: Partial<ProductSpec>) =>
  Number(activity?.type) ? activity?.act_price : sale_price;

/** A flash sale goes before a discount. */
export function promotionOf(product: ProductDetail): Promotion | undefined {
  const { seckill, discount, virtual_sales } = product;
  // Undefined without versions, but `specs` itself must be an array even when no promotion runs.
  const firstPrice = product.specs[0]?.sale_price;
  const type = Number(product.product_type);
  const beforeLabel = [
    productTypes.klass,
    productTypes.questionBank,
    productTypes.assessment,
  ].includes(type)
    ? "优惠前: "
    : "";
  if (Number(product.is_seckill) === 1) {
    return {
      label: "秒杀价",
      price: seckill?.seckill_price ?? product.sale_price,
      before:
        isGoods(product) || type === productTypes.klass
          ? firstPrice
          : product.original_price,
      beforeLabel,
      sales: `${virtual_sales}${isGoods(product) ? "人已购" : "人学习"}`,
      title: seckill?.detail?.name ?? "",
      ends: "距结束",
      detail: seckill?.detail,
    };
  }
  // With a `sale_price` of 80 and a first version at 100, this gives `price` 80 and `before` 100.
  if (Number(product.is_discount) === 1) {
    return {
      label: "折后价",
      price: product.sale_price,
      before: firstPrice,
      beforeLabel: isGoods(product) ? "优惠前: " : beforeLabel,
      sales: `${virtual_sales}人已购`,
      title: discount?.detail?.tag ?? "",
      ends: "",
      detail: discount?.detail,
    };
  }
  return undefined;
}
