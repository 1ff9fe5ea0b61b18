import {
  growth,
  memberLevel,
  memberLevels,
  savingCards,
  weekCoupons,
} from "../catalogue/members";
import { defineHandlers } from "../handlers";
import { requiredNumber, signedIn } from "../school";

export const handlers = defineHandlers({
  "/vipLevel/list": (call) => ({
    list: memberLevels(call),
    cards: savingCards(call),
    user_exp: call.user ? growth : 0,
    template_one: "",
    template_Ids: [],
  }),
  "/vipLevel/detail": signedIn((call) =>
    memberLevel(call, requiredNumber(call.body, "id")),
  ),
  "/VipLevel/changeWeek": ({ body }) =>
    weekCoupons(requiredNumber(body, "week_num")),
});
