import type { UserProfile } from "../../src/common/api/user";
import { defineHandlers } from "../handlers";
import {
  Refusal,
  requiredText,
  signedIn,
  textOf,
  type SampleUser,
} from "../school";
import { checkSmsCode } from "./login";

function profileOf(user: SampleUser): UserProfile {
  return {
    id: user.id,
    nickname: user.nickname,
    nickname_two: user.nickname,
    avatar: "/pictures/avatar/student.png",
    mobile: user.mobile,
    level: {
      level_type: user.levelType,
      name: user.levelType === 2 ? "黄金会员" : "普通学员",
      level_color: "#e8a100",
      status: 1,
    },
    base: { integral: 320 },
  };
}

export const handlers = defineHandlers({
  "/user/personalTalentData": signedIn(({ user }) => profileOf(user)),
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
    if (other && textOf(body, "type") !== "bind") return 1;
    if (other) other.mobile = "";
    user.mobile = mobile;
    return 2;
  }),
});
