import { monthOf, monthsFromTo } from '../../bridge/days.ts'
import { earlierMonths, monthsOfPeriod, previousPeriod } from '../../budget/query/periods.ts'
import { isTimeless, type Period, type Worksheet } from '../../budget/query/worksheet.ts'
import { normalizeDateWords } from '../reader/date-words.ts'
import { readPeriod } from '../reader/period.ts'
import { timeNames } from '../reader/time-names.ts'
import { words } from '../reader/wording.ts'
import type { CheckedReading } from './reading-check.ts'

/** A time that the question names and no worksheet covers. */
export function timeNotCovered({ plain, all, worksheet, plan }: CheckedReading): string | null {
  const text = normalizeDateWords(plain)
  const { period, explicit, months = monthsOfPeriod(period) } = readPeriod(text, plan)
  if (!explicit || isTimeless(worksheet) || beside.test(plain) || period.kind === 'all') return null
  const held = months.filter((month) => plan.months.includes(month))
  // Of a time that the ledger does not hold, the answer says so.
  if (held.length === 0 && months.length > 0) return null
  const isComparing = comparing.test(text) || all.some(({ compare }) => compare !== 'none')
  const isKept =
    // "In May, and how much in April?" is no question about April.
    timeNames(text, plan).every(({ from, to, start }) => {
      if (leadsAway.test(text.slice(0, start))) return true
      const named = monthsFromTo(monthOf(from), monthOf(to))
      // "Which months were higher than March?" lists March with all others.
      const isListed = all.some((each) => each.groupBy === 'month' && each.period.kind === 'all')
      return isListed || all.some((each) => usedMonths(each).some((month) => named.includes(month)))
    }) &&
    (isComparing || all.some((each) => covers(each, period, held)))
  return isKept ? null : periodKey(period)
}

/** "Before December" holds no day of it. */
const leadsAway = /\b(?:before|after|prior to)\s+(?:the\s+)?$/
/** By itself, the week before is another one than beside a day. */
const beside = words(
  'the (day|week|month|year) (before|after)|the (next|previous|following) (day|week|month|year)',
)
const comparing = words(
  'than|versus|vs\\.?|compared?|against|difference|chang(e|ed|es)|since|same as|the same|higher|lower',
  '(go|goes|went|gone|going|from|up|down) (up|down|from)|rose|fell|(in|de)creased?|exceed(s|ed)?',
)

/** `months` are those of the time asked for that the ledger holds: a year that it began in is no whole one. */
function covers({ period, among, aggregate }: Worksheet, asked: Period, months: readonly string[]): boolean {
  if (periodKey(period) === periodKey(asked)) return true
  if (among?.kind === 'month') return months.every((month) => among.names.includes(month))
  if (period.kind === 'range' || asked.kind === 'range') return false
  const own = monthsOfPeriod(period)
  // An average leaves out the month that is still running, also where "each month" names them all; that of one month
  // is the average of the months up to it.
  if (aggregate === 'average') {
    const isUpToIt = asked.kind === 'month' && period.kind === 'months' && period.to === asked.month
    const isWithin = asked.kind === 'all' || own.every((month) => months.includes(month))
    return isUpToIt || (own.length > 0 && isWithin)
  }
  return own.length > 0 && months.every((month) => own.includes(month)) && !own.some(isBeyond(asked))
}

function usedMonths({ period, compare, compareWith, compareMonths = [], among }: Worksheet): string[] {
  const other = compareWith ?? (compare === 'previous' ? previousPeriod(period) : null)
  return [
    ...monthsOfPeriod(period),
    ...monthsOfPeriod(other ?? undefined),
    ...(compare === 'average' ? earlierMonths(period) : []),
    ...compareMonths,
    ...(among?.kind === 'month' ? among.names : []),
  ]
}

function periodKey(period: Period): string {
  if (period.kind === 'all') return 'all'
  return period.kind === 'month' ? period.month : `${period.from}..${period.to}`
}

const isBeyond = (asked: Period) => {
  const months = monthsOfPeriod(asked)
  return (month: string) => !months.includes(month)
}
