import { formatAmount } from '../money/money-format.ts'
import { type ComparedTimes, comparedTimes, meanOf } from './compared-side.ts'
import { comparisonSentence, countComparison } from './comparison-sentence.ts'
import { periodRange } from './periods.ts'
import type { QueryAnswer, QueryResult, RunQuery } from './query-records.ts'
import { dropMonthAmong } from './row-choice.ts'
import { capitalizeFirst, countText, joinSentences, periodPreposition, rowParts } from './sentence-words.ts'
import { countsRows, isExtreme, type Period, type Worksheet, withoutComparison } from './worksheet.ts'

/**
 * Sets an answer against the same question about another time: refunds, the biggest purchase, an average. `given`
 * answers the worksheet without its comparison.
 */
export function addComparison(worksheet: Worksheet, given: QueryAnswer, answer: RunQuery): QueryAnswer {
  if (given.error !== undefined) return given
  const side = otherSide(worksheet, answer)
  if (side === null) return given
  if (typeof side === 'string') return { ...given, text: `${given.text} ${side}` }

  const { compare, compareWith, compareMonths } = worksheet
  const { lead, ...against } = side
  const query = { ...given.result.query, compare, compareWith, compareMonths }
  const total = sizeOf(given.result)
  const isCounted = countsSomething(worksheet)
  const text = lead
    ? `${capitalizeFirst(lead)}, ${isCounted ? countText(against.total) : formatAmount(against.total)}.`
    : isCounted
      ? countComparison(total, against)
      : comparisonSentence(
          { query, total, against },
          worksheet.aggregate === 'total' ? {} : { was: 'when it was' },
        )
  // What explains the figure comes last.
  const note = (countsRows(given.result.query) ? given.result.coverage : given.result.note) ?? ''
  const told = note && given.text.endsWith(` ${note}`) ? given.text.slice(0, -note.length - 1) : given.text
  return {
    ...given,
    text: joinSentences([told, text, told !== given.text && note]),
    ...{ query: worksheet, result: { ...given.result, query, against } },
  }
}

type Side = NonNullable<QueryResult['against']> & {
  /** What was the biggest or the smallest there: "in April 2026 it was Costco". */
  lead?: string
}

/** What it is set against, or the sentence that says why there is nothing; null where nothing can be said. */
function otherSide(worksheet: Worksheet, answer: RunQuery): Side | string | null {
  const { compareMonths, aggregate, groupBy } = worksheet
  const times = comparedTimes(worksheet)
  if (times === null || typeof times === 'string') return times

  // A shop's year is no match for its month. Single rows and whole months are of one size at any time.
  const isOfOneSize = aggregate !== 'total' && (groupBy === 'transaction' || groupBy === 'month')
  const { label, periods } = isOfOneSize ? together(times) : times
  const results = periods.flatMap((period) => {
    const told = answer({
      ...withoutComparison(dropMonthAmong(worksheet)),
      period,
      ...(compareMonths?.length && { among: { kind: 'month', names: compareMonths } }),
    })
    return told.error === undefined ? told.result : []
  })
  const [first, another] = results
  if (!first) return null
  const [row] = !another && isExtreme(worksheet) && !first.otherKind ? first.rows : []
  const when = `${compareMonths?.length ? 'in' : periodPreposition(periods[0]!)} ${label}`
  return {
    label,
    total: meanOf(results.map(sizeOf)),
    ...(row && { lead: `${when} it was ${rowParts(row).merchant}` }),
  }
}

/** Several months as one time. */
function together({ label, periods }: ComparedTimes): ComparedTimes {
  const [first, last] = [periods[0]!, periods.at(-1)!]
  if (first.kind !== 'month' || last.kind !== 'month' || first === last) return { label, periods }
  const period: Period = { kind: 'months', from: first.month, to: last.month }
  return { label: periodRange(period).label, periods: [period] }
}

function countsSomething({ metric, asCount }: Worksheet): boolean {
  return metric === 'count' || asCount === true
}

/** The figure of a result: how many, or how much. Only a difference has a direction. */
function sizeOf({ query, total, rows, listed = rows.length }: QueryResult): number {
  if (countsSomething(query) && !countsRows(query)) return listed
  return query.metric === 'net' ? total : Math.abs(total)
}
