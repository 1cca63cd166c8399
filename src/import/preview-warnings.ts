import { moneyStyle } from '../budget/money/money-style.ts'
import type { BankTable } from './bank-table.ts'
import type { RejectedLine } from './import-records.ts'
import { noneReadableMessage } from './left-out-lines.ts'
import { depositListMessage } from './table/summary-lines.ts'
import type { Delimiter, TableAnalysis } from './table/table-records.ts'
import type { TableRows } from './table-rows.ts'

export const collisionWarning =
  'The columns could not be told apart: the date, description and amount all landed in one column. The file is not separated the way its header suggests, so nothing can be imported from it.'

/** The warnings about columns that were not found. */
export function columnWarnings(missing: readonly string[]): string[] {
  return missing.map((column) => `No ${column} column was found. Pick it below.`)
}

/** What the person should know about a table before its import, in whole sentences. */
export function previewWarnings(
  { table, headers, analysis }: BankTable,
  rows: TableRows,
  missing: readonly string[],
): string[] {
  return [
    nothingToImport(headers, rows),
    ...missing,
    analysis.cardSigned &&
      'This file writes a purchase as a positive amount and a payment as a negative one, as a card statement does, so Orvel reads the purchases as money out.',
    analysis.format === 'mercury' &&
      analysis.mapping.status >= 0 &&
      'Mercury rows marked failed or cancelled will be left out.',
    leftOutWarning(rows.leftOut, rows.rejected),
    roundedWarning(rows.usable.filter(({ row }) => row.rounded).length),
    headingWarning(table.preamble),
    delimiterWarning(table.delimiter, analysis.decimal),
  ].filter((warning) => typeof warning === 'string')
}

/** Why nothing of a table can be imported; null when something can. */
export function nothingToImport(headers: readonly string[], rows: TableRows): string | null {
  return depositListMessage(headers) ?? noneReadableMessage(rows)
}

function leftOutWarning(count: number, listed: readonly RejectedLine[]): string | null {
  if (listed.length === 0) return null
  const named = listed.slice(0, 3).map(({ line, reason }) => `line ${line} (${reason})`)
  const more = listed.length > 3 ? ', and more' : ''
  return `${count} ${count === 1 ? 'row is' : 'rows are'} left out: ${named.join(', ')}${more}.`
}

function roundedWarning(count: number): string | null {
  if (count === 0) return null
  const amounts = count === 1 ? 'amount has' : 'amounts have'
  return `${count} ${amounts} more decimals than ${moneyStyle().currency} carries and will be rounded to its smallest unit.`
}

function headingWarning(count: number): string | null {
  if (count === 0) return null
  const lines = count === 1 ? 'line is' : `${count} lines are`
  return `The first ${lines} not transactions (the bank's heading), so the table starts at line ${count + 1}.`
}

const delimiterNames = { ';': 'semicolon', '|': 'pipe', '\t': 'tab' }

function delimiterWarning(delimiter: Delimiter, decimal: TableAnalysis['decimal']): string | null {
  if (delimiter === ',') return null
  return `Read as ${delimiterNames[delimiter]}-separated${decimal === ',' ? ', with a decimal comma' : ''}.`
}
