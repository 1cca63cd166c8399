/*
 * Turns a worksheet into a result. The worksheet passes through `clipToLedger`, the runner for its
 * metric works out the figures, and the result is then shaped and given its entities, with notes
 * joined on along the way. For some worksheets that leave something out, a second run without the
 * exclusion supplies the figure to compare with.
 */
import { runBalanceQuery } from './balances.ts'
import { runCashFlowQuery } from './cash-flow.ts'
import { clipToLedger } from './clip-months.ts'
import { runCreditDebitRows } from './credit-debit.ts'
import { queryEntities } from './entities.ts'
import { sumOfListing } from './listings.ts'
import { shapeResult } from './order.ts'
import { monthList, periodNote, periodRange, sideNote } from './periods.ts'
import { runPlanQuery } from './plans.ts'
import type { DateSpan, QueryBase, QueryResult } from './query-records.ts'
import { runRecurringQuery } from './repeating-charges.ts'
import { runSpendQuery } from './spend.ts'
import { countsRows, isMoneyIn, isState, type Metric, type Worksheet, withAllRows } from './worksheet.ts'

/** Runs a worksheet that `queryProblem` has nothing against. */
export function runLedgerQuery(asked: Worksheet): QueryResult {
  const { worksheet, note } = clipToLedger(asked)
  const result = withNote(runWorksheet(worksheet), note)
  // The second run takes the clipped worksheet as well, so both figures cover the same period.
  const shaped = shapeResult(worksheet, { ...result, ...figureWithNothingLeftOut(worksheet) })
  return { ...shaped, entities: queryEntities(worksheet, shaped) }
}

type Runner = (worksheet: Worksheet, base: QueryBase, span: DateSpan) => QueryResult

/**
 * Typed over the whole of `Metric`, so a new metric does not compile until it has a runner.
 */
const runners: Record<Metric, Runner> = {
  spend: runSpendQuery,
  count: runSpendQuery,
  income: runCashFlowQuery,
  outflow: runCashFlowQuery,
  net: runCashFlowQuery,
  credit: runCreditDebitRows,
  debit: runCreditDebitRows,
  any: runCreditDebitRows,
  balance: runBalanceQuery,
  recurring: runRecurringQuery,
  planned: runPlanQuery,
  remaining: runPlanQuery,
}

function runWorksheet(worksheet: Worksheet): QueryResult {
  const span = periodRange(worksheet.period)
  const { among } = worksheet
  const periodLabel = among?.kind === 'month' && among.names.length > 0 ? monthList(among.names) : span.label
  const result = runners[worksheet.metric](worksheet, { query: worksheet, periodLabel }, span)
  // A state gets neither note; elsewhere the side note is told only where the period has none.
  return isState(worksheet) ? result : withNote(result, periodNote(worksheet.period) ?? sideNote(worksheet))
}

/** A count tells its coverage, and keeps its note to itself. */
function withNote(result: QueryResult, note: string | undefined): QueryResult {
  if (note === undefined) return result
  const field = countsRows(result.query) ? 'coverage' : 'note'
  // Joins on behind what the runner wrote, since a result can get a note here twice: from its
  // period, then from the clipping.
  return { ...result, [field]: result[field] ? `${result[field]} ${note}` : note }
}

const comparedWithWhole: ReadonlySet<Metric> = new Set([
  ...(['spend', 'income', 'outflow', 'debit', 'credit', 'count', 'net'] as const),
])

/** What the figure is when nothing is left out, for an answer that says what leaving it out changed. */
function figureWithNothingLeftOut(
  worksheet: Worksheet,
): Pick<QueryResult, 'excludedWhole' | 'excludedIncome'> {
  const { exclude = [], compare, share, groupBy, aggregate, metric } = worksheet
  if (exclude.length === 0 || compare !== 'none' || share || aggregate !== 'total') return {}
  const isFigure = groupBy === 'none' && comparedWithWhole.has(metric)
  if (!isFigure && !isFullListing(worksheet)) return {}
  // With 1,000 of rent left out of 1,080, `total` is 80 and `excludedWhole` 1,080. `runWorksheet`
  // is enough here: going through `runLedgerQuery` would clip and shape the figure again.
  const { exclude: _, ...whole } = worksheet
  const result = runWorksheet(whole)
  if (!isFigure) return { excludedWhole: sumOfListing(result) }
  return {
    excludedWhole: result.total,
    ...(metric === 'net' && { excludedIncome: result.sides?.income ?? 0 }),
  }
}

/**
 * A listing cut short by `pick` or `ranked` cannot be added up to the whole.
 */
function isFullListing(worksheet: Worksheet): boolean {
  const { groupBy, pick, ranked, rows, metric } = worksheet
  const isOneWay = isMoneyIn(worksheet) || metric === 'debit'
  return groupBy === 'transaction' && !pick && !ranked && (isOneWay || rows === 'refunds')
}

/** How many rows a listing or a list of groups has before any is picked. */
export function countListed(worksheet: Worksheet): number {
  // A listing is run as one counted figure, whose total is the answer; groups have to be built
  // before they can be counted.
  const list = withAllRows(worksheet)
  return worksheet.groupBy === 'transaction'
    ? runLedgerQuery({ ...list, groupBy: 'none', asCount: true }).total
    : runLedgerQuery(list).rows.length
}
