/** How catalogues sort the products: two levels of categories, one set for all kinds of catalogue. */
import type { Category } from "../../src/common/api/product";
import { products, type Product } from "./products";

function category(
  id: number,
  name: string,
  subject: string,
  children: string,
  banner: Partial<Category> = {},
): { subject: string; shown: Category } {
  return {
    subject,
    shown: {
      id,
      name,
      path_img: "",
      pageInfo: null,
      page_param: 0,
      children: children.split(" ").map((child, i) => ({
        id: id * 10 + i + 1,
        name: child,
        children: [],
      })),
      ...banner,
    },
  };
}

const all = [
  category(1, "教师资格", "teacher", "小学 初中 高中 幼儿园", {
    path_img: "/pictures/cover/teacher-course.png",
    pageInfo: {
      id: 0,
      path_url: "/pages/shopPackage/ShopDetailPage/ShopDetailPage",
    },
    page_param: 301,
  }),
  category(2, "财会考试", "accounting", "初级会计 中级会计 注册会计师"),
  category(3, "医护考试", "nurse", "护士执业资格 初级护师"),
  category(4, "公务员", "", "行测常识 申论"),
  category(5, "外语考试", "english", "英语四级 英语六级"),
  category(6, "建造师", "builder", "二级建造师 一级建造师"),
];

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
  return all
    .filter(({ subject }) =>
      products.some(
        (product) =>
          product.subject === subject && types.includes(product.type),
      ),
    )
    .map(({ shown }) => shown);
}

/** Whether a product stands in a category; 0 is every one. The first child holds all of its parent's products. */
export function isInCategory({ subject }: Product, id: number): boolean {
  return (
    !id ||
    all.some(
      (top) =>
        top.subject === subject &&
        [top.shown.id, top.shown.children?.[0]?.id].includes(id),
    )
  );
}
