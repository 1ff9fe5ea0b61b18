import { endpoint, publicEndpoint } from "./endpoint";
import { settings } from "@/settings";

export interface LoginReply {
  token: string;
  /** Only of the college login: the user table the account belongs to. */
  user_table?: string;
}

export type SmsScene = "LOGIN" | "RESETPWD" | "BIND";
export type LoginType = "CAPTCHA" | "PWD";

export interface LoginForm {
  mobile: string;
  yzcode: string;
  password: string;
  gzh_openid: string;
  login_type: LoginType;
}

export interface CollegeLoginForm {
  mobile: string;
  yzcode: string;
  password: string;
  /** 1 staff with a password, 2 visitors with an SMS code. */
  type: 1 | 2;
}

export const loginSendCode = publicEndpoint<
  { mobile: string; scene: SmsScene },
  unknown
>("/login/sendCode");
export const loginAppLogin = publicEndpoint<LoginForm, LoginReply>(
  "/login/appLogin",
);
export const loginCollegeLogin = publicEndpoint<CollegeLoginForm, LoginReply>(
  "/login/collegeLogin",
);
export const loginGuestModeLogin = publicEndpoint<unknown, LoginReply>(
  "/login/guestModeLogin",
);
/** Deletes the account. */
export const loginLogoff = endpoint<unknown, unknown>("/login/logoff");

/** Login by the one-time code of the phone's WeChat. */
export const loginWithWechatCode = publicEndpoint<{ code: string }, LoginReply>(
  settings.wechatLoginPath,
);
