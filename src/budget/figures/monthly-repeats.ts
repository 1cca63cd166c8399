import { daysBetween, monthStart } from '../../bridge/days.ts'
import { flatCategories } from '../ledger/category-list.ts'
import { ledgerMonths } from '../ledger/row-operations.ts'
import { roundMoney } from '../money/money-format.ts'
import { monthEndOrToday } from '../money/today.ts'
import { answersByText } from '../names/answers-by-text.ts'
import { displayMerchant, merchantText } from '../names/display-name.ts'
import { spendRows } from './ledger-rows.ts'
import { isFlexible } from './recurring.ts'

/** A merchant that charges about once a month. */
export type MonthlyRepeat = {
  /** The name it is shown under. */
  merchant: string
  /** What it costs now: what the newest charge did. */
  amount: number
  count: number
  lastDate: string
}

/** The merchants whose charges have always come about a month apart, the largest first. */
export function monthlyRepeats(keepMerchant: (merchant: string) => boolean = () => true): MonthlyRepeat[] {
  const months = ledgerMonths()
  if (months.length === 0) return []
  const feesAndTaxes = new Set<number | null>(
    flatCategories().flatMap(({ id, name }) => (namesFeeOrTax(name) ? [id] : [])),
  )
  const merchants = new Map<string, { amount: number; count: number; lastDate: string; isMonthly: boolean }>()
  for (const row of spendRows(monthStart(months[months.length - 1]), monthEndOrToday(months[0]))) {
    // What came back a month later makes no second charge.
    if (row.amount >= 0 || feesAndTaxes.has(row.category_id) || isFlexible(row)) continue
    const name = repeatingName(merchantText(row))
    if (name === '') continue
    const merchant = merchants.get(name)
    if (merchant === undefined) {
      merchants.set(name, { amount: -row.amount, count: 1, lastDate: row.date, isMonthly: true })
    } else if (merchant.isMonthly) {
      merchant.isMonthly = isMonthApart(daysBetween(merchant.lastDate, row.date))
      merchant.amount = -row.amount
      merchant.count++
      merchant.lastDate = row.date
    }
  }
  return [...merchants]
    .filter(([merchant, { count, isMonthly }]) => isMonthly && count >= 2 && keepMerchant(merchant))
    .map(([merchant, { amount, count, lastDate }]) => {
      return { merchant, amount: roundMoney(amount), count, lastDate }
    })
    .sort((one, other) => other.amount - one.amount)
}

/** Whether so many days between two charges are about a month. */
export function isMonthApart(days: number): boolean {
  return 20 <= days && days <= 40
}

/** Fees and taxes repeat, and are no bills. */
export function namesFeeOrTax(name: string): boolean {
  return /\bfees?\b|\btax/i.test(name)
}

/** The name that a text is shown under; empty for a fee, which repeats and is no bill. */
const repeatingName = answersByText((text) => {
  const name = displayMerchant(text)
  return /\bfee\b/i.test(name) ? '' : name
}, 20_000)
