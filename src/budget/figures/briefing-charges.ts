import { addDays, addMonths, daysBetween, monthOf, monthStart } from '../../bridge/days.ts'
import { roundMoney } from '../money/money-format.ts'
import { type LedgerRow, type Rows, spendRows } from './ledger-rows.ts'
import { firstSeenByMerchant, inFirstLedgerMonth } from './new-merchants.ts'
import { isBill, isNearPrice } from './recurring.ts'
import { categoryName } from './row-category.ts'
import { mayBeSpending, sum } from './spending.ts'

export type MerchantTotal = {
  merchant: string
  amount: number
  count: number
  /** Whether it was first seen in the month of the briefing. */
  isNew: boolean
  category: string
}

/** What each merchant of the rows got, refunds taken off, the largest first. */
export function merchantTotals(rows: Rows, month: string): MerchantTotal[] {
  return [...Map.groupBy(rows.filter(mayBeSpending), ({ display }) => display)]
    .map(([merchant, ofMerchant]) => ({
      merchant,
      amount: roundMoney(-sum(ofMerchant.map(({ amount }) => amount))),
      count: ofMerchant.length,
      isNew: isNewIn(month, merchant),
      category: categoryName(ofMerchant[0]),
    }))
    .filter(({ amount }) => amount > 0)
    .sort((one, other) => other.amount - one.amount)
}

function isNewIn(month: string, merchant: string): boolean {
  const first = firstSeenByMerchant().get(merchant)
  return first !== undefined && monthStart(month) <= first && !inFirstLedgerMonth(monthStart(month))
}

export type LargestCharge = { merchant: string; amount: number; date: string; category: string }

/** The row with the most money out, the first of equal ones, among those that pass the test. */
export function largestCharge(
  rows: Rows,
  passes: (row: LedgerRow) => boolean = () => true,
): LargestCharge | null {
  const largest = rows
    .filter((row) => row.amount < 0 && mayBeSpending(row))
    .sort((one, other) => one.amount - other.amount)
    .find(passes)
  if (!largest) return null
  const { display: merchant, amount, date } = largest
  return { merchant, amount: roundMoney(-amount), date, category: categoryName(largest) }
}

/** Whether a charge is no bill, and its merchant does not take about the same again, as an insurer does twice a year. */
export function isOneOff(charge: LedgerRow): boolean {
  if (isBill(charge)) return false
  const { display, date } = charge
  const ofMerchant = spendRows(addDays(date, -400), addDays(date, 400)).filter(
    (row) => row.display === display && row.amount < 0,
  )
  const comesAgain = ofMerchant.some((row) => Math.abs(daysBetween(row.date, date)) >= 20)
  return !comesAgain || !ofMerchant.every((row) => isNearPrice(row, -charge.amount))
}

/** An amount that a merchant has probably taken twice. */
export type DoubledCharge = { merchant: string; amount: number; dates: [earlier: string, later: string] }

/** So many days lie at most between a charge and its double. */
const doubledWithin = 3

/** Taken this often, a price is a usual one: two coffees are no mistake. */
const usualPriceCount = 4

/** What was probably charged twice between two days of a month, the largest first. */
export function doubledCharges(from: string, to: string): DoubledCharge[] {
  const rows = spendRows(addDays(from, -doubledWithin), to).filter(isSingleCharge)
  // A shop that charges twice charges the same card.
  const groups = Map.groupBy(rows, ({ display, account, amount }) =>
    JSON.stringify([display, account, amount]),
  )
  return [...groups.values()]
    .filter((charges) => charges.length > 1 && !isUsualPrice(charges[0], to))
    .flatMap((charges) => charges.slice(1).map((later, place) => ({ earlier: charges[place], later })))
    .filter(
      ({ earlier, later }) =>
        from <= later.date && daysBetween(earlier.date, later.date) <= doubledWithin && !cameBack(later),
    )
    .map(({ earlier, later }): DoubledCharge => {
      return { merchant: later.display, amount: roundMoney(-later.amount), dates: [earlier.date, later.date] }
    })
    .sort((one, other) => other.amount - one.amount)
}

/** The parts of a split row were one charge, and what is pending may stand beside its booked self. */
function isSingleCharge({ amount, parent_transaction_id, pending }: LedgerRow): boolean {
  return amount < 0 && parent_transaction_id === null && pending === 0
}

function isUsualPrice({ display, amount }: LedgerRow, to: string): boolean {
  const year = spendRows(monthStart(addMonths(monthOf(to), -12)), to)
  return year.filter((row) => row.amount === amount && row.display === display).length >= usualPriceCount
}

/** Whether the merchant has given the amount back since. */
function cameBack({ display, amount, date }: LedgerRow): boolean {
  return spendRows(date, addDays(date, 60)).some((row) => row.display === display && row.amount === -amount)
}
