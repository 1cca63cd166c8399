/*
 * Works out money in, money out and their difference for a period, and shapes them by the grouping
 * asked for. The rows are chosen month by month first; a grouping by month goes straight to the
 * group query, while the other paths add the months' flows up and attach them to the result as
 * `sides`. An ungrouped question gets one total with explaining notes, a listing gets its
 * transactions, and any other grouping gets group rows with a note where they do not add up to the
 * whole.
 */
import { addDays, monthEnd, monthOf } from '../../bridge/days.ts'
import { datesAhead, lateDays } from '../figures/cadences.ts'
import { pricedCharges } from '../figures/charge-prices.ts'
import { flowsOf, type PeriodFlows, sum } from '../figures/spending.ts'
import { plainDayLabel } from '../money/day-labels.ts'
import { isSameAmount, roundMoney, roundToUnit } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { formatWorksheetMoney } from './claims.ts'
import { comparedSide } from './compared-side.ts'
import { runGroupQuery } from './group-rows.ts'
import { runListing } from './listings.ts'
import { addUpAll, chooseRows, type MonthRows } from './measures.ts'
import type { DateSpan, QueryBase, QueryResult } from './query-records.ts'
import { refundsNote, sharedRefundsNote } from './refund-notes.ts'
import { noteOf } from './sentence-words.ts'
import { countsRows, isOfAll, type Worksheet } from './worksheet.ts'

/** Money in, money out, and the difference. Money out is spending and the payments of loans. */
export function runCashFlowQuery(worksheet: Worksheet, base: QueryBase, span: DateSpan): QueryResult {
  const { groupBy } = worksheet
  const months = chooseRows(worksheet, span)
  // Each month's figure tells its own sides.
  if (groupBy === 'month') return runGroupQuery(worksheet, base, months)

  const flows = flowsByMonth(months)
  const { income, expenses: outflow, refundCredit, purchases, refunds } = flows
  const sides = { income, outflow, refundCredit, purchases, refunds }
  if (groupBy === 'none') {
    // When rows are counted the total is no money figure, so it comes from addUpAll; the sides
    // stay amounts of money.
    const total = countsRows(worksheet) ? addUpAll(worksheet, months).amount : figureOf(worksheet, flows)
    return { ...flowInAll(worksheet, base, flows, total), sides }
  }
  if (groupBy === 'transaction') {
    return { ...listFlows(worksheet, base, months, figureOf(worksheet, flows)), sides }
  }
  // Group rows that sum to 520 against a whole of 500 pass the 20 between them to the note. Equal
  // sums need no explaining.
  const result = runGroupQuery(worksheet, base, months, ({ sum: rowsSum, whole, isFew }) =>
    isFew || isSameAmount(rowsSum, whole) ? [] : [sharedRefundsNote(worksheet, rowsSum - whole)],
  )
  return { ...result, sides: { income, outflow, refundCredit } }
}

type Flows = Omit<PeriodFlows, 'spend'>

/** Refunds are netted within their month, so the months are added up one by one. */
function flowsByMonth(months: readonly MonthRows[]): Flows {
  // Taking all rows at once would change the result: a category that cost 100 in one month and got
  // 150 back in the next has 100 of expenses and 150 of refund credit here, not a single credit of
  // 50.
  const flows = months.map(({ rows }) => flowsOf(rows))
  const inAll = (field: keyof Flows) => roundMoney(sum(flows.map((each) => each[field])))
  // Net and beyondSpending are rounded once more because later code tests them against an exact 0,
  // where a leftover of floating-point addition would pick the wrong sentence.
  return {
    income: inAll('income'),
    expenses: inAll('expenses'),
    refundCredit: inAll('refundCredit'),
    purchases: inAll('purchases'),
    refunds: inAll('refunds'),
    net: roundToUnit(inAll('net')),
    beyondSpending: roundToUnit(inAll('beyondSpending')),
    rows: inAll('rows'),
  }
}

/**
 * Any metric other than income and outflow gets the net.
 */
function figureOf({ metric }: Worksheet, { income, expenses, net }: Flows): number {
  return metric === 'income' ? income : metric === 'outflow' ? expenses : net
}

/**
 * Emptiness goes by the number of rows, not by the total: 500 in and 500 out is a net of 0 but not
 * an empty result.
 */
function flowInAll(worksheet: Worksheet, base: QueryBase, flows: Flows, total: number): QueryResult {
  const { metric } = worksheet
  const { against, note } = comparedSide(worksheet)
  const { beyondSpending, refundCredit } = flows
  // A function, since writing the amount also records a claim: it must run only when the sentence
  // about the gap is told.
  const gap = () => formatWorksheetMoney(beyondSpending, worksheet, 'gap', 'payments')
  return {
    ...base,
    total,
    rows: [{ label: metric, amount: total, count: 0 }],
    empty: flows.rows === 0,
    against,
    note: noteOf([
      note,
      metric === 'net' &&
        beyondSpending !== 0 &&
        `Money out is ${gap()} more than spending, which is loan and card payments.`,
      metric === 'net' &&
        refundCredit > 0 &&
        'Refund credits are refunds beyond what their category cost that month.',
      metric === 'net' && tellDue(worksheet),
    ]),
  }
}

/** What the month that runs has left is no money to spend while its rent is still due. */
function tellDue(worksheet: Worksheet): string | false {
  const { period } = worksheet
  const today = todayIso()
  const month = monthOf(today)
  const isOfMonth = period.kind === 'month' && period.month === month
  // Bills are set against the whole ledger's current month, so a past month, another kind of
  // period or a narrowed question gets no such note.
  if (!isOfMonth || !isOfAll(worksheet)) return false
  // Each charge counts once for every date it falls on, so two dates at 600 make 1,200. The span
  // starts lateDays before today, which keeps a bill in the sum when its date has just passed.
  const due = pricedCharges(today).map(
    (charge) => datesAhead(charge, addDays(today, -lateDays), monthEnd(month)).length * charge.amount,
  )
  const bills = formatWorksheetMoney(roundMoney(sum(due)), worksheet, 'due', 'recurring')
  return sum(due) > 0 && `${bills} of bills is still due by ${plainDayLabel(monthEnd(month))}.`
}

function listFlows(
  worksheet: Worksheet,
  base: QueryBase,
  months: readonly MonthRows[],
  whole: number,
): QueryResult {
  const result = runListing(worksheet, base, months, whole, (sides, isFew) => {
    // The refunds note explains a listing of money out; without refunds there is nothing to
    // explain.
    if (isFew || worksheet.metric !== 'outflow' || sides.refunds === 0) return []
    return [refundsNote(worksheet, sides, whole)]
  })
  // An empty listing for a merchant also carries how many rows were chosen for it, which tells "no
  // rows at all" from "rows, but none that this listing shows".
  if (!result.empty || worksheet.scope.kind !== 'merchant') return result
  return { ...result, scopeRows: sum(months.map(({ rows }) => rows.length)) }
}
