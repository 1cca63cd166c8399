import { chargesPerMonth } from '../figures/cadences.ts'
import { type LedgerRow, spendRows } from '../figures/ledger-rows.ts'
import { type MonthlyRepeat, monthlyRepeats } from '../figures/monthly-repeats.ts'
import { atLastPrice } from '../figures/recurring.ts'
import { endedTest, type RecurringStream, recurringStreams } from '../figures/recurring-streams.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundMoney } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { holdsBills } from '../names/taxonomy.ts'
import { formatReceiptMoney } from './claims.ts'
import { bySize, rowTotal } from './order.ts'
import type { DateSpan, QueryBase, QueryResult, ResultRow } from './query-records.ts'
import { dropMonthAmong, type RowTest, rowFilter, withinAmountBounds } from './row-choice.ts'
import { counted } from './sentence-words.ts'
import type { Worksheet } from './worksheet.ts'

/** The charges that repeat on a schedule, each with what it costs a month. */
export function runRecurringQuery(worksheet: Worksheet, base: QueryBase, { to }: DateSpan): QueryResult {
  const today = todayIso()
  const isAskedFor = rowFilter(dropMonthAmong(worksheet))
  const keep: RowTest = (row) => isAskedFor(row) && !(worksheet.withoutBills && isBill(row))
  const all = recurringStreams(to < today ? to : today).filter(({ rows }) => isAskedFor(rows.at(-1)!))
  const found = all.filter(({ rows }) => keep(rows.at(-1)!))
  const isNamed = worksheet.scope.kind === 'merchant'
  const repeats = all.length === 0 ? seenRepeats(keep, isNamed, today) : []
  const rows = bySize([
    ...streamsToTell(found, isNamed).map((stream) => streamRow(stream, worksheet)),
    ...repeats.map(({ merchant, amount, count, lastDate }) => {
      return { key: merchant, label: merchant, amount, count, date: lastDate }
    }),
  ]).filter(({ amount }) => withinAmountBounds(amount, worksheet))
  const bills = all.filter((stream) => !stream.hasEnded && !found.includes(stream))
  return {
    ...base,
    periodLabel: 'a month',
    total: rowTotal(rows),
    rows,
    empty: rows.length === 0,
    ...(bills.length > 0 && { note: tellBillsBeside(bills.map((stream) => streamRow(stream, worksheet))) }),
    ...(repeats.length > 0 && { provisional: true }),
  }
}

function isBill({ category }: LedgerRow): boolean {
  return category !== null && holdsBills(category)
}

/** Who asks for subscriptions means no rent, and must still see that it is known. */
function tellBillsBeside(bills: readonly ResultRow[]): string {
  const sum = formatReceiptMoney(rowTotal(bills), 'recurring', { label: 'bills', rounded: true })
  return `Not counted: ${counted(bills.length, 'bill')} like rent, loans, insurance and utilities, about ${sum} a month.`
}

/** A list holds what still costs money. Who asks for one merchant also hears of what it charged before it ended. */
function streamsToTell(found: readonly RecurringStream[], isNamed: boolean): readonly RecurringStream[] {
  const running = found.filter(({ hasEnded }) => !hasEnded)
  if (running.length > 0 || !isNamed) return running
  return found.toSorted((one, other) => (one.charge.lastDate < other.charge.lastDate ? 1 : -1)).slice(0, 1)
}

function streamRow({ charge, rows, hasEnded }: RecurringStream, { scope, latest }: Worksheet): ResultRow {
  const { cadence, periodDays, occurrences, lastDate, lastAmount, chargeAmount, priceFrom } = charge
  const monthly = latest
    ? lastAmount * chargesPerMonth(cadence, periodDays)
    : atLastPrice(charge).monthlyAmount
  const row = {
    label: rows.at(-1)!.display,
    amount: roundMoney(monthly),
    count: occurrences,
    date: lastDate,
  }
  if (scope.kind !== 'merchant') return row
  // Of two charges none is the usual one: the first is what it was before.
  const before = priceFrom ?? (rows.length === 2 ? -rows[0].amount : null)
  return {
    ...row,
    since: charge.firstDate,
    cadence,
    charge: roundMoney(lastAmount),
    usual: roundMoney(chargeAmount),
    ...(before !== null && { from: roundMoney(before), fromCount: charge.priceFromCount ?? 1 }),
    ...(charge.variable && { variable: true }),
    ...(hasEnded && { ended: true }),
  }
}

/** Charged more often, a merchant would have been found to repeat if it did. */
const mostRepeatsSeen = 3

/** What came about once a month, though too few times to tell. Only where nothing has been found to repeat. */
function seenRepeats(keep: RowTest, isNamed: boolean, today: string): MonthlyRepeat[] {
  return seenRows(today)
    .filter(({ repeat, newest, hasEnded }) => {
      const isListed = repeat.count <= mostRepeatsSeen && !hasEnded
      return (isNamed || isListed) && keep(newest)
    })
    .map(({ repeat }) => repeat)
}

type SeenRepeat = { repeat: MonthlyRepeat; newest: LedgerRow; hasEnded: boolean }

const seenRows = keptForLedger((today: string): readonly SeenRepeat[] => {
  const newestRows = new Map(spendRows('0000-01-01', today).map((row) => [row.display, row]))
  const hasEnded = endedTest(today)
  return monthlyRepeats().flatMap((repeat) => {
    const newest = newestRows.get(repeat.merchant)
    if (!newest) return []
    const rhythm = { lastDate: repeat.lastDate, periodDays: 30 }
    return [{ repeat, newest, hasEnded: hasEnded(rhythm, newest.account) }]
  })
})
