import { defineHandlers } from "../handlers";
import { settle, wallet } from "../payments";
import { signedIn } from "../school";

export const handlers = defineHandlers({
  "/wallet/myWallet": signedIn((call) => ({
    user_money: wallet.balance(call),
  })),
  /** The stand-in for the phone payment reports here that it was paid. */
  "/sample/settlePayment": settle,
});
