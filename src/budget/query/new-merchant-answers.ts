/*
 * Answers whether a merchant is new in a period, or which merchants are. A worksheet that names a
 * merchant is settled by its earliest matching row in the ledger; any other goes through the query
 * engine, grouped by merchant. Both paths end in a small local function that pairs a sentence with
 * a result and its entities, so the branches differ only in their text.
 */
import { monthOf } from '../../bridge/days.ts'
import { type LedgerRow, spendRows } from '../figures/ledger-rows.ts'
import { inFirstLedgerMonth } from '../figures/new-merchants.ts'
import { sum } from '../figures/spending.ts'
import { formatMonthLabel, plainDayLabel } from '../money/day-labels.ts'
import { formatAmount, roundMoney } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { nameInAnswer } from '../names/name-in-answer.ts'
import { formatReceiptMoney, formatWorksheetMoney } from './claims.ts'
import { constraintPhrase } from './constraint-words.ts'
import { queryEntities } from './entities.ts'
import { listedRow } from './listings.ts'
import { monthsOfPeriod, periodRange } from './periods.ts'
import type { QueryAnswer, QueryResult } from './query-records.ts'
import { resultWords } from './result-words.ts'
import { rowFilter } from './row-choice.ts'
import { runLedgerQuery } from './run.ts'
import { counted } from './sentence-words.ts'
import { resultTable } from './tables.ts'
import {
  isNamedMerchant,
  type MerchantScope,
  type Period,
  type Worksheet,
  withAllRows,
  withoutComparison,
} from './worksheet.ts'

/** Tells which merchants the ledger first saw in a period, or whether the one asked about is one of them. */
export function answerNewMerchants(worksheet: Worksheet): QueryAnswer {
  const { scope } = worksheet
  return isNamedMerchant(scope) ? tellFirstCharge(worksheet, scope) : listNew(worksheet)
}

function tellFirstCharge(worksheet: Worksheet, scope: MerchantScope): QueryAnswer {
  const { period } = worksheet
  // With newMerchants cleared, neither the row filter nor the phrase built below can apply it; the
  // other conditions of the worksheet stay.
  const asked: Worksheet = { ...worksheet, newMerchants: undefined }
  // The search starts at year 0 whatever period was asked, since the first charge may lie outside
  // it. It takes the first match, so it relies on spendRows running from the oldest row to the
  // newest.
  const first = spendRows('0000-01-01', todayIso()).find(rowFilter(asked))
  const { from, to, label } = periodRange(period)
  const name = `${nameInAnswer(scope.name)}${constraintPhrase(asked)}`
  // The label has the "{day} {merchant}" form that listings sort by. The total is a size without
  // sign, and 0 when no row was found.
  const result: QueryResult = {
    ...{ query: worksheet, periodLabel: label },
    total: first ? Math.abs(first.amount) : 0,
    rows: first
      ? [{ ...listedRow(first, Math.abs(first.amount)), label: `${first.date} ${scope.name}` }]
      : [],
    empty: !first,
  }
  const answer = (text: string): QueryAnswer => ({
    ...{ text, tables: '', query: worksheet },
    result: { ...result, entities: queryEntities(worksheet, result) },
  })
  if (!first) return answer(`No charges at ${name} in your ledger.`)

  const { date } = first
  // The earliest row can be a credit, whose amount is above zero, and must not be called a charge.
  const what = first.amount < 0 ? 'charge' : 'row'
  const start = inFirstLedgerMonth(date)
    ? ` ${formatMonthLabel(monthOf(date))} is the month your ledger starts, so an earlier ${what} would not show.`
    : ''
  // The whole ledger has no time before it, so there is no yes or no to give, only the first day.
  if (period.kind === 'all') {
    return answer(
      `${name} first appears in your ledger on ${plainDayLabel(date)}: ${firstAmount(first, period)}.${start}`,
    )
  }
  // Days are compared as text, and both ends belong to the period. A first charge in February,
  // asked about for March, falls through to "No" with "before".
  if (from <= date && date <= to) {
    return answer(
      `Yes, ${name} is new in ${label}: its first ${what} in your ledger was ${firstAmount(first, period)} on ${plainDayLabel(date)}.${start}`,
    )
  }
  const side = date < from ? 'before' : 'after'
  return answer(
    `No, ${name} is not new in ${label}: it first appears in your ledger on ${plainDayLabel(date)}, ${side} ${label}.`,
  )
}

/**
 * Gives the size of the first row as a receipt figure, tied to its own month as well as those of
 * the period. The set keeps a month inside the period from standing twice.
 */
function firstAmount({ amount, date }: LedgerRow, period: Period): string {
  // The sentence names the whole period.
  const months = [...new Set([monthOf(date), ...monthsOfPeriod(period)])]
  const options = { months, label: 'first charge' }
  const size = formatReceiptMoney(roundMoney(Math.abs(amount)), amount > 0 ? 'refunds' : 'spend', options)
  return amount > 0 ? `a credit of ${size}` : size
}

function listNew(worksheet: Worksheet): QueryAnswer {
  const run = runLedgerQuery({
    ...withAllRows(withoutComparison(worksheet)),
    ...{ metric: 'spend', groupBy: 'merchant', sort: 'amount', sortAsc: undefined, asCount: undefined },
  })
  const { query } = run
  // A merchant whose refunds cancel or exceed its charges is left out of the rows and the count,
  // yet still weighs in run.total.
  const rows = run.rows.filter(({ amount }) => amount > 0.005)
  const result: QueryResult = { ...run, rows, empty: rows.length === 0 }
  const { at, bounds, when } = resultWords(run)
  const where = `${at}${constraintPhrase({ ...query, newMerchants: undefined })}${bounds}`
  const note = run.note ? ` ${run.note}` : ''
  const answer = (text: string): QueryAnswer => ({
    ...{ text: text + note, tables: resultTable(result), query },
    result: { ...result, entities: queryEntities(query, result) },
  })
  const count = rows.length
  if (count === 0) {
    return answer(
      `No new merchants${where} ${when}: every merchant you paid then had a charge in your ledger before it.`,
    )
  }

  // What the dropped rows took off the total: kept rows of 50 and 30 with a run total of 70 give
  // 10 refunded. Below half a cent nothing is said.
  const refunded = roundMoney(sum(rows.map(({ amount }) => amount)) - run.total)
  const refunds =
    refunded < 0.005
      ? ''
      : `, after ${formatWorksheetMoney(refunded, query, 'refunds at new merchants', 'refunds')} refunded`
  const all = `${formatAmount(run.total)}${refunds}`
  const seen = `${counted(count, 'new merchant')}${where} ${when}, first seen in your ledger then`
  return answer(count === 1 ? `${seen}: ${nameInAnswer(rows[0]!.label)}, ${all}.` : `${seen}: ${all} in all.`)
}
