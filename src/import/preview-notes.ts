/*
 * Holds the rows that were read against the file's own evidence: running balance, summary lines,
 * statuses, dates and signs. The balance steps are worked out once and shared by the checks that
 * need them. What comes out is a list of note codes for the window and, where a widened reading
 * was found, whether the file's figures bear it out. The table rows must have been read before,
 * and nothing here changes them.
 */
import { balanceLineNote } from './balance-lines.ts'
import type { BankTable } from './bank-table.ts'
import type { CsvAnalysis, ImportOptions } from './import-records.ts'
import { isCutShort } from './import-row.ts'
import { otherDateColumns } from './other-dates.ts'
import {
  amountsWholeNote,
  type CheckedTable,
  decimalUnprovedNote,
  readNote,
  twoDatesNote,
  unknownStatusNote,
} from './reading-notes.ts'
import { balanceBrokenNote, balanceProvesSigns, balanceSteps, balancesAgree } from './running-balance.ts'
import { flagNote, signNote } from './sign-check.ts'
import { provedBySummaryLines, summaryLineNotes } from './summary-line-checks.ts'
import { cellAt, countWhere } from './table/column-cells.ts'
import { foldText } from './table/fold-text.ts'
import type { TableRows } from './table-rows.ts'
import { mentionsPending } from './unbooked-rows.ts'
import { findUnderstudies } from './understudies.ts'
import { readingWidenedCheck } from './widened-reading.ts'

/** Checks what was read against all that the file says of itself, and tells the person what to look at. */
export function checkReading(
  text: string,
  bankTable: BankTable,
  tableRows: TableRows,
  options: ImportOptions,
  fileCurrency: string | null,
): Pick<CsvAnalysis, 'readingCheck'> & { notes: string[] } {
  const { table, headers, analysis } = bankTable
  const rows = tableRows.usable
  const checked: CheckedTable = { headers, analysis, rows }
  // A column below 0 is no pick, so a mapping of nothing but -1 still gets the checks that are
  // skipped for picked columns.
  const picksColumns = Object.values(options.mapping ?? {}).some((column) => column >= 0)

  const steps = balanceSteps(checked)
  const balanceNote = balanceBrokenNote(checked, steps)
  const balanceProves = balanceProvesSigns(rows, steps)
  const summaryNotes = summaryLineNotes(tableRows.summaryLines, rows)
  // Two ways to a proof: the balance confirms the signs and has no broken step to report, or the
  // summary lines agree with the rows.
  const proved =
    (balanceProves && balanceNote === null) || provedBySummaryLines(tableRows.summaryLines, summaryNotes)
  // There is nothing to compare when the person picked the columns, when there are no rows, or
  // when the analysis has `onlyTransactions` set.
  const widened =
    picksColumns || analysis.onlyTransactions || rows.length === 0
      ? null
      : readingWidenedCheck(text, options, table, analysis, rows)

  const { pendingCount, statuses } = bookingStates(bankTable, tableRows)
  const unnamed = countWhere(rows, ({ row }) => row.merchant.trim() !== '' && !/\p{L}/u.test(row.merchant))
  const accounts = rows.map(({ cells }) => cellAt(cells, analysis.mapping.account))
  const cutAccount = accounts.find(isCutShort)
  const otherDates = otherDateColumns(checked)
  // Our own export holds the amounts as the ledger does.
  const doubtsAmounts = analysis.format !== 'orvel'
  // Notes come out in this order. A check that does not apply yields false, null or undefined,
  // which the filter at the end drops. The note on balance lines is asked for only when the
  // running balance has none of its own.
  const notes = [
    analysis.headerless ? 'headerless' : analysis.nameFromValues && 'nameFromValues',
    flagNote(checked),
    tableRows.noteCount > 0 && 'noteLines',
    cutAccount && readNote('accountsCutShort', { number: cutAccount }),
    ...summaryNotes,
    pendingCount > 0 && readNote('pendingCounted', { n: pendingCount }),
    twoDatesNote(checked, otherDates),
    balanceNote ?? balanceLineNote(table, checked),
    doubtsAmounts && signNote(checked, balanceProves, options.cardSigned === false),
    doubtsAmounts && amountsWholeNote(checked, fileCurrency),
    doubtsAmounts && decimalUnprovedNote(checked, fileCurrency),
    unknownStatusNote(statuses),
    unnamed > 0 && readNote('namesNoLetters', { n: unnamed }),
    ...(picksColumns || analysis.headerless
      ? []
      : findUnderstudies(checked, otherDates, balancesAgree(steps))),
    widened && !proved && `readingWidened${widened}`,
  ].filter((note) => typeof note === 'string')
  // A proved widening adds no note but is still reported here, with `proved` true.
  return { notes, ...(widened && { readingCheck: { widened, proved } }) }
}

/** How many rows are not booked yet, and the folded statuses of the others. */
function bookingStates(
  { analysis: { mapping } }: BankTable,
  { usable }: TableRows,
): { pendingCount: number; statuses: string[] } {
  // A row is pending by its own flag or by words in its cells. Of ten rows with two flagged and
  // one more that only says so, seven are booked and `pendingCount` is 3.
  const booked = usable.filter(({ row, cells }) => !row.pending && !mentionsPending(cells, mapping))
  // Below 0 there is no status column. Pending rows are left out, so their statuses are not
  // reported as unknown.
  const statuses =
    mapping.status < 0 ? [] : booked.map(({ cells }) => foldText(cellAt(cells, mapping.status)))
  return { pendingCount: usable.length - booked.length, statuses }
}
