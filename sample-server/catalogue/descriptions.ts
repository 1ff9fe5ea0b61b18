/** The pictures and the long text with which the school praises a product. */
import { chaptersOf, subjectOf } from "./contents";
import { typeNames, type Product } from "./products";

const wordBook = 14;

/** Goods are shown as they are; what is learnt also by its teachers, and in the text by its plan. */
const isLearnt = ({ type, card }: Product) => type > 2 && Boolean(card.img);

const introduction = ({ subject }: Product, name: "teachers" | "plan") =>
  `/pictures/introduction/${subject}-${name}.png`;

/**
 * The product's own picture comes first. Without one the list is empty, and the teachers' picture
 * is left out as well.
 */
export function picturesOf(product: Product): string[] {
  const { img } = product.card;
  if (!img) return [];
  return isLearnt(product) ? [img, introduction(product, "teachers")] : [img];
}

/**
 * The checks run from special to general: goods (types 1 and 2) and word books return early with
 * texts of their own, so only the remaining types list their chapters. The result is HTML, with
 * names put in as they are.
 */
export function descriptionOf(product: Product): string {
  const { card, type } = product;
  const teachers = subjectOf(product).teachers.join("、");
  if (type <= 2) {
    return `<h3>商品介绍</h3><p>${card.name}，由${teachers}老师团队编写，紧扣最新大纲。</p><ul><li>正版印刷，字大行疏，护眼不反光</li><li>每章附思维导图和自测题</li><li>扫码即可观看配套讲解</li></ul>`;
  }
  if (type === wordBook) {
    return `<h3>为什么选它</h3><p>${card.name}精选 ${card.word_count} 个高频词，按话题分单元，一天一组，轻松学完。</p><ul><li><strong>记得住</strong>：每个词都有例句和译文</li><li><strong>听得清</strong>：英式、美式发音随点随听</li><li><strong>忘不掉</strong>：按遗忘规律安排复习</li></ul>`;
  }
  const chapters = chaptersOf(product)
    .map(({ name }) => `<li>${name}</li>`)
    .join("");
  // Depends on the card having a picture, as in `picturesOf`. For the subject `nurse` the address
  // ends in `nurse-plan.png`, so a new subject needs both a `-teachers` and a `-plan` image.
  const plan = isLearnt(product)
    ? `<p><img src="${introduction(product, "plan")}" alt="学习安排"></p>`
    : "";
  return `
    <h3>为什么选它</h3>
    <p>${card.name}，由${teachers}老师团队倾力打造，紧扣最新大纲，学练结合。</p>
    <ul>
      <li><strong>讲得透</strong>：只讲考点，每个考点配一道真题</li>
      <li><strong>练得准</strong>：学完就练，错题自动收进错题本</li>
      <li><strong>有人管</strong>：学习中的疑问，老师当天回复</li>
    </ul>
    ${plan}
    <h3>${typeNames[type]}包含</h3>
    <ol>${chapters}</ol>
    <h3>适合谁</h3>
    <p>第一次报考、不知从何学起的同学；工作忙碌、每天只有半小时的同学；差几分没过、想稳稳上岸的同学。</p>
  `;
}
