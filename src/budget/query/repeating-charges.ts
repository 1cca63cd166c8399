/*
 * Answers what repeats on a schedule by turning recurring streams into rows priced per month,
 * largest concern being which streams to show and which to mention only in a note. Streams are
 * matched to the question by their last row, then narrowed to those still running, and become
 * result rows. When no stream fits the question, looser monthly repeats take their place and the
 * result is marked provisional. Both kinds end up in the same row shape, so ordering, amount
 * bounds and the total treat them alike.
 */
import { median } from '../figures/averages.ts'
import { type LedgerRow, spendRows } from '../figures/ledger-rows.ts'
import { type MonthlyRepeat, monthlyRepeats } from '../figures/monthly-repeats.ts'
import { endedTest, type RecurringStream, recurringStreams } from '../figures/recurring-streams.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { isSameAmount, roundMoney } from '../money/money-format.ts'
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
  // A stream is judged by one row, so a constraint to certain months would drop those whose last
  // charge fell in another month.
  const isAskedFor = rowFilter(dropMonthAmong(worksheet))
  const keep: RowTest = (row) => isAskedFor(row) && !(worksheet.withoutBills && isBill(row))
  // The dates are ISO strings, which compare in calendar order: a period ending 2026-12-31, asked
  // about on 2026-06-10, is read up to June 10.
  const all = recurringStreams(to < today ? to : today).filter(({ rows }) => isAskedFor(rows.at(-1)!))
  const found = all.filter(({ rows }) => keep(rows.at(-1)!))
  const isNamed = worksheet.scope.kind === 'merchant'
  // This tests `all`, not `found`: where only bills repeat, the note tells of them and no looser
  // guesses are added.
  const repeats = all.length === 0 ? seenRepeats(keep, isNamed, today) : []
  const rows = bySize([
    ...streamsToTell(found, isNamed).map((stream) => streamRow(stream, worksheet)),
    ...repeats.map(({ merchant, amount, count, lastDate }) => {
      return { key: merchant, label: merchant, amount, count, date: lastDate }
    }),
  ]).filter(({ amount }) => withinAmountBounds(amount, worksheet))
  // `found` is filtered from `all`, so `includes` can compare the objects themselves. The two
  // differ only by the bill test, which leaves this list empty unless bills were to be left out.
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
  // Of several ended streams only the latest is told: with one that ended in March and one in May,
  // the May one.
  return found.toSorted((one, other) => (one.lastDate < other.lastDate ? 1 : -1)).slice(0, 1)
}

function streamRow(stream: RecurringStream, { scope }: Worksheet): ResultRow {
  const { cadence, rows, steps, lastDate, chargeAmount, monthlyAmount, hasEnded } = stream
  const row = {
    label: rows.at(-1)!.display,
    amount: roundMoney(monthlyAmount),
    count: rows.length,
    date: lastDate,
  }
  // The history below is told only for a merchant that was asked about; a list needs just the
  // monthly figure.
  if (scope.kind !== 'merchant') return row
  // With prices of 10 and then 12 since April, `before` is the 10 and `now` the 12. With a single
  // step `now` is undefined, and no change of price is told.
  const [before, now] = steps?.slice(-2) ?? []
  const earlier = now ? rows.filter(({ date }) => date < now.since) : []
  // False if an earlier row cost something else, as after 8, 10 and 12; the count at the old price
  // is then left out. Without `now` the list is empty, so `before`, which may be undefined, is not
  // read.
  const isOnlyMove = earlier.every(({ amount }) => isSameAmount(-amount, before.price))
  return {
    ...row,
    since: rows[0].date,
    cadence,
    charge: roundMoney(chargeAmount),
    usual: roundMoney(median(rows.map(({ amount }) => -amount))),
    ...(now && { from: before.price, ...(isOnlyMove && { fromCount: earlier.length }) }),
    ...(!steps && { variable: true }),
    ...(hasEnded && { ended: true }),
  }
}

/** Charged more often, a merchant would have been found to repeat if it did. */
const mostRepeatsSeen = 3

/** What came about once a month, though too few times to tell. Only where nothing has been found to repeat. */
function seenRepeats(keep: RowTest, isNamed: boolean, today: string): MonthlyRepeat[] {
  return seenRows(today)
    .filter(({ repeat, newest, hasEnded }) => {
      // A named merchant skips this test, so its repeats are told even when they have ended or
      // number more than three.
      const isListed = repeat.count <= mostRepeatsSeen && !hasEnded
      return (isNamed || isListed) && keep(newest)
    })
    .map(({ repeat }) => repeat)
}

type SeenRepeat = { repeat: MonthlyRepeat; newest: LedgerRow; hasEnded: boolean }

const seenRows = keptForLedger((today: string): readonly SeenRepeat[] => {
  // A later row replaces an earlier one of the same name, so this holds the newest only if the
  // rows come oldest first.
  const newestRows = new Map(spendRows('0000-01-01', today).map((row) => [row.display, row]))
  const hasEnded = endedTest(today)
  return monthlyRepeats().flatMap((repeat) => {
    const newest = newestRows.get(repeat.merchant)
    // A repeat without a spending row up to today is dropped, as there would be no row to filter
    // by.
    if (!newest) return []
    const rhythm = { lastDate: repeat.lastDate, periodDays: 30 }
    return [{ repeat, newest, hasEnded: hasEnded(rhythm, newest.account) }]
  })
})
