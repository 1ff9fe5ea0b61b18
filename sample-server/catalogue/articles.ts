/** The school's news. */
import type {
  ArticleCard,
  ArticleComment,
  ArticleDetail,
  ArticleShowType,
} from "../../src/common/api/article";
import { classmates, publicUser } from "../classmates";
import { daysFromNow, dayText, timeText } from "../dates";
import { isMember } from "../memberships";
import {
  Refusal,
  schoolState,
  userState,
  type Call,
  type UserCall,
} from "../school";
import { findProduct } from "./products";

/**
 * The ids are also the keys of the frames below and the second column of the article table.
 * Category 4 starts without comments.
 */
export const articleCategories = [
  { id: 1, name: "考试动态" },
  { id: 2, name: "备考经验" },
  { id: 3, name: "名师干货" },
  { id: 4, name: "学校通知" },
];

/** Id, category, subject of the picture, title, readers, what opens it (2 members, 3 the teacher's contact, 4 a price), products, text by sentences. */
const table = `
1 | 1 | teacher | 下半年教师资格证笔试报名时间公布，这三件事先做好 | 18620 | | 301 501 | 报名通道开放五天，逾期不再补报。|先核对户籍或居住证，再准备白底证件照，最后确认学历信息。|缴费成功才算报名完成，别等到最后一晚。
2 | 1 | accounting | 初级会计考试大纲有变化：新增与删除的考点一览 | 9430 | | 302 502 | 今年的大纲调整集中在收入和金融资产两章。|删除的内容不必再背，新增的分录建议连做三遍。|题库和讲义已按新大纲更新。
3 | 2 | teacher | 在职妈妈的 90 天：我是怎样一次通过三科的 | 12088 | | 301 901 | 每天只有孩子睡着后的一个半小时。|第一个月听课，第二个月刷题，第三个月只看错题。|错题本救了我，考前翻的就是它。
4 | 2 | english | 英语四级听力从 120 分到 210 分，只改了一个习惯 | 7315 | | 304 106 | 以前我只对答案，从不回听。|后来每套真题听三遍：做题、逐句、跟读。|六周以后，长对话不再是噪声。
5 | 3 | teacher | 综合素质作文万能结构：五段三例，考场直接套用 | 15240 | 2 | 501 | 开头用一句材料，一句观点，不要超过八十字。|中间三段各配一个教育案例，首句必须点题。|结尾回到教师身份，写你会怎样做。
6 | 3 | accounting | 长期股权投资一张图讲透，附练习题 | 6022 | 4 | 302 | 先分清控制、共同控制和重大影响。|成本法看分红，权益法看份额。|做完文末五道题，这一章就能放下了。
7 | 3 | nurse | 护士资格循环系统高频考点速记 | 5108 | 3 | 503 801 | 心衰的分级每年必考。|记住用药前先数脉搏，低于六十次要停药。|口诀和表格可以找老师领取。
8 | 4 | | 国庆假期客服与发货安排 | 2216 | | | 假期客服每天九点到十八点在线。|教材订单节后第一个工作日统一发出。|直播课照常进行，回放两小时内上传。
9 | 4 | | 新版学习报告上线：每天进步看得见 | 3190 | | | 报告里新增了正确率走势和薄弱章节。|点开任意一章就能继续练习。|有建议请在意见反馈里告诉我们。
10 | 2 | builder | 考前一周怎么过？上岸学员的时间表 | 8874 | | 1001 102 | 上午按考试时间做一套整卷，下午只订正。|晚上十一点前睡觉，比多背十页更有用。|前一天去看考场，准备好两支笔。
11 | 1 | builder | 二级建造师准考证打印入口即将开放 | 4402 | | 1001 | 打印前请确认姓名、证件号和考点。|准考证建议打印两份，分开放。|考试当天需带身份证原件。
12 | 3 | teacher | 面试试讲十分钟怎么分配 | 6690 | | 401 902 | 导入一分钟，新授六分钟，巩固两分钟，小结一分钟。|板书边讲边写，不要留到最后。|没有学生也要提问，并给出评价。
`;

/**
 * Each row is a picture's subject and an exam's name. Rows are split at spaces and only two parts
 * are used, so a name must not contain one.
 */
const exams = `
teacher 教师资格证笔试
teacher 教师资格证面试
accounting 初级会计
middle 中级会计
cpa 注册会计师
nurse 护士执业资格
senior 初级护师
english 英语四级
english 英语六级
civil 公务员省考
builder 二级建造师`
  .trim()
  .split("\n")
  .map((row) => row.split(" "));

/** Category, title with ＃ for the exam, and what is said. */
const olderNews = `
1 | ＃考试时间安排已公布 | 各科目的具体场次以准考证为准。|建议把日期写进学习计划，倒推每周任务。
1 | ＃成绩查询入口开通，合格标准看这里 | 查询时请备好证件号。|对成绩有疑问，可在公布后五个工作日内申请复核。
2 | ＃备考复盘：如果重来一次，我会这样安排 | 先做一套真题，再决定从哪一章开始。|每周留半天，只看错题。
3 | ＃高频考点清单，考前对照打勾 | 把会的划掉，剩下的就是今晚的任务。|清单按近五年出现次数排序。`
  .trim()
  .split("\n")
  .flatMap((row) => {
    const [category, title = "", ...text] = row.split("|");
    // Each of the 4 rows becomes one article per exam, 44 in all. The three empty cells stand in
    // for readers, lock and products, so that the columns line up with the main table.
    return exams.map(([subject, exam = ""]) =>
      [category, subject, title.replace("＃", exam), "", "", "", ...text].join(
        "|",
      ),
    );
  });

interface Article {
  card: ArticleCard;
  categoryId: number;
  readers: number;
  lock: ArticleShowType | undefined;
  productIds: number[];
  sentences: string[];
}

const rows = table.trim().split("\n");

/**
 * The older news is numbered on from the table: after 12 rows it gets the ids 13 to 56. A row
 * added to the table shifts all of these, and with them whatever refers to an article by id.
 */
const articles: Article[] = rows
  .concat(olderNews.map((row, i) => `${rows.length + i + 1}|${row}`))
  .map((row, i) => {
    // Everything from the eighth cell on is text, so an article may have any number of sentences.
    const [
      id,
      category,
      subject,
      title = "",
      readers,
      lock,
      products = "",
      ...text
    ] = row.split("|").map((cell) => cell.trim());
    const categoryId = Number(category);
    // Position decides the date: the first article is 8 days old and each next one 2 days older,
    // counted when the module loads. The list thus runs from new to old. An empty readers cell
    // falls back to 4000 less 61 per place, which is 3268 for the thirteenth. An empty lock cell
    // matches no code and stays undefined.
    return {
      card: {
        id: Number(id),
        title,
        img: subject
          ? `/pictures/poster/${subject}-640x400.png`
          : "/pictures/shop/storeBackgroundImage.png",
        cate_name:
          articleCategories.find((each) => each.id === categoryId)?.name ?? "",
        create_time: dayText(daysFromNow(-i * 2 - 8)),
      },
      categoryId,
      readers: Number(readers) || 4000 - i * 61,
      lock: ([2, 3, 4] as const).find((code) => code === Number(lock)),
      productIds: products.split(" ").filter(Boolean).map(Number),
      sentences: text,
    };
  });

export function findArticle(id: number): Article {
  const article = articles.find(({ card }) => card.id === id);
  if (!article) throw new Refusal("文章不存在");
  return article;
}

/**
 * Category 0 and an empty keyword let everything through. Cards keep the order of the list, newest
 * first, on which relatedArticles relies.
 */
export function articleCards(categoryId = 0, keyword = ""): ArticleCard[] {
  return articles
    .filter(
      (article) =>
        (!categoryId || article.categoryId === categoryId) &&
        article.card.title.includes(keyword),
    )
    .map(({ card }) => card);
}

/** The latest others of the same category. */
export function relatedArticles(id: number): ArticleCard[] {
  const { categoryId } = findArticle(id);
  // The article itself is removed before the cut, so it doesn't take up one of the four places.
  return articleCards(categoryId)
    .filter((card) => card.id !== id)
    .slice(0, 4);
}

/** How an article begins and ends, by its category. */
const frames: Record<number, [opening: string, ending: string]> = {
  1: [
    "每年都有同学因为错过一个时间点，白白多等半年。我们把官方公告从头到尾读了一遍，把和你有关的内容整理在这里。请先收藏，再对照自己的情况逐条确认，有变化时我们会第一时间更新本文。",
    "以上内容以各省考试院公告为准。还有拿不准的地方，可以在评论区留言，老师每天晚上集中回复。",
  ],
  2: [
    "这是一位学员考后写给我们的长信，征得同意后整理发布。没有天赋，也没有整块的时间，有的只是一张贴在冰箱上的计划表，和每天雷打不动的那一点点坚持。希望正在备考的你，也能从里面找到适合自己的办法。",
    "方法没有高下，适合自己、能坚持下来的就是最好的。欢迎在评论区说说你的备考故事。",
  ],
  3: [
    "这部分内容几乎每年都考，却也是丢分最多的地方。问题往往不在记不住，而在没有抓住出题人的思路。这篇文章把课堂上的板书重新整理了一遍，从考情、方法到例题，读完大约需要十分钟，建议准备好纸笔边看边写。",
    "看懂不等于会做。合上文章，自己默写一遍框架，再去题库做十道同类题，效果最好。",
  ],
  4: [
    "各位同学好，为了让大家的学习安排不受影响，现将近期的有关事项说明如下。请留意时间，提前做好准备；如果有特殊情况，也可以随时联系班主任单独处理。",
    "感谢大家的理解与支持，祝学习顺利。",
  ],
};

const paragraphs = (texts: string[]) =>
  texts.map((text) => `<p>${text}</p>`).join("");

/** Whoever may not read all of it is sent the beginning alone. */
function contentOf({ card, categoryId, sentences }: Article, isOpen: boolean) {
  const [opening = "", ending = ""] = frames[categoryId] ?? [];
  const [first = "", ...others] = sentences;
  const beginning = paragraphs([opening, first]);
  // The rest never leaves the server for such a reader. For article 5 they get the opening and the
  // first sentence. The picture, the other two sentences and the ending are added only when it is
  // open.
  if (!isOpen) return beginning;
  const picture = `<p><img src="${card.img}" width="640" height="400"></p>`;
  return beginning + picture + paragraphs([...others, ending]);
}

/**
 * Ids of the articles each student has paid for. articleSale fills and empties the set, and
 * isOpenFor reads it.
 */
const boughtArticles = userState(() => new Set<number>());

/** Sold one by one; delivered once. */
export function articleSale(call: UserCall, id: number) {
  // Refuses in this order: an unknown article, one that isn't sold singly, one already bought.
  // Nothing is recorded until deliver is called.
  const { card, lock } = findArticle(id);
  const bought = boughtArticles(call);
  if (lock !== 4) throw new Refusal("该文章无需购买");
  const refuseTwice = () => {
    if (bought.has(id)) throw new Refusal("您已购买该文章");
  };
  refuseTwice();
  return {
    title: card.title,
    price: articlePrice,
    deliver() {
      // Of two unpaid orders for an article only one can be paid.
      refuseTwice();
      bought.add(id);
    },
    // Locks the article again for this student, who may then buy it a second time.
    takeBack: () => bought.delete(id),
  };
}
/**
 * Stands below the function that uses it, which works because the function is only called once the
 * module has loaded.
 */
const articlePrice = 3.9;

/**
 * Articles without a lock are open even to visitors, and anything else needs a student. Lock 3
 * matches neither case and so stays closed for everyone, while articleDetail adds the teacher's QR
 * code.
 */
function isOpenFor({ school, user }: Call, { card, lock }: Article): boolean {
  if (!lock) return true;
  if (!user) return false;
  if (lock === 2) return isMember({ school, user });
  return lock === 4 && boughtArticles({ school, user }).has(card.id);
}

export function articleDetail(call: Call, id: number): ArticleDetail {
  const article = findArticle(id);
  const { card, readers, lock, productIds } = article;
  const isOpen = isOpenFor(call, article);
  // The lock decides show_type, with 1 for none, whereas open_show depends on the reader. Likes
  // start from the readers: 18620 of them give 206, to which real likes are added.
  return {
    id,
    title: card.title,
    cate_name: card.cate_name,
    create_time: card.create_time,
    content: contentOf(article, isOpen),
    click_num: readers,
    show_type: lock || 1,
    open_show: isOpen ? 1 : 0,
    price: lock === 4 ? articlePrice : 0,
    template_one: "",
    department_user:
      lock === 3 ? { qr_code: "/pictures/qr/teacher.png" } : null,
    ...likesOf(call, 1, id, Math.floor(readers / 90)),
    number: productIds.length,
    products: productIds.map((productId) => findProduct(productId).card),
  };
}

/* ---------- comments and likes ---------- */

type Remark = Omit<ArticleComment, "is_like" | "replies"> & {
  /**
   * Remarks of all articles share one list, so each has to say where it belongs. What depends on
   * the reader, is_like and the replies, is left out and worked out in articleComments.
   */
  articleId: number;
};

/** The first are as old as the newest article. Each answers the one that stands before it with a dash less. */
const remarks = `
讲得很清楚，已经收藏，考前再看一遍。
请问往届生也适用吗？
- 适用的，我就是往届生，去年按这个准备的。
-- 太好了，谢谢学长！
- 老师在直播里也讲过，可以看回放。
照着做了两周，正确率真的上来了！`
  .trim()
  .split("\n");

function firstRemarks(articleId: number): Remark[] {
  // Holds the latest remark at each depth, with 0 at the top for "answers nobody". In article 1
  // the second line, 102, is stored at depth 1. The line with one dash, 103, answers it, 104 with
  // two dashes answers 103, and 105 with one dash goes back to 102.
  const above: number[] = [0];
  return remarks.map((line, i) => {
    const [, dashes = "", content = ""] = /^(-*) ?(.*)$/.exec(line) ?? [];
    // Six remarks per article fit well within its hundred. The highest id, 5606, stays below the
    // 10,000 from which addComment counts.
    const id = articleId * 100 + i + 1;
    above[dashes.length + 1] = id;
    const { user } = classmates[(articleId + i * 3) % classmates.length] ?? {};
    return {
      id,
      articleId,
      parent_id: above[dashes.length] ?? 0,
      user_name: user?.nickname_two ?? "",
      user_avatar: user?.avatar ?? "",
      create_time: timeText(daysFromNow(i - 8)),
      content,
      like: dashes ? 1 : 12 - i,
    };
  });
}

/**
 * Created per school, so comments and likes in one school don't show in another. Kind 1 is an
 * article and kind 2 a comment, which keeps equal ids of the two apart.
 */
const talk = schoolState(() => ({
  /** Nobody talks about the school's own notices yet. */
  comments: articles
    .filter(({ categoryId }) => categoryId !== 4)
    .flatMap(({ card }) => firstRemarks(card.id)),
  /** Who likes what, by its kind and id. */
  likes: new Map<string, Set<number>>(),
}));

export function likesOf(
  { school, user }: Call,
  type: number,
  id: number,
  by: number,
) {
  // Until the first like there is no set for the key, and only the starting number given in by
  // counts.
  const fans = talk(school).likes.get(`${type}:${id}`);
  return {
    like: by + (fans?.size ?? 0),
    is_like: user && fans?.has(user.id) ? 1 : 0,
  };
}

export function switchLike(
  { school, user }: UserCall,
  type: number,
  id: number,
): void {
  const { likes } = talk(school);
  const fans = likes.get(`${type}:${id}`) ?? new Set();
  likes.set(`${type}:${id}`, fans);
  // delete reports whether the like was there. If so, it is now withdrawn, otherwise it is added,
  // so a second tap undoes the first.
  if (!fans.delete(user.id)) fans.add(user.id);
}

export function articleComments(call: Call, id: number): ArticleComment[] {
  const { comments } = talk(call.school);
  // Gathers the answers to one comment and, through itself, the answers to those. It comes to an
  // end because an answer can only point to a comment that existed before it.
  const under = (parent: number): ArticleComment[] =>
    comments
      .filter(
        ({ articleId, parent_id }) => articleId === id && parent_id === parent,
      )
      .map((remark) => ({
        ...remark,
        ...likesOf(call, 2, remark.id, remark.like),
        replies: under(remark.id),
      }));
  return under(0);
}

export function addComment(
  call: UserCall,
  articleId: number,
  parent_id: number,
  content: string,
): void {
  findArticle(articleId);
  const { comments } = talk(call.school);
  // The comment being answered must belong to the same article, otherwise the answer would be
  // stored but never shown. A parent_id of 0 starts a new thread and skips this check.
  const isAnswer = comments.some(
    (each) => each.id === parent_id && each.articleId === articleId,
  );
  if (parent_id && !isAnswer) throw new Refusal("评论不存在");
  const { nickname_two, avatar } = publicUser(call);
  // Nothing here removes comments, so the length only grows and each id is new. With 54 articles
  // of six remarks each, the first one added gets 10324.
  const comment: Remark = {
    id: 10_000 + comments.length,
    articleId,
    parent_id,
    user_name: nickname_two,
    user_avatar: avatar,
    create_time: timeText(Date.now()),
    content,
    like: 0,
  };
  // New comments come first, answers follow one another.
  if (parent_id) comments.push(comment);
  else comments.unshift(comment);
}
