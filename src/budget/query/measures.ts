import { monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import {
  flowRows,
  type LedgerRow,
  periodRows,
  type Rows,
  rowsBetween,
  spendRows,
} from '../figures/ledger-rows.ts'
import {
  categoryOf,
  isIncome,
  isOutflow,
  isSpending,
  netByGroup,
  spendByGroup,
  spendTotal,
  sum,
} from '../figures/spending.ts'
import { ledgerMonths } from '../ledger/row-operations.ts'
import { roundMoney } from '../money/money-format.ts'
import { todayIso } from '../money/today.ts'
import { periodRange } from './periods.ts'
import type { DateSpan, QueryResult } from './query-records.ts'
import { everyRow, type RowTest, rowFilter, withinAmountBounds } from './row-choice.ts'
import { holdsOwnMoves } from './rows-of-kind.ts'
import { countsRows, type Exclusion, type Metric, type Worksheet } from './worksheet.ts'

/** The rows of one month that a worksheet is about. */
export type MonthRows = { month: string; rows: Rows }

/** How a metric adds up rows: every figure of a worksheet, each of its groups and what it is compared with. */
type Measure = {
  /** The rows that it can be about. */
  rowsOf: (from: string, to: string) => Rows
  /** Those of them that are in the figure. */
  counts: RowTest
  /**
   * Goes over the rows of one month, asks once for the group of each that counts, and gives what the groups come to.
   * Returns what all come to together: refunds of one group count against the charges of another.
   */
  addUp: AddUp
}

type AddUp = (
  rows: Rows,
  counts: RowTest,
  groupOf: (row: LedgerRow) => number,
  give: (group: number, amount: number) => void,
) => number

/** Refunds count against the charges of their category and month. */
const netted: AddUp = (rows, counts, groupOf, give) => {
  const refunded = new Set<number | null>()
  for (const row of rows) if (row.amount > 0 && counts(row)) refunded.add(row.category_id)
  // Where nothing came back there is nothing to net, and that is nearly everywhere.
  const toNet: LedgerRow[] = []
  let all = 0
  for (const row of rows) {
    if (!counts(row)) continue
    if (refunded.has(row.category_id)) {
      toNet.push(row)
    } else {
      give(groupOf(row), -row.amount)
      all -= row.amount
    }
  }
  // A group and a category make one number: a map within a map takes several times as long.
  const step = 1 + Math.max(0, ...refunded.keys().map(Number))
  const cells = spendByGroup(toNet, (row) => groupOf(row) * step + categoryOf(row), counts)
  for (const [cell, spend] of cells) give(Math.floor(cell / step), spend)
  return all + spendTotal(toNet, counts)
}

const eachRow =
  (amountOf: (amount: number) => number): AddUp =>
  (rows, counts, groupOf, give) => {
    let all = 0
    for (const row of rows) {
      if (!counts(row)) continue
      const amount = amountOf(row.amount)
      give(groupOf(row), amount)
      all += amount
    }
    return all
  }

const sizes = eachRow(Math.abs)
const signed = eachRow((amount) => amount)

const moneyIn: AddUp = (rows, counts, groupOf, give) => {
  const groups = netByGroup(rows, groupOf, counts)
  for (const [group, net] of groups) give(group, Math.max(0, net))
  return Math.max(0, sum([...groups.values()]))
}

const isExpense: RowTest = (row) => row.type === 'expense' && isOutflow(row)

const spending: Measure = { rowsOf: spendRows, counts: isSpending, addUp: netted }

const measures: Partial<Record<Metric, Measure>> = {
  income: { rowsOf: flowRows, counts: isIncome, addUp: moneyIn },
  outflow: { rowsOf: flowRows, counts: isExpense, addUp: netted },
  net: {
    rowsOf: flowRows,
    counts: (row) => isIncome(row) || isExpense(row),
    addUp(rows, _, groupOf, give) {
      // What came back beyond the purchases of its category is money in, so only income stops at zero.
      return moneyIn(rows, isIncome, groupOf, give) + signed(rows, isExpense, groupOf, give)
    },
  },
  credit: { rowsOf: periodRows, counts: (row) => row.amount > 0, addUp: sizes },
  debit: { rowsOf: periodRows, counts: (row) => row.amount < 0, addUp: sizes },
  any: { rowsOf: periodRows, counts: () => true, addUp: sizes },
}

/** What is only moved is of a kind whichever account the row lies on. */
const anyMoney: Measure = { rowsOf: rowsBetween, counts: () => true, addUp: sizes }

function measureOf(worksheet: Worksheet): Measure {
  const measure = holdsOwnMoves(worksheet) ? anyMoney : (measures[worksheet.metric] ?? spending)
  if (countsRows(worksheet)) return { ...measure, addUp: eachRow(() => 1) }
  return measure === spending && worksheet.rows === 'refunds' ? { ...measure, addUp: sizes } : measure
}

/** The rows that are in the figure of a worksheet, a list for each month, oldest first. */
export function countedRows(worksheet: Worksheet, months: readonly MonthRows[]): Rows[] {
  const { counts } = measureOf(worksheet)
  return months.map(({ rows }) => rows.filter(counts))
}

export type Sides = NonNullable<QueryResult['listingSides']>

/** What the purchases and the refunds among rows come to, where a purchase is above zero. */
export function sidesOf<Row>(lists: readonly (readonly Row[])[], amountOf: (row: Row) => number): Sides {
  let [purchases, refunds] = [0, 0]
  for (const rows of lists) {
    for (const row of rows) {
      const amount = amountOf(row)
      if (amount > 0) purchases += amount
      else refunds -= amount
    }
  }
  const signed = roundMoney(purchases - refunds)
  return { purchases: roundMoney(purchases), refunds: roundMoney(refunds), signed }
}

/** Whether nothing happened at all. Spending that was returned has happened; a listing of debits has only debits. */
export function isEmpty(worksheet: Worksheet, months: readonly MonthRows[]): boolean {
  const isOneWay = worksheet.metric === 'credit' || worksheet.metric === 'debit'
  const { counts } = measureOf(worksheet)
  return !months.some(({ rows }) => (isOneWay ? rows.some(counts) : rows.length > 0))
}

/** The rows of a span that a worksheet is about, by the months of the ledger, oldest first; nothing after today. */
export function chooseRows(
  worksheet: Worksheet,
  { from, to }: Pick<DateSpan, 'from' | 'to'>,
  keep = rowFilter(worksheet),
): MonthRows[] {
  const { rowsOf } = measureOf(worksheet)
  const today = todayIso()
  const end = to < today ? to : today
  const hasBounds = worksheet.minAmount !== undefined || worksheet.maxAmount !== undefined
  const isChosen = hasBounds
    ? (row: LedgerRow) => keep(row) && withinAmountBounds(Math.abs(row.amount), worksheet)
    : keep
  const months = ledgerMonths().filter((month) => monthOf(from) <= month && month <= monthOf(end))
  return months.toReversed().flatMap((month) => {
    const first = month === monthOf(from) ? from : monthStart(month)
    const last = month === monthOf(end) ? end : monthEnd(month)
    return isAsked(month, first, last, worksheet)
      ? [{ month, rows: isChosen === everyRow ? rowsOf(first, last) : rowsOf(first, last).filter(isChosen) }]
      : []
  })
}

/** A month that the worksheet does not name, or that it leaves out whole, is no month without money. */
function isAsked(month: string, first: string, last: string, { among, exclude = [] }: Worksheet): boolean {
  if (among?.kind === 'month' && among.names.length > 0 && !among.names.includes(month)) return false
  return !exclude.some((exclusion) => {
    if (!exclusion.period || !isOnlyTime(exclusion)) return false
    const { from, to } = periodRange(exclusion.period)
    return from <= first && last <= to
  })
}

/** Whether whole stretches of time are left out, whatever happened in them. */
export function isOnlyTime({ label: _, period: __, ...rest }: Exclusion): boolean {
  return Object.values(rest).every((part) => part === undefined)
}

/** A group of rows, and what it comes to, not rounded. */
export type Group<Key> = { key: Key; amount: number; count: number }

/** What the rows come to in each group, in the order in which the groups first appear, and together. */
export function addUpGroups<Key>(
  worksheet: Worksheet,
  months: readonly MonthRows[],
  keyOf: (row: LedgerRow, month: string) => Key,
): { groups: Group<Key>[]; whole: number } {
  const { counts, addUp } = measureOf(worksheet)
  const groups: Group<Key>[] = []
  const numbers = new Map<Key, number>()
  let whole = 0
  for (const { month, rows } of months) {
    const groupOf = (row: LedgerRow) => {
      const key = keyOf(row, month)
      let number = numbers.get(key)
      if (number === undefined) {
        number = groups.push({ key, amount: 0, count: 0 }) - 1
        numbers.set(key, number)
      }
      groups[number].count++
      return number
    }
    whole += addUp(rows, counts, groupOf, (group, amount) => {
      groups[group].amount += amount
    })
  }
  return { groups, whole: roundMoney(whole) }
}

/** What the rows come to together, and how many they are. */
export function addUpAll(
  worksheet: Worksheet,
  months: readonly MonthRows[],
): { amount: number; count: number } {
  const { groups, whole } = addUpGroups(worksheet, months, () => 'all')
  return { amount: whole, count: groups.at(0)?.count ?? 0 }
}
