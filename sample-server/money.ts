/** Amounts without the dust of binary fractions. */
export const toCents = (amount: number) => Math.round(amount * 100) / 100;

export const sumOf = (amounts: number[]) =>
  toCents(amounts.reduce((sum, amount) => sum + amount, 0));
