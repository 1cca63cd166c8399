import type { SkippedRow } from './import-records.ts'
import { readingTexts } from './reading-texts.ts'
import type { ExportFormat } from './table/table-records.ts'
import type { TableRows } from './table-rows.ts'

/** How many left-out lines are named one by one. */
export const maxListedLines = 25

/** What is said about a row that was left out, or null for one that is not worth a word. */
export function rejectReason(skipped: SkippedRow, format: ExportFormat): string | null {
  if (skipped.kind === 'unreadable') return skipped.reason
  // The preview tells about all such rows of this export in one sentence.
  if (skipped.kind === 'status') return format === 'mercury' ? null : readingTexts().status(skipped.status)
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
  return readingTexts().noneReadable(skipped, reasons, summaryLines.length, noteCount)
}
