import type { TransactionFilter, TransactionPage } from '../../../budget/ledger/transaction-list.ts'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { keepUnchanged } from '../../keep-unchanged.ts'

/** How many rows the list shows at first, and how many more each time. */
export const transactionPageSize = 500
/** The most rows that are asked for at once. */
const transactionFetchChunk = 5000

/** The rows on show, and what is true of all that match. */
export type FetchedTransactions = Omit<TransactionPage, 'transactions'> & { rows: TransactionRecord[] }

/** The first `limit` rows that match a filter. A row that moved between two chunks is listed once. */
export async function fetchTransactionPages(
  filter: TransactionFilter,
  limit: number,
  read: (chunk: TransactionFilter) => Promise<TransactionPage>,
): Promise<FetchedTransactions> {
  const rows = new Map<number, TransactionRecord>()
  for (let offset = 0; ; offset += transactionFetchChunk) {
    const asked = Math.min(transactionFetchChunk, limit - offset)
    const { transactions, ...totals } = await read({ ...filter, limit: asked, offset })
    for (const row of transactions) if (!rows.has(row.id)) rows.set(row.id, row)
    if (transactions.length < asked || offset + asked >= limit) return { ...totals, rows: [...rows.values()] }
  }
}

/** The next page with the row objects of the one before wherever nothing changed: those rows are not drawn again. */
export function keepUnchangedRows(
  before: FetchedTransactions | null,
  next: FetchedTransactions,
): FetchedTransactions {
  const known = new Map(before?.rows.map((row) => [row.id, row]))
  return { ...next, rows: next.rows.map((row) => keepUnchanged(known.get(row.id), row)) }
}
