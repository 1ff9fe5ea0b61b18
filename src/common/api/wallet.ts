import { endpoint, type LooseBody, type LooseReply } from "./endpoint";

export const walletCreateOrder = endpoint<LooseBody, LooseReply>(
  "/wallet/createOrder",
);
export const walletGetOrderIsDone = endpoint<LooseBody, LooseReply>(
  "/wallet/getOrderIsDone",
);
export const walletIndex = endpoint<LooseBody, LooseReply>("/wallet/index");
export const walletLog = endpoint<LooseBody, LooseReply>("/wallet/log");
export const walletSetOrderStatus = endpoint<LooseBody, LooseReply>(
  "/wallet/setOrderStatus",
  { loadingTime: 2000 },
);
export const walletMyWallet = endpoint<unknown, { user_money: number }>(
  "/wallet/myWallet",
);
