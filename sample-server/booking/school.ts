/** The school's campuses, and who teaches what there. */
import type {
  CampusArea,
  ScheduleClassType,
  ScheduleCourse,
  ScheduleShop,
  ScheduleTeacher,
} from "../../src/common/api/schedule_types";
import { numberOf, Refusal, textOf } from "../school";

/**
 * The code is what a campus refers to in its area field, so a new city needs an entry here before
 * campuses can name it.
 */
export const areas: CampusArea[] = [
  { id: 1, code: "330100", name: "杭州市" },
  { id: 2, code: "330200", name: "宁波市" },
];

/** Reviews are counted where they are kept. */
export interface Campus extends Omit<
  ScheduleShop,
  "comment_score" | "comment_count"
> {
  /**
   * Code of an entry in areas, such as "330100". It isn't part of what shopRecord sends.
   */
  area: string;
  /**
   * Names of the rooms, kept on the server; the app gets the one room of a session through
   * roomRecord.
   */
  rooms: string[];
}

/**
 * The picture is the first part of a file name: "lake" becomes lake-room.png. The text goes into
 * the markup as it is, so it must be valid inside a paragraph.
 */
const introduce = (text: string, picture: string) =>
  `<p>${text}</p><p><img src="/pictures/campus/${picture}-room.png" alt="教室"></p><p>校区配有自习区、打印角和免费茶水，课前可提前三十分钟到店预习。</p>`;

/**
 * Ids are referred to by teachers and courses, and countOf in the reviews uses them as places in
 * its list, so they shouldn't be renumbered. Campus 3 has empty texts, no distance and no phone
 * number, which lets the app's pages be seen with those missing. The sample bookings are made at
 * campus 1.
 */
export const campuses: Campus[] = [
  {
    id: 1,
    name: "西湖文三校区",
    cover_img: "/pictures/campus/lake.png",
    area: "330100",
    address: "杭州市西湖区文三路478号启明大厦3楼",
    shop_hours: "08:00-22:00",
    distance: 1.2,
    course_count: 3286,
    latitude: 30.2786,
    longitude: 120.1283,
    tel: "0571-88001001",
    introduce: introduce(
      "开办八年的旗舰校区，十二间小班教室，每天从早到晚都有课。地铁2号线文三路站B口出来步行五分钟。",
      "lake",
    ),
    rooms: ["301教室", "302教室", "305试讲室", "多功能厅"],
  },
  {
    id: 2,
    name: "滨江星光校区",
    cover_img: "/pictures/campus/river.png",
    area: "330100",
    address: "杭州市滨江区江南大道228号星光国际B座5楼",
    shop_hours: "09:00-21:30",
    distance: 9.6,
    course_count: 1140,
    latitude: 30.2079,
    longitude: 120.2106,
    tel: "0571-88001002",
    introduce: introduce(
      "面向上班族的校区，晚间和周末班最多，楼下可停车两小时。",
      "river",
    ),
    rooms: ["501教室", "503教室"],
  },
  {
    id: 3,
    name: "拱墅运河校区",
    cover_img: "/pictures/campus/canal.png",
    area: "330100",
    address: "杭州市拱墅区金华路58号运河里2楼",
    shop_hours: "09:00-21:00",
    distance: "",
    course_count: 0,
    latitude: 30.3154,
    longitude: 120.1406,
    tel: "",
    introduce: "",
    rooms: ["201教室"],
  },
  {
    id: 4,
    name: "宁波鄞州校区",
    cover_img: "/pictures/campus/harbour.png",
    area: "330200",
    address: "宁波市鄞州区天童南路700号荣安大厦12楼",
    shop_hours: "09:00-21:00",
    distance: 148.5,
    course_count: 672,
    latitude: 29.8124,
    longitude: 121.5486,
    tel: "0574-87001004",
    introduce: introduce(
      "宁波第一家校区，临近高教园区，大学生学员最多。",
      "harbour",
    ),
    rooms: ["1201教室", "1202教室"],
  },
];

/**
 * Looks an entry up by id or refuses, so callers never have to handle undefined. The word given in
 * what starts the message: "门店" gives 门店不存在.
 */
export function foundIn<T extends { id: number }>(
  list: T[],
  id: number,
  what: string,
): T {
  const found = list.find((each) => each.id === id);
  if (!found) throw new Refusal(`${what}不存在`);
  return found;
}

/**
 * Meant for ids that may come from a request as well as for those in the lists above; an id that
 * matches no campus ends in a refusal.
 */
export const findCampus = (id: number) => foundIn(campuses, id, "门店");

/** Links may come without a campus: then everything counts. */
export const isAt = (
  campusIds: number[],
  body: { shop_id?: unknown },
): boolean => [0, ...campusIds].includes(numberOf(body, "shop_id"));

/** Searches find parts of names. */
export const matches = (
  name: string,
  body: { key_word?: unknown; keyword?: unknown },
): boolean =>
  name.includes(textOf(body, "key_word") || textOf(body, "keyword"));

/**
 * A teacher's level_id is a place in this list counted from 1, not the level field. The fourth
 * entry has level 5, so level_id 4 shows level 5. Inserting or sorting entries would change the
 * titles of existing teachers.
 */
const levels = [
  { level: 1, level_color: "#5b78a0", name: "新锐讲师" },
  { level: 2, level_color: "#3882ff", name: "骨干讲师" },
  { level: 3, level_color: "#d9730d", name: "金牌讲师" },
  { level: 5, level_color: "#a67c00", name: "首席讲师" },
];

/**
 * The number of reviews is left out because teacherRecord counts it when the teacher is sent.
 */
export interface Teacher extends Omit<ScheduleTeacher, "comment_count"> {
  /** The first is the main one. */
  campuses: number[];
  /**
   * Chooses the pictures on the teacher's page: "civil" leads to civil-lesson.png and
   * civil-room.png. A new subject needs both files.
   */
  subject: string;
}

/**
 * Arguments go by position, and level_id, class_time_count and gc_rate are plain numbers, so the
 * compiler won't notice two of them swapped.
 */
function teacher(
  id: number,
  nickname: string,
  subject: string,
  level_id: number,
  campusIds: number[],
  class_time_count: number,
  gc_rate: number,
  tags: string[],
  brief: string,
): Teacher {
  // The avatar is derived from the id, so a new teacher needs a matching picture. A level_id of 0
  // looks at place -1, finds nothing and gives a null level, as for teacher 8.
  return {
    id,
    nickname,
    subject,
    campuses: campusIds,
    level_id,
    level: levels[level_id - 1] ?? null,
    avatar: `/pictures/avatar/campus-${id}.png`,
    class_time_count,
    gc_rate,
    tags,
    brief,
  };
}

/**
 * Ids must be unique, since foundIn takes the first match, and they also decide how many sample
 * reviews a teacher has: 23 for teacher 1, none for 4, 9, 13 and 14. The order matters too,
 * because teachersFor borrows from the front.
 */
export const teachers: Teacher[] = [
  teacher(
    1,
    "苏婉清",
    "teacher",
    4,
    [1, 2],
    1268,
    99,
    ["面试考官背景", "试讲打磨", "普通话一甲", "耐心细致"],
    "十二年教师资格面试辅导经验，带过两千多名学员上岸，擅长从一句话里听出问题。",
  ),
  teacher(
    2,
    "周明远",
    "accounting",
    3,
    [1],
    936,
    98,
    ["注册会计师", "实务派", "讲得明白"],
    "曾任上市公司财务经理，把每个分录都讲成一个故事。",
  ),
  teacher(
    3,
    "亚历山大·谢尔盖耶维奇",
    "english",
    2,
    [1, 2],
    412,
    97,
    ["全英授课", "商务英语"],
    "来杭州八年，英语、俄语和中文都很流利，课堂上人人都得开口。",
  ),
  teacher(
    4,
    "许诺",
    "teacher",
    2,
    [1],
    385,
    96,
    ["结构化", "即兴答辩"],
    "每道题给三种开头，让你在考场上总有话说。",
  ),
  teacher(
    5,
    "沈一帆",
    "civil",
    3,
    [1, 4],
    702,
    98,
    ["公考面试", "无领导小组", "时政热点"],
    "七年公考面试教学，善于把复杂的题目拆成三步。",
  ),
  teacher(
    6,
    "林可",
    "english",
    1,
    [1],
    96,
    95,
    ["四六级", "发音纠正"],
    "刚从讲台下走到讲台上，最懂你卡在哪里。",
  ),
  teacher(
    7,
    "顾南风",
    "skill",
    2,
    [1],
    264,
    99,
    ["硬笔书法", "板书"],
    "中国书法家协会会员，三节课让你的粉笔字站稳。",
  ),
  teacher(
    8,
    "何嘉",
    "nurse",
    0,
    [1],
    48,
    94,
    [],
    "三甲医院护士长，周末来上课。",
  ),
  teacher(
    9,
    "陆之恒",
    "accounting",
    1,
    [1],
    118,
    93,
    ["报税实操"],
    "带你把一个月的账从头做到尾。",
  ),
  teacher(
    10,
    "叶知秋",
    "teacher",
    3,
    [1],
    820,
    98,
    ["说课", "教案设计", "小学语文"],
    "省级教坛新秀，一份教案改七遍。",
  ),
  teacher(
    11,
    "江晚",
    "work",
    2,
    [1],
    233,
    97,
    ["职场表达", "演讲"],
    "前电台主持人，教你把话说得又短又好听。",
  ),
  teacher(
    12,
    "罗一鸣",
    "civil",
    1,
    [1],
    77,
    92,
    ["申论"],
    "写得快，不如想得清。",
  ),
  teacher(
    13,
    "白露",
    "teacher",
    2,
    [2],
    356,
    96,
    ["幼儿面试", "弹唱"],
    "幼教专业出身，弹唱画跳样样能带。",
  ),
  teacher(
    14,
    "唐思齐",
    "accounting",
    3,
    [2],
    540,
    97,
    ["中级会计", "周末班"],
    "专带上班族，课后答疑到十点。",
  ),
  teacher(
    15,
    "贺兰舟",
    "english",
    2,
    [4],
    310,
    96,
    ["雅思口语"],
    "前雅思口语考官助理，模拟考从不放水。",
  ),
  teacher(
    16,
    "方圆",
    "teacher",
    1,
    [4],
    102,
    95,
    ["初中数学", "试讲"],
    "数学试讲也能讲得有趣。",
  ),
];

/**
 * The result is the entry of the list itself, not a copy, so callers should only read it.
 */
export const findTeacher = (id: number) => foundIn(teachers, id, "老师");

/** The new campus has no teachers of its own yet; those of the first one come over. */
export function teachersFor(campus: number): Teacher[] {
  // Campus 3 is in nobody's list, so it gets the first two teachers of campus 1, those with ids 1
  // and 2. The campuses of these teachers aren't changed by that.
  const own = teachers.filter((each) => each.campuses.includes(campus));
  // The call for campus 1 ends there because that campus has teachers of its own. If it had none,
  // the function would keep calling itself, so at least one teacher must stay there.
  return own.length ? own : teachersFor(1).slice(0, 2);
}

/**
 * What the server knows of a course beyond the app's own record. courseRecord leaves these
 * additions out, and courseDetail sends kind and price as class_type and sale_price.
 */
export interface Course extends ScheduleCourse {
  /**
   * 0 is a group class, 1 a private lesson and 2 a package. Only for 2 does courseDetail look for
   * a series of dates.
   */
  kind: ScheduleClassType;
  /**
   * Forms the names of the course's pictures, both those at its head and the one within its
   * description.
   */
  subject: string;
  /**
   * Price in the same unit as the trial and sale prices, before any discount for a first booking.
   */
  price: number;
  /**
   * Ids from the list of campuses. A course that names none when it is made belongs to campus 1.
   */
  campuses: number[];
}

/**
 * One array shared by the courses that use it, so changing it through one of them would change the
 * others.
 */
const everywhere = [1, 2, 3, 4];

/**
 * Arguments go by position: price comes before difficulty_level, and both are numbers. The
 * campuses come last so that they can be left out, and each such course gets a new [1].
 */
function course(
  id: number,
  kind: ScheduleClassType,
  subject: string,
  name: string,
  price: number,
  difficulty_level: number,
  tags: string[],
  abstract: string,
  campusIds = [1],
): Course {
  // The two head pictures carry the id, the lesson first: course 5 has civil-lesson-5.png and
  // civil-room-5.png. Lists show the first as the face of a class, so the order counts.
  return {
    id,
    kind,
    subject,
    name,
    price,
    difficulty_level,
    tags,
    abstract,
    campuses: campusIds,
    head_imgs: ["lesson", "room"].map(
      (picture) => `/pictures/campus/${subject}-${picture}-${id}.png`,
    ),
  };
}

/**
 * Ids fall into ranges by kind: group classes from 1, private lessons from 21 and packages from
 * 31. The code reads the kind and not the range, but ids must be unique over the whole list,
 * because findCourse searches all kinds together. An id also settles the number of sample reviews,
 * 23 for course 1 and none for 4 or 9.
 */
export const courses: Course[] = [
  course(
    1,
    0,
    "teacher",
    "教资面试试讲实战",
    99,
    3,
    ["小班12人", "逐人点评", "考官视角", "真题演练", "当堂录像"],
    "每人上台试讲十分钟，老师逐字逐句点评，课后带走自己的录像。",
    everywhere,
  ),
  course(
    2,
    0,
    "teacher",
    "结构化问答突破",
    79,
    2,
    ["高频真题", "现场模拟"],
    "八大题型各给一套思路，当堂抽题作答。",
    everywhere,
  ),
  course(
    3,
    0,
    "accounting",
    "会计实操：从凭证到报表",
    129,
    3,
    ["真账实练", "零基础"],
    "用一家小企业三个月的真实账目，做完一整套报表。",
    everywhere,
  ),
  course(
    4,
    0,
    "english",
    "英语口语沙龙",
    59,
    1,
    ["外教带班", "轻松开口"],
    "每周一个话题，八个人围坐一桌，只说英语。",
    everywhere,
  ),
  course(
    5,
    0,
    "civil",
    "公考面试模拟考场",
    139,
    4,
    ["全真流程", "七人考官组"],
    "从候考到计分完整走一遍，考场上不再手抖。",
  ),
  course(
    6,
    0,
    "skill",
    "粉笔字与板书设计",
    69,
    1,
    ["附赠字帖"],
    "站在黑板前写满一节课，老师手把手改笔画。",
  ),
  course(
    7,
    0,
    "nurse",
    "护理操作技能训练",
    119,
    3,
    ["模拟病房", "限量席位"],
    "静脉输液、心肺复苏、无菌技术，每人至少练五遍。",
  ),
  course(
    8,
    0,
    "accounting",
    "报税与发票实务",
    89,
    2,
    ["最新政策"],
    "自己开票、自己申报，再也不求人。",
  ),
  course(
    9,
    0,
    "work",
    "职场表达工作坊",
    79,
    0,
    [],
    "三分钟说清一件事，练到不用看稿。",
  ),
  course(
    10,
    0,
    "english",
    "四六级听力集训",
    59,
    2,
    ["精听", "当堂订正"],
    "一节课听透一套真题，错在哪里当场找出来。",
  ),
  course(
    11,
    0,
    "civil",
    "申论大作文精批",
    89,
    4,
    ["一人一批"],
    "提前交稿，课上逐篇讲评。",
  ),
  course(
    21,
    1,
    "teacher",
    "试讲私教：一对一打磨",
    299,
    3,
    ["时间自选", "专属教案"],
    "只为你一个人准备的九十分钟，从导入改到板书。",
    [1, 2, 4],
  ),
  course(
    22,
    1,
    "english",
    "口语私教",
    259,
    2,
    ["时间自选", "全英授课"],
    "按你的目标定话题，雅思、面试、出差都可以。",
    [1, 2, 4],
  ),
  course(
    23,
    1,
    "accounting",
    "会计答疑私教",
    239,
    2,
    ["时间自选"],
    "带着问题来，带着思路走。",
    [1, 2],
  ),
  course(
    24,
    1,
    "skill",
    "普通话正音私教",
    199,
    1,
    ["时间自选", "一甲老师"],
    "先测后练，逐个纠正声母韵母。",
  ),
  course(
    31,
    2,
    "teacher",
    "教资面试通关课包",
    1680,
    3,
    ["含教材", "不过重学", "名师主讲"],
    "试讲、结构化、答辩一次学全，三周走完全流程。",
    [1, 2, 4],
  ),
  course(
    32,
    2,
    "accounting",
    "会计全盘账课包",
    2280,
    3,
    ["真账实练", "推荐就业"],
    "二十节课做完一家企业一整年的账。",
    [1, 2],
  ),
  course(
    33,
    2,
    "english",
    "口语进阶课包",
    1280,
    2,
    ["外教带班"],
    "十次沙龙加两次一对一测评。",
    [1, 4],
  ),
  course(
    34,
    2,
    "civil",
    "公考面试冲刺课包",
    3280,
    5,
    ["全真模考", "小班8人"],
    "国考、省考面试前最后两周的集中训练。",
  ),
  course(
    35,
    2,
    "skill",
    "板书入门课包",
    560,
    1,
    ["附赠字帖"],
    "八节课写出一手端正的粉笔字。",
  ),
  course(
    36,
    2,
    "nurse",
    "护理操作考核课包",
    1180,
    4,
    ["模拟病房"],
    "十二项操作逐项过关，考前再过一遍。",
  ),
  course(
    37,
    2,
    "work",
    "演讲与表达课包",
    980,
    2,
    ["结业演讲"],
    "十节课，从不敢开口到站上讲台。",
  ),
  course(
    38,
    2,
    "teacher",
    "说课与教案课包",
    860,
    3,
    ["逐份批改"],
    "从一份空白教案开始，到一堂完整的说课。",
  ),
];

/**
 * Finds a course of any kind; a caller that needs a package or a private lesson has to look at its
 * kind.
 */
export const findCourse = (id: number) => foundIn(courses, id, "课程");

/**
 * The description is built on each call from the name, abstract and subject, so a change to the
 * course shows at once. Its picture has no id and is shared by courses of one subject, unlike
 * those at the head.
 */
export const contentOf = ({ name, abstract, subject }: Course) =>
  `<h3>关于这门课</h3><p>${abstract}</p><p><img src="/pictures/campus/${subject}-lesson.png" alt="上课现场"></p><h3>适合谁</h3><p>想在线下跟着老师练、希望当场得到反馈的同学。没有基础也能报名「${name}」。</p><h3>你会得到</h3><ul><li>课前资料和当堂讲义</li><li>老师的书面点评</li><li>课后七天群内答疑</li></ul>`;

/**
 * The same text goes out with courses, sessions and orders. Its first rule promises free
 * cancelling up to two hours before the start, and mayCancel passes its own 2 to isAhead, so a
 * change to one calls for a change to the other.
 */
export const classRule =
  "<p>1. 开课前2小时可免费取消，之后不再退还席位。</p><p>2. 请提前10分钟到店签到，迟到15分钟以上可能无法入场。</p><p>3. 未达到开课人数时课程取消，费用全额退回。</p>";
