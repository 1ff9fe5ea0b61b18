/** News. */
import {
  addComment,
  articleCards,
  articleCategories,
  articleComments,
  articleDetail,
  articleSale,
  relatedArticles,
  switchLike,
} from "../catalogue/articles";
import { categoriesOfTypes } from "../catalogue/categories";
import { defineHandlers } from "../handlers";
import { sell } from "../payments";
import {
  numberOf,
  pageOf,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
} from "../school";

/** Assessments, exams and clock-in camps are sorted here too, by codes of their own. */
const productTypes: Record<number, number> = { 8: 12, 10: 10, 11: 11 };

/**
 * Reading is open to visitors, while commenting, liking and ordering need a signed-in user. An
 * order starts with articleSale, which works out what is sold for this caller, and `sell` takes it
 * from there. Comments pass `parent_id` through numberOf and not requiredNumber, since it may be
 * left out.
 */
export const handlers = defineHandlers({
  "/article/category": ({ body }) => {
    // Type 8 asks for the categories of product type 12, while 10 and 11 keep their numbers. Any
    // other type finds nothing in the table and gets the categories of the articles.
    const type = productTypes[numberOf(body, "type")];
    return type ? categoriesOfTypes([type]) : articleCategories;
  },
  "/article/list": ({ body }) =>
    pageOf(
      articleCards(numberOf(body, "cate_id"), textOf(body, "keyword")),
      body,
    ),
  "/article/detail": (call) =>
    articleDetail(call, requiredNumber(call.body, "id")),
  "/article/recommend": ({ body }) =>
    relatedArticles(requiredNumber(body, "id")),
  "/article/getComments": (call) =>
    articleComments(call, requiredNumber(call.body, "article_id")),
  "/article/comment": signedIn((call) =>
    addComment(
      call,
      requiredNumber(call.body, "article_id"),
      numberOf(call.body, "parent_id"),
      requiredText(call.body, "content"),
    ),
  ),
  "/article/commentLike": signedIn((call) =>
    switchLike(
      call,
      requiredNumber(call.body, "type"),
      requiredNumber(call.body, "id"),
    ),
  ),
  "/article/createOrder": signedIn((call) =>
    sell(call, articleSale(call, requiredNumber(call.body, "article_id"))),
  ),
});
