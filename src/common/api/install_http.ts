import {
  askConfirm,
  dialogState,
  showDialog,
  type DialogOptions,
} from "@/platform/dialogs";
import { restartApp } from "@/platform/page_history";
import type { HttpReply } from "@/platform/network";
import { reLaunch, topPage } from "@/platform/pages";
import { writeStorage } from "@/platform/storage";
import { bankAskedFor } from "@/common/store/current_bank";
import { useGlobalStore } from "@/common/store/global_store";
import { useUserStore } from "@/common/store/user_store";
import { LoginNeeded, Refused } from "@/common/utils/errors";
import {
  keepOpenPages,
  keepUnbuilt,
  lastStudent,
  wordKeys,
} from "@/common/utils/login_return";
import { bankProduct, memberCentre } from "@/common/utils/main_pages";
import { authOpenPage } from "@/common/utils/navigation";
import { PageLeft } from "@/common/utils/stay";
import type { Id } from "./endpoint";
import {
  createHttp,
  HttpInterceptor,
  type RequestConfig,
  type ResponseEnvelope,
} from "./request";
import { typedReply } from "./typed_reply";

export const ResponseStatus = {
  loginEnded: 431,
  shopClosed: 432,
  needsMembership: 115,
  needsQuestionBank: 110,
  refused: 400,
  notSignedIn: 430,
} as const;

export class AuthInterceptor extends HttpInterceptor {
  override async request(config: RequestConfig): Promise<RequestConfig> {
    const { token } = useUserStore();
    if (config.auth && !token) throw new LoginNeeded("登录异常");
    if (token) config.header.authorization = token;
    config.header.channel = useGlobalStore().isCollege
      ? "college"
      : "know_store";
    return config;
  }
}

export class PlatformInterceptor extends HttpInterceptor {
  override async request(config: RequestConfig): Promise<RequestConfig> {
    config.header.platform = "app";
    return config;
  }
}

export class ResponseInterceptor extends HttpInterceptor {
  override async reponse(
    config: RequestConfig,
    reply: unknown,
  ): Promise<unknown> {
    const session = sessionOf(config);
    if (session === "replaced") throw new PageLeft();
    const { status, body } = reply as HttpReply;
    // A gateway's own page is no answer of the server: taking it for one would lose what was sent.
    if (status !== 200 || !isEnvelope(body)) throw new Error("网络请求异常");
    if (config.catchResponse) {
      switch (body.status) {
        case ResponseStatus.loginEnded:
          if (await endSession(config, keepOpenPages)) await restartApp();
          return false;
        case ResponseStatus.shopClosed:
          void tellShopClosed();
          return false;
        case ResponseStatus.needsMembership:
          void offer(
            config,
            {
              title: "请先开通会员",
              text: "开通会员畅享更多会员权益",
              confirmText: "开通会员",
            },
            memberCentre,
          );
          return false;
        case ResponseStatus.needsQuestionBank:
          void offer(
            config,
            {
              title: "请先开通题库",
              text: "需开通题库才能练习哦！",
              confirmText: "开通题库",
            },
            bankProduct,
            () => ({
              // An answer doesn't name its bank, but its page does.
              id: bankAskedFor(config.url, {
                product_id: config.page?.params.product_id,
                ...(config.data as object),
              }),
            }),
          );
          return false;
        case ResponseStatus.refused:
          // Where the school gives no reason, the page has words of its own.
          throw new Refused(String(body.msg ?? ""));
        case ResponseStatus.notSignedIn:
          // Somebody who has signed in meanwhile need not hear of it.
          if (!(await endSession(config)) && useUserStore().isLogin) {
            throw new PageLeft();
          }
          // What was refused for an old session may be open to everybody.
          if (!config.auth && config.header.authorization) {
            throw new Error("未登录");
          }
          throw new LoginNeeded("未登录");
      }
    }
    if (session === "ended" && config.auth) throw new LoginNeeded("未登录");
    const data = typedReply(body.data);
    return config.rawResponse ? body : data;
  }
}

function isEnvelope(body: unknown): body is ResponseEnvelope {
  return typeof body === "object" && body !== null && "status" in body;
}

/** What has become of the session a call was sent with: its reply is for that student alone. */
function sessionOf({ header }: RequestConfig): "same" | "ended" | "replaced" {
  const { token } = useUserStore();
  if (!header.authorization || header.authorization === token) return "same";
  return token ? "replaced" : "ended";
}

/** Logs out, unless somebody else has signed in or out meanwhile. */
async function endSession(
  config: RequestConfig,
  prepare?: () => void,
): Promise<boolean> {
  const user = useUserStore();
  if (!user.token || config.header.authorization !== user.token) return false;
  prepare?.();
  keepUnbuilt();
  writeStorage("word_student", lastStudent());
  await user.logout([
    // A friend's link may have found the student with an old login: the friend has still brought them here.
    "share_id",
    "yguserid",
    // Whoever was learning words goes on with them after the next login.
    ...wordKeys,
    "word_student",
    // The way back may lead over a designed page or a resource pack.
    "custom_id",
    "custom_name",
  ]);
  return true;
}

let tellingShopClosed = false;

/** At start several calls meet the closed shop at once: once is enough. */
async function tellShopClosed(): Promise<void> {
  if (tellingShopClosed) return;
  tellingShopClosed = true;
  await showDialog({
    title: "温馨提示",
    text: "您的店铺正在装修中",
    outlivesPage: true,
  });
  tellingShopClosed = false;
  reLaunch("/pages/shopPackage/ErrorPage/ErrorPage2");
}

let mutedPractice: unknown;

/**
 * Answers go out by themselves, one after another and also when their page is left: a practice whose student has heard
 * that they are refused says so here. `undefined` lets the next refusal speak again.
 */
export function muteAnswers(practice: Id | undefined): void {
  mutedPractice = practice;
}

function isMuted({ url, data }: RequestConfig): boolean {
  const { practice_id } = data as { practice_id?: Id };
  return url === "/question/answer" && practice_id === mutedPractice;
}

/** Asks on the page that has met the refusal, and on no other. */
async function offer(
  config: RequestConfig,
  dialog: DialogOptions,
  url: string,
  params: () => Record<string, unknown> = () => ({}),
): Promise<void> {
  const isAsked = dialogState.dialogs.some(({ text }) => text === dialog.text);
  if (config.page !== topPage() || isMuted(config) || isAsked) return;
  if (await askConfirm(dialog)) authOpenPage(url, "navigateTo", params());
}

export const installHttp = createHttp([
  new AuthInterceptor(),
  new PlatformInterceptor(),
  new ResponseInterceptor(),
]);
