import type { CheckedRow, RejectedLine, SummaryLine } from './import-records.ts'
import { readImportRow } from './import-row.ts'
import { maxListedLines, rejectReason } from './left-out-lines.ts'
import type { TableAnalysis, TableRead } from './table/table-records.ts'

/** The rows of a table, sorted into transactions and what is none. */
export type TableRows = {
  usable: CheckedRow[]
  skipped: number
  /** How many left-out lines are worth a word; the first of them are listed. */
  leftOut: number
  rejected: RejectedLine[]
  noteCount: number
  summaryLines: SummaryLine[]
  /** What the notes, balances and totals say. */
  remarks: string[]
}

/** Reads every row under the header. The preview and the import both do it here, so that one shows what the other writes. */
export function readTableRows(table: TableRead, analysis: TableAnalysis, account: string): TableRows {
  const rows: TableRows = {
    usable: [],
    skipped: 0,
    leftOut: 0,
    rejected: [],
    noteCount: 0,
    summaryLines: [],
    remarks: [],
  }
  const linesAbove = table.preamble + (table.headerless ? 0 : 1)
  for (let at = 1; at < table.rows.length; at++) {
    const cells = table.rows[at]
    const { row, skipped } = readImportRow(cells, analysis, account)
    if (row) {
      rows.usable.push({ row, cells })
      continue
    }
    rows.skipped++
    if (skipped.kind === 'note') rows.noteCount++
    if (skipped.kind === 'summary') rows.summaryLines.push(skipped.line)
    if (skipped.kind === 'note' || skipped.kind === 'summary') rows.remarks.push(cells.join(' '))
    const reason = rejectReason(skipped, analysis.format)
    if (reason !== null) listLine(rows, { line: at + linesAbove, reason, text: cells.join(table.delimiter) })
  }
  return rows
}

/** Counts a left-out line and lists it while there is room. */
export function listLine(rows: Pick<TableRows, 'leftOut' | 'rejected'>, line: RejectedLine): void {
  rows.leftOut++
  if (rows.rejected.length < maxListedLines) rows.rejected.push({ ...line, text: line.text.slice(0, 80) })
}
