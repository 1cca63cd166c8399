import { otherCurrencyAccountNames } from '../ledger/account-currencies.ts'
import { ledgerDb } from '../ledger/ledger-file.ts'
import { type AnalysisRow, type TransactionRow, toAnalysisRow } from '../ledger/transaction-row.ts'

/** What every figure asks of a row: not hidden, not half of an own-account transfer, not split into parts. */
export const countedRowCondition = 'is_deleted = 0 AND is_internal = 0 AND is_split_parent = 0'

/** The counted rows that can be spending. Whether one is depends on its category. */
export const spendRowCondition = `${countedRowCondition} AND type != 'income'`

/** The rows that can be spending from one day to another, both included, oldest first. */
export function spendRows(from: string, to: string): AnalysisRow[] {
  const read = rowsReadBefore(from, to)
  if (read) return read.filter(({ type }) => type !== 'income')
  return selectRows(spendRowCondition, from, to)
}

/** The income and the expenses from one day to another, both included, oldest first. */
export function flowRows(from: string, to: string): AnalysisRow[] {
  const read = rowsReadBefore(from, to)
  if (read) return read.filter(({ type }) => type !== 'transfer')
  return selectRows(`${countedRowCondition} AND type IN ('income', 'expense')`, from, to)
}

/** Every counted row from one day to another, both included, oldest first. */
export function periodRows(from: string, to: string): AnalysisRow[] {
  return rowsReadBefore(from, to) ?? selectRows(countedRowCondition, from, to)
}

let readBefore: { from: string; to: string; rows: AnalysisRow[] } | null = null

/**
 * Runs `work`, whose figures share one reading of the rows between two days, both included. It must not change any
 * transaction.
 */
export function withRowsReadOnce<Result>(from: string, to: string, work: () => Result): Result {
  readBefore = { from, to, rows: selectRows(countedRowCondition, from, to) }
  try {
    return work()
  } finally {
    readBefore = null
  }
}

function rowsReadBefore(from: string, to: string): AnalysisRow[] | null {
  if (!readBefore || from < readBefore.from || to > readBefore.to) return null
  const { rows } = readBefore
  const countBefore = rows.findLastIndex(({ date }) => date < from) + 1
  return rows.slice(countBefore, rows.findLastIndex(({ date }) => date <= to) + 1)
}

/** As `periodRows`, with the transfers between the person's own accounts. */
export function periodRowsWithTransfers(from: string, to: string): AnalysisRow[] {
  return selectRows('is_deleted = 0 AND is_split_parent = 0', from, to)
}

function selectRows(condition: string, from: string, to: string): AnalysisRow[] {
  const counted = withoutOtherCurrencyAccounts(condition)
  // The columns that `toAnalysisRow` reads: all the others would double the time.
  const rows = ledgerDb()
    .prepare(
      `SELECT id, category_id, amount, date, type, name, merchant, account, parent_transaction_id, pending
       FROM transactions WHERE ${counted.condition} AND date >= ? AND date <= ? ORDER BY date, id`,
    )
    .all(...counted.accounts, from, to) as TransactionRow[]
  return rows.map(toAnalysisRow)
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
