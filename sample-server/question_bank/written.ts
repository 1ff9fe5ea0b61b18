/** Questions written one by one: every type once, and the awkward ones that real banks contain. */
import type {
  QuestionOption,
  QuestionType,
} from "../../src/common/api/question";

/**
 * Option keys are never written down: optionsOf derives them from position, and answer refers to
 * those derived keys. Moving, adding or removing an option ahead of a right one therefore means
 * changing answer as well.
 */
export interface WrittenQuestion {
  /**
   * Decides how the other fields are read. Type 3 takes fixed options and type 5 numbered blanks,
   * whatever options says; in the data below, type 9 keeps its content in children.
   */
  type: QuestionType;
  /** HTML; the material of a material question. */
  stem: string;
  /** Separated by "|". */
  options?: string;
  /** Option keys, one text per blank, or one reference text. */
  answer: string[];
  /**
   * HTML like the stem. The two type 9 entries leave it empty, because each child explains its own
   * answer.
   */
  analysis: string;
  /** What a free answer is graded by. */
  keywords?: string[];
  /**
   * Path of a recording. The server answers paths under /media/ through sendMedia, so a path
   * elsewhere would not reach it.
   */
  voice?: string;
  /**
   * Each child is a complete question with its own type and answer key, so it can go through
   * optionsOf like any other. The type permits deeper nesting, but the data here stays at one
   * level.
   */
  children?: WrittenQuestion[];
}

/**
 * Turns the written form into keyed options, and must yield the same keys that answer uses. The
 * type is looked at before options, and omitted options count as an empty string.
 */
export function optionsOf({
  type,
  options = "",
  answer,
}: WrittenQuestion): QuestionOption[] {
  // These questions write no options. The keys t and f are what their answers hold, as in ["t"],
  // so the two must change together.
  if (type === 3) {
    return [
      { k: "t", c: "正确" },
      { k: "f", c: "错误" },
    ];
  }
  // One entry per blank, keyed from "1": three answers give the keys 1, 2 and 3. The text stays
  // empty, so the entries tell how many blanks there are but not what belongs in them.
  if (type === 5) return answer.map((_, i) => ({ k: String(i + 1), c: "" }));
  // Splitting an empty string gives one empty piece, so without this line a free-answer question
  // would get an option A with no text.
  if (!options) return [];
  // 65 is the character code of "A", so the third piece gets the key C. Empty pieces are kept:
  // "触类旁通||闻鸡起舞|画蛇添足" gives A, an empty B, C and D, and dropping the gap would shift the later
  // letters. A "|" cannot be part of an option's text.
  return options
    .split("|")
    .map((c, i) => ({ k: String.fromCharCode(65 + i), c }));
}

/** Every question type, in the order of the types, then a listening question. */
export const everyType: WrittenQuestion[] = [
  {
    type: 1,
    stem: "<p>张老师发现班上一名学生上课总爱提问，有时还打断讲课。张老师恰当的做法是（　　）。</p>",
    options:
      "当众批评，维护课堂纪律|不予理睬，继续讲课|肯定其思考，约定提问的时机|请家长到校配合管教",
    answer: ["C"],
    analysis:
      "<p>学生是独特的、发展中的人。教师应当保护学生的好奇心，同时引导其遵守课堂规则，故选 C。</p>",
  },
  {
    type: 2,
    stem: "<p>下列属于教师享有的权利的有（　　）。</p>",
    options: "教育教学权|科学研究权|指导评价权|随意调整课程标准",
    answer: ["A", "B", "C"],
    analysis:
      "<p>《教师法》第七条规定了教师的教育教学权、科学研究权、指导评价权、获取报酬权、民主管理权和进修培训权。课程标准不得随意调整。</p>",
  },
  {
    type: 3,
    stem: "<p>“因材施教”要求教师从学生的实际情况出发，有的放矢地进行教学。</p>",
    answer: ["t"],
    analysis: "<p>题干表述的正是因材施教原则的含义，说法正确。</p>",
  },
  {
    type: 4,
    stem: "<p>简述建立良好师生关系的基本策略。</p>",
    answer: [
      "（1）了解和研究学生；（2）树立正确的学生观；（3）热爱、尊重学生，公平对待学生；（4）主动与学生沟通，善于与学生交往；（5）提高自身素养，健全人格。",
    ],
    analysis:
      "<p>从教师方面作答即可，要点完整、适当展开。答出“了解、学生观、尊重、沟通、素养”五个要点可得满分。</p>",
    keywords: ["了解", "学生观", "尊重", "沟通", "素养"],
  },
  {
    type: 5,
    stem: "<p>我国古代最早的教育专著是《＿＿＿＿》，“不愤不启，不悱不发”出自《＿＿＿＿》，提出“有教无类”的教育家是＿＿＿＿。</p>",
    answer: ["学记", "论语", "孔子"],
    analysis:
      "<p>《学记》是世界上最早专门论述教育教学问题的论著；启发式教学与“有教无类”均为孔子的主张，见于《论语》。</p>",
  },
  {
    type: 6,
    stem: "<p>阅读下面的材料，按要求作文。</p><p>一棵树想长得高，就要把根扎得深。</p><p>请以“根与叶”为题，联系教育工作写一篇不少于 800 字的论说文。</p>",
    answer: [
      "可从“基础与成长”“坚守与绽放”“教师默默付出与学生成才”等角度立意，做到观点明确、论证充分、结构完整、语言通顺。",
    ],
    analysis:
      "<p>立意应当抓住“根”与“叶”的关系，并落到教育工作上；只写自然景物属于偏题。</p>",
    keywords: ["根", "成长", "学生", "坚守"],
  },
  {
    type: 7,
    stem: "<p>有人说：“没有教不好的学生，只有不会教的老师。”请结合教育理论，谈谈你对这句话的看法。</p>",
    answer: [
      "这句话强调了教师的责任，但夸大了教育的作用。人的发展受遗传、环境、教育和个体主观能动性等多种因素影响，教育起主导作用而非决定作用。",
    ],
    analysis:
      "<p>应当辩证分析：先肯定合理之处，再指出片面之处，最后落到做法。</p>",
    keywords: ["遗传", "环境", "主导作用", "主观能动性"],
  },
  {
    type: 8,
    stem: "<p>某校因学生迟到，罚其在操场跑步十圈。该做法侵犯的学生权利可能包括（　　）。</p>",
    options: "受教育权|身体健康权|人格尊严权|著作权",
    answer: ["A", "B", "C"],
    analysis:
      "<p>变相体罚侵犯学生的身体健康权和人格尊严权，占用上课时间则侵犯受教育权。</p>",
  },
  {
    type: 9,
    stem: "<p>【材料】新学期，李老师接手了全校有名的“后进班”。她没有急着立规矩，而是逐一家访，记下每个孩子的长处：小军爱修东西，就请他管理班级工具箱；小雨怕生，就安排她和活泼的同桌一起布置图书角。</p><p>期中以后，班里迟到的少了，主动举手的多了。有同事说她“不抓分数，尽做表面文章”，李老师笑着说：“先让他们想学，再教他们会学。”</p>",
    answer: [],
    analysis: "",
    children: [
      {
        type: 1,
        stem: "<p>李老师逐一家访，首先体现了（　　）。</p>",
        options: "了解和研究学生|树立教师权威|减轻学业负担|统一培养标准",
        answer: ["A"],
        analysis: "<p>了解学生是因材施教的前提。</p>",
      },
      {
        type: 3,
        stem: "<p>李老师的做法违背了素质教育的要求。</p>",
        answer: ["f"],
        analysis:
          "<p>她面向全体学生并促进其个性发展，符合素质教育的要求，题干说法错误。</p>",
      },
      {
        type: 4,
        stem: "<p>请从学生观的角度，评析李老师的教育行为。</p>",
        answer: [
          "李老师把学生看作发展的人、独特的人和具有独立意义的人，相信后进生的潜能，并尊重学生的个体差异。",
        ],
        analysis: "<p>先写出学生观的三个要点，再逐一对应材料。</p>",
        keywords: ["发展", "独特", "独立", "潜能", "差异"],
      },
    ],
  },
  {
    type: 9,
    stem: "<p>听录音，回答下列各题。</p>",
    voice: "/media/listening.wav",
    answer: [],
    analysis: "",
    children: [
      {
        type: 1,
        stem: "<p>What does the woman want to do?</p>",
        options: "Buy a ticket|Borrow a book|Find her seat",
        answer: ["B"],
        analysis: "<p>录音中提到 the library card，可知她想借书。</p>",
      },
      {
        type: 1,
        stem: "<p>When will they meet?</p>",
        options: "At 3:00|At 3:30|At 4:00",
        answer: ["C"],
        analysis: "<p>原定三点半，后来推迟半小时。</p>",
      },
    ],
  },
];

/**
 * Repeated 24 times inside a single paragraph element, so the length comes without any paragraph
 * breaks.
 */
const longParagraph =
  "某中学为了解学生的课外阅读情况，随机抽取了部分学生进行问卷调查，内容包括每周阅读时间、阅读类型、阅读地点以及是否与家人讨论所读内容，并把结果整理后张贴在图书馆门口。";

/**
 * Each row needs four cells to line up with the four headings in the question below. The figures
 * also decide that question's right option and its analysis, so a changed amount must be carried
 * over to both.
 */
const ledger = [
  ["期初余额", "120 000", "", "—"],
  ["本期购入", "36 000", "", "发票 12 张"],
  ["本期领用", "", "48 500", "生产车间"],
  ["盘亏", "", "700", "待处理"],
]
  .map((row) => `<tr>${row.map((cell) => `<td>${cell}</td>`).join("")}</tr>`)
  .join("");

/** A very long stem, a wide table, a huge picture, an empty option, a formula, and markup that must not run. */
export const awkward: WrittenQuestion[] = [
  {
    type: 1,
    stem: `<p>${longParagraph.repeat(24)}</p><p>根据以上材料，本次调查采用的方式是（　　）。</p>`,
    options: "普查|抽样调查|实验法|观察法",
    answer: ["B"],
    analysis: "<p>随机抽取部分学生，属于抽样调查。</p>",
  },
  {
    type: 1,
    stem: `<p>某企业原材料明细账如下，期末余额为（　　）元。</p><table border="1" width="900"><tr><th>摘要</th><th>借方金额（元）</th><th>贷方金额（元）</th><th>备注</th></tr>${ledger}</table>`,
    options: "106 800|107 500|156 000|155 300",
    answer: ["A"],
    analysis: "<p>120 000 + 36 000 − 48 500 − 700 = 106 800（元）。</p>",
  },
  {
    type: 1,
    stem: '<p>下图为某校校园平面图。图中比例尺表示（　　）。</p><p><img src="/pictures/question/huge.png" width="3000" height="2400" style="width:3000px" alt="校园平面图"></p>',
    options: "图上距离与实际距离的比|校园的占地面积|建筑物的高度|绘图的日期",
    answer: ["A"],
    analysis: "<p>比例尺是图上距离与实际距离的比。</p>",
  },
  {
    type: 1,
    stem: "<p>下列选项中，与“举一反三”含义最接近的是（　　）。</p>",
    options: "触类旁通||闻鸡起舞|画蛇添足",
    answer: ["A"],
    analysis: "<p>“触类旁通”指掌握了某一事物的规律，从而推知同类事物。</p>",
  },
  {
    type: 1,
    stem: "<p>方程 <i>x</i><sup>2</sup> − 5<i>x</i> + 6 = 0 的两根为 <i>x</i><sub>1</sub>、<i>x</i><sub>2</sub>，则 1/<i>x</i><sub>1</sub> + 1/<i>x</i><sub>2</sub> =（　　）。</p>",
    options: "5/6|6/5|−5/6|1",
    answer: ["A"],
    analysis:
      "<p>由韦达定理，(<i>x</i><sub>1</sub> + <i>x</i><sub>2</sub>)/(<i>x</i><sub>1</sub><i>x</i><sub>2</sub>) = 5/6。</p>",
  },
  {
    type: 1,
    stem: "<p>下列标签中用于插入图片的是（　　）。</p>",
    options: "&lt;img&gt;|&lt;a&gt;|&lt;p&gt;|&lt;b&gt;",
    answer: ["A"],
    analysis: "<p>img 用于插入图片。</p>",
  },
];
