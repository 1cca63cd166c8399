import { addMonths, daysBetween, monthOf, monthStart } from '../../bridge/days.ts'
import { answersByText } from '../names/answers-by-text.ts'
import { merchantText, withoutCardAndDay, withoutPaymentPrefix } from '../names/display-name.ts'
import { withoutPurchasePhrases } from '../names/merchant-key.ts'
import { median, spread } from './averages.ts'
import { type Cadence, cadenceBand, chargesPerMonth, isSemimonthly, type Schedule } from './cadences.ts'
import { expenseRows, type LedgerRow } from './ledger-rows.ts'

/** A charge that repeats on a schedule. */
export type RecurringCharge = {
  merchant: string
  /** The `recurringMerchantKey` of its rows. */
  key: string
  cadence: Cadence
  periodDays: number
  /** The price of one charge. */
  chargeAmount: number
  monthlyAmount: number
  occurrences: number
  lastDate: string
  /** The day of the charge before the last one. */
  otherDate: string
  lastAmount: number
  firstDate: string
  /** The price before it changed, and how many charges were at it; null without a change. */
  priceFrom: number | null
  priceFromCount: number | null
  /** Whether it is a bill whose amount varies. */
  variable: boolean
}

/** What a search for recurring charges reads of a row. */
export type ChargeRow = Pick<LedgerRow, 'date' | 'amount' | 'merchant' | 'name'> & {
  category: { readonly name: string } | null
}

/** The charges among the rows that repeat on a schedule, the largest a month first. */
export function detectRecurring(rows: readonly ChargeRow[]): RecurringCharge[] {
  const merchants = Map.groupBy(rows, chargeKeyOf)
  merchants.delete('')
  return largestFirst([...merchants].flatMap(([key, charges]) => knownCharges(key, charges)))
}

const found = new WeakMap<ChargeRow, { rows: readonly ChargeRow[]; charges: RecurringCharge[] }>()

/** A change of the ledger touches one merchant or two. What was found in the rows of the others still holds. */
function knownCharges(key: string, rows: readonly ChargeRow[]): RecurringCharge[] {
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
function chargesOfMerchant(key: string, rows: readonly ChargeRow[]): RecurringCharge[] {
  // Most rows of a ledger are such visits: the search below would find nothing in them, slowly.
  if (rows.length < 2 || rows.every(isFlexible)) return []
  const charge = detectCharge(key, rows)
  if (charge) return [charge]
  const clusters = amountClusters(rows, sizeOf)
  if (clusters.length < 2) return []
  return clusters.map((cluster) => detectCharge(key, cluster, true)).filter((each) => each !== null)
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
export function chargeKeyOf(row: Pick<ChargeRow, 'merchant' | 'name'>): string {
  return recurringMerchantKey(merchantText(row))
}

const flexibleSpendCategories = new Set([
  ...['fast food', 'coffee shops', 'coffee', 'restaurants', 'restaurants & bars', 'dining', 'food & dining'],
  ...['groceries', 'gas', 'fuel', 'gas & fuel', 'ride share', 'rideshare', 'taxi & ride shares'],
  'alcohol & bars',
])

/** Whether people go there as they please: however regular the visits, nobody has signed up for them. */
export function isFlexible({ category }: ChargeRow): boolean {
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
export function isBill({ category }: ChargeRow): boolean {
  return category !== null && billCategories.has(category.name.toLowerCase())
}

/** The one charge that a merchant's rows make up, or null. `strict` asks for a steady price. */
export function detectCharge(
  key: string,
  rows: readonly ChargeRow[],
  strict = false,
): RecurringCharge | null {
  const dated = rows
    .map((row) => ({ row, time: localMidnight(row.date) }))
    .filter(({ time }) => !Number.isNaN(time))
    .sort((one, other) => one.time - other.time)
  if (dated.length < 2) return null
  const first = dated[0].row
  const latest = dated[dated.length - 1].row
  if (isFlexible(latest)) return null

  const schedule = findSchedule(dated)
  const amounts = dated.map(({ row }) => sizeOf(row))
  const price = schedule && findPrice(amounts, strict, isBill(latest))
  if (!price) return null
  const { chargeAmount, ...change } = price
  return {
    merchant: merchantText(latest),
    key,
    ...schedule,
    chargeAmount,
    monthlyAmount: chargeAmount * chargesPerMonth(schedule.cadence, schedule.periodDays),
    occurrences: dated.length,
    lastDate: latest.date.slice(0, 10),
    otherDate: dated[dated.length - 2].row.date.slice(0, 10),
    lastAmount: sizeOf(latest),
    firstDate: first.date.slice(0, 10),
    ...change,
  }
}

// Merchants share the days of their charges, and to read one takes longer than all else here.
const localMidnight = answersByText((date) => Date.parse(`${date.slice(0, 10)}T00:00`), 10_000)

function findSchedule(dated: readonly { row: ChargeRow; time: number }[]): Schedule | null {
  const gaps = dated.slice(1).map(({ time }, index) => (time - dated[index].time) / 86_400_000)
  const band = cadenceBand(median(gaps))
  if (!band || (dated.length < 3 && band.cadence !== 'Yearly')) return null
  const regular = gaps.filter((gap) => Math.abs(gap - band.periodDays) <= 0.35 * band.periodDays)
  if (regular.length < 0.7 * gaps.length) return null
  const isTwiceAMonth = band.cadence === 'Biweekly' && isSemimonthly(dated.map(({ row }) => row.date))
  return isTwiceAMonth ? { cadence: 'Semimonthly', periodDays: 15 } : band
}

type Price = Pick<RecurringCharge, 'chargeAmount' | 'priceFrom' | 'priceFromCount' | 'variable'>

function findPrice(amounts: readonly number[], strict: boolean, mayVary: boolean): Price | null {
  if (amounts.every((amount) => amount === 0)) return null
  const apart = spread(amounts)
  const usual = { chargeAmount: median(amounts), priceFrom: null, priceFromCount: null, variable: false }
  if (apart <= (strict ? 0.02 : 0.25)) return usual
  if (strict) return null
  const newPrice = priceStep(amounts)
  if (newPrice !== null) {
    const priceFromCount = firstOtherPrice(amounts)
    return { chargeAmount: newPrice, priceFrom: amounts[0], priceFromCount, variable: false }
  }
  return mayVary ? { ...usual, variable: true } : null
}

/** The new price of charges that had one price at least twice and then, to this day, another one. */
export function priceStep(amounts: readonly number[]): number | null {
  const change = firstOtherPrice(amounts)
  if (change < 2) return null
  const newPrice = amounts[change]
  const hasStayed = amounts.slice(change).every((amount) => wholeCents(amount) === wholeCents(newPrice))
  return hasStayed ? newPrice : null
}

/** The place of the first amount that is not the first price, or -1. */
function firstOtherPrice(amounts: readonly number[]): number {
  return amounts.findIndex((amount) => wholeCents(amount) !== wholeCents(amounts[0]))
}

function wholeCents(amount: number): number {
  return Math.round(amount * 100)
}

/** Whether a row is about as large as a price. */
export function isNearPrice({ amount }: Pick<ChargeRow, 'amount'>, price: number): boolean {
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

/** The recurring charges among the expenses of the last months up to a day. */
export function recurringCharges(asOf: string, months = 6): RecurringCharge[] {
  const firstDayOf = (count: number) => monthStart(addMonths(monthOf(asOf), -count))
  const findsYearly = months >= 12
  const firstDay = firstDayOf(findsYearly ? Math.max(months, monthsForYearly) : months)
  const rows = expenseRows(firstDay, asOf)
  if (!findsYearly) return detectRecurring(rows)

  const recentDay = firstDayOf(months)
  const recent = detectRecurring(expenseRows(recentDay, asOf))
  const isKnown = ({ key, chargeAmount }: RecurringCharge) =>
    recent.some((each) => each.key === key && Math.abs(each.chargeAmount - chargeAmount) <= 0.005)
  const yearly = detectRecurring(rows).filter((charge) => charge.cadence === 'Yearly' && !isKnown(charge))
  return largestFirst([...recent, ...yearly])
}

/** A charge at the price at which it comes next: the last one, unless it varies from one to the next. */
export function atLastPrice(charge: RecurringCharge): RecurringCharge {
  const { variable, lastAmount, cadence, periodDays } = charge
  if (variable) return charge
  return {
    ...charge,
    chargeAmount: lastAmount,
    monthlyAmount: lastAmount * chargesPerMonth(cadence, periodDays),
  }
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
