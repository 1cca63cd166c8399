import { needsCsvAnalysis, type ReaderOutput } from './reader-output.ts'
import { inProcess } from './reader-process.ts'
import { sheetRows } from './sheet-rows.ts'
import { decodeText, latin1Text } from './text-decoding.ts'
import { visibleSheets, type WorkbookKind } from './workbook-file.ts'
import { countDatedAmountRows, csvLine } from './workbook-text.ts'

/** Reads the workbooks of spreadsheet programs, and the web pages that banks name .xls. The columns are found later. */
export async function readWorkbook(bytes: Uint8Array, fileName: string): Promise<ReaderOutput | null> {
  const format = workbookKind(bytes, fileName)
  if (!format) return null
  try {
    return await inProcess<ReaderOutput>(new URL(import.meta.url), 'workbookTable', bytes, format)
  } catch {
    const failure =
      format === 'xls'
        ? 'This file could not be read as an Excel workbook.'
        : 'This workbook could not be read.'
    return { format, csv: '', warnings: [`${failure} Open it in Excel or Numbers and save it as CSV.`] }
  }
}

/** What kind of workbook the file is, by its content; null for none. Only a web page is told by its name as well. */
function workbookKind(bytes: Uint8Array, fileName: string): WorkbookKind | null {
  const start = latin1Text(bytes, 4096)
  if (start.startsWith('PK\x03\x04')) {
    if (start.includes('application/vnd.oasis.opendocument.spreadsheet')) return 'ods'
    // The names of the files stand in front of each, and once more at the end.
    const names = start + latin1Text(bytes.subarray(-65_536))
    return /xl\/(?:workbook\.xml|worksheets\/)/.test(names) ? 'xlsx' : null
  }
  if (start.startsWith('\xd0\xcf\x11\xe0\xa1\xb1\x1a\xe1')) return 'xls'
  if (!/\.xlsx?$/i.test(fileName)) return null
  const text = decodeText(bytes.slice(0, 4096)).trimStart()
  return text.startsWith('<') && /<(?:table|workbook|ss:workbook|html[\s>])/i.test(text) ? 'xls-html' : null
}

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
