import { endpoint, publicEndpoint, type Id, type PageQuery } from "./endpoint";
import type { PaymentTicket, PayType } from "./order_types";
import type { Category, ProductCard } from "./product_types";
import { listOf, tidied } from "./tidy";

export interface ArticleCard {
  id: number;
  title: string;
  img: string;
  cate_name: string;
  create_time: string;
}

/** What opens an article: 1 it has no lock, 2 a membership, 3 the teacher's contact, 4 its price. */
export type ArticleShowType = 1 | 2 | 3 | 4;

export interface ArticleDetail extends Omit<ArticleCard, "img"> {
  /** HTML. */
  content: string;
  click_num: number;
  show_type: ArticleShowType;
  /** 0 while it is locked. */
  open_show: number;
  price: number;
  template_one: string;
  department_user?: { qr_code: string } | null;
  is_like: number;
  like: number;
  number: number;
  products: ProductCard[];
}

export interface ArticleComment {
  id: number;
  /** 0 for a comment on the article itself. */
  parent_id: number;
  user_name: string;
  user_avatar: string;
  create_time: string;
  content: string;
  like: number;
  is_like: number;
  replies?: ArticleComment[];
}

/** 1 an article, 2 a comment, 3 an exam's record, 4 a clock-in. */
export type LikeTarget = 1 | 2 | 3 | 4;

/** News without a type; 8 assessments, 10 exams, 11 clock-in camps. */
export const articleCategory = publicEndpoint<
  { type?: 8 | 10 | 11 },
  Pick<Category, "id" | "name">[]
>("/article/category");
/** Likes or stops liking. */
export const articleCommentLike = endpoint<
  { id: Id; type: LikeTarget },
  unknown
>("/article/commentLike");
export const articleList = publicEndpoint<
  PageQuery & { cate_id?: Id; keyword?: string },
  ArticleCard[]
>("/article/list");
export const articleRecommend = publicEndpoint<{ id: Id }, ArticleCard[]>(
  "/article/recommend",
);
export const articleComment = endpoint<
  { article_id: Id; content: string; parent_id: number },
  unknown
>("/article/comment");
export const articleCreateOrder = endpoint<
  { article_id: Id; pay_type: PayType; isgzh: 0 },
  PaymentTicket
>("/article/createOrder");
export const articleDetail = tidied(
  publicEndpoint<{ id: Id }, ArticleDetail>("/article/detail"),
  (article) => ({ ...article, products: listOf(article.products) }),
);
export const articleGetComments = publicEndpoint<
  { article_id: Id },
  ArticleComment[]
>("/article/getComments");
