import {
  addDays,
  addMonths,
  dayOfMonth,
  daysBetween,
  daysInMonth,
  monthOf,
  monthStart,
  monthsFromTo,
  newestMonth,
  sameDayIn,
} from '../../bridge/days.ts'
import { averagedMonths, lacksBankRows } from '../figures/whole-months.ts'
import { firstLedgerMonth, ledgerMonths } from '../ledger/row-operations.ts'
import { formatMonthLabel, plainDayLabel } from '../money/day-labels.ts'
import { currentMonth, monthEndOrToday, todayIso } from '../money/today.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import type { DateSpan } from './query-records.ts'
import type { Period, Worksheet } from './worksheet.ts'

/** The days of a period and its name. A last month that is still running ends today; a range of days stays as it is. */
export function periodRange(period: Period): DateSpan {
  if (period.kind === 'range') {
    const { from, to } = period
    return { from, to, label: rangeLabel(from, to) }
  }
  const { first, last } = monthsOf(period)
  const label = period.kind === 'all' ? 'your whole history' : monthRunLabel(first, last)
  return { from: monthStart(first), to: monthEndOrToday(last), label }
}

function monthsOf(period: Period): { first: string; last: string } {
  switch (period.kind) {
    case 'month':
      return { first: period.month, last: period.month }
    case 'months':
      return { first: period.from, last: period.to }
    case 'range':
      return { first: monthOf(period.from), last: monthOf(period.to) }
    case 'all':
      return ledgerExtent() ?? { first: currentMonth(), last: currentMonth() }
  }
}

function monthRunLabel(first: string, last: string): string {
  return [...new Set([first, last])].map((month) => formatMonthLabel(month)).join(' to ')
}

function rangeLabel(from: string, to: string): string {
  if (from === to) return plainDayLabel(from)
  const isOneMonth = monthOf(from) === monthOf(to)
  const start = isOneMonth ? plainDayLabel(from).replace(/, .*/, '') : plainDayLabel(from)
  return `${start} to ${isOneMonth ? plainDayLabel(to).replace(/^\S+ /, '') : plainDayLabel(to)}`
}

/** The first and the last month of the ledger, and how a sentence goes on to tell them; null without rows. */
export function ledgerExtent(): { first: string; last: string; covers: string } | null {
  const months = ledgerMonths()
  const first = months.at(-1)
  if (first === undefined) return null
  // Banks date a row 9999-12-31, and what is to come is in no figure.
  const last = newestMonth(currentMonth(), months) ?? months[0]
  const label = monthRunLabel(first, last)
  return { first, last, covers: first === last ? `only holds ${label}` : `covers ${label}` }
}

/** The months that a period touches; none for all time. */
export function monthsOfPeriod(period: Period | undefined): string[] {
  if (period === undefined || period.kind === 'all') return []
  const { first, last } = monthsOf(period)
  return first <= last ? monthsFromTo(first, last) : [first]
}

export function onDay(day: string): Period {
  return { kind: 'range', from: day, to: day }
}

/** The day of a period that holds no other. */
export function onlyDayOf(period: Period): string | null {
  return period.kind === 'range' && period.from === period.to ? period.from : null
}

/** The time just before a period, as long as it; null for all time. */
export function previousPeriod(period: Period): Period | null {
  if (period.kind === 'all') return null
  const months = monthsOfPeriod(period).length
  if (period.kind !== 'range') return movedBy(period, -months)
  const { from, to } = period
  const days = daysBetween(from, to) + 1
  // The first half of a month is set against that of another. A week can begin on the 1st too.
  if (from === monthStart(monthOf(from)) && days > 7) {
    const first = monthStart(addMonths(monthOf(from), -months))
    return { kind: 'range', from: first, to: sameDayIn(addMonths(monthOf(to), -months), to) }
  }
  return { kind: 'range', from: addDays(from, -days), to: addDays(from, -1) }
}

/** The time that a worksheet is set against; null when it is against none, or against an average. */
export function otherPeriod({ period, compare, compareWith }: Worksheet): Period | null {
  return compare === 'previous' ? (compareWith ?? previousPeriod(period)) : null
}

/** A period so many months later, or earlier for a negative number; days stay as they are. */
export function movedBy(period: Period, months: number): Period {
  if (period.kind === 'month') return { kind: 'month', month: addMonths(period.month, months) }
  if (period.kind !== 'months') return period
  return { kind: 'months', from: addMonths(period.from, months), to: addMonths(period.to, months) }
}

const averagedBefore = 12

/** The latest months before a period that an average can rest on, oldest first. */
export function earlierMonths(period: Period): string[] {
  const first = period.kind === 'all' ? currentMonth() : monthsOf(period).first
  const earlier = ledgerMonths()
    .filter((month) => month < first)
    .slice(0, averagedBefore)
  return earlier.length === 0 ? [] : averagedMonths(earlier.at(-1)!, earlier[0])
}

/** What the average over `earlierMonths` is called. */
export function averageLabel(months: readonly string[]): string {
  const [first, last] = [months[0], months.at(-1)!]
  if (months.length > 1) return `your average month (${monthRunLabel(first, last)})`
  const isFirst = firstLedgerMonth() === first
  return `${formatMonthLabel(first)}, the only ${isFirst ? 'earlier month' : 'whole month before'}`
}

/** What the other side of a comparison is called: by its months where it names some, else by `label`. */
export function comparedLabel({ compareMonths }: Worksheet, label: string): string {
  return compareMonths?.length ? monthList(compareMonths) : label
}

/** Months as a sentence lists them, in their order. */
export function monthList(months: readonly string[]): string {
  return joinWithAnd(months.toSorted().map((month) => formatMonthLabel(month)))
}

/** Why nothing can be compared with a period: it lies outside the ledger. Null when it does not. */
export function outsideLedgerNote(period: Period): string | null {
  const extent = ledgerExtent()
  if (!extent || period.kind === 'all') return null
  const { first, last } = monthsOf(period)
  if (last >= extent.first && first <= extent.last) return null
  const { label } = periodRange(period)
  return `${label} is outside the ledger, which ${extent.covers}, so there is nothing to compare it with.`
}

/** "May against June" while June runs: one side of a comparison does not hold all of its last month yet. */
export function sideNote(worksheet: Worksheet): string | undefined {
  const other = otherPeriod(worksheet)
  // Days were chosen so that both sides are as long.
  if (other === null || other.kind === 'range') return undefined
  const month = currentMonth()
  const running = [worksheet.period, other].filter((side) => monthsOf(side).last === month)
  return running.length === 1 ? periodNote({ kind: 'month', month }) : undefined
}

/** What the figure does not hold yet: a month that runs, or months that the ledger does not know. */
export function periodNote(period: Period): string | undefined {
  const month = currentMonth()
  if (period.kind === 'month') {
    const label = formatMonthLabel(period.month)
    const day = `${dayOfMonth(todayIso())} of ${daysInMonth(month)} days in`
    const notes = [
      period.month === month && `${label} is still running, ${day}.`,
      lacksBankRows(period.month) && `Your bank's transactions for ${label} are not imported yet.`,
    ]
    return notes.filter(Boolean).join(' ') || undefined
  }
  const extent = ledgerExtent()
  if (period.kind !== 'months' || !extent) return undefined
  if (extent.first <= period.from && period.to <= extent.last) return undefined
  if (period.to < extent.first || extent.last < period.from) return `The ledger ${extent.covers}.`

  const covered = `The ledger ${extent.covers}, so only that part is counted.`
  if (period.to <= month) return covered
  const next = formatMonthLabel(addMonths(month, 1), { withYear: false })
  return `${covered} ${next} onwards is still to come.`
}
