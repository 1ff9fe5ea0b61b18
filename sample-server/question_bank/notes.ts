/** What students write under the questions; everybody sees the public notes. */
import type { PublicUser } from "../../src/common/api/question";
import { schoolState } from "../school";
import { questionIdsUnder, sampleChapters } from "./banks";
import { classmates, publicUser } from "../classmates";
import { daysFromNow } from "../dates";
import { pickFixed } from "./papers";

export interface Note {
  id: number;
  questionId: number;
  bankId: number;
  practiceId: number;
  /** 0 for the made-up students. */
  userId: number;
  user: PublicUser;
  content: string;
  isPublic: boolean;
  at: number;
  likes: number;
  likedBy: Set<number>;
}

const texts = [
  "关键词是“保护好奇心”，看到当众批评直接排除。",
  "口诀：独特、发展、独立，三个词记住学生观。",
  "这道题考过三次了，一定要会！",
  "法条记不住的话，先排除绝对化的说法，比如“一律”“随意”“完全”。",
  "别被选项长度骗了，最长的那个不一定对。",
  "第二次做终于对了 🎉",
  "老师上课讲过类似的案例，在第三讲 25 分钟左右。",
];

export const notes = schoolState((school): Note[] => {
  const [student] = school.users;
  // The default keeps first a number when the chapter has no questions.
  const [first = 0, ...others] = questionIdsUnder(sampleChapters.everyType);
  // The first question, and the sample student, have more notes than fit on one page.
  const places = [...Array.from({ length: 12 }, () => first), ...others];
  // Up to 13 different questions of the bank, the same on every start because the seed is fixed.
  // Without a user there are only the classmates' notes.
  const own = student
    ? pickFixed(questionIdsUnder(501), 13, 9).map((questionId) => ({
        questionId,
        userId: student.id,
        user: publicUser({ school, user: student }),
      }))
    : [];
  const theirs = places.map((questionId, i) => ({
    questionId,
    userId: 0,
    user: classmates[i % classmates.length]!.user,
  }));
  // Own notes come first, so they get the lowest ids and the latest dates. Of these, the ones at i
  // = 1, 6 and 11 are private; userId 0 keeps all the others public. Each step back is a day and
  // ten minutes, and likes stay below 40: i = 4 gives 52 % 40 = 12. Every note needs a Set of its
  // own, or a like would count for all.
  return [...own, ...theirs].map((note, i) => ({
    ...note,
    id: i + 1,
    bankId: 501,
    practiceId: 0,
    content: texts[i % texts.length] ?? "",
    isPublic: i % 5 !== 1 || note.userId === 0,
    at: daysFromNow(-i - 1) - i * 600_000,
    likes: (i * 13) % 40,
    likedBy: new Set(),
  }));
});
