import type { MemberLevel } from "@/common/api/vip_level";
import type { PrivilegeKey } from "@/common/utils/member_privileges";

/** What each privilege means to the student; those without a text are shown by what they bring. */
export const privilegeDescriptions: Record<
  PrivilegeKey,
  [title: string, text?: (level: MemberLevel) => string]
> = {
  discount: [
    "会员专属折扣",
    ({ discount }) => `#开通会员享受${discount}折优惠`,
  ],
  shipping: ["会员专属包邮", () => "#开通会员享受运费包邮"],
  ai: ["解锁AI智能解析"],
  aip: ["解锁AI智能批改"],
  aiexplain: ["会员题库解析", () => "#开通会员享受题库答疑解析"],
  aipushQ: ["题库智能推题", () => "#开通会员享受题库智能推题训练"],
  forget: ["题库抗遗忘", () => "#开通会员享受题库抗遗忘训练"],
  exam: ["题库智能模考", () => "#开通会员享受题库智能模考答题"],
  day: ["题库每日一练", () => "#开通会员享受题库每日一练答题"],
  wrong: ["题库错题巩固", () => "#开通会员享受题库错题巩固练习"],
  guess: ["题库猜你会错", () => "#开通会员享受题库猜你会错练习"],
  lower_up: ["题库薄弱提升", () => "#开通会员享受题库薄弱提升训练"],
  ad: ["免广告", () => "#开通会员享受免广告打扰"],
  exclusive: ["会员专属商品", () => "#开通会员有效期内免费使用以下商品"],
  integral: [
    "会员专属积分",
    ({ integral }) => `#开通会员享受${integral}积分赠送`,
  ],
  coupons: ["会员专属优惠券"],
  products: ["开通会员享赠品", () => "#开通会员有效期内免费使用以下商品"],
};
