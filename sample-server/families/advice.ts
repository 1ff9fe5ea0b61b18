/** What students think of the app. */
import type { FeedbackForm } from "../../src/common/api/advice";
import { defineHandlers } from "../handlers";
import {
  numberOf,
  Refusal,
  requiredText,
  signedIn,
  textOf,
  userState,
} from "../school";

/**
 * The order matters: `/advice/add` expects the index and the text of the same entry, so 3 goes
 * with 订单支付.
 */
const types = [
  "功能异常",
  "内容错误",
  "播放卡顿",
  "订单支付",
  "功能建议",
  "其他",
];

export const feedback = userState((): FeedbackForm[] => []);

export const handlers = defineHandlers({
  "/advice/types": signedIn(() => types),
  "/advice/add": signedIn((call) => {
    const typeIndex = numberOf(call.body, "typeIndex");
    const type = requiredText(call.body, "type");
    if (types[typeIndex] !== type) throw new Refusal("问题类型不正确");
    const phone = requiredText(call.body, "phone");
    // An 11-digit number that starts with 1.
    if (!/^1\d{10}$/.test(phone)) throw new Refusal("手机号格式错误");
    // The fields are read before push runs, so a missing content refuses the form and stores
    // nothing.
    feedback(call).push({
      content: requiredText(call.body, "content"),
      phone,
      type,
      typeIndex,
      imgs: textOf(call.body, "imgs"),
    });
  }),
});
