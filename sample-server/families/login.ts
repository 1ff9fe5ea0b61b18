/*
 * Signs people in by password, SMS code, WeChat or as a guest. Every way ends in openSession,
 * which ties a new token to a user's id in school.sessions. All but the password way go through
 * findOrRegister, so an unknown mobile gets an account on first use.
 */
import { randomUUID } from "node:crypto";
import type { LoginReply } from "../../src/common/api/login";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  Refusal,
  requiredText,
  sampleLogin,
  textOf,
  type Call,
  type SampleUser,
  type School,
} from "../school";

function openSession(school: School, user: SampleUser): LoginReply {
  const token = randomUUID();
  // Earlier tokens of the same user stay in place, so signing in again doesn't end other sessions.
  school.sessions.set(token, user.id);
  return { token };
}

export function findOrRegister(school: School, mobile: string): SampleUser {
  // Guests come with an empty mobile, so after the first one they all find the same user.
  let user = school.users.find((other) => other.mobile === mobile);
  if (!user) {
    // The id follows from the length of the list, so it stays unique only while users are never
    // removed. A mobile ending in 5678 gives "学员5678".
    user = {
      id: 1001 + school.users.length,
      mobile,
      password: "",
      nickname: mobile ? `学员${mobile.slice(-4)}` : "游客",
    };
    school.users.push(user);
  }
  return user;
}

export function checkSmsCode(body: Record<string, unknown>): void {
  if (textOf(body, "yzcode") !== sampleLogin.smsCode) {
    throw new Refusal("验证码错误");
  }
}

function loginByPassword({ school, body }: Call): LoginReply {
  const user = school.users.find(
    ({ mobile }) => mobile === textOf(body, "mobile"),
  );
  // Accounts made by findOrRegister have an empty password and are refused here even if an empty
  // one is sent.
  if (!user?.password || user.password !== textOf(body, "password")) {
    throw new Refusal("手机号或密码错误");
  }
  return openSession(school, user);
}

function loginByCode({ school, body }: Call): LoginReply {
  // The code comes first, so a wrong one never registers anybody.
  checkSmsCode(body);
  const mobile = requiredText(body, "mobile");
  if (!/^1\d{10}$/.test(mobile)) throw new Refusal("手机号格式错误");
  return openSession(school, findOrRegister(school, mobile));
}

export const handlers = defineHandlers({
  "/login/sendCode": ({ body }) => {
    if (!/^1\d{10}$/.test(requiredText(body, "mobile"))) {
      throw new Refusal("手机号格式错误");
    }
    requiredText(body, "scene");
  },
  "/login/appLogin": (call) =>
    textOf(call.body, "login_type") === "PWD"
      ? loginByPassword(call)
      : loginByCode(call),
  "/login/collegeLogin": (call) => ({
    ...(numberOf(call.body, "type") === 1
      ? loginByPassword(call)
      : loginByCode(call)),
    user_table:
      numberOf(call.body, "type") === 1
        ? "pel_work_weixin_department_user"
        : "talent",
  }),
  "/login/guestModeLogin": ({ school }) =>
    openSession(school, findOrRegister(school, "")),
  "/login/wechatLogin": ({ school, body }) => {
    // The code only has to be there; whatever it says, the sample student is signed in.
    requiredText(body, "code");
    return openSession(school, findOrRegister(school, sampleLogin.mobile));
  },
});
