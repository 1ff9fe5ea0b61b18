/** Membership cards, sales of several cards together, and the ones whose price friends bring down. */
import type {
  CardActivity,
  CardActivityGroup,
  HaggleActivity,
  ScheduleCardDetail,
  ScheduleCardLimits,
  ScheduleCardType,
} from "../../src/common/api/schedule_types";
import { dayAfter, dayText, dotted } from "../dates";
import { findCampus, foundIn } from "./school";

/**
 * Cards, sales and haggles all show this one text, so a change to it reaches all three.
 */
const agreement =
  "<h3>会员购买协议</h3><p>会员卡仅限本人使用，不可转让。</p><p>购买后七天内未使用可全额退款；已使用的按次折算后退还余额。</p><p>会员卡过期后，未使用的次数或余额不再退还。</p>";

export interface Card extends ScheduleCardDetail {
  campuses: number[];
}

const typeNames = { 1: "期限卡", 2: "次数卡", 3: "储值卡" };

/** What `cardPays` goes by. */
const seatNotes: Record<ScheduleCardType, string> = {
  1: "每节课仅可预约1个席位",
  2: "可以为同行的同学预约，每个席位每节课扣1次",
  3: "可以为同行的同学预约，按席位扣款",
};

type ItemRow = [name: string, price: number, unit: string];

/**
 * Makes a card and its items from short rows. An item's id is the card's id times ten plus its
 * place, counted from 1: the second row of card 201 becomes 2012, and `findCardItem` gets back to
 * 201 by dividing by ten and rounding down. A card can therefore have nine rows at most; a tenth
 * would get an id that leads to the next card.
 */
function card(
  id: number,
  type: ScheduleCardType,
  name: string,
  tag: string,
  sale_number: number,
  rows: ItemRow[],
  {
    campuses = [1, 2],
    intro = "",
    ...limits
  }: Partial<ScheduleCardLimits> & {
    campuses?: number[];
    intro?: string;
  } = {},
): Card {
  // The card copies these facts, while its items all point to this one object, so a change made
  // through one item would show in the others. `limits` is spread last to replace the empty
  // defaults.
  const facts = {
    cover: `/pictures/campus/card-${type}-${id}.png`,
    // Two campuses are few enough to be named.
    shops:
      campuses.length > 1 ? [] : campuses.map((each) => findCampus(each).name),
    limit_course_names: [],
    teacher_name: [],
    limit_weeks: "",
    limit_times: [],
    ...limits,
  };
  // The lowest price of the rows becomes `min_price`, 680 for card 201; without rows it would be
  // Infinity. `activate_method` alternates between 1 and 2 along the rows, while `allow_gift` and
  // the second note start with the second row, so cards with a single row show neither.
  return {
    ...facts,
    id,
    name,
    tag,
    sale_number,
    intro,
    campuses,
    card_type_name: typeNames[type],
    min_price: Math.min(...rows.map(([, price]) => price)),
    buy_agreement: agreement,
    card_items: rows.map(([itemName, sale_price, unit_str], i) => ({
      id: id * 10 + i + 1,
      name: itemName,
      card_type: type,
      card_type_name: typeNames[type],
      unit_str,
      sale_price,
      activate_method: i % 2 === 0 ? 1 : 2,
      allow_gift: i === 0 ? 0 : 1,
      desc1: `${seatNotes[type]}，开课前2小时可免费取消。`,
      desc2: i === 0 ? "" : "一个月内爽约三次，将暂停预约七天。",
      card: facts,
    })),
  };
}

/**
 * Sales and haggles below name items by their ids, which come from the place in these rows. New
 * rows therefore belong at the end of a card: one put in front would shift 2011 to another item
 * without any error.
 */
export const cards: Card[] = [
  card(
    201,
    2,
    "小班课次卡",
    "人气",
    1286,
    [
      ["小班10次卡", 680, "10次"],
      ["小班20次卡", 1280, "20次"],
      ["小班50次卡", 2980, "50次"],
    ],
    { intro: "适合每周来一两次的同学，所有小班课都能约，带朋友一起来也行。" },
  ),
  card(
    202,
    1,
    "畅学期限卡",
    "不限次数",
    999,
    [
      ["畅学月卡", 399, "30天"],
      ["畅学季卡", 999, "90天"],
      ["畅学年卡", 2999, "365天"],
    ],
    {
      intro: "有效期内小班课想约就约。",
      limit_course_names: [
        "教资面试试讲实战",
        "结构化问答突破",
        "英语口语沙龙",
        "粉笔字与板书设计",
      ],
    },
  ),
  card(
    203,
    3,
    "启明储值卡",
    "充得多送得多",
    436,
    [
      ["储值卡·充500送50", 500, "550元"],
      ["储值卡·充1000送150", 1000, "1150元"],
      ["储值卡·充3000送600", 3000, "3600元"],
    ],
    { campuses: [1, 2, 4] },
  ),
  card(204, 2, "口语沙龙次卡", "外教带班", 218, [["口语8次卡", 368, "8次"]], {
    limit_course_names: ["英语口语沙龙"],
    teacher_name: ["亚历山大·谢尔盖耶维奇", "林可"],
    limit_weeks: "周三、周五、周六",
    limit_times: ["18:00-21:30"],
  }),
  card(205, 1, "早鸟月卡", "中午前可用", 152, [["早鸟月卡", 199, "30天"]], {
    campuses: [1],
    limit_weeks: "周一、周二、周三、周四、周五",
    limit_times: ["08:00-10:00", "10:00-12:00"],
  }),
  card(206, 2, "试讲私教次卡", "名师一对一", 87, [
    ["私教3次卡", 840, "3次"],
    ["私教6次卡", 1580, "6次"],
  ]),
  card(207, 1, "周末畅学卡", "上班族之选", 324, [["周末季卡", 699, "90天"]], {
    limit_weeks: "周六、周日",
  }),
  card(208, 3, "企业团训卡", "可开发票", 36, [["团训卡", 5000, "5500元"]], {
    campuses: [1],
  }),
  card(
    209,
    2,
    "会计实操次卡",
    "真账实练",
    143,
    [["会计12次卡", 1280, "12次"]],
    {
      limit_course_names: ["会计实操：从凭证到报表", "报税与发票实务"],
      teacher_name: ["周明远", "陆之恒"],
    },
  ),
  card(210, 2, "新人体验卡", "首次到店", 2310, [["新人2次卡", 29, "2次"]], {
    intro: "第一次来启明？先用两节课感受一下。",
    campuses: [1, 2, 4],
  }),
  card(211, 1, "公考冲刺双周卡", "面试季", 64, [["公考双周卡", 880, "14天"]], {
    campuses: [1],
    teacher_name: ["沈一帆", "罗一鸣"],
  }),
  card(
    212,
    3,
    "校园储值卡",
    "学生专享",
    175,
    [["校园卡·充200送30", 200, "230元"]],
    {
      campuses: [1, 4],
    },
  ),
];

export const findCard = (id: number) => foundIn(cards, id, "会员卡");

/** An item that can be bought, with the card it belongs to. */
export const findCardItem = (id: number) =>
  foundIn(findCard(Math.floor(id / 10)).card_items, id, "卡项");

const dayFromToday = (days: number) =>
  dotted(dayAfter(dayText(Date.now()), days));

/**
 * The part that sales and haggles have in common. Both dates are counted from today, so an
 * activity began three days ago and ends in `days` days whenever it is asked for, and the samples
 * don't run out.
 */
function activity(id: number, name: string, tags: string[], days: number) {
  return {
    id,
    name,
    tags,
    poster_img: `/pictures/campus/sale-${id}.png`,
    start_time: dayFromToday(-3),
    end_time: dayFromToday(days),
    buy_agreement: agreement,
    template_one: "",
  };
}

/** `price` of all of them together. */
function group(
  id: number,
  price: number,
  itemIds: number[],
): CardActivityGroup {
  // `original_price` is what the items cost one by one. In the first group of the first sale, 2011
  // and 2041 come to 680 + 368 = 1048, against a price of 599.
  const item_info = itemIds.map(findCardItem);
  return {
    id,
    price,
    original_price: item_info.reduce((sum, item) => sum + item.sale_price, 0),
    item_info,
  };
}

const saleRows: [
  name: string,
  tags: string[],
  days: number,
  limit: number,
  groups: [price: number, items: number[]][],
][] = [
  [
    "开学季组合卡",
    ["限时", "立省一半", "全校区通用"],
    12,
    2,
    [
      [599, [2011, 2041]],
      [1099, [2012, 2041, 2071]],
      [1999, [2013, 2022]],
    ],
  ],
  ["面试通关双卡", ["名师"], 20, 1, [[1288, [2011, 2061]]]],
  ["会计人成长套装", ["真账实练"], 9, 1, [[1580, [2091, 2031]]]],
  ["闺蜜同行卡", ["两人成行"], 15, 3, [[699, [2011, 2021]]]],
  ["周末充电包", ["上班族"], 6, 2, [[788, [2071, 2041]]]],
  ["口语开口计划", ["外教"], 18, 1, [[499, [2041, 2101]]]],
  ["新学员见面礼", ["首次到店"], 30, 1, [[168, [2101, 2051]]]],
  ["公考面试护航", ["冲刺"], 8, 1, [[1380, [2111, 2011]]]],
  ["储值翻倍日", ["限量"], 2, 1, [[1288, [2032, 2031]]]],
  ["早起学习俱乐部", ["早鸟"], 25, 1, [[358, [2051, 2101, 2121]]]],
  ["师范生专享卡", ["学生证"], 40, 1, [[820, [2061, 2101]]]],
];

/**
 * A function and not a constant like `cards`, because the dates must follow the day. Each call
 * makes new objects, so activities have to be compared by id.
 */
export const salesOfCards = (): CardActivity[] =>
  saleRows.map(([name, tags, days, limit_number, groups], i) => {
    // Ids follow the order of the rows: the first sale is 301, and its groups are 3011, 3012 and
    // 3013.
    const id = 301 + i;
    const card_items = groups.map(([price, items], at) =>
      group(id * 10 + at + 1, price, items),
    );
    return {
      ...activity(id, name, tags, days),
      limit_number,
      card_items,
      min_price: Math.min(...card_items.map(({ price }) => price)),
      content: `<p>「${name}」把最常一起用的会员卡放在一组，比单买更划算。</p><p>购买后所有卡自动放入你的卡包，分别计算有效期。</p>`,
    };
  });

/**
 * An offer is the same for everybody; the order is left out because it belongs to one student.
 */
export type HaggleOffer = Omit<HaggleActivity, "order">;

/**
 * `start` equals the sum of the items' prices, but it is written by hand, so a new card price has
 * to be copied here. `floor` must stay below it, as `haggleFor` divides by the difference. In the
 * first row that is 1048 - 399 = 649, a fifteenth of which is about 43.3, so friends cut about
 * 51.9 and 34.6 in turn.
 */
const haggleRows: [
  name: string,
  tags: string[],
  days: number,
  start: number,
  floor: number,
  items: number[],
][] = [
  [
    "好友助力：小班次卡+口语卡",
    ["砍到底价", "人气"],
    10,
    1048,
    399,
    [2011, 2041],
  ],
  ["一起砍：畅学月卡", ["限时"], 14, 399, 99, [2021]],
  ["试讲私教3次卡", ["名师一对一"], 7, 840, 420, [2061]],
  ["周末畅学季卡", ["上班族"], 21, 699, 299, [2071]],
];

/**
 * Ids count from 401 in the order of the rows. `addHelp` looks up the lowest price here for each
 * cut, since an order keeps only the activity's id, name and picture.
 */
export const haggleOffers = (): HaggleOffer[] =>
  haggleRows.map(([name, tags, days, start_price, floor_price, items], i) => ({
    ...activity(401 + i, name, tags, days),
    start_price,
    floor_price,
    save_money: start_price - floor_price,
    card_items: items.map(findCardItem),
    content:
      "<p>1. 发起砍价后，邀请好友帮忙，每位好友可以砍一次。</p><p>2. 砍到任意价格都可以购买，砍到底价最划算。</p><p>3. 活动结束前未购买的，砍价自动失效。</p>",
  }));

export const findSaleOfCards = (id: number) =>
  foundIn(salesOfCards(), id, "活动");
/**
 * `activityOf` passes 0 for a purchase without an activity, an id that none of the offers has.
 */
export const findHaggleOffer = (id: number) =>
  foundIn(haggleOffers(), id, "活动");
