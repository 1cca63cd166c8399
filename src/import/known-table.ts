import type { BankTable } from './bank-table.ts'
import { isExportAsWritten } from './export.ts'
import type { ImportOptions } from './import-records.ts'
import { emptyMapping } from './table/column-mapping.ts'
import { maxTableRows, splitCsv } from './table/split-csv.ts'
import type { ImportField } from './table/table-records.ts'

/** The columns in which bank sync hands over its rows, and those of our own export that are read back. */
const knownColumns = new Map<string, ImportField>([
  ['Date', 'date'],
  ['Description', 'description'],
  ['Merchant', 'merchant'],
  ['Amount', 'amount'],
  ['Account', 'account'],
  ['Pending', 'pending'],
  ['Plaid Entity', 'entity'],
  ['Source Ref', 'sourceRef'],
  ['Plaid Category', 'pfc'],
  ['Plaid Detail', 'pfcDetail'],
  ['Category', 'category'],
  ['Category Group', 'categoryGroup'],
  ['Notes', 'notes'],
  ['Split', 'split'],
  ['Type', 'type'],
  ['Review', 'review'],
  ['Hidden', 'hidden'],
])

/**
 * The table of a page of synced rows, or of our own export as it was written; null for any other text, for one without
 * rows or with too many, and where the person chose its columns. All of it is known, so nothing is guessed as for a
 * bank's own file: signs are as written, and each row is a transaction, whatever it is called.
 */
export function knownTable(text: string, options: ImportOptions): BankTable | null {
  const isExport = isExportAsWritten(text) && Object.keys(options.mapping ?? {}).length === 0
  if (options.source !== 'plaid' && !isExport) return null

  const rows = splitCsv(text)
  // Then it is refused as any other table is.
  if (rows.length < 2 || rows.length > maxTableRows) return null
  const mapping = emptyMapping()
  for (const [column, header] of rows[0].entries()) {
    const field = knownColumns.get(header)
    if (field) mapping[field] = column
  }
  return {
    headers: rows[0],
    table: { delimiter: ',', rows, above: [], preamble: 0, blankLines: [], headerless: false, heading: '' },
    analysis: {
      mapping,
      format: isExport ? 'orvel' : 'generic',
      dateOrder: 'iso',
      dayFirst: false,
      decimal: '.',
      cardSigned: isExport && options.cardSigned === true,
      signReason: null,
      textCols: [],
      nameCols: [],
      parties: null,
      funding: null,
      nameFromValues: false,
      flag: { col: -1, unmarked: null, overridesSign: false },
      movedRows: new Set(),
      headerless: false,
      currencyCols: [],
      loneSigned: null,
      sideSigns: { debit: 1, credit: 1 },
      outRows: null,
      fee: null,
      cardNamed: false,
      currencySplit: null,
      pointsCol: -1,
      deposit: false,
      onlyTransactions: true,
    },
  }
}
