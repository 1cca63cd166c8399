import { needsCsvAnalysis, type ReaderOutput } from './reader-output.ts'
import { sheetRows } from './sheet-rows.ts'
import { visibleSheets, type WorkbookKind } from './workbook-file.ts'
import { countDatedAmountRows, csvLine } from './workbook-text.ts'

/** The sheet with the most transactions, as a table. Raises for a workbook that cannot be read. */
export async function workbookTable(bytes: Uint8Array, format: WorkbookKind): Promise<ReaderOutput> {
  const sheets = (await visibleSheets(bytes, format)).map((sheet) => {
    const rows = sheetRows(sheet)
    return { name: sheet.name, rows, dated: countDatedAmountRows(rows) }
  })
  // Where no date is written in figures, the longest list is taken rather than a cover.
  const [chosen] = sheets.toSorted(
    (a, b) => b.dated - a.dated || (a.dated ? 0 : b.rows.length - a.rows.length),
  )
  if (!chosen?.rows.length)
    return { format, csv: '', warnings: [needsCsvAnalysis, 'This workbook has no rows to import.'] }

  const warnings = [needsCsvAnalysis]
  const withTransactions = sheets.filter(({ dated }) => dated > 0).length
  if (withTransactions > 1)
    warnings.push(
      `This workbook has ${withTransactions} sheets with transactions; Orvel read the sheet "${chosen.name}". Save another sheet as CSV to import it.`,
    )
  const csv = chosen.rows.map((row) => `${csvLine(row)}\n`).join('')
  return { format, csv, warnings, sheet: chosen.name }
}
