/** News. */
import {
  articleCards,
  articleCategories,
  articleComments,
  articleDetail,
  relatedArticles,
} from "../catalogue/articles";
import { categoriesOfTypes } from "../catalogue/categories";
import { defineHandlers } from "../handlers";
import { numberOf, pageOf, requiredNumber, textOf } from "../school";

/** Assessments, exams and clock-in camps are sorted here too, by codes of their own. */
const productTypes: Record<number, number> = { 8: 12, 10: 10, 11: 11 };

export const handlers = defineHandlers({
  "/article/category": ({ body }) => {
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
  "/article/getComments": ({ body }) =>
    articleComments(requiredNumber(body, "article_id")),
});
