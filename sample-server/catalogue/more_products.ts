/** The breadth of the catalogue: enough products for long lists, put together from a few words each. */

/** Category, first word of the cover, what is studied for, and its topics. */
const subjects = `
111 | teacher | 小学教资 | 职业理念 教育法规 文化素养 阅读理解 材料写作 逻辑推理
112 | teacher | 小学教育知识 | 学生指导 班级管理 教学设计 教学实施 课程标准 简答论述
12 | teacher | 初中教资 | 语文学科 数学学科 英语学科 物理学科 历史学科 试讲答辩
13 | teacher | 高中教资 | 生物学科 化学学科 地理学科 政治学科 信息技术 结构化面试
14 | teacher | 幼儿教资 | 保教知识 五大领域 游戏活动 环境创设 弹唱画跳 师幼沟通
21 | accounting | 初级会计 | 会计实务 经济法基础 分录专项 增值税 财务报表 不定项
22 | middle | 中级会计 | 长期股权投资 收入准则 财务管理 合并报表 经济法 所得税
23 | cpa | 注册会计师 | 审计 税法 战略与风险 财务成本管理 会计综合题 公司法
31 | nurse | 护士资格 | 基础护理 内科护理 外科护理 妇产科护理 儿科护理 用药安全
32 | senior | 初级护师 | 专业知识 实践能力 相关专业知识 急救护理 社区护理 护理伦理
41 | civil | 公务员行测 | 言语理解 判断推理 资料分析 数量关系 常识判断 图形推理
42 | civil | 公务员申论 | 归纳概括 提出对策 综合分析 公文写作 大作文 规范表达
51 | english | 英语四级 | 长篇阅读 写作模板 汉译英 短文听力 高频词组 语法补漏
52 | english | 英语六级 | 仔细阅读 段落翻译 讲座听力 议论文写作 核心词汇 选词填空
61 | builder | 二级建造师 | 施工管理 建筑实务 法规知识 市政实务 机电实务 案例分析
7 | skill | 综合素养 | 演讲表达 手机摄影 时间管理 办公软件 情绪管理 书法入门
`;

/**
 * One kind of product, from which rowsOf makes a row for every place in its counts. The lists of
 * names, prices, tags and special may differ in length, since each is read round and round, but
 * none may be empty.
 */
interface Kind {
  /**
   * Also the leading part of every id of this kind, so two kinds can't share it.
   */
  type: number;
  /**
   * The middle part of the picture's name, between the subject's word and the topic, as in
   * teacher-book-职业理念.
   */
  cover: string;
  /** How many there are in each category, in the order above. */
  counts: string;
  /** ＠ stands for what is studied for, ＃ for the topic. */
  names: string[];
  /**
   * Taken in turn along the whole kind, not afresh in each category. 0 means free, except for a
   * row with a sale, which gets 60 instead.
   */
  prices: number[];
  /**
   * The first row sells this many; the others get it divided by a number from 2 to 23, until the
   * pattern starts again after 23 rows. Row 10 of the books has 70 % 23 = 1, hence 190 / 2 = 95.
   */
  mostSold: number;
  tags: string[];
  /** What is special about some, in turn. */
  special: string[];
}

/**
 * Ids, prices, tags and specials all hang on a row's running number within its kind. Raising a
 * count in the middle therefore moves every later row of that kind to another id, and whatever
 * refers to the old id then meets another product. Raising the last count that isn't 0 leaves the
 * existing rows as they are.
 */
const kinds: Kind[] = [
  {
    type: 1,
    cover: "book",
    counts: "3 2 3 2 2 5 3 3 2 10 5 6 5 4 3 3",
    names: [
      "＠＃一本通",
      "＃真题详解（＠）",
      "＠随身记：＃",
      "＃思维导图手册·＠",
    ],
    prices: [29.8, 45, 68, 19.9, 88, 128, 36, 9.9, 256],
    mostSold: 190,
    tags: ["正版图书 48小时发货", "", "随书送视频", "全彩印刷"],
    special: [
      "attr_name=2026 新版, is_free_shipping",
      "attr_name=单册, tiers=2",
      "attr_name=单册, sale=hourly",
      "attr_name=上下册, coupon=满99减10",
      "attr_name=单册, tiers=3",
      "attr_name=单册, sale=rush",
      "attr_name=套装, is_gift",
      "attr_name=单册, tiers=2, is_free_shipping",
      "attr_name=单册, sale=soon",
      "attr_name=单册",
      "attr_name=单册, sale=over",
    ],
  },
  {
    type: 2,
    cover: "handout",
    counts: "1 0 1 0 1 1 0 0 1 0 1 1 1 1 0 1",
    names: ["＠＃讲义（印刷版）", "＠＃笔记合集（印刷版）"],
    prices: [0, 4.9, 9.9, 19.9],
    mostSold: 900,
    tags: ["48小时发货", "可做笔记"],
    special: [""],
  },
  {
    type: 3,
    cover: "course",
    counts: "9 5 8 6 5 9 6 5 7 10 7 5 5 5 6 5",
    names: [
      "＠＃精讲课",
      "＃真题精析（＠）",
      "＠＃冲刺串讲",
      "零基础学＠：＃",
      "每天二十分钟，学透＠＃",
    ],
    prices: [199, 0, 89, 399, 39.9, 699, 129, 1280, 9.9, 259, 2680],
    mostSold: 960,
    tags: ["随到随学", "名师精讲 配套讲义", "", "考前必看", "录播 可倍速"],
    special: [
      "sub_title=边学边练，学完就会做题",
      "",
      "is_user_free",
      "sale=days",
      "",
      "coupon=满299减100",
      "sale=flash",
      "sale=rush",
      "sub_title=重点只讲一遍，一遍就懂",
      "sale=soon",
      "",
      "sale=over",
    ],
  },
  {
    type: 4,
    cover: "class",
    counts: "2 1 2 1 1 3 2 2 2 2 2 1 1 1 1 0",
    names: ["＠＃全程督学班", "＠＃小班陪跑营", "＃强化班（＠）"],
    prices: [980, 1680, 499, 2980, 1280, 299],
    mostSold: 135,
    tags: ["班主任督学", "每周答疑 作业批改", "不过重学"],
    special: [
      "extra=共 32 课时 · 2 位老师督学",
      "extra=共 48 课时 · 3 位老师督学, coupon=满1000减200",
      "extra=共 24 课时 · 1 位老师督学, sale=days",
    ],
  },
  {
    type: 5,
    cover: "bank",
    counts: "1 1 1 1 1 1 1 1 1 1 1 1 1 1 1 0",
    names: ["＠＃题库", "＠＃章节练习"],
    prices: [19.9, 38, 9.9, 68, 98],
    mostSold: 800,
    tags: ["逐题解析", "历年真题 章节练习", ""],
    special: [
      "question_number=160, extra=160 道题 · 逐题解析",
      "question_number=180, extra=180 道题 · 含历年真题",
    ],
  },
  {
    type: 6,
    cover: "live",
    counts: "2 1 1 1 1 2 2 1 2 2 2 1 2 1 1 0",
    names: ["＠＃直播课", "＃在线答疑（＠）"],
    prices: [99, 0, 299, 19.9, 599, 1380],
    mostSold: 120,
    tags: ["支持回放", "边讲边答", ""],
    special: [
      "max_users=0",
      "max_users=0",
      "max_users=6",
      "max_users=1",
      "max_users=0, sale=days",
    ],
  },
  {
    type: 7,
    cover: "bundle",
    counts: "1 1 1 1 1 1 1 1 1 1 1 1 1 1 0 0",
    names: ["＠＃学练套餐", "＠＃全套备考组合"],
    prices: [158, 398, 899, 259, 1580],
    mostSold: 400,
    tags: ["一次配齐", "课程＋题库"],
    special: ["", "sub_title=一起买更划算"],
  },
  {
    type: 8,
    cover: "set",
    counts: "0 0 1 0 0 1 0 0 0 1 1 0 0 1 0 0",
    names: ["＠＃历年真题集"],
    prices: [39, 19, 29],
    mostSold: 260,
    tags: ["逐题解析"],
    special: [""],
  },
  {
    type: 9,
    cover: "camp",
    counts: "1 0 1 0 1 1 0 1 1 0 1 1 1 0 0 1",
    names: ["＠＃训练营", "＃打卡训练营（＠）"],
    prices: [99, 49, 199, 399],
    mostSold: 160,
    tags: ["每日打卡", "作业点评"],
    special: ["tag_str=21 天 · 每天 30 分钟", "tag_str=14 天 · 老师点评"],
  },
  {
    type: 10,
    cover: "exam",
    counts: "0 0 1 0 0 1 0 0 1 0 1 0 0 0 0 0",
    names: ["＠＃模拟考试"],
    prices: [0, 9.9],
    mostSold: 300,
    tags: ["限时作答"],
    special: [
      "background_color=#3882ff, sub_title=全科模考",
      "background_color=#7a5af8, sub_title=阶段模考",
    ],
  },
  {
    type: 11,
    cover: "clock",
    counts: "0 0 0 0 0 0 0 0 1 0 1 0 1 0 0 0",
    names: ["＠＃打卡营"],
    prices: [0, 19],
    mostSold: 200,
    tags: ["坚持有奖"],
    special: [
      "background_color=#1faa68, sub_title=30天",
      "background_color=#e8a100, sub_title=60天",
    ],
  },
  {
    type: 12,
    cover: "assess",
    counts: "1 0 1 0 1 1 0 1 1 0 1 1 1 1 1 1",
    names: ["＠＃能力测评"],
    prices: [0, 9.9, 19.9, 29.9],
    mostSold: 900,
    tags: ["专业报告"],
    special: ["background_color=#3882ff", "background_color=#fa6234"],
  },
  {
    type: 13,
    cover: "qa",
    counts: "12 1 1 0 1 1 1 1 1 1 1 1 1 1 1 0",
    names: ["＠＃，哪里最容易丢分？", "＠＃答疑专区"],
    prices: [1, 2, 1.5],
    mostSold: 900,
    tags: ["名师作答", "过来人 语音回答"],
    special: [""],
  },
];

/**
 * Starts again at the front after the end: place 5 of four entries is entry 1. An empty list would
 * give undefined in spite of the type.
 */
const at = <T>(list: T[], i: number): T => list[i % list.length]!;

/**
 * Writes one kind as rows of text with eight columns, in the same form as the word books below.
 */
function rowsOf(kind: Kind): string[] {
  const counts = kind.counts.split(" ").map(Number);
  // The trim matters for more than looks: the text begins with a line break, and an empty first
  // line would push every count on to the wrong category. A category without a count gets no
  // products.
  const places = subjects
    .trim()
    .split("\n")
    .flatMap((row, i) =>
      Array.from({ length: counts[i] ?? 0 }, (_, place) => ({ row, place })),
    );
  // Two counters run here: place starts at 0 in every category and chooses topic and name, while i
  // runs through the whole kind and chooses the rest.
  return places.map(({ row, place }, i) => {
    const [category, subject, aim = "", list = ""] = row.split(" | ");
    const topics = list.split(" ");
    // In every round through the topics each gets another name.
    const topic = at(topics, place);
    // Twelve questions share six topics and two names. Places 0 and 6 have the same topic, and 6 %
    // 2 would give them the same name too; the extra step makes it 7 % 2 = 1. Without it the two
    // products would be called alike.
    const pattern = at(kind.names, place + Math.floor(place / topics.length));
    // Only the first ＠ and the first ＃ are replaced, so a name may hold each of them once.
    const name = pattern.replace("＠", aim).replace("＃", topic);
    const special = at(kind.special, i);
    // Row 23 of the courses meets the price 0 together with sale=over. It is sold at 60, so that
    // there is a price to take something off.
    const isForSale = special.includes("sale=");
    const price = at(kind.prices, i) || (isForSale ? 60 : 0);
    // A price of 45 gives 6 tens less one, 59. Rows with a sale have their old price worked out
    // this way whatever their number; of the others, every third keeps it equal to the price.
    const oldPrice =
      isForSale || i % 3 > 0 ? Math.ceil(price / 8) * 10 - 1 : price;
    // Few sell well, and some equally well.
    const sales = Math.floor(kind.mostSold / (1 + ((i * 7) % 23)));
    // Columns are told apart by their order alone, so no value may contain the separator. The id
    // leaves room for 9999 rows in each kind: the first book is 10001, the first question 130001.
    // An empty special is dropped, which leaves the category without a trailing comma.
    return [
      kind.type * 10_000 + i + 1,
      name,
      `${subject}-${kind.cover}-${topic}`,
      price,
      oldPrice,
      sales,
      at(kind.tags, i),
      [`category=${category}`, special].filter(Boolean).join(", "),
    ].join(" | ");
  });
}

/** Halves of the large word books, for those who want to begin small. */
const halfWordBooks = `
140001 | 大学英语入门词汇 | english-words-入门词汇 | 9.9 | 15 | 700 | 150词 例句发音 | word_count=150
140002 | 职场英语入门词汇 | work-words-入门词汇 | 12 | 18 | 87 | 150词 例句发音 | word_count=150
140003 | 大学英语进阶词汇 | english-words-进阶词汇 | 9.9 | 15 | 46 | 150词 例句发音 | category=52, word_count=150
`;

/**
 * The line break at the front of the word books is what parts them from the last row of the kinds,
 * so only their end is trimmed.
 */
export const moreProducts =
  kinds.flatMap(rowsOf).join("\n") + halfWordBooks.trimEnd();
