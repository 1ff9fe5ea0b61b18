/** Distributors: what they promote, earn and withdraw. */
import { featured } from "../catalogue/products";
import {
  answerWithdrawal,
  apply,
  approve,
  commissionOn,
  distributor,
  incomeLog,
  incomeSummary,
  isDistributor,
  withdraw,
  withdrawalLog,
} from "../distribution";
import { defineHandlers } from "../handlers";
import { yuanText } from "../money";
import {
  pageOf,
  Refusal,
  requiredNumber,
  requiredText,
  signedIn,
  type School,
} from "../school";

/**
 * What "/sample/distribution" can do, by the name sent as act. Three of them are the same call
 * with another outcome; approve takes the school and id as it is.
 */
const acts: Record<string, (school: School, id: number) => void> = {
  approve,
  accept: (school, id) => answerWithdrawal(school, id, "accepted"),
  pay: (school, id) => answerWithdrawal(school, id, "paid"),
  refuse: (school, id) => answerWithdrawal(school, id, "refused"),
};

export const handlers = defineHandlers({
  "/user/sharerUserApply": signedIn(apply),
  "/user/incomeIndex": signedIn(incomeSummary),
  "/user/incomeLog": signedIn((call) => pageOf(incomeLog(call), call.body)),
  "/user/incomeWithdrawal": signedIn(withdraw),
  "/user/incomeWithdrawalLog": signedIn((call) =>
    pageOf(withdrawalLog(call), call.body),
  ),
  "/user/myPromotion": signedIn((call) => {
    // Read before the check below, so a request without the type is refused even for somebody who
    // would get an empty list.
    const type = requiredNumber(call.body, "product_type");
    if (!isDistributor(call)) return [];
    // Products that earn nothing are dropped while amount is still a number; only then is it
    // turned into text. The card is spread first, so share_money and share_rate win over fields of
    // the same name in it.
    return featured
      .filter((product) => product.type === type)
      .map(({ card }) => ({ card, ...commissionOn(type, card.sale_price) }))
      .filter(({ amount }) => amount > 0)
      .map(({ card, rate, amount }) => ({
        ...card,
        share_money: yuanText(amount),
        share_rate: rate,
      }));
  }),
  /** The merchant's hand, for tries and tests. */
  "/sample/distribution": ({ school, body }) => {
    const act = acts[requiredText(body, "act")];
    if (!act) throw new Refusal("未知操作");
    // The id is read only once the act is known, so an unknown act is reported first.
    act(school, requiredNumber(body, "id"));
  },
  /** The school's web page has learnt it from WeChat. */
  "/sample/bindWechat": ({ school, body }) => {
    const id = requiredNumber(body, "user_id");
    const user = school.users.find((each) => each.id === id);
    if (!user) throw new Refusal("用户不存在");
    // No student is signed in here, so the pair that distributor takes is put together from the
    // school and the user found. User 1001 gets "sample-wechat-1001".
    distributor({ school, user }).wechatId = `sample-wechat-${id}`;
  },
});
