/** Everything the school sells, from one table: as cards of lists, and in the versions that can be bought. */
import type {
  CampSpec,
  GiftItem,
  LinkedTask,
  ProductCard,
  ProductSpec,
} from "../../src/common/api/product";
import { daysFromNow, dayText } from "../dates";
import { toCents } from "../money";
import { Refusal, requiredNumber } from "../school";
import { couponNamed } from "./coupon_offers";
import { moreProducts } from "./more_products";
import { isFlash, isRunning, type SaleName } from "./sale_times";

export const typeNames: Record<number, string> = {
  1: "实物商品",
  2: "资料",
  3: "课程",
  4: "班级",
  5: "题库",
  6: "直播课",
  7: "组合商品",
  8: "题集",
  9: "训练营",
  10: "考试",
  11: "打卡督学",
  12: "测评",
  13: "问答",
  14: "单词本",
};

/** A number begins with the type: 301 and 30001 are courses. */
const typeOf = (id: number) => Math.floor(id / (id < 10_000 ? 100 : 10_000));

/**
 * Id, name, cover (its first word names the subject), price, old price, learners or sales, tags, and what else is
 * special: a name alone means 1. The price of a `sale` holds while that runs. Without a `category` a product
 * stands in the first one of its subject.
 */
const table = `
101 | 教师资格证应试教材：综合素质与教育知识（小学）2册装 | teacher-book | 59 | 88 | 1286 | | attr_name=小学 2 册, is_free_shipping, is_gift, sale=flash, sub_title=两册备齐，随书送真题
102 | 初级会计冲刺密卷8套 | accounting-paper | 39.90 | 39.90 | 312 | | attr_name=8 套卷, is_presale
103 | 四六级核心词汇便携手册 | english-words | 25 | 32 | 86 | | attr_name=口袋本, sale=hourly, tiers=2
104 | 护士执业资格考试轻松过（全新版） | nurse-book | 76 | 76 | 0 | 正版图书 48小时发货 支持开票 | attr_name=上下册
105 | 学习计划本 | | 0 | 12 | 640 | | category=7, attr_name=A5, coupon=满99减10
106 | 英语四级历年真题详解 | english-paper | 36 | 45 | 208 | 逐题精讲 附听力音频 | attr_name=近 10 套, tiers=2
201 | 小学教资必背考点（印刷版） | teacher-handout | 9.9 | 19.9 | 2210 | 48小时发货 |
301 | 教师资格证系统精讲班：从零基础到一次通关，含综合素质、教育教学知识与能力全科精讲 | teacher-course | 299 | 599 | 12860 | | sale=flash, is_user_free, coupon=满299减100, sub_title=零基础到通关，全科精讲
302 | 初级会计职称考前冲刺班 | accounting-sprint | 199 | 399 | 999 | | sale=days, is_gift
303 | 护士资格免费试听课 | nurse-course | 0 | 0 | 1000 | 免费 随到随学 名师主讲 配套讲义 答疑 |
304 | 英语四级听力提分课 | | 89 | 129 | 45 | 录播 可倍速 | category=51
305 | 教师资格证笔试全程班（小学）：综合素质、教育知识与能力双科精讲，直播答疑到考前最后一天 | teacher-course | 399 | 699 | 8642 | 名师精讲 真题逐题讲 随到随学 考前押题 | is_gift, is_user_free, coupon=满299减100, sub_title=每天 40 分钟，八周学完两科，零基础也跟得上
306 | 教资高频考点速记课 | teacher-sprint | 59 | 99 | 1530 | 考前必看 | is_user_free, sub_title=把两本书背成一张表
307 | 教资面试结构化与试讲精讲课 | teacher-course | 299 | 459 | 1680 | 名师精讲 含50道真题 | sub_title=从抽题到答辩，一步步练到位
401 | 教资面试全程督学班 | teacher-class | 1280 | 1680 | 356 | | extra=共 48 课时 · 3 位老师督学, is_presale, coupon=满1000减200
402 | 初级会计零基础陪跑班 | accounting-class | 880 | 880 | 143 | 班主任督学 每周答疑 | extra=共 36 课时 · 2 位老师督学
501 | 教师资格证·综合素质（小学） | teacher-bank | 0 | 0 | 23800 | 历年真题 章节练习 | question_number=2680, extra=2680 道题 · 每日更新
502 | 初级会计实务与经济法基础章节精选题库 | accounting-bank | 68 | 98 | 862 | | question_number=3150, is_user_free, extra=3150 道题 · 含模拟卷
503 | 护士执业资格题库 | nurse-bank | 48 | 68 | 1520 | | question_number=180, is_user_free, extra=180 道题 · 逐题解析
504 | 公务员常识题海 | | 0 | 0 | 6400 | | question_number=5880, extra=5880 道题
601 | 初级会计名师直播大课 | accounting-live | 129 | 199 | 2304 | 支持回放 | max_users=0, is_live, sub_title=名师在线，边讲边答
602 | 英语口语一对一陪练 | english-small | 158 | 198 | 37 | | max_users=1, is_live, is_gift
603 | 护士资格小班直播课 | nurse-small | 499 | 699 | 128 | | max_users=6, sale=days
701 | 教资笔试通关大礼包：课程＋题库＋教材 | teacher-bundle | 458 | 826 | 519 | | is_free_shipping, sale=days, sub_title=一次配齐，立省 368 元
801 | 护士资格历年真题集 | nurse-set | 29 | 49 | 1403 | 近五年真题 逐题解析 | sub_title=五年真题，一题不漏
802 | 教资综合素质易错题集 | | 0 | 19.9 | 268 | 免费领取 | sub_title=错得最多的 100 道
901 | 英语四级30天训练营 | english-camp | 99 | 199 | 780 | 每日打卡 作业点评 | tag_str=30 天 · 每天 20 分钟, sign_hot
902 | 教资面试试讲训练营 | teacher-camp | 199 | 299 | 166 | 逐条点评 | tag_str=14 天 · 老师一对一点评
1001 | 二级建造师全真模拟考 | builder-exam | 19.9 | 29.9 | 418 | 限时作答 | background_color=#fa6234, sub_title=全真模拟, is_gift, coupon=满19减8
1002 | 师德师风在线考试 | teacher-exam | 0 | 0 | 1260 | 限时作答 | background_color=#1faa68, sub_title=师德师风
1003 | 教学设计阶段考试 | teacher-exam | 9.9 | 19.9 | 84 | 老师阅卷 | background_color=#7a5af8, sub_title=教学设计
1004 | 岗前培训结业考试 | teacher-exam | 0 | 0 | 530 | 颁发证书 | background_color=#e8a100, sub_title=岗前培训
1101 | 教资21天打卡营 | teacher-clock | 0 | 0 | 3120 | 坚持有奖 | background_color=#3882ff, sub_title=21天
1102 | 初级会计百日打卡营 | accounting-clock | 29 | 59 | 214 | 满勤返现 | background_color=#fa6234, sub_title=100天, is_gift, coupon=满19减8
1201 | 你适合当老师吗？职业能力测评 | teacher-assess | 9.9 | 19.9 | 5600 | 专业报告 | background_color=#7a5af8
1301 | 会计考证答疑专区 | accounting-qa | 2 | 2 | 1286 | 名师作答 当天回复 |
1302 | 教资面试，你最怕抽到什么题？ | teacher-qa-面试答疑 | 1 | 1 | 864 | 考官作答 可发教案 |
1303 | 英语四级，怎样从 400 分到 600 分？ | english-qa-四级经验 | 1 | 1 | 2310 | 过来人 语音回答 |
1304 | 护士资格考前一个月，时间怎么安排？ | nurse-qa-考前安排 | 1.5 | 1.5 | 473 | 护士长作答 |
1305 | 边上班边考公，先放弃哪一科？ | civil-qa-在职备考 | 1 | 1 | 95 | 名师作答 |
1401 | 大学英语核心词汇 | english-words | 15 | 30 | 1640 | 300词 例句发音 | word_count=300, sale=days, sub_title=大学英语核心300词
1402 | 职场英语实用词汇 | work-words-实用词汇 | 24 | 36 | 970 | 300词 例句发音 | word_count=300, is_user_free, is_gift, sub_title=职场英语实用300词
`;

export interface Product {
  id: number;
  type: number;
  /** The first word of the cover: "teacher", "accounting", … */
  subject: string;
  /** The number of the category that it stands in. */
  category: number;
  /** What it costs in a sale. */
  sale?: { name: SaleName; price: number };
  /** As it is sold now. */
  readonly card: PricedCard;
}

export type PricedCard = ProductCard & {
  sale_price: number;
  original_price: number;
};

const firstCategories: Record<string, number> = {
  teacher: 111,
  accounting: 21,
  nurse: 31,
  english: 51,
  work: 52,
  builder: 61,
};
const otherCategory = 41;

interface Special {
  more: Omit<Partial<ProductCard>, "sale_price" | "original_price">;
  category: number;
  sale?: SaleName;
}

function readSpecial(text: string): Special {
  const { coupon, tiers, category, sale, ...rest } = Object.fromEntries(
    text
      .split(", ")
      .filter(Boolean)
      .map((part) => {
        const [name, value = "1"] = part.split("=");
        return [name, /^\d+$/.test(value) ? Number(value) : value];
      }),
  ) as Record<string, string | number>;
  const more = {
    ...rest,
    ...(coupon && { coupon: couponNamed(String(coupon)) }),
    ...(tiers && {
      multi_item_discount: Array.from({ length: Number(tiers) }, (_, i) => ({
        number: i + 2,
        discount: 9 - i,
      })),
    }),
  };
  return {
    more,
    category: Number(category ?? 0),
    sale: sale as SaleName | undefined,
  };
}

function readRow(row: string): Product {
  const [
    id = "",
    name = "",
    cover = "",
    price,
    oldPrice,
    sales,
    tags = "",
    special = "",
  ] = row.split("|").map((cell) => cell.trim());
  const type = typeOf(Number(id));
  const subject = cover.split("-")[0] ?? "";
  const { more, category, sale } = readSpecial(special);
  const card: PricedCard = {
    id: Number(id),
    name,
    img: cover && `/pictures/cover/${cover}.png`,
    product_type: type,
    product_type_name: typeNames[type],
    sub_title: "",
    sale_price: Number(sale ? oldPrice : price),
    original_price: Number(oldPrice),
    virtual_sales: Number(sales),
    is_free_shipping: 0,
    is_gift: 0,
    is_presale: 0,
    is_seckill: 0,
    is_discount: 0,
    is_user_free: 0,
    coupon: null,
    multi_item_discount: [],
    tags: tags.split(" ").filter(Boolean),
    ...more,
  };
  const onSale = sale && {
    ...card,
    sale_price: Number(price),
    [isFlash(sale) ? "is_seckill" : "is_discount"]: 1,
  };
  return {
    id: Number(id),
    type,
    subject,
    category: category || (firstCategories[subject] ?? otherCategory),
    sale: sale && { name: sale, price: Number(price) },
    get card() {
      return onSale && isRunning(sale) ? onSale : card;
    },
  };
}

const readTable = (rows: string) => rows.trim().split("\n").map(readRow);

/** What the school puts on its own pages. */
export const featured: Product[] = readTable(table);

export const products: Product[] = [...featured, ...readTable(moreProducts)];

export function findProduct(id: number): Product {
  const product = products.find((each) => each.id === id);
  if (!product) throw new Refusal("商品不存在");
  return product;
}

/** The product that a body names. */
export function productOf<Body extends object>(
  body: Body,
  field: keyof Body & string,
): Product {
  return findProduct(requiredNumber(body, field));
}

/* ---------- what can be bought of it ---------- */

const physical = 1;
const camp = 9;
const wordBook = 14;

const terms = ["一年有效", "永久有效"];
/** A word book is learned in a few months. */
const wordBookTerms = ["90 天有效", ...terms];

/** Goods that have sold out. */
const soldOut = new Set([104]);

/** Of a second version few are left, so that it can sell out. A word book's terms never do. */
const stockOf = (id: number, type: number, version: number) =>
  soldOut.has(id)
    ? 0
    : type === wordBook
      ? 200
      : Math.max(0, 200 - version * 195);

/** For places that cut their pictures square, which would take the writing off a wide cover. Books stand in its middle. */
export const squarePicture = (type: number, img?: string) =>
  type > 1 && type !== wordBook
    ? img?.replace(/cover\/(\w+)-\w+/, "poster/$1-360x360")
    : img;

/** Every product has at least one version; what costs money also has a dearer one. */
export function specsOf({
  id,
  type,
  card,
}: Product): (ProductSpec & Partial<CampSpec>)[] {
  const { sale_price, original_price, is_seckill, is_discount } = card;
  const names =
    type === physical
      ? [card.attr_name ?? "标准版", "赠笔记礼盒装"]
      : type === camp
        ? ["第 12 期", "第 13 期", "第 11 期"]
        : type === wordBook
          ? wordBookTerms
          : terms;
  const count = type === camp || type === wordBook ? 3 : sale_price > 0 ? 2 : 1;
  return names.slice(0, count).map((name, i) => {
    // A later camp costs the same; any other second version is dearer.
    const extra = type === camp ? 0 : i * Math.ceil(sale_price / 2);
    const isOnSale = is_seckill || is_discount;
    return {
      id: id * 10 + i + 1,
      name,
      sale_price: (isOnSale ? original_price : sale_price) + extra,
      original_price: original_price + extra,
      thumb_img: squarePicture(type, card.img) ?? "",
      stock_num: stockOf(id, type, i),
      activity: isOnSale
        ? { type: is_seckill ? 2 : 1, act_price: sale_price + extra }
        : { type: 0, act_price: 0 },
      ...(type === camp && periodOf(i)),
    };
  });
}

/**
 * Whoever joins the period that enrols begins on the same day. The next one is still to come, and the one before is
 * under way.
 */
const periods = [
  { stage: 2, stage_str: "报名中", enrolls: -5, opens: 0 },
  { stage: 1, stage_str: "即将报名", enrolls: 25, opens: 37 },
  { stage: 4, stage_str: "进行中", enrolls: -16, opens: -4 },
] as const;

function periodOf(i: number) {
  const { stage, stage_str, enrolls, opens } = periods[i] ?? periods[0];
  const open = daysFromNow(opens);
  return {
    stage,
    stage_str,
    enroll_start_short: dayText(daysFromNow(enrolls)).slice(5),
    enroll_end_str: dayText(daysFromNow(enrolls + 12)),
    open_start_short: dayText(open).slice(5),
    open_start_str: dayText(open),
    power: 0,
  };
}

/** What one piece costs now. */
export function priceOf({ sale_price, activity }: ProductSpec): number {
  return activity.type ? activity.act_price : sale_price;
}

/** What several pieces cost together: from the second on they may be cheaper. */
export function priceOfSeveral(
  { card }: Product,
  spec: ProductSpec,
  count: number,
) {
  const tiers = card.multi_item_discount ?? [];
  const payAmount = Array.from({ length: count }, (_, i) => {
    const tier = tiers.find(({ number }) => number === i + 1);
    return toCents((priceOf(spec) * (tier?.discount ?? 10)) / 10);
  }).reduce((sum, price) => sum + price, 0);
  const price = spec.sale_price * count;
  return {
    price: toCents(price),
    payAmount: toCents(payAmount),
    discountAmount: toCents(price - payAmount),
  };
}

/** A product's version; without an id its first one. */
export function specOf(product: Product, id: number) {
  const specs = specsOf(product);
  const spec = id ? specs.find((each) => each.id === id) : specs[0];
  if (!spec) throw new Refusal("商品规格不存在");
  return spec;
}

/* ---------- what comes with it ---------- */

export function giftsOf({ card }: Product): GiftItem[] {
  if (!card.is_gift) return [];
  return [103, 105].map((id, i) => ({
    ...findProduct(id).card,
    gift_id: card.id * 10 + i,
  }));
}

/** Exams and clock-in camps that come with other products. */
const tasks: Record<number, number[]> = {
  301: [1002, 1101],
  305: [1002, 1003, 1101],
  801: [1002],
};

export const tasksOf = (id: number): number[] => tasks[id] ?? [];

export const productsWithTask = (taskId: number): PricedCard[] =>
  products
    .filter(({ id }) => tasksOf(id).includes(taskId))
    .map(({ card }) => card);

/** An exam or a clock-in camp that another product brings along. */
export function linkedTask(id: number): LinkedTask {
  const { card } = findProduct(id);
  return {
    product_id: id,
    sale_price: card.sale_price,
    product: {
      product_type: card.product_type,
      name: card.name,
      sub_title: card.sub_title ?? "",
      product_type_name: card.product_type_name ?? "",
      background_color: card.background_color ?? "",
      tags: card.tags ?? [],
      virtual_sales: card.virtual_sales ?? 0,
    },
  };
}
