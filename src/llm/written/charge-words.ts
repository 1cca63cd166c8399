import { cadences } from '../../budget/figures/cadences.ts'
import type { PricedCharge } from '../../budget/figures/charge-prices.ts'
import { formatPercent, roundPercent } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { formatReceiptMoney, percentClaim, recordClaim } from '../../budget/query/claims.ts'

/** What is said of charges that repeat, and of which of them. */
export type ToldCharges = { text: string; tables?: string; about: readonly PricedCharge[] }

/** Writes an amount, and claims it: whoever tells of charges collects the claims. */
export const money = (value: number) => formatReceiptMoney(value, 'recurring')

export const nameOf = ({ merchant }: PricedCharge) => nameInAnswer(merchant)

/** "a month", "every two weeks". */
export const eachTime = ({ cadence }: PricedCharge) => cadences.get(cadence)!.words

/** By how many percent an amount is another than before. */
export function percentMoved(before: number, now: number): string {
  const percent = roundPercent((Math.abs(now - before) / before) * 100)
  recordClaim(percentClaim(percent, { label: 'moved' }))
  return formatPercent(percent)
}
