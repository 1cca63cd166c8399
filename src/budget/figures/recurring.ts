import { addMonths, daysBetween, monthOf, monthStart } from '../../bridge/days.ts'
import { answersByText } from '../names/answers-by-text.ts'
import { merchantText, withoutCardAndDay, withoutPaymentPrefix } from '../names/display-name.ts'
import { withoutPurchasePhrases } from '../names/merchant-key.ts'
import { holdsBills } from '../names/taxonomy.ts'
import { median, spread } from './averages.ts'
import {
  type Cadence,
  cadenceBand,
  dueDays,
  isFourWeekly,
  isSemimonthly,
  lateDays,
  type Schedule,
  timesAYear,
} from './cadences.ts'
import { isSalary } from './kinds-of-income.ts'
import { expenseRows, type LedgerRow, type Rows } from './ledger-rows.ts'
import { largestMove, moveBetween, type PriceStep, priceSteps } from './price-steps.ts'
import { isCharge } from './spending.ts'

/** What repeats on a schedule: mostly a charge, and money that comes in alike. */
export type RecurringCharge = Schedule & {
  merchant: string
  /** The `recurringMerchantKey` of its rows. */
  key: string
  /** The charges, oldest first. */
  rows: Rows
  /** What one costs now: the amount of the newest. Whoever tells or adds up a price takes this one. */
  chargeAmount: number
  /** The same by the month. */
  monthlyAmount: number
  /** Its prices, the newest last; null for one that is another amount each time. */
  steps: readonly PriceStep[] | null
  lastDate: string
  /** On which days of the month it is due. */
  dueOn: readonly string[]
}

/** The charges among the rows that repeat on a schedule, the largest a month first. */
export function detectRecurring(rows: Rows): RecurringCharge[] {
  const merchants = Map.groupBy(rows, chargeKeyOf)
  merchants.delete('')
  return largestFirst([...merchants].flatMap(([key, charges]) => knownCharges(key, charges)))
}

const found = new WeakMap<LedgerRow, { rows: Rows; charges: RecurringCharge[] }>()

/** A change of the ledger touches one merchant or two. What was found in the rows of the others still holds. */
function knownCharges(key: string, rows: Rows): RecurringCharge[] {
  const known = found.get(rows[0])
  if (known?.rows.length === rows.length && rows.every((row, at) => row === known.rows[at])) {
    return known.charges
  }
  const charges = chargesOfMerchant(key, rows)
  found.set(rows[0], { rows, charges })
  return charges
}

function largestFirst(charges: RecurringCharge[]): RecurringCharge[] {
  return charges.sort((one, other) => other.monthlyAmount - one.monthlyAmount)
}

/** One charge, or one for each of the merchant's prices when its rows have no common rhythm. */
function chargesOfMerchant(key: string, rows: Rows): RecurringCharge[] {
  // Most rows of a ledger are such visits: the search below would find nothing in them, slowly.
  if (rows.length < 2 || rows.every(isFlexible)) return []
  const charge = detectCharge(key, rows)
  if (charge) return [charge]
  const clusters = amountClusters(rows, sizeOf)
  if (clusters.length < 2) return []
  const found = clusters.map((cluster) => detectCharge(key, cluster, true)).filter((each) => each !== null)
  const known = new Set(found.flatMap((each) => each.rows))
  const rest = rows.filter((row) => !known.has(row))
  // Who sells much else may sell something on the very day.
  return rest.length <= rows.length / 4 ? found.map((each) => atNewPrice(each, rest)) : found
}

/** With the charges that came in time since: a price that leaps lands among other amounts. */
function atNewPrice(charge: RecurringCharge, rest: Rows): RecurringCharge {
  const rows = [...charge.rows]
  for (const row of rest) {
    const last = rows.at(-1)!
    const isInTime = Math.abs(daysBetween(last.date, row.date) - charge.periodDays) <= lateDays
    if (isInTime && moveBetween(sizeOf(last), sizeOf(row)) <= largestMove) rows.push(row)
  }
  return rows.length > charge.rows.length ? (detectCharge(charge.key, rows, true) ?? charge) : charge
}

function sizeOf(row: { amount: number }): number {
  return Math.abs(row.amount)
}

/** Under which a merchant's charges are gathered, whatever its statement lines add; empty when nothing is left. */
export const recurringMerchantKey = answersByText((text) => {
  // French banks put a "*" before what they charge themselves.
  const line = text.trim().replace(/^\*\s*/, '')
  let key = withoutPaymentPrefix(withoutCardAndDay(withoutPurchasePhrases(line)).toLowerCase())
  for (const ending of [/[#*]/, /\s\d{3}/, /\.(?:com|net|org|io)\b/]) {
    const end = key.search(ending)
    if (end >= 0) key = key.slice(0, end)
  }
  const words = key.trim().split(/\s+/)
  while (words.length > 1 && isReference(words.at(-1)!)) words.pop()
  return words.join(' ')
}, 20_000)

/** Whether a word is one that a bank makes anew for each payment, as in "Landlord JPM99b8". */
function isReference(word: string): boolean {
  return word.length >= 5 && /\p{L}/u.test(word) && /\d.*\d/.test(word)
}

/** The key of a row's merchant, which it shares with the bill that it belongs to. */
export function chargeKeyOf(row: Pick<LedgerRow, 'merchant' | 'name'>): string {
  return recurringMerchantKey(merchantText(row))
}

const flexibleSpendCategories = new Set([
  ...['fast food', 'coffee shops', 'coffee', 'restaurants', 'restaurants & bars', 'dining', 'food & dining'],
  ...['groceries', 'gas', 'fuel', 'gas & fuel', 'ride share', 'rideshare', 'taxi & ride shares'],
  'alcohol & bars',
])

/** Whether people go there as they please: however regular the visits, nobody has signed up for them. */
export function isFlexible({ category }: LedgerRow): boolean {
  return category !== null && isFlexibleName(category.name)
}

// Each row of two years is asked after every change.
const isFlexibleName = answersByText((name) => flexibleSpendCategories.has(name.toLowerCase()))

/** What is due on schedule at an amount that may differ each time. */
const billCategories = new Set([
  ...['gas & electric', 'electric', 'electricity', 'water', 'utilities', 'internet & cable', 'internet'],
  ...['phone', 'mobile phone', 'trash & recycling', 'insurance', 'other bills'],
])

/** Whether a row is a bill by its category. */
export function isBill({ category }: LedgerRow): boolean {
  return category !== null && billCategories.has(category.name.toLowerCase())
}

/** The one charge that a merchant's rows make up, or null. `strict` asks for a steady price. */
function detectCharge(key: string, rows: Rows, strict = false): RecurringCharge | null {
  const dated = rows
    .map((row) => ({ row, time: localMidnight(row.date) }))
    .filter(({ time }) => !Number.isNaN(time))
    .sort((one, other) => one.time - other.time)
  const schedule = findSchedule(dated)
  if (!schedule) return null
  const charges = inRhythm(
    dated.map(({ row }) => row),
    schedule,
  )
  const latest = charges.at(-1)!
  const steps = priceSteps(charges, schedule.cadence === 'Yearly')
  if (isFlexible(latest) || !mayRepeat(charges, schedule, steps, strict)) return null
  const chargeAmount = sizeOf(latest)
  return {
    merchant: merchantText(latest),
    key,
    ...schedule,
    rows: charges,
    chargeAmount,
    monthlyAmount: (chargeAmount * timesAYear(schedule.cadence)) / 12,
    steps,
    lastDate: latest.date.slice(0, 10),
    dueOn: dueDays(
      schedule.cadence,
      charges.map(({ date }) => date.slice(0, 10)),
    ),
  }
}

// Merchants share the days of their charges, and to read one takes longer than all else here.
const localMidnight = answersByText((date) => Date.parse(`${date.slice(0, 10)}T00:00`), 10_000)

function findSchedule(dated: readonly { row: LedgerRow; time: number }[]): Schedule | null {
  const gaps = dated.slice(1).map(({ time }, index) => (time - dated[index].time) / 86_400_000)
  const band = cadenceBand(median(gaps))
  if (!band) return null
  const latest = dated.at(-1)!.row
  // Who got two paychecks waits for the next one.
  const fewest = timesAYear(band.cadence) <= 2 || isSalary(latest) ? 2 : 3
  if (dated.length < fewest) return null
  if (onlyOfBills.includes(band.cadence) && !isOfBills(latest)) return null
  const regular = gaps.filter((gap) => Math.abs(gap - band.periodDays) <= 0.35 * band.periodDays)
  if (regular.length < 0.7 * gaps.length) return null
  if (band.cadence === 'Biweekly' && isSemimonthly(dated.map(({ row }) => row.date)))
    return { cadence: 'Semimonthly', periodDays: 15 }
  return isFourWeekly(gaps) ? { cadence: 'Fourweekly', periodDays: 28 } : band
}

/** Water and car insurance come so. Whoever else is paid every two months may be the hairdresser, or it is a bank's fee. */
const onlyOfBills: readonly Cadence[] = ['Bimonthly', 'Halfyearly']

function isOfBills({ category }: LedgerRow): boolean {
  return category !== null && holdsBills(category) && !/\bfees?\b/i.test(category.name)
}

/** The charges without what was taken beside them: a late fee some days after the rent, or a price taken twice. */
function inRhythm(rows: Rows, { periodDays }: Schedule): Rows {
  const usual = median(rows.map(sizeOf))
  const distance = (row: LedgerRow) => Math.abs(sizeOf(row) - usual)
  const charges: LedgerRow[] = []
  for (const row of rows) {
    const last = charges.at(-1)
    if (!last || daysBetween(last.date, row.date) >= periodDays / 2) charges.push(row)
    else if (distance(row) < distance(last)) charges[charges.length - 1] = row
  }
  return charges
}

/** Whether charges in a rhythm are more than visits to a shop: they have a price, or a bill is behind them. */
function mayRepeat(charges: Rows, { cadence }: Schedule, steps: unknown, strict: boolean): boolean {
  const apart = spread(charges.map(sizeOf))
  if (apart <= (strict ? 0.02 : 0.25) || (steps !== null && cadence !== 'Yearly')) return true
  const latest = charges.at(-1)!
  return !strict && (isBill(latest) || isSalary(latest))
}

/** Whether a row is about as large as a price. */
export function isNearPrice({ amount }: Pick<LedgerRow, 'amount'>, price: number): boolean {
  const size = Math.abs(amount)
  return price / 1.15 - 0.005 <= size && size <= price * 1.15 + 0.005
}

/** Sorts rows by amount into groups of about the same price. */
function amountClusters<Row>(rows: readonly Row[], amountOf: (row: Row) => number): Row[][] {
  const clusters: Row[][] = []
  let limit = Number.NEGATIVE_INFINITY
  for (const row of rows.toSorted((one, other) => amountOf(one) - amountOf(other))) {
    const amount = amountOf(row)
    if (amount <= limit) clusters[clusters.length - 1].push(row)
    else {
      clusters.push([row])
      limit = amount * 1.15 + 0.005
    }
  }
  return clusters
}

/** A renewal once a year shows twice only in a span of almost two. */
export const monthsForYearly = 23

/** The recurring charges among what was charged in the year up to a day, and those of a rhythm that needs two. */
export function recurringCharges(asOf: string): RecurringCharge[] {
  const chargesOf = (months: number) =>
    expenseRows(monthStart(addMonths(monthOf(asOf), -months)), asOf).filter(isCharge)
  const recent = detectRecurring(chargesOf(12))
  const isKnown = ({ key, chargeAmount }: RecurringCharge) =>
    recent.some((each) => each.key === key && Math.abs(each.chargeAmount - chargeAmount) <= 0.005)
  const rare = detectRecurring(chargesOf(monthsForYearly)).filter(
    (charge) => timesAYear(charge.cadence) <= 2 && !isKnown(charge),
  )
  return largestFirst([...recent, ...rare])
}

/** The charges that still run on a day. */
export function activeCharges(charges: readonly RecurringCharge[], day: string): RecurringCharge[] {
  return charges.filter((charge) => !isLongOverdue(charge, day))
}

/** Whether the next charge should have come so long before a day that there will be none. */
export function isLongOverdue(
  { lastDate, periodDays }: Pick<RecurringCharge, 'lastDate' | 'periodDays'>,
  day: string,
): boolean {
  return daysBetween(lastDate, day) > 1.6 * periodDays + 5
}
