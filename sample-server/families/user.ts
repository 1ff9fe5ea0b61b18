/*
 * Answers requests about a student's own account: the profile, a coupon claim, a new password and
 * a change of mobile number. Handlers wrapped in signedIn get the calling user, while the password
 * reset runs without one and finds the account by its number. That reset and the number change
 * both check the SMS code first, then write straight to the user objects held by the school.
 */
import type { UserProfile } from "../../src/common/api/user";
import { followed } from "../booking/records";
import { claimCoupon } from "../catalogue/coupons";
import { levelOf } from "../catalogue/members";
import { defineHandlers } from "../handlers";
import { points } from "../payments";
import {
  Refusal,
  requiredCount,
  requiredNumber,
  requiredText,
  signedIn,
  textOf,
  type UserCall,
} from "../school";
import { checkSmsCode } from "./login";
import { closeAccount, personalData } from "./profile";
import { isCollege } from "./shop_index";

function profileOf(call: UserCall): UserProfile {
  const { user } = call;
  // The picture is split off because it is sent as avatar, outside base.
  const { img, ...personal } = personalData(call);
  return {
    id: user.id,
    nickname: user.nickname,
    nickname_two: user.nickname,
    avatar: img,
    mobile: user.mobile,
    level: levelOf(call),
    base: {
      integral: points.balance(call),
      ...personal,
    },
    department: isCollege(call.school) ? ["教学部", "题库教研组"] : [],
    fav_schedule_teacher_count: followed(call).size,
  };
}

export const handlers = defineHandlers({
  "/user/receiveCoupon": signedIn((call) => {
    requiredCount(call.body, "number");
    claimCoupon(call, requiredNumber(call.body, "coupon_id"));
  }),
  "/user/personalTalentData": signedIn(profileOf),
  "/user/bindPushClientid": signedIn(({ body }) => {
    requiredText(body, "deviceModel");
  }),
  "/user/forgetPwd": ({ school, body }) => {
    checkSmsCode(body);
    const user = school.users.find(
      ({ mobile }) => mobile === textOf(body, "mobile"),
    );
    if (!user) throw new Refusal("该手机号未注册");
    const password = requiredText(body, "password");
    if (password !== textOf(body, "repassword")) {
      throw new Refusal("两次输入的密码不一致");
    }
    user.password = password;
  },
  "/user/bindMobile": signedIn(({ school, user, body }) => {
    checkSmsCode(body);
    const mobile = requiredText(body, "mobile");
    const other = school.users.find(
      (each) => each.mobile === mobile && each !== user,
    );
    // An answer of 1 means another account has this number and nothing was changed. Only with type
    // "bind" is that account closed, before the number moves here.
    if (other && textOf(body, "type") !== "bind") return 1;
    if (other) closeAccount(school, other);
    user.mobile = mobile;
    return 2;
  }),
});
