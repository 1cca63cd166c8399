/*
 * Splits the difference between the told time and the times it is compared with into the merchants
 * or categories behind it, as a table. One worksheet is run without its comparison, once for its
 * own period and once for each compared period, and the receipts are matched by row label. The
 * sentence above the table comes from another run, ungrouped and with the comparison still on.
 * Where a step yields null, `explainAnswer` explains the figure by its rows instead.
 */
import { formatAmount, roundMoney } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { claimMetric, moneyClaim } from '../../budget/query/claims.ts'
import { comparedTimes } from '../../budget/query/compared-side.ts'
import type { Receipt, RunQuery } from '../../budget/query/query-records.ts'
import {
  countsRows,
  hasGroups,
  isExtreme,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'
import type { Way } from '../reader/month-questions.ts'
import type { Answer } from '../turn/turn-records.ts'
import { runWorksheet } from './run-worksheet.ts'

const mostChanges = 10

/**
 * After a comparison, what made the difference, or only what went up or down. Null where no other time is compared, or
 * nothing can be set beside it.
 */
export function explainDifference(told: Worksheet, runQuery: RunQuery, way: Way = 'any'): Answer | null {
  // Behind the biggest shop of two months it is the months that differ.
  const worksheet = isExtreme(told) && hasGroups(told) ? withAllRows(told) : told
  const { metric, scope, aggregate, rows, share, compareMonths } = worksheet
  const times = comparedTimes(worksheet)
  if (times === null || typeof times === 'string' || countsRows(worksheet)) return null
  // Only a total is the sum of its groups; the changes of an average or a maximum need not add up
  // to its difference. A single merchant has no finer names to split into.
  if (aggregate !== 'total' || rows || share || compareMonths?.length || scope.kind === 'merchant')
    return null
  if (metric !== 'spend' && metric !== 'outflow' && metric !== 'income') return null

  const isOfShops = scope.kind === 'category' || worksheet.category || worksheet.groupBy === 'merchant'
  const groupBy = metric === 'income' || isOfShops ? 'merchant' : 'category'
  const grouped: Worksheet = { ...withAllRows(withoutComparison(worksheet)), groupBy }
  const results: Receipt[] = []
  // The worksheet's own period has to run first: `results[0]` is read as now and the rest as the
  // times before. Three compared months make four runs, and one error gives up the whole
  // explanation.
  for (const each of [grouped, ...times.periods.map((period) => ({ ...grouped, period }))]) {
    const answer = runQuery(each)
    if (answer.error !== undefined) return null
    results.push(answer.result)
  }
  const answer = runWorksheet({ ...worksheet, groupBy: 'none' }, runQuery)
  const changes = changesBetween(results[0], results.slice(1))
  if (answer.path !== 'query' || changes.length === 0) return null
  // Changes of zero are gone by now, so whatever is not above zero went down.
  const asked = changes.filter(({ change }) => way === 'any' || change > 0 === (way === 'up'))
  if (asked.length === 0) return { ...answer, text: `${answer.text} None of it went ${way}.` }

  const other = worksheet.compare === 'average' ? 'Average month' : times.label
  const heads = [groupBy === 'merchant' ? 'Merchant' : 'Category', results[0].periodLabel, other, 'Change']
  const lines = asked
    .slice(0, mostChanges)
    .map(({ name, now, before, change }) => [
      nameInAnswer(name),
      formatAmount(now),
      formatAmount(before),
      `${change > 0 ? '+' : ''}${formatAmount(change)}`,
    ])
  const table = [heads, heads.map(() => '---'), ...lines].map((cells) => `| ${cells.join(' | ')} |`)
  const figures = asked.flatMap(({ now, before, change }) => [now, before, change])
  return {
    ...answer,
    text: `${answer.text} ${way !== 'any' ? `What went ${way}` : asked.length > mostChanges ? 'The largest changes' : 'This is what changed'}:`,
    tables: `\n\n${table.join('\n')}`,
    claims: figures.map((value) => moneyClaim(value, claimMetric(worksheet), { label: 'change' })),
  }
}

type Change = { name: string; now: number; before: number; change: number }

/** What each name came to, beside its mean over the other times; the largest change first. */
function changesBetween(now: Receipt, others: readonly Receipt[]): Change[] {
  const amounts = new Map<string, { now: number; others: number }>()
  const amountsOf = (name: string) => {
    const known = amounts.get(name) ?? { now: 0, others: 0 }
    amounts.set(name, known)
    return known
  }
  for (const { label, amount } of now.rows) amountsOf(label).now += amount
  for (const { label, amount } of others.flatMap(({ rows }) => rows)) amountsOf(label).others += amount
  return Array.from(amounts, ([name, amount]) => {
    // A name missing from some of the times counts as zero there, because the sum is divided by
    // the number of times and not by the rows found. With 30, nothing and 60 in three months,
    // `before` is 90 / 3 = 30, and 45 now makes a change of +15.
    const before = roundMoney(amount.others / others.length)
    return { name, now: amount.now, before, change: roundMoney(amount.now - before) }
  })
    .filter(({ change }) => change !== 0)
    .sort((one, other) => Math.abs(other.change) - Math.abs(one.change))
}
