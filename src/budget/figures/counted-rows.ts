import { otherCurrencyAccountNames } from '../ledger/account-currencies.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import {
  type AnalysisRow,
  type TransactionRow,
  type TransactionType,
  toAnalysisRow,
} from '../ledger/transaction-row.ts'

/** What every figure asks of a row: not hidden, not half of an own-account transfer, not split into parts. */
export const countedRowCondition = 'is_deleted = 0 AND is_internal = 0 AND is_split_parent = 0'

/** The counted rows that can be spending. Whether one is depends on its category. */
export const spendRowCondition = `${countedRowCondition} AND type != 'income'`

const flowRowCondition = `${countedRowCondition} AND type IN ('income', 'expense')`

/** The rows that can be spending from one day to another, both included, oldest first. */
export function spendRows(from: string, to: string): AnalysisRow[] {
  return analysisRows(spendRowCondition, from, to)
}

/** The income and the expenses from one day to another, both included, oldest first. */
export function flowRows(from: string, to: string): AnalysisRow[] {
  return analysisRows(flowRowCondition, from, to)
}

/** Every counted row from one day to another, both included, oldest first. */
export function periodRows(from: string, to: string): AnalysisRow[] {
  return analysisRows(countedRowCondition, from, to)
}

/** As `periodRows`, with the transfers between the person's own accounts. */
export function periodRowsWithTransfers(from: string, to: string): AnalysisRow[] {
  return analysisRows('is_deleted = 0 AND is_split_parent = 0', from, to)
}

/** What a sum needs of a row. Reading no more than that takes a third of the time. */
export type CategoryAmount = Pick<AnalysisRow, 'category_id' | 'amount'>

/** The rows of `spendRows`, for sums. */
export function spendAmounts(from: string, to: string): (CategoryAmount & { date: string })[] {
  return readRows(['category_id', 'amount', 'date'], spendRowCondition, from, to).map(
    ({ category_id, amount, date }) => ({ category_id: idText(category_id), amount, date }),
  )
}

/** The rows of `flowRows`, for sums. */
export function flowAmounts(from: string, to: string): (CategoryAmount & { type: TransactionType })[] {
  return readRows(['category_id', 'amount', 'type'], flowRowCondition, from, to).map(
    ({ category_id, amount, type }) => ({ category_id: idText(category_id), amount, type }),
  )
}

function idText(id: number | null): string | null {
  return id === null ? null : String(id)
}

function analysisRows(condition: string, from: string, to: string): AnalysisRow[] {
  const rows = readRows(analysisColumns, condition, from, to)
  return rows.map((row) => toAnalysisRow(row as TransactionRow))
}

/** All that `toAnalysisRow` reads: the other columns would double the time. */
const analysisColumns = [
  'id',
  'category_id',
  'amount',
  'date',
  'type',
  'name',
  'merchant',
  'account',
  'parent_transaction_id',
  'pending',
] as const

function readRows<Column extends keyof TransactionRow>(
  columns: readonly Column[],
  condition: string,
  from: string,
  to: string,
): Pick<TransactionRow, Column>[] {
  const counted = withoutOtherCurrencyAccounts(condition)
  return ledgerDb()
    .prepare(
      `SELECT ${columns.join(', ')} FROM transactions
       WHERE ${counted.condition} AND date >= ? AND date <= ? ORDER BY date, id`,
    )
    .all(...counted.accounts, from, to) as Pick<TransactionRow, Column>[]
}

/**
 * Adds to a condition on `transactions` that the account is kept in the ledger's currency, since amounts in two
 * currencies have no sum. `accounts` are the parameters that the condition then takes.
 */
export function withoutOtherCurrencyAccounts(condition: string): { condition: string; accounts: string[] } {
  const accounts = otherCurrencyAccountNames()
  if (accounts.length === 0) return { condition, accounts }
  return { condition: `${condition} AND account NOT IN (${accounts.map(() => '?').join(', ')})`, accounts }
}
