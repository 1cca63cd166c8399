import { ledgerDb } from '../budget/ledger/ledger-file.ts'
import { nameMerchants } from '../budget/ledger/transaction-changes.ts'
import type { TransactionRow } from '../budget/ledger/transaction-row.ts'

/** Gives the charges of this application's maker one plain name, and tells how many were renamed. */
export function nameOwnCharges(): number {
  // A name that a rule or the person gave stays. A row that has no key yet comes from an old version, and does not
  // tell such a name from the bank's.
  const rows = ledgerDb()
    .prepare<[], Pick<TransactionRow, 'id' | 'name' | 'merchant'>>(
      `SELECT id, name, merchant FROM transactions
       WHERE is_deleted = 0 AND name LIKE '%orvel%'
         AND (merchant IS NULL OR key_source IS NULL OR merchant IN ('', name, merchant_raw))
         AND ifnull(merchant, '') NOT IN (
           SELECT rename_merchant_to FROM rules WHERE is_active = 1 AND rename_merchant_to IS NOT NULL
         )`,
    )
    .all()
  return nameMerchants(
    rows
      .map(({ id, name, merchant }) => ({ id, merchant: makerChargeMerchant(name) ?? '', before: merchant }))
      .filter(({ merchant, before }) => merchant !== before),
  )
}

/** The name to show for a charge of this application's maker; null for a statement line that is none. */
export function makerChargeMerchant(name: string): string | null {
  return makerCharges.find(([pattern]) => pattern.test(name))?.[1] ?? null
}

const makerCharges: [pattern: RegExp, merchant: string][] = [
  [/\borvel[\s*._-]*local\b/i, 'Orvel Local'],
  [/\borvel(?:\s*\*|\.com\b|\s+inc\b)/i, 'Orvel'],
]
