import type {
  Category,
  ProductCard,
  WatermarkSetting,
} from "../../src/common/api/product";
import { findBank } from "../question_bank/banks";
import { questionSetUnits } from "../question_bank/papers";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  pageOf,
  Refusal,
  requiredNumber,
  schoolState,
  textOf,
} from "../school";

const typeNames: Record<number, string> = {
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

/**
 * Id (its hundreds are the product's type), name, cover, price, old price, learners or sales, tags, and
 * what else is special: a name alone means 1.
 */
const table = `
101 | 教师资格证应试教材：综合素质与教育知识（小学）2册装 | teacher-book | 59 | 88 | 1286 | | attr_name=小学 2 册, is_free_shipping, is_gift, is_seckill, sub_title=两册备齐，随书送真题
102 | 初级会计冲刺密卷8套 | accounting-paper | 39.90 | 39.90 | 312 | | attr_name=8 套卷, is_presale
103 | 四六级核心词汇便携手册 | english-words | 25 | 32 | 86 | | attr_name=口袋本, is_discount, tiers=2
104 | 护士执业资格考试轻松过（全新版） | nurse-book | 76 | 76 | 0 | 正版图书 48小时发货 支持开票 | attr_name=上下册
105 | 学习计划本 | | 0 | 12 | 640 | | attr_name=A5, coupon=满99减10
201 | 小学教资必背考点（电子版） | teacher-paper | 9.9 | 19.9 | 2210 | 下单即看 |
301 | 教师资格证系统精讲班：从零基础到一次通关，含综合素质、教育教学知识与能力全科精讲 | teacher-course | 299 | 599 | 12860 | | is_seckill, is_user_free, coupon=满299减100, sub_title=零基础到通关，全科精讲
302 | 初级会计职称考前冲刺班 | accounting-sprint | 199 | 399 | 999 | | is_discount, is_gift
303 | 护士资格免费试听课 | nurse-course | 0 | 0 | 1000 | 免费 随到随学 名师主讲 配套讲义 答疑 |
304 | 英语四级听力提分课 | | 89 | 129 | 45 | 录播 可倍速 |
401 | 教资面试全程督学班 | teacher-class | 1280 | 1680 | 356 | | extra=共 48 课时 · 3 位老师督学, is_presale, coupon=满1000减200
501 | 教师资格证·综合素质（小学） | teacher-bank | 0 | 0 | 23800 | 历年真题 章节练习 | question_number=2680
502 | 初级会计实务与经济法基础章节精选题库 | accounting-bank | 68 | 98 | 862 | | question_number=3150, is_user_free
503 | 护士执业资格题库 | nurse-bank | 48 | 68 | 1520 | | question_number=180, is_user_free
504 | 公务员常识题海 | | 0 | 0 | 6400 | | question_number=5880
601 | 初级会计名师直播大课 | accounting-live | 129 | 199 | 2304 | 支持回放 | max_users=0, is_live
602 | 英语口语一对一陪练 | english-small | 158 | 198 | 37 | | max_users=1, is_live, is_gift
603 | 护士资格小班直播课 | nurse-small | 499 | 699 | 128 | | max_users=6, is_discount
701 | 教资笔试通关大礼包：课程＋题库＋教材 | teacher-bundle | 458 | 826 | 519 | | is_free_shipping, is_discount, sub_title=一次配齐，立省 368 元
801 | 护士资格历年真题集 | nurse-set | 29 | 49 | 1403 | 近五年真题 逐题解析 |
901 | 英语四级30天训练营 | english-camp | 99 | 199 | 780 | 每日打卡 作业点评 |
1001 | 二级建造师全真模拟考 | builder-exam | 19.9 | 29.9 | 418 | 限时作答 |
1002 | 师德师风在线考试 | teacher-exam | 0 | 0 | 1260 | 限时作答 |
1003 | 教学设计阶段考试 | teacher-exam | 9.9 | 19.9 | 84 | 老师阅卷 |
1004 | 岗前培训结业考试 | teacher-exam | 0 | 0 | 530 | 颁发证书 |
1101 | 教资21天打卡营 | teacher-clock | 0 | 0 | 3120 | 坚持有奖 |
1201 | 你适合当老师吗？职业能力测评 | teacher-assess | 9.9 | 19.9 | 5600 | 专业报告 |
1301 | 会计考证答疑专区 | accounting-qa | 19 | 19 | 92 | 名师作答 |
1401 | 大学英语四级核心词汇 | english-words | 15 | 30 | 1640 | 2000词 例句发音 |
`;

function readSpecial(text: string): Partial<ProductCard> {
  const { coupon, tiers, ...rest } = Object.fromEntries(
    text
      .split(", ")
      .filter(Boolean)
      .map((part) => {
        const [name, value = "1"] = part.split("=");
        return [name, /^\d+$/.test(value) ? Number(value) : value];
      }),
  ) as Record<string, string | number>;
  return {
    ...rest,
    ...(coupon && { coupon: { consume_desc: String(coupon) } }),
    ...(tiers && {
      multi_item_discount: Array.from(
        { length: Number(tiers) },
        (_, index) => ({
          num: index + 2,
        }),
      ),
    }),
  };
}

function readRow(row: string): ProductCard {
  const [
    id,
    name = "",
    cover,
    price,
    oldPrice,
    sales,
    tags = "",
    special = "",
  ] = row.split("|").map((cell) => cell.trim());
  const type = Math.floor(Number(id) / 100);
  return {
    id: Number(id),
    name,
    img: cover && `/pictures/cover/${cover}.png`,
    product_type: type,
    product_type_name: typeNames[type],
    sub_title: "",
    sale_price: price?.includes(".") ? price : Number(price),
    original_price: oldPrice,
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
    ...readSpecial(special),
  };
}

/** Everything the school sells, as lists show it. */
export const products = schoolState(() =>
  table.trim().split("\n").map(readRow),
);

function category(id: number, name: string, children: string): Category {
  return {
    id,
    name,
    children: children.split(" ").map((child, i) => ({
      id: id * 10 + i + 1,
      name: child,
    })),
  };
}

/** Empty it to see a school without categories. */
export const categories = schoolState((): Category[] => [
  category(1, "教师资格", "幼儿园 小学 初中 高中"),
  category(2, "财会考试", "初级会计 中级会计 注册会计师"),
  category(3, "医护考试", "护士执业资格 初级护师"),
  category(4, "公务员", "行测常识 申论"),
]);

export const handlers = defineHandlers({
  "/product/category": ({ school, body }) => {
    requiredNumber(body, "product_type");
    return categories(school);
  },
  "/product/getWatermark": ({ body }): WatermarkSetting => {
    const watermark = findBank(requiredNumber(body, "product_id"))?.watermark;
    return {
      open_watermark: watermark ? 1 : 0,
      watermark_text: watermark ?? "",
    };
  },
  /** The questions of a question set's unit. */
  "/product/sourceList": ({ body }) => {
    const id = requiredNumber(body, "cata_id");
    const unit = questionSetUnits.find((each) => each.id === id);
    if (!unit) throw new Refusal("目录不存在");
    return unit.questionIds;
  },
  "/product/list": ({ school, body }) => {
    const type = requiredNumber(body, "product_type");
    const keyword = textOf(body, "keyword");
    const found = products(school).filter(
      (card) => card.product_type === type && card.name.includes(keyword),
    );
    return pageOf(found, body);
  },
  "/product/recommend": ({ school, body }) => {
    const type = numberOf(body, "product_type");
    return products(school)
      .filter((card) => !type || card.product_type === type)
      .filter((card) => card.id !== numberOf(body, "id"))
      .slice(0, numberOf(body, "count") || 6);
  },
});
