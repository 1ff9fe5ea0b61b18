import { walletLog } from "@/common/api/wallet";
import type { PaymentProof } from "@/common/composables/use_awaited_payments";
import { merchantId } from "@/common/store/global_store";
import { PageLeft } from "@/common/utils/stay";

/** The latest money that came in, as one text. A recharge has arrived when it reads differently from before. */
export async function latestIncome(): Promise<string> {
  const rows = await walletLog({
    m_id: merchantId(),
    page: 1,
    limit: 10,
    type: "add",
  });
  if (rows === false) throw new PageLeft();
  return (rows ?? [])
    .map(({ create_time, amount }) => `${create_time} ${amount}`)
    .join();
}

export const rechargeProof: PaymentProof = {
  kind: "recharge",
  isPaid: async (before) => (await latestIncome()) !== before,
};
