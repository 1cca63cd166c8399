/*
 * Finds the day with the highest spending in a period, for questions that name nothing in the
 * ledger. Rows are added up by date, the largest sum is picked, and the same worksheet is run
 * again for that day alone, so the answer has that day's figures and a closing sentence sets it
 * against the whole period.
 */
import { roundMoney } from '../../../budget/money/money-format.ts'
import { onDay, periodRange } from '../../../budget/query/periods.ts'
import { periodPreposition } from '../../../budget/query/sentence-words.ts'
import { withAllRows } from '../../../budget/query/worksheet.ts'
import { namesLedgerThing } from '../../reader/named-things.ts'
import { words } from '../../reader/wording.ts'
import { answeredRows } from '../../worksheet/answered-rows.ts'
import { runWorksheet } from '../../worksheet/run-worksheet.ts'
import type { Answer } from '../turn-records.ts'
import { inLastPeriod } from './last-period.ts'
import { type Asked, sumOf } from './thing-sums.ts'

const asksDay = words(
  '(which|what) day .* (the most|most money)',
  '(which|what) (was|is) (my|our|the) (dearest|priciest|most expensive) day',
)

/** "Which day did I spend the most?" No worksheet groups rows by the day. */
export function dearestDay({ turn, text, period }: Asked): Answer | null {
  const { context, plan } = turn
  if (!asksDay.test(text) || namesLedgerThing(text, plan)) return null
  const inMonth = sumOf('spend', { kind: 'month', month: plan.screenMonth })
  const all = period ? { ...inMonth, period } : inLastPeriod(turn, inMonth)
  // Only dates with rows get an entry, so a period without any leaves the map empty and ends in
  // null.
  const spentOn = new Map<string, number>()
  for (const { date, amount } of answeredRows(
    { ...withAllRows(all), groupBy: 'transaction' },
    context.runQuery,
  ))
    if (date) spentOn.set(date, roundMoney((spentOn.get(date) ?? 0) + amount))
  // The sort is stable, so of equal sums the date met first in the rows wins.
  const [dearest] = [...spentOn].toSorted(([, one], [, other]) => other - one)
  if (!dearest) return null
  const answer = runWorksheet({ ...all, period: onDay(dearest[0]) }, context.runQuery)
  // Told from `all`, which still has the whole period and not the single day just run.
  const when = `${periodPreposition(all.period)} ${periodRange(all.period).label}`
  return { ...answer, text: `${answer.text} That is the most of any day ${when}.`, readAs: '' }
}
