/** Values of `product_type`. */
export const productTypes = {
  goods: 1,
  materials: 2,
  course: 3,
  klass: 4,
  questionBank: 5,
  liveCourse: 6,
  bundle: 7,
  questionSet: 8,
  camp: 9,
  exam: 10,
  clockIn: 11,
  assessment: 12,
  qaTopic: 13,
  wordBook: 14,
};

/** What is sent to its buyer. Other products are learnt, not only bought. */
export const isGoods = ({ product_type }: { product_type: unknown }) =>
  [productTypes.goods, productTypes.materials].includes(Number(product_type));

/** Whose categories `productCategory` gives: some types of product share theirs. */
export const categoryKinds = {
  courses: 2,
  classes: 3,
  questionBanks: 4,
  goods: 5,
  bundles: 8,
  assessments: 8,
  questions: 9,
  wordBooks: 12,
} as const;

export type CategoryKind = (typeof categoryKinds)[keyof typeof categoryKinds];

const details = "/pages/shopPackage/ShopDetailPage";

/** The pages of products, by their type. A question bank has none here: it is entered, not opened. */
export const productRoutes: Record<number, string> = {
  1: `${details}/GoodsDetailPage`,
  2: `${details}/GoodsDetailPage`,
  3: `${details}/ShopDetailPage`,
  4: `${details}/ClassDetailPage`,
  6: `${details}/ShopDetailPage`,
  7: `${details}/ShopDetailPage`,
  8: `${details}/ShopDetailPage`,
  9: `${details}/TrainingCampPage`,
  10: "/pages/otherPackage/examDetailPage/examDetailPage",
  11: "/pages/otherPackage/clockDetailPage/clockDetailPage",
  12: "/pages/otherPackage/assessCenterPage/assessDetailPage",
  13: "/pages/otherPackage/qaCenterPage/qaTopicDetailPage",
  14: "/pages/listPackage/notebookCenterPage/noteBookDetailPage",
};
