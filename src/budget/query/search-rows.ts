import { type LedgerRow, ledgerRows } from '../figures/ledger-rows.ts'

/** The newest rows whose name, or text on the statement, holds `text`; case makes no difference. */
export function searchLedgerRows(text: string, limit = 10): LedgerRow[] {
  const wanted = text.toLowerCase()
  return ledgerRows()
    .filter(({ name, merchant, display }) =>
      [name, merchant, display].some((each) => each?.toLowerCase().includes(wanted)),
    )
    .slice(-limit)
    .reverse()
}
