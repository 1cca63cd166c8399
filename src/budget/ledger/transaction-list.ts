import { roundMoney } from '../money/money-format.ts'
import { rowLabel } from '../names/display-name.ts'
import { ledgerCurrency, otherCurrencyAccounts } from './account-currencies.ts'
import { ledgerDb } from './ledger-file.ts'
import { droppedPendingRowIds } from './pending-marks.ts'
import { rowsFound, type Selection } from './text-search.ts'
import type { TransactionRecord } from './transaction-row.ts'
import { isWaiting } from './waiting-rows.ts'

/** Which rows a listing holds; all conditions that are set must be met. */
export type TransactionFilter = {
  onlyDeleted?: boolean
  includeDeleted?: boolean
  /** Also the hidden rows that the bank dropped. */
  includeDropped?: boolean
  includeSplitParents?: boolean
  excludeInternal?: boolean
  onlyInternal?: boolean
  month?: string
  startDate?: string
  endDate?: string
  /** Exactly this category: a group does not bring what is filed under its categories. */
  categoryId?: number
  categoryIds?: readonly number[]
  uncategorizedOnly?: boolean
  needsReview?: boolean
  account?: string
  searchTerm?: string
  /** Newest first, unless by merchant. */
  order?: 'merchant' | 'date'
  limit?: number
  offset?: number
}

export type TransactionPage = {
  transactions: TransactionRecord[]
  /** How many rows match the filter, and the money out and in of them all, not only of this page. */
  total: number
  sumOut: number
  sumIn: number
  /** Only when an account is kept in another currency; its money is in neither of the two sums. */
  otherSums?: { currency: string; out: number; in: number }[]
}

const pageSize = 100
const largestPage = 50_000

/** One page of the rows that match a filter, with the count and the money of all of them. */
export function listTransactions(filter: TransactionFilter = {}): TransactionPage {
  const { onlyDeleted, includeDeleted, includeDropped } = filter
  const dropped = onlyDeleted || includeDeleted || includeDropped ? droppedPendingRowIds() : []
  const selection = selectRows(filter, dropped)
  const currencies = otherCurrencyAccounts()
  const totals = addUp(selection, countedCondition(filter), currencies)

  const offset = Math.max(0, filter.offset ?? 0)
  const limit = Math.min(largestPage, Math.max(1, filter.limit ?? pageSize))
  // Asking for no more rows than are left ends the search at the last of them.
  const rows = readPage(selection, filter.order, Math.min(limit, Math.max(0, totals.total - offset)), offset)
  return { transactions: rows.map(recordMaker(dropped)), ...totals }
}

/** The row with this id as a listing shows it, hidden or not; null when there is none. */
export function transactionRecord(id: number): TransactionRecord | null {
  const rows = readPage({ where: 'id = @id', values: { id } }, 'date', 1, 0)
  return rows.map(recordMaker(droppedPendingRowIds()))[0] ?? null
}

/** What follows from the stored columns. Hidden rows that the bank `dropped`, or parts of one, are told apart. */
function recordMaker(dropped: readonly number[]): (row: ReadRow) => TransactionRecord {
  const currencies = otherCurrencyAccounts()
  const droppedIds = new Set<number | null>(dropped)
  return (row) => {
    const currency = currencies.get(row.account)
    const isDropped = droppedIds.has(row.id) || droppedIds.has(row.parent_transaction_id)
    return {
      ...row,
      display: rowLabel(row),
      ...(currency && { currency }),
      ...(isDropped && row.is_deleted === 1 && { dropped: true }),
    }
  }
}

type ReadRow = Omit<TransactionRecord, 'display' | 'currency' | 'dropped'>

function selectRows(filter: TransactionFilter, dropped: readonly number[]): Selection {
  const found = filter.searchTerm?.trim() ? rowsFound(filter.searchTerm) : null
  const conditions: [isSet: boolean | undefined, condition: string][] = [
    [true, visibility(filter, dropped)],
    [!filter.includeSplitParents, 'is_split_parent = 0'],
    [filter.excludeInternal, 'is_internal = 0'],
    // The bounds let the index of dates find the month.
    [filter.month != null, `substr(date, 1, 7) = @month AND date BETWEEN @month AND @month || '~'`],
    [filter.startDate != null, 'date >= @startDate'],
    [filter.endDate != null, 'date <= @endDate'],
    [filter.categoryId != null, 'category_id = @categoryId'],
    [!!filter.categoryIds?.length, 'category_id IN (SELECT value FROM json_each(@categoryIds))'],
    [filter.uncategorizedOnly, 'category_id IS NULL'],
    [filter.needsReview, isWaiting],
    [filter.account != null, 'account = @account'],
    [found !== null, found?.where ?? ''],
    [filter.onlyInternal, 'is_internal = 1'],
  ]
  return {
    where: conditions.flatMap(([isSet, condition]) => (isSet ? `(${condition})` : [])).join(' AND '),
    values: {
      ...filter,
      categoryIds: JSON.stringify(filter.categoryIds),
      dropped: JSON.stringify(dropped),
      ...found?.values,
    },
  }
}

function visibility(filter: TransactionFilter, dropped: readonly number[]): string {
  if (filter.onlyDeleted) return 'is_deleted = 1'
  if (filter.includeDeleted) return 'true'
  if (!filter.includeDropped || dropped.length === 0) return 'is_deleted = 0'
  return `is_deleted = 0 OR id IN (SELECT value FROM json_each(@dropped))
    OR parent_transaction_id IN (SELECT value FROM json_each(@dropped))`
}

/** Moves between own accounts and hidden rows are money out or in only where the listing is about them. */
function countedCondition(filter: TransactionFilter): string {
  if (filter.onlyInternal || filter.onlyDeleted) return 'true'
  return `is_internal = 0${filter.includeDropped ? ' AND is_deleted = 0' : ''}`
}

/** Counts the rows and adds up their money, by currency when there are several. One look at each row does both. */
function addUp(
  { where, values }: Selection,
  isCounted: string,
  currencies: ReadonlyMap<string, string>,
): Omit<TransactionPage, 'transactions'> {
  const [account, grouping] = currencies.size > 0 ? ['account', 'GROUP BY account'] : ['NULL', '']
  const sums = ledgerDb()
    .prepare(
      `SELECT ${account}, count(*), coalesce(sum(-amount) FILTER (WHERE amount < 0 AND ${isCounted}), 0),
         coalesce(sum(amount) FILTER (WHERE amount > 0 AND ${isCounted}), 0)
       FROM transactions WHERE ${where} ${grouping}`,
    )
    .raw()
    .all(values) as [account: string, count: number, moneyOut: number, moneyIn: number][]

  let total = 0
  const byCurrency = new Map([[ledgerCurrency(), { out: 0, in: 0 }]])
  for (const [account, count, moneyOut, moneyIn] of sums) {
    const currency = currencies.get(account) ?? ledgerCurrency()
    const before = byCurrency.get(currency) ?? { out: 0, in: 0 }
    total += count
    byCurrency.set(currency, { out: before.out + moneyOut, in: before.in + moneyIn })
  }
  const [own, ...others] = [...byCurrency].map(([currency, money]) => ({
    currency,
    out: roundMoney(money.out),
    in: roundMoney(money.in),
  }))
  const totals = { total, sumOut: own.out, sumIn: own.in }
  if (currencies.size === 0) return totals
  const otherSums = others
    .filter((money) => money.out !== 0 || money.in !== 0)
    .sort((one, other) => (one.currency < other.currency ? -1 : 1))
  return { ...totals, otherSums }
}

/** The rows of the page are picked first, so that the names behind their ids are looked up for these alone. */
function readPage(
  { where, values }: Selection,
  order: TransactionFilter['order'],
  limit: number,
  offset: number,
): ReadRow[] {
  const newestFirst = 't.date DESC, t.id DESC'
  const merchant = `lower(trim(coalesce(nullif(trim(t.merchant), ''), t.name)))`
  const ordering = order === 'merchant' ? `${merchant}, ${newestFirst}` : newestFirst
  return ledgerDb()
    .prepare(
      `SELECT t.*, ${isWaiting} AS needs_review, category.name AS category_name, category.color AS category_color, parent.name AS parent_name,
         rule.rule_name AS rule_label, rename_rule.rule_name AS rename_rule_label
       FROM (SELECT * FROM transactions AS t WHERE ${where} ORDER BY ${ordering} LIMIT @limit OFFSET @offset) AS t
       LEFT JOIN categories AS category ON category.id = t.category_id
       LEFT JOIN categories AS parent ON parent.id = category.parent_id
       LEFT JOIN rules AS rule ON rule.id = t.rule_id
       LEFT JOIN rules AS rename_rule ON rename_rule.id = t.rename_rule_id
       ORDER BY ${ordering}`,
    )
    .all({ ...values, limit, offset }) as ReadRow[]
}
