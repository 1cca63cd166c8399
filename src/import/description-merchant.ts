import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { nameMerchants } from '../budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'

/** Gives stored rows without a merchant of their own the one that their description names, and tells how many. */
export function merchantsFromDescriptions(): number {
  const rows = ledgerDb()
    .prepare<[], Pick<TransactionRow, 'id' | 'name'>>(
      `SELECT id, name FROM transactions
       WHERE is_deleted = 0 AND (merchant IS NULL OR merchant IN ('', name)) AND name LIKE '%merchant name:%'`,
    )
    .all()
  return nameMerchants(rows.map(({ id, name }) => ({ id, merchant: merchantOf(name) })))
}

/** The shop that a bank names in a field of its own within the description; empty when there is none. */
function merchantOf(description: string): string {
  return /(?:^|;)\s*merchant name:([^;]*)/i.exec(description)?.[1].trim() ?? ''
}
