import { formatAmount, roundMoney } from '../money/money-format.ts'
import type { QueryResult } from './query-records.ts'
import { countText } from './sentence-words.ts'

/** How a sum of money stands against the other side, as a sentence; empty without one. */
export function comparisonSentence(
  { query, total, against }: Pick<QueryResult, 'query' | 'total' | 'against'>,
  { more = 'more', less = 'less', was = 'which was' } = {},
): string {
  if (!against) return ''
  if (isAboutSame({ query, total, against })) return `About the same as ${against.label}.`
  const difference = formatAmount(roundMoney(Math.abs(total - against.total)))
  const word = total > against.total ? more : less
  return `${difference} ${word} than ${against.label}, ${was} ${formatAmount(against.total)}.`
}

/** The same behind a figure of which only a part was told. */
export function tellWholeAgainst(result: QueryResult, isPart = true): string {
  const { wholeTotal: total = result.total } = result
  const text = comparisonSentence({ ...result, total })
  return text && isPart ? `The whole is ${text.replace(/^About/, 'about')}` : text
}

/** The same for numbers of rows. */
export function countComparison(count: number, { label, total }: { label: string; total: number }): string {
  const difference = Math.abs(count - total)
  if (difference < 0.05) return `The same as ${label}, ${countText(total)} each.`
  return `${countText(difference)} ${count > total ? 'more' : 'fewer'} than ${label}, which had ${countText(total)}.`
}

/** Whether two sides differ by less than is worth telling; asked which one is larger, every cent is. */
function isAboutSame({ query, total, against }: Pick<QueryResult, 'query' | 'total' | 'against'>): boolean {
  return Math.abs(total - against!.total) < (query.framing === 'which' ? 0.005 : 1)
}
