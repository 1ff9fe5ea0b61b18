/** The other students: rankings and notes need company. */
import type { PublicUser } from "../src/common/api/question";
import { personalData } from "./families/profile";
import type { Owner } from "./payments";

const names =
  "陈思远 王若涵 李想 赵一鸣 周子墨 吴桐 郑好 孙悦 钱多多 冯小满 褚云 卫青禾 蒋南 沈星河 韩冬 杨柳 朱颜 秦川 许愿 何夕 吕布衣 施然 张弛 孔明月 曹植树".split(
    " ",
  );

export interface Classmate {
  user: PublicUser;
  /** Questions answered right, and per cent of all answers. */
  correct: number;
  rate: number;
}

export const classmates: Classmate[] = names.map((name, i) => ({
  user: {
    nickname_two: name,
    // Some people never choose a picture.
    avatar: i % 6 === 4 ? "" : `/pictures/avatar/student-${i}.png`,
  },
  correct: 1180 - i * 47,
  rate: 96 - i * 2,
}));

/** Students change their names and pictures: ask whenever they are shown. */
export const publicUser = (owner: Owner): PublicUser => ({
  nickname_two: owner.user.nickname,
  avatar: personalData(owner).img,
});
