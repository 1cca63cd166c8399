import { nameAsGiven, readGivenNames } from '../budget/ledger/given-names.ts'
import { earlierLines } from './earlier-lines.ts'
import type { FileAccount } from './file-accounts.ts'
import type { CheckedRow, RejectedLine, SummaryLine } from './import-records.ts'
import { readImportRow } from './import-row.ts'
import { maxListedLines, rejectReason } from './left-out-lines.ts'
import { namePayees } from './payee.ts'
import { movesBalance } from './running-balance.ts'
import { isNameless } from './split-accounts.ts'
import { isBareBalance } from './summary-line.ts'
import { lineInFile } from './table/read-table.ts'
import type { TableAnalysis, TableRead } from './table/table-records.ts'
import { isSame } from './table/value-columns.ts'
import { markListedRows } from './unbooked-rows.ts'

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

/**
 * Reads every row under the header. The preview and the import both do it here, so that one shows what the other writes.
 * Rows that name no account get this one, or theirs from `nameAccount`. `file` tells of which account the earlier rows
 * are that help to name the payees.
 */
export function readTableRows(
  table: TableRead,
  analysis: TableAnalysis,
  account = '',
  file: Pick<FileAccount, 'key'> | null = null,
): TableRows {
  const rows: TableRows = {
    usable: [],
    skipped: 0,
    leftOut: 0,
    rejected: [],
    noteCount: 0,
    summaryLines: [],
    remarks: [],
  }
  for (let at = 1; at < table.rows.length; at++) {
    const cells = table.rows[at]
    if (isBareBalance(cells, table)) {
      rows.skipped++
      rows.summaryLines.push({ kind: 'other', label: cells.join(' '), amount: null, date: null, account })
      continue
    }
    let read = readImportRow(cells, analysis, account)
    if (read.skipped?.kind === 'summary' && movesBalance(table.rows, at, analysis)) {
      read = readImportRow(cells, { ...analysis, onlyTransactions: true }, account)
    }
    const { row, skipped } = read
    if (row) {
      rows.usable.push({ row, cells })
      continue
    }
    rows.skipped++
    if (skipped.kind === 'note') rows.noteCount++
    if (skipped.kind === 'summary') rows.summaryLines.push(skipped.line)
    if (skipped.kind === 'note' || skipped.kind === 'summary') rows.remarks.push(cells.join(' '))
    const reason = rejectReason(skipped, analysis.format)
    if (reason !== null)
      listLine(rows, table, { line: at + linesAbove(table), reason, text: cells.join(table.delimiter) })
  }
  // Bank sync names who was paid.
  if (analysis.format === 'generic' && analysis.mapping.pfc < 0) {
    addOtherTexts(rows.usable, analysis)
    const paid = rows.usable.map(({ row }) => row)
    const named = new Set(paid.map((row) => row.account).filter((name) => !isNameless(name)))
    namePayees([...paid, ...(file ? earlierLines(file, named) : [])])
  }
  if (!analysis.onlyTransactions) leaveOutTotal(rows)
  if (analysis.listsPending) markListedRows(rows.usable, analysis)
  return rows
}

/** A last row called "Total" can be a filling station. It is none when it holds what all rows above come to. */
function leaveOutTotal(rows: TableRows): void {
  const last = rows.usable.at(-1)?.row
  if (!last || rows.usable.length < 3 || !/^total:?$/i.test(last.name)) return
  const sum = rows.usable.slice(0, -1).reduce((all, { row }) => all + row.amount, 0)
  if (!isSame(Math.abs(sum), Math.abs(last.amount))) return
  rows.usable.pop()
  rows.skipped++
  const { name, amount, date, account } = last
  rows.summaryLines.push({ kind: 'other', label: name, amount, date, account })
}

/** Gives rows that name no account this one, and the balances among them too. */
export function nameAccount({ usable, summaryLines }: TableRows, name: string): void {
  const nameless = [...usable.map(({ row }) => row), ...summaryLines].filter(({ account }) =>
    isNameless(account),
  )
  for (const [currency, ofCurrency] of Map.groupBy(nameless, ({ account }) => account)) {
    // That of one currency can have been renamed alone.
    const account = currency === '' ? name : nameAsGiven(name + currency, readGivenNames())
    for (const each of ofCurrency) each.account = account
  }
}

/** The line of the file, counted from 1, that a row of the table stands on. */
export function lineOfRow(table: TableRead, row: string[]): number {
  return lineInFile(table, table.rows.indexOf(row) + linesAbove(table))
}

function linesAbove({ preamble, headerless }: TableRead): number {
  return preamble + (headerless ? 0 : 1)
}

/** Counts a left-out line and lists it while there is room. Lines without text are still to be counted in its number. */
export function listLine(
  rows: Pick<TableRows, 'leftOut' | 'rejected'>,
  table: TableRead,
  { line, reason, text }: RejectedLine,
): void {
  rows.leftOut++
  if (rows.rejected.length >= maxListedLines) return
  rows.rejected.push({ line: lineInFile(table, line), reason, text: text.slice(0, 80) })
}

/** Cells that no field took can be all that tells what a row is. One text throughout the file tells nothing. */
function addOtherTexts(usable: readonly CheckedRow[], { mapping }: TableAnalysis): void {
  if (usable.length === 0) return
  const taken = new Set([
    mapping.date,
    mapping.amount,
    mapping.debit,
    mapping.credit,
    mapping.account,
    mapping.status,
  ])
  const columns = Array.from(usable[0].cells.keys()).filter((col) => {
    if (taken.has(col)) return false
    const cells = usable.map(({ cells }) => cells[col] ?? '')
    return cells.some((cell) => /\p{L}{2}/u.test(cell)) && (usable.length < 3 || new Set(cells).size > 1)
  })
  for (const { row, cells } of usable) {
    row.texts = columns
      .map((col) => (cells[col] ?? '').trim())
      .filter((text) => text !== row.name && /\p{L}{2}/u.test(text))
  }
}
