import {
  isExtreme,
  isPlan,
  isState,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from '../../budget/query/worksheet.ts'

/** The one figure behind an answer, in its own measure: none of its rows is picked, and nothing stands beside it. */
export function asOneFigure(worksheet: Worksheet): Worksheet {
  return { ...withAllRows(withoutComparison(worksheet)), latest: undefined, groupBy: 'none', limit: 8 }
}

/** The list out of which an answer told one row or a few, in its order, with nothing picked. */
export function asWholeList(worksheet: Worksheet): Worksheet {
  const { aggregate, latest, metric } = worksheet
  const whole = { ...worksheet, pick: undefined, ranked: undefined }
  if (isState(worksheet)) return whole
  const list = { ...whole, aggregate: 'total', rank: undefined, latest: undefined } as const
  if (latest && metric !== 'recurring')
    return { ...list, groupBy: 'transaction', sort: 'date', sortAsc: undefined }
  if (!isExtreme(worksheet)) return list
  return { ...list, sort: 'amount', sortAsc: aggregate === 'min' ? true : undefined }
}

/** "What was the $42.17?" is over once something else is named. */
export function withoutExactAmount({
  minAmount,
  maxAmount,
  minInclusive,
  maxInclusive,
  ...rest
}: Worksheet): Worksheet | null {
  if (minAmount === undefined || minAmount !== maxAmount) return null
  return { ...rest, metric: rest.metric === 'any' ? 'spend' : rest.metric, groupBy: 'none' }
}

/** All that was spent of which an answer told one row, a few, or how many. */
export function asWholeSum(worksheet: Worksheet): Worksheet {
  const { pick, ranked, rank, latest, asCount, share, sortAsc, newMerchants, ...rest } = withoutComparison(
    withoutExactAmount(worksheet) ?? worksheet,
  )
  const metric = worksheet.metric === 'count' ? 'spend' : worksheet.metric
  return { ...rest, metric, groupBy: 'none', aggregate: 'total', sort: 'amount', limit: 8 }
}

/** The question back where an answer has no transactions of its own. */
export function noRows(worksheet: Worksheet, verb: string): { clarify: string } {
  return {
    clarify: `That answer is ${stateWords(worksheet)}, not a set of transactions, so there is nothing to ${verb}. Ask about spending, money in or money out in a month for that.`,
  }
}

/** What an answer is that has no transactions of its own. */
export function stateWords(worksheet: Worksheet): string {
  if (worksheet.metric === 'balance') return 'a balance per account'
  return isPlan(worksheet) ? "the plan's targets per category" : 'the list of repeating charges'
}
