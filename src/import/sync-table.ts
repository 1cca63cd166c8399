import type { BankTable } from './bank-table.ts'
import { noRowsMessage } from './bank-table.ts'
import { emptyMapping } from './table/column-mapping.ts'
import { splitCsv } from './table/split-csv.ts'
import type { ImportField } from './table/table-records.ts'

/** The columns in which bank sync hands over its rows. */
const syncColumns: Record<string, ImportField> = {
  Date: 'date',
  Description: 'description',
  Merchant: 'merchant',
  Amount: 'amount',
  Account: 'account',
  Pending: 'pending',
  'Plaid Entity': 'entity',
  'Source Ref': 'sourceRef',
  'Plaid Category': 'pfc',
  'Plaid Detail': 'pfcDetail',
}

/**
 * The table of a page of synced rows. All of it is known, so nothing is guessed as for a bank's own file: signs are as
 * written, and each row is a transaction, whatever it is called.
 */
export function syncTable(text: string): BankTable {
  const rows = splitCsv(text)
  if (rows.length < 2) throw new Error(noRowsMessage)
  const mapping = emptyMapping()
  for (const [column, header] of rows[0].entries()) {
    const field = syncColumns[header]
    if (field) mapping[field] = column
  }
  return {
    headers: rows[0],
    table: { delimiter: ',', rows, above: [], preamble: 0, headerless: false, heading: '' },
    analysis: {
      mapping,
      format: 'generic',
      dateOrder: 'iso',
      dayFirst: false,
      decimal: '.',
      cardSigned: false,
      textCols: [],
      nameFromValues: false,
      flag: { col: -1, unmarked: null, overridesSign: false },
      headerless: false,
      currencyCols: [],
      loneSigned: null,
      cardNamed: false,
      currencySplit: null,
      pointsCol: -1,
      deposit: false,
      onlyTransactions: true,
    },
  }
}
