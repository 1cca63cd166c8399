import { monthsOfPeriod } from '../../budget/query/periods.ts'
import type { RunQuery } from '../../budget/query/query-records.ts'
import {
  countsRows,
  type Grouping,
  hasGroups,
  isExtreme,
  isKeyword,
  isOneRow,
  isPlan,
  isTimeless,
  type Metric,
  type Worksheet,
  withAllRows,
} from '../../budget/query/worksheet.ts'
import type { Way } from '../reader/month-questions.ts'
import type { Answer } from '../turn/turn-records.ts'
import { isPartOfList } from './apply-order.ts'
import { explainDifference } from './explain-difference.ts'
import { runWorksheet } from './run-worksheet.ts'
import { onlyTold } from './told-part.ts'

/** Answers "why?" and "show your working": how the figure of a worksheet is made, and what went into it. */
export function explainAnswer(worksheet: Worksheet, runQuery: RunQuery, way?: Way): Answer {
  const { lead, parts } = explainParts(worksheet, runQuery)
  const answer = explainDifference(worksheet, runQuery, way) ?? explained(lead, runWorksheet(parts, runQuery))
  // A further follow-up goes on from the figure, and "the first one" from the names just read.
  return { ...answer, state: { ...answer.state, query: worksheet } }
}

function explained(lead: string, answer: Answer): Answer {
  return answer.path === 'query' ? { ...answer, text: lead + answer.text } : answer
}

/** How the ledger makes such a figure, and the worksheet that lists what this one is made of. */
function explainParts(worksheet: Worksheet, runQuery: RunQuery): { lead: string; parts: Worksheet } {
  const { metric, scope, rows, asRate, newMerchants, compare } = worksheet
  const parts = partsOf(worksheet, runQuery)
  // Which row or which month it was says nothing about how spending is counted.
  const isOfRows = isExtreme(worksheet) || isOneRow(worksheet) || isKeyword(scope) || rows !== undefined
  if (isOfRows || newMerchants || compare !== 'none') return { lead: '', parts }
  return { lead: `${asRate ? savingsRate : metricExplanations[metric]} `, parts }
}

const savingsRate =
  'The savings rate is what was kept, money in minus money out, as a part of the money that came in.'
const bySign = (way: string) => `These are the rows by sign: money that ${way}, each counted once.`

const metricExplanations: Record<Metric, string> = {
  spend:
    'Spending is what you bought minus what was refunded, category by category, with transfers between your own accounts, income and card or loan payments left out.',
  income: 'Money in is every deposit that is not a transfer between your own accounts.',
  outflow:
    'Money out is everything that left your accounts except transfers between them, so card and loan payments are in it.',
  net: 'The difference is money in, plus refunds larger than the purchases they undo, minus money out.',
  count: 'The count is the rows that match, one per transaction.',
  planned: 'The plan is the targets you set for the month, line by line.',
  remaining: 'What is left is the plan minus what was spent against it, line by line.',
  recurring:
    'A charge counts as recurring when the same merchant takes it again and again in a steady rhythm, every month or every year for example; each is told by what it comes to in a month.',
  balance: 'A balance is made of the accounts behind it, nothing more.',
  credit: bySign('came in'),
  debit: bySign('went out'),
  any: 'These are the rows themselves, money in and out with their signs.',
}

/** More rows than that are told by what they have in common, so that they can still be added up by eye. */
const mostRows = 50

function partsOf(worksheet: Worksheet, runQuery: RunQuery): Worksheet {
  const { metric, aggregate } = worksheet
  if (isTimeless(worksheet)) return withAllRows(worksheet)
  if (isPlan(worksheet)) return { ...withAllRows(worksheet), groupBy: 'category', onlyOver: undefined }
  if (worksheet.newMerchants || (aggregate === 'average' && hasGroups(worksheet))) return worksheet

  const isByDate = worksheet.latest || worksheet.sort === 'date'
  const isPart = isExtreme(worksheet) || (hasGroups(worksheet) && isPartOfList(worksheet))
  const told = isPart ? onlyTold(worksheet, runQuery) : worksheet
  const whole: Worksheet = {
    ...withAllRows(told),
    ...{ share: undefined, latest: undefined, yearly: undefined, asRate: undefined },
  }
  const rows: Worksheet = {
    ...whole,
    ...{ metric: metric === 'count' ? 'spend' : metric, asCount: undefined, groupBy: 'transaction' },
    ...{ limit: mostRows, sortAsc: aggregate === 'min' || undefined, sort: isByDate ? 'date' : 'amount' },
  }
  // What was picked out of the rows, or divided by their number, is seen in the rows alone.
  const groupBy = aggregate !== 'total' || isByDate ? null : groupingFor(whole)
  const isWhole = whole.scope.kind === 'all' && !whole.category && !whole.account && !hasGroups(whole)
  if (groupBy === null || !((isWhole && !countsRows(whole)) || countOf(rows, runQuery) > mostRows))
    return rows
  return { ...whole, groupBy, sort: groupBy === 'month' ? 'name' : 'amount' }
}

/** By what many rows are put together: the next finer thing than the answer was about. */
function groupingFor({ metric, scope, category, groupBy, among, period }: Worksheet): Grouping | null {
  const isOfShops = scope.kind === 'merchant' || among?.kind === 'merchant' || groupBy === 'merchant'
  // One month has no others to be told by.
  if (isOfShops) return monthsOfPeriod(period).length === 1 ? null : 'month'
  if (metric === 'income' || groupBy === 'category' || scope.kind === 'category' || category)
    return 'merchant'
  return metric === 'credit' || metric === 'debit' || metric === 'any' ? null : 'category'
}

function countOf(rows: Worksheet, runQuery: RunQuery): number {
  const answer = runQuery({ ...rows, groupBy: 'none', asCount: true })
  return answer.error === undefined ? answer.result.total : 0
}
