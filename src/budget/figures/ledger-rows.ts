import { monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import { inLedgerCurrency, ledgerCurrency, otherCurrencyAccounts } from '../ledger/account-currencies.ts'
import { type CategoryRecord, categoriesById } from '../ledger/category-list.ts'
import { changesOfMonth } from '../ledger/changed-rows.ts'
import { atOneMoment, keptForLedger, ledgerMoment } from '../ledger/kept-answers.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { ledgerMonths } from '../ledger/row-operations.ts'
import { countedType } from '../ledger/row-type.ts'
import type { TransactionRow } from '../ledger/transaction-row.ts'
import { rowMerchantLabel } from '../names/display-name.ts'

/**
 * The stored columns under their own names, but for the type, which is what the row counts as; and what follows from them.
 * Shared: nobody changes one.
 */
export type LedgerRow = Readonly<
  Pick<TransactionRow, (typeof columns)[number]> & {
    /** Null for a row that is not filed, and for a category that has just come from another program. */
    category: CategoryRecord | null
    /** The name that the row is shown under. */
    display: string
  }
>

/** Oldest first. */
export type Rows = readonly LedgerRow[]

const columns = [
  ...(['id', 'date', 'amount', 'type', 'name', 'merchant', 'category_id', 'account', 'pending'] as const),
  ...(['is_internal', 'transfer_group_id', 'parent_transaction_id'] as const),
]

/** Gives the rows from one day to another, both included. */
type Selection = (from: string, to: string) => Rows

/** Every visible row of the ledger's own money, split rows by their parts. */
export function ledgerRows(): Rows {
  return rowsBetween('0000-01-01', '9999-12-31')
}

/** Those of a span of days. */
export const rowsBetween = selection(() => true)

/** The same without moves between the person's own accounts. */
export const periodRows = selection((row) => row.is_internal === 0)

/** Of these, the rows that can be spending. Whether one is depends on its category. */
export const spendRows = selection((row) => row.is_internal === 0 && row.type !== 'income')

/** Of these, the income and the expenses. */
export const flowRows = selection((row) => row.is_internal === 0 && row.type !== 'transfer')

/** Of these, the expenses alone. */
export const expenseRows = selection((row) => row.is_internal === 0 && row.type === 'expense')

/** The newest day between two others on which each account has a row. */
export function newestDays(from: string, to: string): ReadonlyMap<string, string> {
  const newest = new Map<string, string>()
  for (const { account, date } of rowsBetween(from, to)) newest.set(account, date)
  return newest
}

function selection(belongs: (row: LedgerRow) => boolean): Selection {
  const selected = new WeakMap<Rows, Rows>()
  const ofMonth = (month: string) => {
    const all = rowsOfMonth(month)
    const rows = selected.get(all) ?? all.filter(belongs)
    selected.set(all, rows)
    return rows
  }
  const select: Selection = (from, to) => {
    const [first, last] = [monthOf(from), monthOf(to)]
    const months =
      first === last ? [first] : ledgerMonths().filter((month) => first <= month && month <= last)
    const rows = months.map((month) => {
      const isWhole = from <= monthStart(month) && monthEnd(month) <= to
      return isWhole ? ofMonth(month) : ofMonth(month).filter(({ date }) => from <= date && date <= to)
    })
    // Four times as fast as `flat`, and every question over all time begins here.
    return rows.length === 1 ? rows[0] : ([] as LedgerRow[]).concat(...rows.reverse())
  }
  return (from, to) => atOneMoment(() => select(from, to))
}

type KeptMonth = {
  rows: Rows
  /** The `ledgerMoment` at which they were last found to be as they are stored. */
  moment: string
  changes: number
  currencies: string
  categories: ReadonlyMap<number, CategoryRecord>
}

const keptMonths = new Map<string, KeptMonth>()

/** The months are kept apart, each until a row in it changes: a click after a change reads that month alone. */
function rowsOfMonth(month: string): Rows {
  const moment = ledgerMoment()
  const known = keptMonths.get(month)
  if (known?.moment === moment && known.categories === categoriesById()) return known.rows

  const changes = changesOfMonth(month)
  const currencies = currenciesNow()
  const categories = categoriesById()
  const isUnchanged =
    known?.changes === changes && known.currencies === currencies && countAlike(known.categories, categories)
  const rows = isUnchanged
    ? inCategories(known, categories)
    : withKnownRows(readRows(month, categories), known?.rows ?? [])
  // A transaction may still be taken back.
  if (!ledgerDb().inTransaction) keptMonths.set(month, { rows, moment, changes, currencies, categories })
  return rows
}

const currenciesNow = keptForLedger(() => JSON.stringify([...otherCurrencyAccounts()]))

/** Whether rows count as what they did: the person can say of a category that it is earned. */
function countAlike(before: KeptMonth['categories'], now: KeptMonth['categories']): boolean {
  return before === now || [...now.values()].every(({ id, kind }) => (before.get(id)?.kind ?? kind) === kind)
}

/** The rows with their categories as these are now: a new colour is no reason to read the rows again. */
function inCategories({ rows, categories: before }: KeptMonth, categories: KeptMonth['categories']): Rows {
  const hasItsCategory = (row: LedgerRow) => row.category === categoryOf(row, categories)
  if (categories === before || rows.every(hasItsCategory)) return rows
  return rows.map((row) => (hasItsCategory(row) ? row : { ...row, category: categoryOf(row, categories) }))
}

/** A row that is as it was stays the same object, so that what is known of it need not be found again. */
function withKnownRows(rows: Rows, known: Rows): Rows {
  const before = new Map(known.map((row) => [row.id, row]))
  return rows.map((row) => {
    const old = before.get(row.id)
    const isSame = old && fieldsOf(row).every((field) => row[field] === old[field])
    return isSame ? old : row
  })
}

const fieldsOf = Object.keys as (row: LedgerRow) => (keyof LedgerRow)[]

function categoryOf(
  { category_id }: Pick<TransactionRow, 'category_id'>,
  categories: KeptMonth['categories'],
): CategoryRecord | null {
  return category_id === null ? null : (categories.get(category_id) ?? null)
}

function readRows(month: string, categories: KeptMonth['categories']): Rows {
  const rows = ledgerDb()
    .prepare<string[], Pick<TransactionRow, (typeof columns)[number]>>(
      `SELECT ${columns} FROM transactions
       WHERE is_deleted = 0 AND is_split_parent = 0 AND ${inLedgerCurrency} AND date BETWEEN ? AND ?
       ORDER BY date, id`,
    )
    // By its text: an old ledger can hold a June 31.
    .all(ledgerCurrency(), month, `${month}~`)
  return rows.map((row) => {
    const category = categoryOf(row, categories)
    return { ...row, type: countedType(row, category), category, display: rowMerchantLabel(row) }
  })
}

/**
 * Reads all months, the newest first, so that nobody waits for them later, and forgets those that are gone. Other work
 * may go between two of them.
 */
export function* readRowsAhead(): Iterable<void> {
  const months = ledgerMonths()
  for (const month of keptMonths.keys()) if (!months.includes(month)) keptMonths.delete(month)
  for (const month of months) {
    rowsOfMonth(month)
    yield
  }
}
