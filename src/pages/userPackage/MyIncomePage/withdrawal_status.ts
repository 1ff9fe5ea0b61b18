/** By `audit_status`; whatever else it is, the school has refused. */
export const WithdrawalStatus: Record<number, string> = {
  0: "审核中",
  1: "审核成功，打款中",
  3: "提现成功",
  4: "审核成功，打款中",
};
