/**
 * Handlers are checked against the endpoint functions of the app, which are named by their addresses:
 * "/product/list" must take what `productList` sends and answer what it promises.
 */
import type { CatalogStyle, StoreSettings } from "../src/common/api/shop_index";
import type { Call, Handlers } from "./school";

type Api = typeof import("../src/common/api/address") &
  typeof import("../src/common/api/advice") &
  typeof import("../src/common/api/article") &
  typeof import("../src/common/api/assess_analysis") &
  typeof import("../src/common/api/cart") &
  typeof import("../src/common/api/clock") &
  typeof import("../src/common/api/comment") &
  typeof import("../src/common/api/coupon") &
  typeof import("../src/common/api/exam") &
  typeof import("../src/common/api/integral_center") &
  typeof import("../src/common/api/integral_product") &
  typeof import("../src/common/api/know_store_message") &
  typeof import("../src/common/api/live") &
  typeof import("../src/common/api/login") &
  typeof import("../src/common/api/order") &
  typeof import("../src/common/api/package_qrcode") &
  typeof import("../src/common/api/paid_qa") &
  typeof import("../src/common/api/product") &
  typeof import("../src/common/api/product_coupon") &
  typeof import("../src/common/api/question") &
  typeof import("../src/common/api/question_collect") &
  typeof import("../src/common/api/question_statistic") &
  typeof import("../src/common/api/resource_pack") &
  typeof import("../src/common/api/schedule_card") &
  typeof import("../src/common/api/schedule_comment") &
  typeof import("../src/common/api/schedule_course") &
  typeof import("../src/common/api/schedule_haggle") &
  typeof import("../src/common/api/schedule_index") &
  typeof import("../src/common/api/schedule_message") &
  typeof import("../src/common/api/schedule_order") &
  typeof import("../src/common/api/schedule_sell_card") &
  typeof import("../src/common/api/schedule_teacher") &
  typeof import("../src/common/api/schedule_user_card") &
  typeof import("../src/common/api/shop_index") &
  typeof import("../src/common/api/study") &
  typeof import("../src/common/api/train_camp") &
  typeof import("../src/common/api/user") &
  typeof import("../src/common/api/vip_level") &
  typeof import("../src/common/api/wallet") &
  typeof import("../src/common/api/word");

/** Addresses that differ from server to server, or that no endpoint function calls, or more than one. */
interface OtherAddresses {
  "/login/wechatLogin": Api["loginWithWechatCode"];
  "/question/getAnswerResult":
    Api["questionGetAnswerResult"] | Api["questionGetAssessResult"];
  "/live/subscribe": Api["subscribeLiveReminder"];
  "/live/checkAccess": Api["checkLiveAccess"];
  "/index/checkVersion": (body: object) => Promise<{ id: number }>;
  "/sample/merchant": (body: {
    order_id: number;
    act: string;
  }) => Promise<unknown>;
  /** `id`: of a student who has applied, or of a withdrawal. */
  "/sample/distribution": (body: {
    id: number;
    act: string;
  }) => Promise<unknown>;
  "/sample/bindWechat": (body: { user_id: number }) => Promise<unknown>;
  "/sample/settings": (
    /** `sales_end_in`: how many seconds what is on sale stays so; `memberships_lapse`: every membership runs out now; `scheduling`: the navigation of a school that lives from its campuses. */
    body: {
      m_id: number;
      sales_end_in?: number;
      memberships_lapse?: 1;
      scheduling?: 1;
    } & CatalogStyle &
      StoreSettings,
  ) => Promise<unknown>;
  "/sample/settlePayment": (body: {
    payment: string;
    late?: boolean;
  }) => Promise<unknown>;
}

type NameOf<Address> = Address extends `/${infer Family}/${infer Call}`
  ? `${Uncapitalize<Family>}${Capitalize<Call>}`
  : never;

type EndpointAt<Address> = Address extends keyof OtherAddresses
  ? OtherAddresses[Address]
  : NameOf<Address> extends keyof Api
    ? Api[NameOf<Address>]
    : never;

type Form<B, R> = unknown extends B ? never : { body: B; reply: R };

/** What an endpoint sends and expects; several, where the reply's form follows from the body. */
type Forms<Endpoint> = Endpoint extends {
  (body: infer B1): Promise<infer R1>;
  (body: infer B2): Promise<infer R2>;
  (body: infer B3): Promise<infer R3>;
  (body: infer B4): Promise<infer R4>;
}
  ? Form<B1, R1> | Form<B2, R2> | Form<B3, R3> | Form<B4, R4>
  : never;

/** The names of a body's fields. Their values come from outside: read them with `requiredNumber` and the like. */
type Received<B> = { [Field in B extends unknown ? keyof B : never]?: unknown };

// Whatever the app doesn't read may be anything.
type Reply<R> = R extends unknown
  ? unknown extends R
    ? unknown
    : Exclude<R, false>
  : never;

type HandlerAt<Address> = [EndpointAt<Address>] extends [never]
  ? "No endpoint function calls this address"
  : (
      call: Call<Received<Forms<EndpointAt<Address>>["body"]>>,
    ) => Reply<Forms<EndpointAt<Address>>["reply"]>;

export function defineHandlers<Address extends string>(handlers: {
  [A in Address]: HandlerAt<A>;
}): Handlers {
  return handlers as Handlers;
}

/** Refuses two handlers for one address, of which one would never be asked. */
export function joinHandlers(families: Handlers[]): Handlers {
  const joined: Handlers = {};
  for (const family of families) {
    for (const [address, handler] of Object.entries(family)) {
      if (joined[address]) throw new Error(`Two handlers for ${address}`);
      joined[address] = handler;
    }
  }
  return joined;
}
