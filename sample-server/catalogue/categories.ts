/** How catalogues sort the products: one set of categories for all kinds of catalogue. */
import type { Category } from "../../src/common/api/product";
import { products, type Product } from "./products";

/** A category's number begins with that of the one above it. */
const table = `
1 教师资格
11 小学
111 综合素质
112 教育知识与能力
12 初中
13 高中
14 幼儿园
2 财会考试
21 初级会计
22 中级会计
23 注册会计师
3 医护考试
31 护士执业资格
32 初级护师
4 公务员
41 行测常识
42 申论
5 外语考试
51 英语四级
52 英语六级
6 建造师
61 二级建造师
62 一级建造师
7 综合素养
`;

const shopDetail = "/pages/shopPackage/ShopDetailPage/ShopDetailPage";
const campDetail = "/pages/shopPackage/ShopDetailPage/TrainingCampPage";

/** Some lead to a product with a picture. */
const banners: Record<number, Partial<Category>> = {
  1: {
    path_img: "/pictures/poster/teacher-720x240.png",
    pageInfo: { id: 0, path_url: shopDetail },
    page_param: 301,
  },
  2: {
    path_img: "/pictures/poster/accounting-720x240.png",
    pageInfo: { id: 0, path_url: shopDetail },
    page_param: 302,
  },
  5: {
    path_img: "/pictures/poster/english-720x240.png",
    pageInfo: { id: 0, path_url: campDetail },
    page_param: 901,
  },
};

const rows = table
  .trim()
  .split("\n")
  .map((row) => row.split(" "));

const under = (parent: string): Category[] =>
  rows
    .filter(([id = ""]) => id.slice(0, -1) === parent)
    .map(([id = "", name = ""]) => ({
      id: Number(id),
      name,
      path_img: "",
      pageInfo: null,
      page_param: 0,
      children: under(id),
      ...banners[Number(id)],
    }));

const all = under("");

/** Types of product by the kind of catalogue that asks; bundles and assessments share one. */
const typesOfKind: Record<number, number[]> = {
  2: [3, 6, 7],
  3: [4],
  4: [5],
  5: [1, 2],
  8: [7, 12],
  9: [13],
  12: [14],
};

/** The categories of one kind of catalogue, without those that would be empty. */
export function categoriesOf(kind: number): Category[] {
  return categoriesOfTypes(typesOfKind[kind] ?? []);
}

export function categoriesOfTypes(types: number[]): Category[] {
  return all.filter(({ id }) =>
    products.some(
      (product) => types.includes(product.type) && isInCategory(product, id),
    ),
  );
}

/** Whether a product stands in a category or below it; 0 is every one. */
export const isInCategory = ({ category }: Product, id: number): boolean =>
  !id || String(category).startsWith(String(id));

/** The names of a product's category and of the one above it, from the top. */
export const categoryNames = ({ category }: Product): string[] =>
  rows
    .filter(([id = ""]) => String(category).startsWith(id))
    .map(([, name = ""]) => name)
    .slice(-2);
