/*
 * Runs the whole reading of a bank file and gathers the results into one answer for the preview.
 * The text becomes a table, the table gets an analysis of its columns, and the rows read with it
 * are then given a currency and their accounts. Counts, filing, notes and warnings come last,
 * because they build on those rows. The steps share one `rows` object that some of them change in
 * place, so their order matters. A table that cannot be read, or whose columns collide, leaves
 * early with an answer that has no usable rows.
 */
import { listRowsAboveTable } from './above-table.ts'
import { missingColumns, unreadableTable } from './bank-table.ts'
import { countNewRows } from './count-new-rows.ts'
import { dateRangeOf } from './date-range.ts'
import { withExportedCurrencies } from './exported-currencies.ts'
import { type FileAccount, fileAccount } from './file-accounts.ts'
import type { CsvAnalysis, ImportOptions } from './import-records.ts'
import { knownTable } from './known-table.ts'
import { landingCards, placeRows } from './place-rows.ts'
import { currencySplitEntries, previewCurrency, statedFileCurrency } from './preview-currency.ts'
import { previewFiling } from './preview-filing.ts'
import { checkReading } from './preview-notes.ts'
import { previewWarnings } from './preview-warnings.ts'
import { analyseLikeLastFile } from './read-like-last-file.ts'
import { readingTexts } from './reading-texts.ts'
import { emptyMapping, mappingCollides } from './table/column-mapping.ts'
import { readTable } from './table/read-table.ts'
import type { ExportFormat, TableAnalysis, TableRead } from './table/table-records.ts'
import { readTableRows } from './table-rows.ts'

/**
 * How a bank's table is read and what an import of it would write; it writes nothing itself. A table that cannot be
 * read is answered with warnings.
 */
export function analyzeCsv(text: string, fileName: string, options: ImportOptions = {}): CsvAnalysis {
  // A table that is already known brings its analysis along; otherwise the text is read here and
  // analysed further down, once it has proved readable.
  const ownTable = knownTable(text, options)
  const table = ownTable?.table ?? readTable(text)
  const file = fileAccount(table, fileName, options)
  const problem = unreadableTable(table)
  // There are no columns to pick then.
  if (problem !== null) return { ...unreadAnalysis(table, file, 'generic', [problem]), headers: [] }

  const bankTable = ownTable ?? analyseLikeLastFile(table, file, options)
  const { headers, analysis } = bankTable
  const { mapping, format, dateOrder, dayFirst, cardSigned } = analysis
  // Missing columns do not stop the reading. They become warnings, whereas a mapping that collides
  // ends it just below.
  const missing = missingColumns(mapping).map(readingTexts().missingColumn)
  if (mappingCollides(mapping))
    return unreadAnalysis(table, file, format, [...missing, readingTexts().columnsCollide])

  const rows = readTableRows(table, analysis, '', file)
  const currency = previewCurrency(bankTable, rows, options)
  // The currency has to be found before the rows are placed, since accounts are looked up with it.
  // It is null where the file states none or has several.
  const stated = { ...file, currency: statedFileCurrency(bankTable, currency, options) }
  // Also writes the account names of the ledger into the rows. Whatever reads `row.account` from
  // here on, such as the currency split, the list of accounts and the filing, relies on this
  // having run.
  const placed = placeRows(bankTable, rows, stated, options)
  const { account, held: heldRows } = placed
  // Called for its effect on `rows`, so it has to come before the warnings and `rejected` are read
  // from there.
  listRowsAboveTable(table, analysis, rows)
  const currencySplit = currencySplitEntries(
    rows,
    analysis,
    withExportedCurrencies(options, bankTable, rows.usable),
  )
  const usable = rows.usable.map(({ row }) => row)
  const { notes, readingCheck } = checkReading(text, bankTable, rows, options, currency.fileCurrency)
  return {
    headers,
    mapping,
    format,
    totalRows: table.rows.length - 1,
    usableRows: rows.usable.length,
    ...countNewRows(usable, placed, analysis),
    skippedRows: rows.skipped,
    dateRange: dateRangeOf(usable.map(({ date }) => date)),
    accounts: [...new Set(usable.map((row) => row.account))].sort(),
    account,
    ...(heldRows > 0 && { heldRows }),
    ...previewFiling(rows, bankTable, account, landingCards(options, placed)),
    warnings: previewWarnings(bankTable, rows, missing),
    rejected: rows.rejected,
    delimiter: table.delimiter,
    dateOrder,
    dayFirst,
    cardSigned,
    ...(canTurnSigns(analysis) && { signs: { reason: analysis.signReason } }),
    ...(readingCheck && { readingCheck }),
    notes,
    feedOverlap: placed.overlap,
    ...withoutDoubtfulCurrency(currency, notes),
    ...(currencySplit && { currencySplit }),
  }
}

function unreadAnalysis(
  table: TableRead,
  file: FileAccount,
  format: ExportFormat,
  warnings: string[],
): CsvAnalysis {
  const headers = table.rows[0] ?? []
  // An empty table has not even a header, and the count would be -1 without the lower limit.
  const rowCount = Math.max(0, table.rows.length - 1)
  return {
    // A line of a million cells is no header that anybody could look at.
    headers: headers.slice(0, 100),
    mapping: emptyMapping(),
    format,
    totalRows: rowCount,
    usableRows: 0,
    newRows: 0,
    skippedRows: rowCount,
    dateRange: null,
    accounts: [],
    account: file.names[0],
    recognisedCategories: [],
    unrecognisedCategories: [],
    categoryPlan: [],
    categoryChoices: [],
    preview: [],
    warnings,
    rejected: [],
    delimiter: table.delimiter,
    dateOrder: 'none',
    dayFirst: false,
    currencySeen: null,
  }
}

/** Whether the signs of the amounts alone tell money in from money out. */
function canTurnSigns({ mapping, format, flag, outRows }: TableAnalysis): boolean {
  // Needs a single amount column. Where a flag column or `outRows` gives the direction, or the
  // file is our own export, the preview leaves `signs` out.
  return mapping.amount >= 0 && format !== 'orvel' && flag.col < 0 && outRows === null
}

/** Where another column holds amounts too, these may be in another currency than their signs say. */
function withoutDoubtfulCurrency(
  { currencySeen, fileCurrency, fileCurrencyBy }: ReturnType<typeof previewCurrency>,
  notes: readonly string[],
): Pick<CsvAnalysis, 'currencySeen' | 'fileCurrency' | 'fileCurrencyBy'> {
  const isDoubtful = notes.some((note) => note.startsWith('understudyAmounts'))
  const found = { fileCurrency, ...(fileCurrencyBy && { fileCurrencyBy }) }
  if (!isDoubtful) return { currencySeen, ...found }
  // In doubt, only a currency that the file states is kept. One found by other evidence is
  // dropped, together with the sign seen in the amounts.
  return { currencySeen: null, ...(fileCurrencyBy === 'stated' && found) }
}
