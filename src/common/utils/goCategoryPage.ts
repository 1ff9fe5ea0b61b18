/*
 * Turns a category's type into the page that lists it, handing over the id under the parameter
 * name used for that page. Types without a case open nothing.
 */
import { courseList } from "./main_pages";
import { openPage } from "./navigation";

/** Opens the list of one product category. */
export function goCategoryPage(
  id: number | string,
  type: number | string,
  name: string,
): void {
  // The type may come as text: "3" must match case 3, and switch compares strictly.
  const kind = Number(type);
  switch (kind) {
    case 1:
      openPage(
        "/pages/shopPackage/classificationSecond/classificationSecond",
        "navigateTo",
        { id, title: name, product_type: 1 },
      );
      break;
    case 3:
    case 6:
      openPage(courseList, "navigateTo", {
        sub_cate_id: id,
        product_type: kind,
      });
      break;
    case 4:
      openPage("/pages/shopPackage/classListPage/classListPage", "navigateTo", {
        sub_cate_id: id,
      });
      break;
    case 5:
      openPage(
        "/pages/shopPackage/QuestionCenterPage/QuestionListPage",
        "navigateTo",
        { id, title: name },
      );
      break;
  }
}
