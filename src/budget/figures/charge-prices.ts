import { addDays, daysBetween } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundMoney } from '../money/money-format.ts'
import { median } from './averages.ts'
import { type BriefingStream, briefingStreams, isSamePrice, mostListPrices } from './briefing-streams.ts'
import { nextAfter } from './cadences.ts'
import { flowRows, type Rows } from './ledger-rows.ts'
import { isNearPrice } from './recurring.ts'
import { isCharge } from './spending.ts'
import { ledgerSpan } from './whole-months.ts'

/** A price, and the day of the first charge at it. */
export type PriceStep = { price: number; since: string }

/** A charge that repeats, with what it has cost over the whole ledger. */
export type PricedCharge = BriefingStream & {
  /** Its prices, the oldest first; null where each charge is another amount. */
  steps: readonly PriceStep[] | null
  /** The middle one of the last year's charges. */
  usual: number
}

/** What repeats as of a day, the largest charge first. */
export const pricedCharges = keptForLedger((asOf: string): readonly PricedCharge[] => {
  const streams = briefingStreams(asOf)
  const names = new Set(streams.map(({ merchant }) => merchant))
  const charges = flowRows(ledgerSpan(asOf)?.first ?? asOf, asOf).filter(
    (row) => isCharge(row) && names.has(row.display),
  )
  const byMerchant = Map.groupBy(charges, ({ display }) => display)
  return streams.map((stream) => {
    const ofMerchant = byMerchant.get(stream.merchant) ?? []
    const isOnly = stream.isAll && streams.filter(({ merchant }) => merchant === stream.merchant).length === 1
    const charges = isOnly ? ofMerchant : ofMerchant.filter((row) => isNearPrice(row, stream.amount))
    const lastYear = charges.filter(({ date }) => date > addDays(asOf, -365)).map(({ amount }) => -amount)
    return {
      ...stream,
      steps: stream.variable || stream.prices > mostListPrices ? null : stepsOf(stream, charges),
      usual: lastYear.length > 0 ? roundMoney(median(lastYear)) : stream.amount,
    }
  })
})

function stepsOf({ amount, priceFrom, priceSince, lastDate }: BriefingStream, charges: Rows): PriceStep[] {
  const steps: PriceStep[] = []
  for (const charge of charges) {
    const price = roundMoney(-charge.amount)
    const known = steps.findIndex((step) => isSamePrice(step.price, price))
    // What stood between two charges at one price was bought beside it.
    if (known >= 0) steps.length = known + 1
    else steps.push({ price, since: charge.date })
  }
  const latest = steps.at(-1)
  const isOld = latest && (steps.length === 1 || daysBetween(latest.since, lastDate) > 350)
  if (latest && isSamePrice(latest.price, amount) && (isOld || latest.since === priceSince)) return steps
  // Whether a price moved in the last year is judged with more care where the charge itself is found.
  const first = { price: priceFrom ?? amount, since: charges[0]?.date ?? lastDate }
  return priceSince === null ? [first] : [first, { price: amount, since: priceSince }]
}

/** What a charge comes to the next time. */
export function nextAmount({ steps, amount, lastAmount }: PricedCharge): number {
  return steps ? amount : lastAmount
}

/** When a charge comes, from one day to another. The ledger may end before today, so some dates are over. */
export function chargeDates(
  { lastDate, nextDate, cadence }: PricedCharge,
  from: string,
  to: string,
): string[] {
  const rhythm = { cadence, lastDate, otherDate: nextDate, periodDays: daysBetween(lastDate, nextDate) }
  const dates: string[] = []
  for (let date = nextDate; date <= to; date = nextAfter(date, rhythm)) if (from <= date) dates.push(date)
  return dates
}
