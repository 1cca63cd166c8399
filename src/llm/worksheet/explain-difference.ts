import { formatAmount, roundMoney } from '../../budget/money/money-format.ts'
import { nameInAnswer } from '../../budget/names/name-in-answer.ts'
import { claimMetric, moneyClaim } from '../../budget/query/claims.ts'
import { comparedTimes } from '../../budget/query/compared-side.ts'
import type { Receipt, RunQuery } from '../../budget/query/query-records.ts'
import { countsRows, type Worksheet, withAllRows, withoutComparison } from '../../budget/query/worksheet.ts'
import type { Answer } from '../turn/turn-records.ts'
import { runWorksheet } from './run-worksheet.ts'

const mostChanges = 10

/** After a comparison, what made the difference. Null where no other time is compared, or nothing can be set beside it. */
export function explainDifference(worksheet: Worksheet, runQuery: RunQuery): Answer | null {
  const { metric, scope, aggregate, rows, share, compareMonths } = worksheet
  const times = comparedTimes(worksheet)
  if (times === null || typeof times === 'string' || countsRows(worksheet)) return null
  if (aggregate !== 'total' || rows || share || compareMonths?.length || scope.kind === 'merchant')
    return null
  if (metric !== 'spend' && metric !== 'outflow' && metric !== 'income') return null

  const groupBy =
    metric === 'income' || scope.kind === 'category' || worksheet.category ? 'merchant' : 'category'
  const grouped: Worksheet = { ...withAllRows(withoutComparison(worksheet)), groupBy }
  const results: Receipt[] = []
  for (const each of [grouped, ...times.periods.map((period) => ({ ...grouped, period }))]) {
    const answer = runQuery(each)
    if (answer.error !== undefined) return null
    results.push(answer.result)
  }
  const answer = runWorksheet({ ...worksheet, groupBy: 'none' }, runQuery)
  const changes = changesBetween(results[0], results.slice(1))
  if (answer.path !== 'query' || changes.length === 0) return null

  const other = worksheet.compare === 'average' ? 'Average month' : times.label
  const heads = [groupBy === 'merchant' ? 'Merchant' : 'Category', results[0].periodLabel, other, 'Change']
  const lines = changes
    .slice(0, mostChanges)
    .map(({ name, now, before, change }) => [
      nameInAnswer(name),
      formatAmount(now),
      formatAmount(before),
      `${change > 0 ? '+' : ''}${formatAmount(change)}`,
    ])
  const table = [heads, heads.map(() => '---'), ...lines].map((cells) => `| ${cells.join(' | ')} |`)
  const figures = changes.flatMap(({ now, before, change }) => [now, before, change])
  return {
    ...answer,
    text: `${answer.text} ${changes.length > mostChanges ? 'The largest changes' : 'This is what changed'}:`,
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
    const before = roundMoney(amount.others / others.length)
    return { name, now: amount.now, before, change: roundMoney(amount.now - before) }
  })
    .filter(({ change }) => change !== 0)
    .sort((one, other) => Math.abs(other.change) - Math.abs(one.change))
}
