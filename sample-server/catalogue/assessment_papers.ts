/** What assessments ask, and what each option speaks for. */
import type { AssessPole } from "../../src/common/api/assess_analysis";
import type { QuestionOption } from "../../src/common/api/question";
import { products, type Product } from "./products";

/**
 * A dimension with its two poles and what they mean, then its questions: the stem, and the options that speak for the
 * first and for the second pole. Whoever may choose several has several of each.
 */
const texts = `
# 相处方式 | 乐群 L | 独思 D | 和大家在一起时最有干劲，想法常在聊天里冒出来 | 安静下来时最有想法，先想清楚再开口
周末教研组办沙龙，你更想 | 早早报名，认识几位新同事 | 留在家里，把同事的笔记慢慢读完
备课遇到难题时，你通常会（可多选） | 找人当面聊一聊；在群里问一声 | 自己查资料；睡一觉再想
新学期换了办公室，第一周你会 | 把每张桌子都拜访一遍 | 先熟悉身边的两三个人
讲完一堂公开课，你最想 | 马上听听大家的看法 | 一个人先回想一遍
小组分工时，你更愿意 | 负责联络和汇报 | 负责查证和撰写
忙完一整天，让你恢复精神的是 | 约朋友吃顿热闹的饭 | 关上门听会儿音乐
# 做事节奏 | 计划 J | 灵活 H | 先列清单再动手，期限之前总能完成 | 边做边调整，变化来了也不慌
学校通知下个月有比赛，你会 | 当天排出每周的安排 | 先想几个点子，临近再定
旅行的行李，你一般 | 提前两天对着清单收好 | 出发当天想到什么带什么
课上学生突然问了个题外话，你会 | 记下来，课后再谈 | 顺着话题聊几分钟
你的书桌通常 | 每样东西都有固定位置 | 乱一点，但都找得到
手头有三件事要做，你会 | 做完一件再做下一件 | 哪件有灵感先做哪件
计划临时被打乱，你的第一反应是 | 重新排一张时间表 | 看看现在能做什么
# 判断依据 | 体谅 T | 求实 Q | 先照顾人的感受，再谈事情怎么办 | 先弄清事实，再谈谁对谁错
学生迟到了，你先问 | 路上是不是遇到了什么事 | 迟到了几分钟，原因是什么
同事的教案里有处错误，你会 | 先说优点，再轻轻提一句 | 直接标出来，附上依据
两位同学争执不下，你更看重 | 他们能不能和好 | 事情到底是怎样的
别人夸你时，你最爱听 | 和你共事很舒服 | 你说的总有道理
评选优秀作业，你更在意 | 谁付出了更多努力 | 谁完成得更好
要拒绝一个请求时，你会 | 想一个不伤人的说法 | 把理由讲清楚
# 面对压力 | 沉稳 W | 敏锐 M | 事情越急越静得下来，让身边的人安心 | 很早就能察觉不对劲，并马上行动
考试前一晚，你通常 | 照常睡觉 | 再过一遍容易错的地方
投影仪在上课时坏了，你会 | 放下课件，改用板书 | 立刻联系维修，同时换教室
压力大的时候，你身上会出现（可多选） | 话变少；做事放慢 | 检查好几遍；总想着下一步
收到一条措辞严厉的消息，你会 | 过一会儿再回 | 马上弄清是怎么回事
连续忙了两周，你发现自己 | 节奏和平时差不多 | 对小事更留意了
面试官皱了一下眉，你会 | 按原来的思路讲完 | 马上换一种说法
`;

interface Pole extends AssessPole {
  meaning: string;
}

interface Item {
  stem: string;
  /** Options of the first and of the second pole. */
  options: [string[], string[]];
}

interface Topic {
  name: string;
  poles: [Pole, Pole];
  items: Item[];
}

const cellsOf = (line: string) => line.split("|").map((cell) => cell.trim());

/**
 * Cuts the text at each "# " that begins a line, so a block is one heading with the questions
 * under it. That mark must not open a question line.
 */
const topics = texts
  .trim()
  .split(/^# /m)
  .filter(Boolean)
  .map((block): Topic => {
    const [head = "", ...lines] = block.trim().split("\n");
    const [name = "", left = "", right = "", ...meanings] = cellsOf(head);
    // The space parts the pole's name from its mark, so neither may contain one. The meanings
    // follow in the same order as the poles.
    const poleOf = (text: string, i: number): Pole => {
      const [poleName = "", mark = ""] = text.split(" ");
      return { name: poleName, mark, meaning: meanings[i] ?? "" };
    };
    return {
      name,
      poles: [poleOf(left, 0), poleOf(right, 1)],
      items: lines.map((line) => {
        const [stem = "", first = "", second = ""] = cellsOf(line);
        // A full-width semicolon separates several options of one pole, so it can't be used inside
        // an option.
        return { stem, options: [first.split("；"), second.split("；")] };
      }),
    };
  });

export interface AssessQuestion {
  id: number;
  type: 1 | 2;
  stem: string;
  options: QuestionOption[];
  /** The pole that each option speaks for, by its key. */
  poles: Record<string, 0 | 1>;
  /**
   * An explanation for the reader, put together from the keys and the names of the poles.
   */
  meaning: string;
}

export interface Dimension {
  id: number;
  name: string;
  poles: [Pole, Pole];
  questions: AssessQuestion[];
}

/**
 * The product type that marks an assessment. Only products of this type get a paper below.
 */
export const assessment = 12;

/** The school's own assessment asks everything, the others half of it. */
const questionsEach = (id: number) => (id === 1201 ? 6 : 3);

function questionOf(
  id: number,
  { stem, options }: Item,
  [left, right]: [Pole, Pole],
): AssessQuestion {
  // Flattens the options with the first pole's in front, and the letters follow that order. With
  // one each, A speaks for the first pole and B for the second. With two each, it is A and B
  // against C and D. There are only four letters, so a fifth option would get an empty key.
  const all = options.flatMap((texts, pole) =>
    texts.map((text) => ({ text, pole: pole === 0 ? 0 : 1 }) as const),
  );
  const keyed = all.map((option, i) => ({ ...option, k: "ABCD".charAt(i) }));
  const keysOf = (pole: number) =>
    keyed
      .filter((option) => option.pole === pole)
      .map(({ k }) => k)
      .join("、");
  // More than two options means that several may be chosen, which is type 2. The stem has to say
  // so itself, as nothing is added to it here.
  return {
    id,
    type: all.length > 2 ? 2 : 1,
    stem,
    options: keyed.map(({ k, text }) => ({ k, c: text })),
    poles: Object.fromEntries(keyed.map(({ k, pole }) => [k, pole])),
    meaning: `选 ${keysOf(0)} 偏向“${left.name}”，选 ${keysOf(1)} 偏向“${right.name}”。没有对错，只看哪一种更像你。`,
  };
}

const papers = new Map(
  products
    .filter(({ type }) => type === assessment)
    .map(({ id }) => {
      const count = questionsEach(id);
      // Question ids run on through the dimensions of a paper. With six each, the second dimension
      // of 1201 starts at 120107, with three each a paper's second starts at its fourth number.
      // Dimension ids come from the same range, so 120102 is both a dimension and a question, and
      // the two must be looked up separately.
      const dimensions = topics.map(
        ({ name, poles, items }, place): Dimension => ({
          id: id * 100 + place + 1,
          name,
          poles,
          questions: items
            .slice(0, count)
            .map((item, i) =>
              questionOf(id * 100 + place * count + i + 1, item, poles),
            ),
        }),
      );
      return [id, dimensions] as const;
    }),
);

/**
 * A product without a paper gives an empty list and no error.
 */
export const dimensionsOf = ({ id }: Pick<Product, "id">): Dimension[] =>
  papers.get(id) ?? [];

/**
 * One index over all papers. Question ids begin with the product's id and a paper has at most 24
 * questions, so no two papers claim the same one.
 */
const questions = new Map(
  [...papers.values()].flatMap((dimensions) =>
    dimensions.flatMap((dimension) =>
      dimension.questions.map((question) => [question.id, question] as const),
    ),
  ),
);

/**
 * Gives undefined for an unknown id, which the caller has to handle.
 */
export const findAssessQuestion = (id: number) => questions.get(id);
