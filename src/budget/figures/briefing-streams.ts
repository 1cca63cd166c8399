import { addDays, daysBetween } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundMoney } from '../money/money-format.ts'
import { merchantText } from '../names/display-name.ts'
import { median } from './averages.ts'
import { dueDays, nextAfter } from './cadences.ts'
import { type Rows, spendRows } from './ledger-rows.ts'
import { isMonthApart, namesFeeOrTax } from './monthly-repeats.ts'
import { firstSeenByMerchant } from './new-merchants.ts'
import { type PriceStep, priceSteps } from './price-steps.ts'
import { chargeKeyOf, isFlexible, type RecurringCharge } from './recurring.ts'
import { endedTest, isRepeated, recurringStreams } from './recurring-streams.ts'

/** A charge that repeats and has not ended. */
export type BriefingStream = {
  merchant: string
  /** What it costs now. */
  amount: number
  /** The same by the month. */
  monthly: number
  /** In small letters: "monthly". */
  cadence: string
  periodDays: number
  /** How many charges were seen, and since when. */
  count: number
  firstDate: string
  lastDate: string
  /** On which days of the month it is due. */
  dueOn: readonly string[]
  nextDate: string
  /** Its prices, the newest last; null for one that is another amount each time. */
  steps: readonly PriceStep[] | null
  /** The middle one of its charges. */
  usual: number
  /** Whether it is another amount each time, and the last one was above all others of a year. */
  isPeak: boolean
  category: string | null
  /** Seen too few times to be sure. */
  provisional: boolean
}

/** What repeats as of a day, the largest charge first. */
export const briefingStreams = keptForLedger((asOf: string): readonly BriefingStream[] => {
  return runningCharges(asOf).map(streamOf)
})

/** A repeating charge as it is told. */
export function streamOf({ rows, steps, provisional, ...charge }: RunningCharge): BriefingStream {
  const latest = rows.at(-1)!
  const usual = median(rows.map(({ amount }) => -amount))
  return {
    merchant: latest.display,
    amount: roundMoney(charge.chargeAmount),
    monthly: roundMoney(charge.monthlyAmount),
    cadence: charge.cadence.toLowerCase(),
    periodDays: charge.periodDays,
    count: rows.length,
    firstDate: rows[0].date,
    lastDate: charge.lastDate,
    dueOn: charge.dueOn,
    nextDate: nextAfter(charge.lastDate, charge),
    steps,
    usual: roundMoney(usual),
    isPeak: steps === null && isPeak(rows, usual),
    category: latest.category?.name ?? null,
    provisional,
  }
}

/** A power bill is a tenth above its middle each winter. One above all those of a year is news. */
function isPeak(rows: Rows, usual: number): boolean {
  const latest = rows.at(-1)!
  const isYearKnown = daysBetween(rows[0].date, latest.date) >= 350
  const isHighest = rows.every((row) => row === latest || latest.amount < row.amount)
  return isYearKnown && isHighest && -latest.amount >= 1.1 * usual
}

type RunningCharge = RecurringCharge & {
  /** Seen too few times to be sure. */
  provisional: boolean
  /** Whether its merchant charges nothing else. */
  isAll: boolean
}

/** The same with the rows behind it. */
export const runningCharges = keptForLedger((asOf: string): readonly RunningCharge[] => {
  const found = recurringStreams(asOf)
  const known = new Set(found.map(({ key }) => key))
  const running = found.filter(({ hasEnded }) => !hasEnded)
  return [
    ...running.map((charge) => ({ ...charge, provisional: false })),
    ...provisionalCharges(asOf, known),
  ].sort((one, other) => other.chargeAmount - one.chargeAmount)
})

/** What came twice, a month apart, at one price: too few times to be found above. */
function provisionalCharges(asOf: string, known: ReadonlySet<string>): RunningCharge[] {
  const charges = spendRows(addDays(asOf, -365), asOf).filter(({ amount }) => amount < 0)
  const hasEnded = endedTest(asOf)
  return [...Map.groupBy(charges, ({ display }) => display)].flatMap(([merchant, rows]) => {
    if (rows.length !== 2 || !isRepeated(rows)) return []
    const [first, latest] = rows
    const key = chargeKeyOf(latest)
    const mayRepeat =
      !isFlexible(latest) && !namesFeeOrTax(merchant) && !namesFeeOrTax(latest.category?.name ?? '')
    if (!mayRepeat || known.has(key)) return []
    const { date: lastDate, account } = latest
    const periodDays = daysBetween(first.date, lastDate)
    if (!isMonthApart(periodDays) || hasEnded({ lastDate, periodDays }, account)) return []
    // Last, since it reads the whole ledger.
    if (firstSeenByMerchant().get(merchant)! < first.date) return []
    const amount = -latest.amount
    return {
      ...{ merchant: merchantText(latest), key, rows, cadence: 'Monthly', periodDays, lastDate },
      ...{ dueOn: dueDays('Monthly', [first.date, lastDate]) },
      ...{ chargeAmount: amount, monthlyAmount: amount, steps: priceSteps(rows) },
      ...{ provisional: true, isAll: true },
    }
  })
}
