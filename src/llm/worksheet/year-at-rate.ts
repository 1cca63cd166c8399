/*
 * Turns the figure that was told last into what it comes to in a year. Repeating charges run again
 * with their yearly flag, a single payday is widened to a whole year of pay, and for the rest the
 * amount of one month is multiplied by twelve. The first two ways read `last`, the multiplication
 * reads `whole`. Null means that no year follows from the figure, so a caller has to be ready for
 * it.
 */
import { addMonths } from '../../bridge/days.ts'
import { formatAmount, roundMoney } from '../../budget/money/money-format.ts'
import { currentMonth } from '../../budget/money/today.ts'
import { claimMetric, moneyClaim } from '../../budget/query/claims.ts'
import { monthsOfPeriod, onlyDayOf } from '../../budget/query/periods.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import { readingChips } from '../../budget/query/reading-chips.ts'
import {
  countsRows,
  isOneRow,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import { monthsUpTo, periodOf } from '../reader/time-spans.ts'
import type { Answer } from '../turn/turn-records.ts'
import type { ToldAnswer } from './alike-answers.ts'
import { runWorksheet } from './run-worksheet.ts'

/** What the last figure comes to in a year. Null where a year follows from nothing that it says. */
export function yearAtRate(
  last: Worksheet,
  { whole }: Pick<ToldAnswer, 'whole'>,
  runQuery: RunQuery,
): Answer | null {
  if (last.metric === 'recurring') return runWorksheet({ ...last, yearly: true }, runQuery)
  // Has to come before the multiplication: one paycheck of 2,000 does not say how many come in a
  // year, so the pay of the year is added up rather than told as 12 × 2,000.
  if (isOnePaycheck(last)) return runWorksheet(ofWholeYear(last), runQuery)
  if (!whole || isState(whole) || countsRows(whole) || whole.metric === 'net') return null
  return timesTwelve(whole, runQuery)
}

function isOnePaycheck(last: Worksheet): boolean {
  const { rows, period } = last
  return (rows === 'salary' || rows === 'pay') && (isOneRow(last) || onlyDayOf(period) !== null)
}

/** All of it in the year that was told, or in the last twelve whole months: how often it comes is the payer's own way. */
export function ofWholeYear(last: Worksheet): Worksheet {
  const isYear = monthsOfPeriod(last.period).length === 12
  const period = isYear ? last.period : periodOf(monthsUpTo(addMonths(currentMonth(), -1), 12))
  // `latest` and `groupBy` stand after the spread so that they win over it. A limit to the latest
  // row would leave one paycheck of the whole year.
  return { ...withAllRows(withoutComparison(last)), latest: undefined, groupBy: 'none', period }
}

function timesTwelve(whole: Worksheet, runQuery: RunQuery): Answer | null {
  const { aggregate, groupBy, period } = whole
  const isAverage = aggregate === 'average' && groupBy === 'month'
  if (!isAverage && aggregate !== 'total') return null
  const months = monthsOfPeriod(period).length
  // A year was told already, and a few days make none.
  if (!isAverage && months === 12) return { ...runWorksheet(whole, runQuery), readAs: '' }
  if (!isAverage && (period.kind === 'range' || months > 12)) return null
  const isWholeMonth = period.kind === 'month' && period.month < currentMonth()
  // A total of 900 over three months is asked again as the average month, 300, which makes 3,600 a
  // year. The month that still runs would give too low a rate, so the average over all time is
  // taken for it.
  const rate: Worksheet =
    isAverage || isWholeMonth
      ? whole
      : {
          ...whole,
          aggregate: 'average',
          groupBy: 'month',
          period: period.kind === 'month' ? { kind: 'all' } : period,
        }
  const answer = runQuery(rate)
  if (answer.error !== undefined || answer.result.empty) return null
  const { result } = answer
  // Whichever way `rate` was made, its total is the amount of one month here.
  const year = roundMoney(result.total * 12)
  const source = rate.aggregate === 'average' ? 'the average month' : 'one month'
  return {
    path: 'query',
    text: `About ${formatAmount(year)} a year at that rate: 12 × ${formatAmount(result.total)}. An estimate from ${source} (${labelOf(rate)}), not a figure in your ledger.`,
    state: { query: rate },
    results: [result],
    claims: [moneyClaim(year, claimMetric(rate), { label: 'a year' })],
    readAs: '',
  }
}

function labelOf(worksheet: Worksheet): string {
  const chips = readingChips(worksheet).filter(({ key }) => key === 'scope' || key === 'period')
  return chips.map(({ label }) => label).join(' · ')
}
