import { categoryIdsByName } from '../../../src/budget/ledger/category-list.ts'
import { ledgerDb } from '../../../src/budget/ledger/ledger-file.ts'
import type { TransactionRow } from '../../../src/budget/ledger/transaction-row.ts'

export type StoredRow = Partial<Omit<TransactionRow, 'category_id'>> & { category?: string }

/** Stores a row as it is given, flags included; the rest is an ordinary charge of 10. Gives its id. */
export function storeRow({ category, ...columns }: StoredRow): number {
  const row = {
    date: '2026-06-05',
    name: 'CORNER SHOP',
    amount: -10,
    account: 'Checking',
    category_id: category === undefined ? null : categoryIdsByName().get(category),
    ...columns,
  }
  const names = Object.keys(row)
  const insert = `INSERT INTO transactions (${names}) VALUES (${names.map((name) => `@${name}`)})`
  return Number(ledgerDb().prepare(insert).run(row).lastInsertRowid)
}

/** The id of a built-in category. */
export function idOf(category: string): number {
  return categoryIdsByName().get(category)!
}
