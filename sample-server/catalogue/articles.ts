/** The school's news. */
import type {
  ArticleCard,
  ArticleComment,
  ArticleDetail,
} from "../../src/common/api/article";
import { classmates } from "../classmates";
import { daysFromNow, dayText, timeText } from "../dates";
import { Refusal, type Call } from "../school";
import { findProduct } from "./products";

export const articleCategories = [
  { id: 1, name: "考试动态" },
  { id: 2, name: "备考经验" },
  { id: 3, name: "名师干货" },
  { id: 4, name: "学校通知" },
];

/** Id, category, title, readers, what opens it (2 members, 3 the teacher's contact, 4 a price), products, text by sentences. */
const table = `
1 | 1 | 下半年教师资格证笔试报名时间公布，这三件事先做好 | 18620 | | 301 501 | 报名通道开放五天，逾期不再补报。|先核对户籍或居住证，再准备白底证件照，最后确认学历信息。|缴费成功才算报名完成，别等到最后一晚。
2 | 1 | 初级会计考试大纲有变化：新增与删除的考点一览 | 9430 | | 302 502 | 今年的大纲调整集中在收入和金融资产两章。|删除的内容不必再背，新增的分录建议连做三遍。|题库和讲义已按新大纲更新。
3 | 2 | 在职妈妈的 90 天：我是怎样一次通过三科的 | 12088 | | 301 901 | 每天只有孩子睡着后的一个半小时。|第一个月听课，第二个月刷题，第三个月只看错题。|错题本救了我，考前翻的就是它。
4 | 2 | 英语四级听力从 120 分到 210 分，只改了一个习惯 | 7315 | | 304 106 | 以前我只对答案，从不回听。|后来每套真题听三遍：做题、逐句、跟读。|六周以后，长对话不再是噪声。
5 | 3 | 综合素质作文万能结构：五段三例，考场直接套用 | 15240 | 2 | 501 | 开头用一句材料，一句观点，不要超过八十字。|中间三段各配一个教育案例，首句必须点题。|结尾回到教师身份，写你会怎样做。
6 | 3 | 长期股权投资一张图讲透，附练习题 | 6022 | 4 | 302 | 先分清控制、共同控制和重大影响。|成本法看分红，权益法看份额。|做完文末五道题，这一章就能放下了。
7 | 3 | 护士资格循环系统高频考点速记 | 5108 | 3 | 503 801 | 心衰的分级每年必考。|记住用药前先数脉搏，低于六十次要停药。|口诀和表格可以找老师领取。
8 | 4 | 国庆假期客服与发货安排 | 2216 | | | 假期客服每天九点到十八点在线。|教材订单节后第一个工作日统一发出。|直播课照常进行，回放两小时内上传。
9 | 4 | 新版学习报告上线：每天进步看得见 | 3190 | | | 报告里新增了正确率走势和薄弱章节。|点开任意一章就能继续练习。|有建议请在意见反馈里告诉我们。
10 | 2 | 考前一周怎么过？上岸学员的时间表 | 8874 | | 1001 102 | 上午按考试时间做一套整卷，下午只订正。|晚上十一点前睡觉，比多背十页更有用。|前一天去看考场，准备好两支笔。
11 | 1 | 二级建造师准考证打印入口即将开放 | 4402 | | 1001 | 打印前请确认姓名、证件号和考点。|准考证建议打印两份，分开放。|考试当天需带身份证原件。
12 | 3 | 面试试讲十分钟怎么分配 | 6690 | | 401 902 | 导入一分钟，新授六分钟，巩固两分钟，小结一分钟。|板书边讲边写，不要留到最后。|没有学生也要提问，并给出评价。
`;

interface Article {
  card: ArticleCard;
  categoryId: number;
  readers: number;
  lock: number;
  productIds: number[];
  sentences: string[];
}

const articles: Article[] = table
  .trim()
  .split("\n")
  .map((row, i) => {
    const [id, category, title = "", readers, lock, products = "", ...text] =
      row.split("|").map((cell) => cell.trim());
    const categoryId = Number(category);
    return {
      card: {
        id: Number(id),
        title,
        img: `/pictures/article/${id}.png`,
        cate_name:
          articleCategories.find((each) => each.id === categoryId)?.name ?? "",
        create_time: dayText(daysFromNow(-i * 2 - 1)),
      },
      categoryId,
      readers: Number(readers),
      lock: Number(lock),
      productIds: products.split(" ").filter(Boolean).map(Number),
      sentences: text,
    };
  });

export function findArticle(id: number): Article {
  const article = articles.find(({ card }) => card.id === id);
  if (!article) throw new Refusal("文章不存在");
  return article;
}

export function articleCards(categoryId = 0, keyword = ""): ArticleCard[] {
  return articles
    .filter(
      (article) =>
        (!categoryId || article.categoryId === categoryId) &&
        article.card.title.includes(keyword),
    )
    .map(({ card }) => card);
}

/** Others of the same category. */
export function relatedArticles(id: number): ArticleCard[] {
  const { categoryId } = findArticle(id);
  return articleCards(categoryId).filter((card) => card.id !== id);
}

export function articleDetail({ user }: Call, id: number): ArticleDetail {
  const { card, readers, lock, sentences, productIds } = findArticle(id);
  const isOpen = !lock || (lock === 2 && user?.levelType === 2);
  const shown = isOpen ? sentences : sentences.slice(0, 1);
  return {
    id,
    title: card.title,
    cate_name: card.cate_name,
    create_time: card.create_time,
    content: shown.map((sentence) => `<p>${sentence}</p>`).join(""),
    click_num: readers,
    show_type: lock || 1,
    open_show: isOpen ? 1 : 0,
    price: lock === 4 ? 3.9 : 0,
    template_one: "",
    department_user:
      lock === 3 ? { qr_code: "/pictures/qr/teacher.png" } : null,
    is_like: 0,
    like: Math.floor(readers / 90),
    number: articleComments(id).length,
    products: productIds.map((productId) => findProduct(productId).card),
  };
}

const remarks = [
  "讲得很清楚，已经收藏，考前再看一遍。",
  "请问往届生也适用吗？",
  "照着做了两周，正确率真的上来了！",
];

/** The second remark has an answer. */
export function articleComments(id: number): ArticleComment[] {
  const { categoryId } = findArticle(id);
  if (categoryId === 4) return [];
  return remarks.map((content, i) => {
    const comment = (person: number, text: string, parent_id: number) => ({
      id: id * 100 + i * 10 + (parent_id ? 2 : 1),
      parent_id,
      user_name: classmates[person]?.user.nickname_two ?? "",
      user_avatar: classmates[person]?.user.avatar ?? "",
      create_time: timeText(daysFromNow(-i - 1)),
      content: text,
      like: parent_id ? 1 : 12 - i * 5,
      is_like: 0,
    });
    const top = comment(id + i, content, 0);
    return {
      ...top,
      replies:
        i === 1 ? [comment(id + 9, "适用的，我就是往届生。", top.id)] : [],
    };
  });
}
