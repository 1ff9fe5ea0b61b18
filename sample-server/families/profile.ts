/** The student's own data, the password, and the end of the account. */
import type { ProfileForm } from "../../src/common/api/user";
import { defineHandlers } from "../handlers";
import {
  Refusal,
  sampleLogin,
  signedIn,
  textOf,
  userState,
  type SampleUser,
  type School,
} from "../school";

/** What the student may say of themselves, but for the name, which the school needs everywhere. */
export const personalData = userState((user): Omit<ProfileForm, "name"> =>
  user.mobile === sampleLogin.mobile
    ? {
        img: "/pictures/avatar/student.png",
        real_name: user.nickname,
        id_card: "",
        birthday: "1998-06-18",
      }
    : { img: "", real_name: "", id_card: "", birthday: "" },
);

/** Nobody can sign in with it any more, and its number is free. Its orders keep their owner's id. */
export function closeAccount(school: School, user: SampleUser): void {
  user.mobile = `closed-${user.id}`;
  user.password = "";
  endSessions(school, user);
}

function endSessions(school: School, user: SampleUser): void {
  for (const [token, id] of school.sessions) {
    if (id === user.id) school.sessions.delete(token);
  }
}

/** Whether the SMS code was right: only then the password may change, and once. */
const checked = userState(() => ({ code: false }));

export const handlers = defineHandlers({
  "/user/userInfoEdit": signedIn((call) => {
    const { body, user } = call;
    const name = textOf(body, "name").trim();
    if (!name) throw new Refusal("请输入用户名");
    user.nickname = name;
    Object.assign(personalData(call), {
      img: textOf(body, "img"),
      real_name: textOf(body, "real_name"),
      id_card: textOf(body, "id_card"),
      birthday: textOf(body, "birthday"),
    });
  }),
  "/user/sendCode": signedIn(({ user }) => {
    if (!user.mobile) throw new Refusal("请先绑定手机号");
  }),
  "/user/checkResetPwdCode": signedIn((call) => {
    if (textOf(call.body, "code") !== sampleLogin.smsCode) {
      throw new Refusal("验证码错误");
    }
    checked(call).code = true;
  }),
  "/user/resetPwd": signedIn((call) => {
    const { school, user, body } = call;
    if (!checked(call).code) throw new Refusal("请先验证手机号");
    const password = textOf(body, "password");
    if (password !== textOf(body, "repassword")) {
      throw new Refusal("两次输入的密码不一致");
    }
    if (!/^[!-~]{8,16}$/.test(password)) {
      throw new Refusal("密码由8-16位数字、字母或符号组成");
    }
    user.password = password;
    checked(call).code = false;
    endSessions(school, user);
  }),
  "/login/logoff": signedIn(({ school, user }) => closeAccount(school, user)),
});
