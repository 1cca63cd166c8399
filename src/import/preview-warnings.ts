/*
 * Collects the warnings shown before an import, in a fixed order. Each helper answers null when it
 * has nothing to say, and the list keeps only strings. Some are finished sentences, others a code,
 * a bar and JSON with the values to fill in.
 */
import { moneyStyle } from '../budget/money/money-style.ts'
import type { BankTable } from './bank-table.ts'
import type { RejectedLine } from './import-records.ts'
import { noneReadableMessage } from './left-out-lines.ts'
import { readingTexts } from './reading-texts.ts'
import { lineInFile } from './table/read-table.ts'
import type { Delimiter, TableAnalysis, TableRead } from './table/table-records.ts'
import type { TableRows } from './table-rows.ts'

/**
 * What the person should know about a table before its import: sentences, or codes of the window's notes with what is
 * filled in there.
 */
export function previewWarnings(
  { table, analysis }: BankTable,
  rows: TableRows,
  missing: readonly string[],
): string[] {
  return [
    noneReadableMessage(rows),
    ...missing,
    analysis.format === 'mercury' && analysis.mapping.status >= 0 && readingTexts().failedRows,
    leftOutWarning(rows.leftOut, rows.rejected),
    roundedWarning(rows.usable.filter(({ row }) => row.rounded).length),
    headingWarning(table),
    delimiterWarning(table.delimiter, analysis.decimal),
  ].filter((warning) => typeof warning === 'string')
}

function leftOutWarning(count: number, listed: readonly RejectedLine[]): string | null {
  // At most three lines are quoted, and the last argument says whether there are more: with five
  // listed, three are passed along with true.
  return listed.length === 0 ? null : readingTexts().leftOut(count, listed.slice(0, 3), listed.length > 3)
}

function roundedWarning(count: number): string | null {
  if (count === 0) return null
  return `amountsRounded|${JSON.stringify({ n: count, currency: moneyStyle().currency })}`
}

function headingWarning(table: TableRead): string | null {
  if (table.preamble === 0) return null
  const line = lineInFile(table, table.preamble + 1)
  return `headingLines|${JSON.stringify({ n: line - 1, line })}`
}

function delimiterWarning(delimiter: Delimiter, decimal: TableAnalysis['decimal']): string | null {
  // A comma is the expected delimiter and needs no warning. The second argument tells whether the
  // decimal sign is a comma.
  return delimiter === ',' ? null : readingTexts().delimited(delimiter, decimal === ',')
}
