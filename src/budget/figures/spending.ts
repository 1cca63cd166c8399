import { monthEnd, monthStart } from '../../bridge/days.ts'
import { excludedCategoryIds } from '../ledger/category-list.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import type { AnalysisRow } from '../ledger/transaction-row.ts'
import { roundMoney } from '../money/money-format.ts'
import { monthEndOrToday } from '../money/today.ts'
import { flowRows, spendRows, withoutOtherCurrencyAccounts } from './counted-rows.ts'

export type MonthSpend = {
  totalSpent: number
  /** Category id to spend, not rounded. */
  byCategory: Map<string, number>
  /** Group id to the spend of the group and its categories, not rounded. */
  byParent: Map<string, number>
  /** Every row that can be spending, also those that are in no sum. */
  transactionCount: number
}

export type PeriodFlows = {
  spend: number
  expenses: number
  refundCredit: number
  income: number
  purchases: number
  refunds: number
  rows: number
}

export type CountedAmount = { count: number; amount: number }

/**
 * The spend of each group of rows, not rounded, in the order in which the groups first appear. Refunds count against
 * the charges of their own group only: a group that got more back than it spent has spent 0.
 */
export function spendByGroup(
  rows: readonly AnalysisRow[],
  groupOf: (row: AnalysisRow) => string | null,
  excluded?: ReadonlySet<string>,
): Map<string, number> {
  const groups = netByGroup(rows, groupOf, excluded)
  for (const [group, net] of groups) groups.set(group, spendOfNet(net))
  return groups
}

/**
 * The signed sum of each group of rows, on top of `sums` where there are some already. Rows without a category, or
 * with an excluded one, are in no sum.
 */
export function netByGroup(
  rows: readonly AnalysisRow[],
  groupOf: (row: AnalysisRow) => string | null,
  excluded?: ReadonlySet<string>,
  sums = new Map<string, number>(),
): Map<string, number> {
  for (const row of rows) {
    if (!row.category_id || excluded?.has(row.category_id)) continue
    const group = groupOf(row)
    if (group !== null) sums.set(group, (sums.get(group) ?? 0) + row.amount)
  }
  return sums
}

function spendOfNet(net: number): number {
  return Math.max(0, -net)
}

/** Groups rows by category. */
export function categoryOf(row: AnalysisRow): string | null {
  return row.category_id
}

/** What rows come to as spending, refunds netted within each category. */
export function spendTotal(rows: readonly AnalysisRow[], excluded?: ReadonlySet<string>): number {
  return spendOfCategories(netByGroup(rows, categoryOf, excluded))
}

/** What the signed sums of categories come to as spending. */
export function spendOfCategories(sums: ReadonlyMap<string, number>): number {
  return roundMoney(sum([...sums.values()].map(spendOfNet)))
}

/** What came back beyond the charges of its category: the refunds that `spendTotal` leaves out. */
export function netRefundCredit(rows: readonly AnalysisRow[], excluded?: ReadonlySet<string>): number {
  const sums = [...netByGroup(rows, categoryOf, excluded).values()]
  return roundMoney(sum(sums.filter((net) => net > 0)))
}

/** The amounts added up in their order, not rounded. */
export function sum(amounts: readonly number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0)
}

/** The spend from one day to another by category and by group. */
export function spendTotals(
  from: string,
  to: string,
  parentIds: ReadonlyMap<string, string | null>,
): MonthSpend {
  const rows = spendRows(from, to)
  const byCategory = spendByGroup(rows, categoryOf, excludedCategoryIds('spend'))
  const byParent = new Map<string, number>()
  let total = 0
  for (const [category, spend] of byCategory) {
    total += spend
    const parent = parentIds.get(category) ?? category
    byParent.set(parent, (byParent.get(parent) ?? 0) + spend)
  }
  return { totalSpent: roundMoney(total), byCategory, byParent, transactionCount: rows.length }
}

/** The spend of a month, up to today while it runs. */
export function monthSpend(month: string, parentIds: ReadonlyMap<string, string | null>): MonthSpend {
  return spendTotals(monthStart(month), monthEndOrToday(month), parentIds)
}

/** The money that came in and went out from one day to another, of all rows or of those that `keep` accepts. */
export function periodFlows(
  from: string,
  to: string,
  keep: (row: AnalysisRow) => boolean = () => true,
): PeriodFlows {
  const rows = flowRows(from, to).filter(keep)
  const income = rows.filter((row) => row.type === 'income').map((row) => row.amount)
  const expenses = rows.filter((row) => row.type === 'expense')
  const amounts = expenses.map((row) => row.amount)
  const outsideCashflow = excludedCategoryIds('cashflow')
  return {
    spend: spendTotal(expenses, excludedCategoryIds('spend')),
    expenses: spendTotal(expenses, outsideCashflow),
    refundCredit: netRefundCredit(expenses, outsideCashflow),
    income: roundMoney(Math.max(0, sum(income))),
    purchases: roundMoney(-sum(amounts.filter((amount) => amount < 0))),
    refunds: roundMoney(sum(amounts.filter((amount) => amount >= 0))),
    rows: rows.length,
  }
}

/** What a running month already holds for the days after today. */
export function futureDatedSpend(month: string): CountedAmount {
  const today = monthEndOrToday(month)
  const end = monthEnd(month)
  if (today >= end) return { count: 0, amount: 0 }
  return countedSpend(spendRows(today, end).filter((row) => row.date > today))
}

/** The charges of a month, up to today, that the bank has not booked yet. */
export function pendingSpend(month: string): CountedAmount {
  const rows = spendRows(monthStart(month), monthEndOrToday(month))
  return countedSpend(rows.filter((row) => row.pending && row.amount < 0))
}

function countedSpend(rows: readonly AnalysisRow[]): CountedAmount {
  return { count: rows.length, amount: spendTotal(rows, excludedCategoryIds('spend')) }
}

/** The card payments of a month for which no card account shows the other half: what the card bought is missing. */
export function unpairedCardPayments(month: string): CountedAmount {
  // The plus signs keep the database from going by parent or category instead of by date: whole years would match.
  const { condition, accounts } = withoutOtherCurrencyAccounts(
    `is_deleted = 0 AND is_split_parent = 0 AND +parent_transaction_id IS NULL AND transfer_group_id IS NULL
     AND amount < 0 AND +category_id IN (SELECT id FROM categories WHERE name = 'Credit Card Payment')`,
  )
  const payments = ledgerDb()
    .prepare(
      `SELECT count(*) AS count, total(-amount) AS amount FROM transactions
       WHERE ${condition} AND date >= ? AND date <= ?`,
    )
    .get(...accounts, monthStart(month), monthEndOrToday(month)) as CountedAmount
  return { count: payments.count, amount: roundMoney(payments.amount) }
}
