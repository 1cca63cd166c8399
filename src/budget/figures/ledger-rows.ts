import { setImmediate } from 'node:timers/promises'
import { monthEnd, monthOf, monthStart } from '../../bridge/days.ts'
import { inLedgerCurrency, ledgerCurrency } from '../ledger/account-currencies.ts'
import { type CategoryRecord, categoriesById } from '../ledger/category-list.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { ledgerMonths } from '../ledger/row-operations.ts'
import type { TransactionRow } from '../ledger/transaction-row.ts'
import { rowMerchantLabel } from '../names/display-name.ts'

/** The stored columns under their own names, and what follows from them. Shared: nobody changes one. */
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

function selection(belongs: (row: LedgerRow) => boolean): Selection {
  const ofMonth = keptForLedger((month: string) => rowsOfMonth(month).filter(belongs))
  return (from, to) => {
    const [first, last] = [monthOf(from), monthOf(to)]
    const months =
      first === last ? [first] : ledgerMonths().filter((month) => first <= month && month <= last)
    const rows = months.map((month) => {
      const isWhole = from <= monthStart(month) && monthEnd(month) <= to
      return isWhole ? ofMonth(month) : ofMonth(month).filter(({ date }) => from <= date && date <= to)
    })
    return rows.length === 1 ? rows[0] : rows.reverse().flat()
  }
}

// The months are kept apart, so that a click after a change reads only those that it shows.
const rowsOfMonth = keptForLedger((month: string): Rows => {
  const categories = categoriesById()
  const rows = ledgerDb()
    .prepare<string[], Pick<TransactionRow, (typeof columns)[number]>>(
      `SELECT ${columns} FROM transactions
       WHERE is_deleted = 0 AND is_split_parent = 0 AND ${inLedgerCurrency} AND date BETWEEN ? AND ?
       ORDER BY date, id`,
    )
    // By its text: an old ledger can hold a June 31.
    .all(ledgerCurrency(), month, `${month}~`)
  return rows.map((row) => ({
    ...row,
    category: row.category_id === null ? null : (categories.get(row.category_id) ?? null),
    display: rowMerchantLabel(row),
  }))
})

/** Reads all months, the newest first, so that nobody waits for them later. Lets other work go between two of them. */
export async function readRowsAhead(): Promise<void> {
  for (const month of ledgerMonths()) {
    rowsOfMonth(month)
    await setImmediate()
  }
}
