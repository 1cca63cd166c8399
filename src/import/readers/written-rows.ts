import { csvCell, normalizeAmount, type StatementRow, statementHeader } from './statement-csv.ts'

/** The table of a statement whose texts and references stay as the file writes them. */
export function writtenRowsCsv(rows: readonly StatementRow[]): string {
  const lines = rows.map((row) =>
    [
      row.date,
      // A row without any text would be left out of the import.
      row.description || 'Transaction',
      row.merchant,
      row.amount,
      row.account,
      row.sourceRef,
    ]
      .map(csvCell)
      .join(','),
  )
  return [statementHeader, ...lines, ''].join('\n')
}

/** The amount that a text of the file writes, or null. No amount is as long as the texts that a broken file holds. */
export function writtenAmount(text: string): string | null {
  if (text === '' || text.length > 60) return null
  return normalizeAmount(text) ?? normalizeAmount(plainNumber(text))
}

/** The number in "R$ 12,50", "1'234.50" (Switzerland) and "1,23,456.50" (India). */
function plainNumber(text: string): string {
  const number = text.replace(/['’\s]|[A-Z]{0,3}\p{Sc}/gu, '')
  return /^[+-]?\d\d?(?:,\d\d)+,\d{3}(?:\.\d*)?$/.test(number) ? number.replaceAll(',', '') : number
}

/** Says how many entries of the file are missing among its rows; nothing when none is. */
export function leftOutWarnings(count: number, entry: string, entries: string): string[] {
  if (count === 0) return []
  return count === 1
    ? [`1 ${entry} was left out because it could not be read.`]
    : [`${count} ${entries} were left out because they could not be read.`]
}
