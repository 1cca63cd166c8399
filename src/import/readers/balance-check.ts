/** Whether the transactions lead from the opening balance to the closing one; also when one of these is not known. */
export function isBalanced(
  opening: string | null,
  transactions: readonly { amount: string }[],
  closing: string | null,
): boolean {
  if (opening === null || closing === null) return true
  const amounts = transactions.map((transaction) => transaction.amount)
  return isSameMoney(exactSum([opening, ...amounts]), exactSum([closing]))
}

/** The exact sum of amounts, in millionths: floating numbers would lose cents on the way. */
export function exactSum(amounts: readonly string[]): bigint {
  let sum = 0n
  for (const amount of amounts) {
    const [whole, fraction = ''] = amount.split('.')
    sum += BigInt(whole + fraction.slice(0, decimals).padEnd(decimals, '0'))
  }
  return sum
}

const decimals = 6
const halfCent = 5000n

/** Whether two exact sums are the same money, to the cent. */
export function isSameMoney(one: bigint, other: bigint): boolean {
  const difference = one - other
  return -halfCent < difference && difference < halfCent
}
