/** The groups in which the students of a camp meet. Not every camp has one. */
import {
  findProduct,
  productOf,
  specOf,
  type Product,
} from "../catalogue/products";
import { defineHandlers } from "../handlers";
import { requiredNumber, signedIn } from "../school";

const withoutGroup = [902, 1102];

const groupOf = ({ id, subject }: Product) => ({
  qrcode: withoutGroup.includes(id) ? "" : `/pictures/qr/${subject}.png`,
});

export const handlers = defineHandlers({
  "/TrainCamp/getCourseService": signedIn(({ body }) => {
    const period = requiredNumber(body, "product_attr_id");
    const camp = findProduct(Math.floor(period / 10));
    specOf(camp, period);
    return groupOf(camp);
  }),
  "/Clock/getCourseService": ({ body }) =>
    groupOf(productOf(body, "product_id")),
});
