import { addMonths, monthEnd, monthStart } from '../../bridge/days.ts'
import { listAccounts } from '../ledger/accounts.ts'
import { categoriesById } from '../ledger/category-list.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { roundMoney, roundToUnit } from '../money/money-format.ts'
import { monthEndOrToday } from '../money/today.ts'
import { type LedgerRow, type Rows, rowsBetween, spendRows } from './ledger-rows.ts'
import { nameOfCategory } from './row-category.ts'

/** What was spent in a month, by the ids of categories and of groups. */
export type MonthSpend = {
  totalSpent: number
  /** Not rounded. */
  byCategory: ReadonlyMap<number, number>
  /** Of a group and the categories in it, not rounded. */
  byParent: ReadonlyMap<number, number>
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
  /** What came in less what went out. */
  net: number
  /** What went out and is no spending: the payments of a loan. */
  beyondSpending: number
}

export type CountedAmount = { count: number; amount: number }

/** Whether a row that can be spending is: it is filed, and its category is no exception. */
export function isSpending(row: LedgerRow): boolean {
  return row.category_id !== null && mayBeSpending(row)
}

/** The same where rows that nobody has filed take part: they may be the ones to look at. */
export function mayBeSpending({ category }: LedgerRow): boolean {
  return !category?.excludedFromSpend
}

/** The same for money that goes out: the payments of a loan are in. */
export function isOutflow({ category_id, category }: LedgerRow): boolean {
  return category_id !== null && !category?.excludedFromCashflow
}

/** Whether a row is money earned. What a category keeps out of spending only moves, whichever way it goes. */
export function isIncome({ type, category }: LedgerRow): boolean {
  return type === 'income' && (!category?.excludedFromCashflow || category.kind === 'income')
}

/** Whether a row took money for something. A refund is an expense too, but no charge, and its amount no price. */
export function isCharge({ type, amount }: LedgerRow): boolean {
  return type === 'expense' && amount < 0
}

/**
 * The spend of each group of rows, not rounded, in the order in which the groups first appear. Refunds count against
 * the charges of their own group only: a group that got more back than it spent has spent 0.
 */
export function spendByGroup<Group>(
  rows: Rows,
  groupOf: (row: LedgerRow) => Group,
  counts = isSpending,
): Map<Group, number> {
  const groups = netByGroup(rows, groupOf, counts)
  for (const [group, net] of groups) groups.set(group, spendOfNet(net))
  return groups
}

/** The signed sum of each group of rows, on top of `sums` where there are some already. */
export function netByGroup<Group>(
  rows: Rows,
  groupOf: (row: LedgerRow) => Group,
  counts: (row: LedgerRow) => boolean,
  sums = new Map<Group, number>(),
): Map<Group, number> {
  for (const row of rows) {
    if (!counts(row)) continue
    const group = groupOf(row)
    sums.set(group, (sums.get(group) ?? 0) + row.amount)
  }
  return sums
}

function spendOfNet(net: number): number {
  return Math.max(0, -net)
}

/** Groups rows that are filed by the id of their category. */
export function categoryOf(row: LedgerRow): number {
  return row.category_id!
}

/** What rows come to as spending, refunds netted within each category. */
export function spendTotal(rows: Rows, counts = isSpending): number {
  return spendOfCategories(netByGroup(rows, categoryOf, counts))
}

/** What the signed sums of categories come to as spending. */
export function spendOfCategories(sums: ReadonlyMap<number, number>): number {
  return roundMoney(sum([...sums.values()].map(spendOfNet)))
}

/** What came back beyond the charges of its category: the refunds that `spendOfCategories` leaves out. */
function creditOfCategories(sums: ReadonlyMap<number, number>): number {
  return roundMoney(sum([...sums.values()].filter((net) => net > 0)))
}

/** The amounts added up in their order, not rounded. */
export function sum(amounts: readonly number[]): number {
  return amounts.reduce((total, amount) => total + amount, 0)
}

/** The spend of a month, up to today while it runs. */
export const monthSpend = keptForLedger((month: string): MonthSpend => {
  const rows = spendRows(monthStart(month), monthEndOrToday(month))
  const byCategory = spendByGroup(rows, categoryOf)
  const byParent = new Map<number, number>()
  for (const [id, spend] of byCategory) {
    const group = categoriesById().get(id)?.parentId ?? id
    byParent.set(group, (byParent.get(group) ?? 0) + spend)
  }
  const totalSpent = roundMoney(sum([...byCategory.values()]))
  return { totalSpent, byCategory, byParent, transactionCount: rows.length }
})

/** What was spent in a month by the names of categories, the largest first; those of one name are one. */
export function spendingByCategory(month: string) {
  const { byCategory, totalSpent, transactionCount } = monthSpend(month)
  const byName = new Map<string, number>()
  for (const [id, spend] of byCategory) {
    const name = nameOfCategory(id)
    byName.set(name, roundMoney((byName.get(name) ?? 0) + spend))
  }
  const spent = [...byName].filter(([, spend]) => spend > 0).sort(([, one], [, other]) => other - one)
  return { month, categories: Object.fromEntries(spent), total: totalSpent, transactionCount }
}

/** The money that came in and went out with these rows, none of them a transfer. */
export function flowsOf(rows: Rows): PeriodFlows {
  const expenses = rows.filter((row) => row.type === 'expense')
  const outflows = netByGroup(expenses, categoryOf, isOutflow)
  const moneyOut = spendOfCategories(outflows)
  const refundCredit = creditOfCategories(outflows)
  const spend = spendTotal(expenses)
  // One look at each row: a question over all time has a hundred thousand.
  let [income, purchases, refunds] = [0, 0, 0]
  for (const row of rows) {
    const { type, amount } = row
    if (isIncome(row)) income += amount
    else if (type === 'expense' && amount < 0) purchases -= amount
    else if (type === 'expense') refunds += amount
  }
  const moneyIn = roundMoney(Math.max(0, income))
  return {
    spend,
    expenses: moneyOut,
    refundCredit,
    income: moneyIn,
    purchases: roundMoney(purchases),
    refunds: roundMoney(refunds),
    rows: rows.length,
    net: roundToUnit(moneyIn + refundCredit - moneyOut),
    beyondSpending: roundToUnit(moneyOut - spend),
  }
}

/** What a running month already holds for the days after today. */
export function futureDatedSpend(month: string): CountedAmount {
  const today = monthEndOrToday(month)
  return countedSpend(spendRows(today, monthEnd(month)).filter((row) => row.date > today))
}

/** The charges of a month, up to today, that the bank has not booked yet. */
export function pendingSpend(month: string): CountedAmount {
  const rows = spendRows(monthStart(month), monthEndOrToday(month))
  return countedSpend(rows.filter((row) => row.pending === 1 && row.amount < 0))
}

function countedSpend(rows: Rows): CountedAmount {
  return { count: rows.length, amount: spendTotal(rows) }
}

/**
 * The card payments of a month for which no card account shows the other half: what the card bought is missing. The
 * files of some cards list purchases alone; each such card accounts for one payee.
 */
export function unpairedCardPayments(month: string): CountedAmount {
  const payments = rowsBetween(monthStart(month), monthEndOrToday(month)).filter(
    (row) =>
      row.category?.kind === 'cardPayment' &&
      row.amount < 0 &&
      row.transfer_group_id === null &&
      row.parent_transaction_id === null,
  )
  const payees = new Set(payments.map(({ display }) => display))
  if (payees.size > 0 && payees.size <= countPurchaseLists(month)) return { count: 0, amount: 0 }
  return { count: payments.length, amount: roundMoney(-sum(payments.map(({ amount }) => amount))) }
}

/**
 * How many cards have purchases in the last months up to this one, and no payment. So has an account of a kind that
 * nobody knows, where money only went out, and none of it to a card.
 */
function countPurchaseLists(month: string): number {
  // A bill comes up to two months after the first purchase on it.
  const rows = rowsBetween(monthStart(addMonths(month, -2)), monthEndOrToday(month))
  const cards = listAccounts().filter(({ kind }) => kind === 'credit' || kind === 'unknown')
  return cards.filter(({ name, kind }) => {
    const ofCard = rows.filter(({ account }) => account === name)
    const isOfAccount = (row: LedgerRow) =>
      kind === 'credit'
        ? row.amount > 0 && row.is_internal === 1
        : row.amount > 0 || row.category?.kind === 'cardPayment'
    return ofCard.length > 0 && !ofCard.some(isOfAccount)
  }).length
}
