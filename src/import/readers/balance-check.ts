import { isMoneyOut } from './statement-amounts.ts'

/** Whether the transactions lead from the opening balance to the closing one; also when one of these is not known. */
export function isBalanced(
  opening: string | null,
  transactions: readonly { amount: string }[],
  closing: string | null,
): boolean {
  if (opening === null || closing === null) return true
  return isSum([opening, ...transactions.map(({ amount }) => amount)], closing)
}

/** Whether all money out and all money in come to the totals that the bank gives, both written without a sign. */
export function agreesWithTotals(amounts: readonly string[], debits: string, credits: string): boolean {
  const [out, received] = [amounts.filter(isMoneyOut), amounts.filter((amount) => !isMoneyOut(amount))]
  return isSum([...out, debits], '0') && isSum(received, credits)
}

/** Whether the amounts come to a total, to the cent. */
export function isSum(amounts: readonly string[], total: string): boolean {
  let rest = -millionths(total)
  for (const amount of amounts) rest += millionths(amount)
  return -halfCent < rest && rest < halfCent
}

/** Floating numbers would lose cents on the way. */
function millionths(amount: string): bigint {
  const [whole, fraction = ''] = amount.split('.')
  return BigInt(whole + fraction.slice(0, 6).padEnd(6, '0'))
}

const halfCent = 5000n
