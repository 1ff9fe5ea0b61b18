/** Amounts without the dust of binary fractions. */
export const toCents = (amount: number) => Math.round(amount * 100) / 100;

/** As it is read: 59.80. */
export const yuanText = (amount: number) => amount.toFixed(2);

export const sumOf = (amounts: number[]) =>
  toCents(amounts.reduce((sum, amount) => sum + amount, 0));
