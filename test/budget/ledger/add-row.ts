import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'

/** Stores a row as it is given, without the work that adding a transaction does, and gives its id. */
export function addRow(columns: Partial<TransactionRow> = {}): number {
  const row = { date: '2026-03-05', name: 'SHOP 12', amount: -10, account: 'Everyday', ...columns }
  const names = Object.keys(row)
  const { lastInsertRowid } = ledgerDb()
    .prepare(`INSERT INTO transactions (${names}) VALUES (${names.map((name) => `:${name}`)})`)
    .run(row)
  return Number(lastInsertRowid)
}
