import type { RunQuery } from '../../budget/query/query-records.ts'
import { isState, type Worksheet, withoutComparison } from '../../budget/query/worksheet.ts'
import { words } from '../reader/wording.ts'
import type { Answer } from '../turn/turn-records.ts'
import { monthsCounted } from './answered-rows.ts'
import { runWorksheet } from './run-worksheet.ts'

/**
 * Answers a question that names a thing and no time. Where the time that it is taken for has nothing, it also tells the
 * whole history, or the newest month to somebody who asks for a price: "And the hotel?", "How much is my rent?"
 */
export function runInAnyTime(worksheet: Worksheet, question: string, runQuery: RunQuery): Answer {
  const answer = runWorksheet(worksheet, runQuery)
  const [result] = answer.results ?? []
  if (!result?.empty || worksheet.period.kind === 'all' || isState(worksheet)) return answer
  const whole: Worksheet = { ...withoutComparison(worksheet), period: { kind: 'all' } }
  const month = asksForPrice.test(question) ? monthsCounted(whole, runQuery).at(-1) : undefined
  const other = runWorksheet(month ? { ...whole, period: { kind: 'month', month } } : whole, runQuery)
  if (!other.results || other.results[0].empty) return answer
  return {
    ...other,
    text: `${answer.text} ${other.text}`,
    results: [result, ...other.results],
    // "Was it the same last year?" is about the price, "how much?" about the rows, "and in May?" about no more than May.
    ...(!month && worksheet.groupBy !== 'transaction' && { state: answer.state }),
  }
}

const asksForPrice = words(
  "(how (much|high|big)|what|what's|whats) (is|are|does)? (my|our|the)",
  '(how much|what) do (i|we) pay',
)
