import type { Id } from "@/common/api/endpoint";
import type { ProductDetail, ProductSpec } from "@/common/api/product";

/** What pages tell every kind of contents of a product; not all of them need all of it. */
export interface CatalogProps {
  goodsId: Id;
  /** The student owns the product. */
  isPay?: boolean;
  studynum?: number;
  /** The lesson that is being studied. */
  studyId?: Id;
  specs: ProductSpec[];
  product_type: Id;
  /** The chapter that is open at first, by its place from 0 or else by its id. */
  topindex?: number;
  p_cat_id?: Id;
  currentindex?: number;
  /** 1: the product's page. Elsewhere the page shows the lessons itself. */
  from?: number;
}

/** For the contents of a whole product, on its own page and on those that open from there. */
export function catalogOf(product: ProductDetail) {
  return {
    goodsId: product.id,
    isPay: Number(product.power) === 1,
    product_type: product.product_type,
    specs: product.specs,
    studyId: 0,
    p_cat_id: 0,
  } satisfies CatalogProps;
}

/** Colleges sell nothing. */
export const notOpenText = "您还没有该课程的学习权限，请联系老师";
