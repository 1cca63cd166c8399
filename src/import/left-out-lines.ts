import type { SkippedRow } from './import-records.ts'
import type { ExportFormat } from './table/table-records.ts'
import type { TableRows } from './table-rows.ts'

/** How many left-out lines are named one by one. */
export const maxListedLines = 25

/** What is said about a row that was left out, or null for one that is not worth a word. */
export function rejectReason(skipped: SkippedRow, format: ExportFormat): string | null {
  if (skipped.kind === 'unreadable') return skipped.reason
  // The preview tells about all such rows of this export in one sentence.
  if (skipped.kind === 'status') return format === 'mercury' ? null : `marked "${skipped.status}"`
  return null
}

/** Why none of the rows of a table can be imported; null when one can, or when there are none. */
export function noneReadableMessage({
  usable,
  skipped,
  rejected,
  noteCount,
  summaryLines,
}: TableRows): string | null {
  if (skipped === 0 || usable.length > 0) return null
  const reasons = [...new Set(rejected.map(({ reason }) => reason))]
  const parts = [
    reasons.slice(0, 3).join(', ') + (reasons.length > 3 ? ', and more' : ''),
    counted(
      summaryLines.length,
      "line is the file's own balance or total",
      "lines are the file's own balances or totals",
    ),
    counted(noteCount, 'line has no date and no amount', 'lines have no date and no amount'),
  ].filter((part) => part !== '')
  const rows =
    skipped === 1
      ? 'The one row under the header could not'
      : `None of the ${skipped} rows under the header could`
  const why = parts.length > 0 ? ` (${parts.join('; ')})` : ''
  return `${rows} be read as a transaction${why}, so nothing can be imported from this file. Check the columns below, or export the file again from the bank.`
}

function counted(count: number, one: string, many: string): string {
  if (count === 0) return ''
  return count === 1 ? `one ${one}` : `${count} ${many}`
}
