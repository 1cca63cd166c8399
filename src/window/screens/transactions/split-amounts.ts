/** The amount to so many decimals, halves up. */
function roundToDecimals(amount: number, decimals: number): number {
  const unit = 10 ** Math.min(6, Math.max(0, Math.round(decimals)))
  return Math.round(amount * unit) / unit
}

/** The decimals that the parts of an amount need: a ledger without decimals can still hold a row with cents. */
export function splitDecimals(amount: number, decimals: number): number {
  return decimals === 0 && !Number.isInteger(amount) ? 2 : decimals
}

/** The two parts that a split starts from; the first is the larger one. */
export function halveAmount(amount: number, decimals: number): [first: number, second: number] {
  const whole = roundToDecimals(Math.abs(amount), decimals)
  const first = roundToDecimals(whole / 2, decimals)
  return [first, roundToDecimals(whole - first, decimals)]
}

/** What the parts leave of an amount. Below zero when they are too much. */
export function splitBalance(amount: number, parts: readonly number[], decimals: number): number {
  const sum = parts.reduce((total, part) => total + part, 0)
  return roundToDecimals(Math.abs(amount) - roundToDecimals(sum, decimals), decimals)
}

export function isSplitBalanced(balance: number, decimals: number): boolean {
  return Math.abs(balance) < 0.5 / 10 ** decimals
}
