import { addDays, daysBetween } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundMoney } from '../money/money-format.ts'
import { nextAfter } from './cadences.ts'
import { type Rows, spendRows } from './ledger-rows.ts'
import { isMonthApart, namesFeeOrTax } from './monthly-repeats.ts'
import { firstSeenByMerchant } from './new-merchants.ts'
import { atLastPrice, chargeKeyOf, isFlexible } from './recurring.ts'
import { endedTest, isRepeated, type RecurringStream, recurringStreams } from './recurring-streams.ts'

/** A charge that repeats and has not ended. */
export type BriefingStream = {
  merchant: string
  /** What it costs next. */
  amount: number
  /** The same by the month. */
  monthly: number
  /** In small letters: "monthly". */
  cadence: string
  /** How many charges were seen. */
  count: number
  lastDate: string
  lastAmount: number
  nextDate: string
  /** The price before it moved, and the day of the first charge at the new one. */
  priceFrom: number | null
  priceSince: string | null
  category: string | null
  /** How many different prices there were. */
  prices: number
  /** A bill whose amount varies. */
  variable: boolean
  /** Seen too few times to be sure. */
  provisional: boolean
  /** Whether its merchant charges nothing else. */
  isAll: boolean
}

/** What repeats as of a day, the largest charge first. */
export const briefingStreams = keptForLedger((asOf: string): readonly BriefingStream[] => {
  const found = recurringStreams(asOf)
  const known = new Set(found.map(({ charge }) => charge.key))
  const running = found.filter(({ hasEnded }) => !hasEnded)
  return [...running.map(detectedStream), ...provisionalStreams(asOf, known)].sort(
    (one, other) => other.amount - one.amount,
  )
})

function detectedStream({ charge, rows, isAll }: RecurringStream): BriefingStream {
  const { chargeAmount, monthlyAmount } = atLastPrice(charge)
  const charges = rows.filter(({ amount }) => amount < 0)
  const amounts = charges.map(({ amount }) => -amount)
  const move = charge.variable ? null : priceMove(charges, charge.chargeAmount)
  const latest = rows.at(-1)!
  return {
    merchant: latest.display,
    amount: roundMoney(chargeAmount),
    monthly: roundMoney(monthlyAmount),
    cadence: charge.cadence.toLowerCase(),
    count: charge.occurrences,
    lastDate: charge.lastDate,
    lastAmount: roundMoney(charge.lastAmount),
    nextDate: nextAfter(charge.lastDate, charge),
    priceFrom: move && roundMoney(move.from),
    priceSince: move && charges[move.since].date,
    category: latest.category?.name ?? null,
    prices: new Set(amounts.map(roundMoney)).size,
    variable: charge.variable,
    provisional: false,
    isAll,
  }
}

/** With more prices than this there is no price list behind them: the amount goes up and down. */
export const mostListPrices = 3

/** A few cents more are the exchange rate of a day. */
export function isSamePrice(one: number, other: number): boolean {
  return Math.abs(one - other) < Math.max(0.5, 0.005 * one)
}

/** From which price the last one moved, and the place of the first charge at the new one; null when it did not. */
function priceMove(charges: Rows, usual: number): { from: number; since: number } | null {
  const amounts = charges.map(({ amount }) => -amount)
  const last = amounts.at(-1)!
  const latest = amounts.length - 1
  if (new Set(amounts.map(roundMoney)).size > mostListPrices) {
    // A power bill is a tenth above its middle each winter. A price above all those of a year is news.
    const isYearKnown = daysBetween(charges[0].date, charges[latest].date) >= 350
    const isHighest = amounts.slice(0, -1).every((amount) => amount < last)
    return isYearKnown && isHighest && last >= 1.1 * usual ? { from: usual, since: latest } : null
  }
  const place = amounts.findLastIndex((amount) => !isSamePrice(amount, last))
  if (place < 0) return null
  // What is topped up by 20, then 40, then 20 again has no price. Nor has one charge, but for a renewal once a year.
  const from = amounts[place]
  const isSteady = amounts[place - 1] === from || amounts.length === 2
  return isSteady && !amounts.slice(0, place).includes(last) ? { from, since: place + 1 } : null
}

/** What came twice, a month apart, at one price: too few times to be found above. */
function provisionalStreams(asOf: string, known: ReadonlySet<string>): BriefingStream[] {
  const charges = spendRows(addDays(asOf, -365), asOf).filter(({ amount }) => amount < 0)
  const hasEnded = endedTest(asOf)
  return [...Map.groupBy(charges, ({ display }) => display)].flatMap(([merchant, rows]) => {
    if (rows.length !== 2 || !isRepeated(rows) || firstSeenByMerchant().get(merchant)! < rows[0].date)
      return []
    const latest = rows[1]
    const mayRepeat =
      !isFlexible(latest) && !namesFeeOrTax(merchant) && !namesFeeOrTax(latest.category?.name ?? '')
    if (!mayRepeat || known.has(chargeKeyOf(latest))) return []
    const { date: lastDate, account, category } = latest
    const otherDate = rows[0].date
    const gap = daysBetween(otherDate, lastDate)
    if (!isMonthApart(gap) || hasEnded({ lastDate, periodDays: gap }, account)) return []
    const amount = roundMoney(-latest.amount)
    return {
      merchant,
      amount,
      monthly: amount,
      cadence: 'monthly',
      count: 2,
      lastDate,
      lastAmount: amount,
      nextDate: nextAfter(lastDate, { cadence: 'monthly', lastDate, otherDate, periodDays: gap }),
      priceFrom: null,
      priceSince: null,
      category: category?.name ?? null,
      prices: new Set(rows.map((row) => row.amount)).size,
      variable: false,
      provisional: true,
      isAll: true,
    }
  })
}
