import { settle, wallet } from "../payments";
import { signedIn, type Handlers } from "../school";

export const handlers: Handlers = {
  "/wallet/myWallet": signedIn((call) => ({
    user_money: wallet.balance(call),
  })),
  /** The stand-in for the phone payment reports here that it was paid. */
  "/sample/settlePayment": settle,
};
