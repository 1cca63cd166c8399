import type { SummaryLine } from './import-records.ts'
import { type CheckedTable, readNote } from './reading-notes.ts'
import { moneyUnits } from './running-balance.ts'

/** The notes on the balances and totals that the file prints as lines of their own. */
export function summaryLineNotes(lines: readonly SummaryLine[], rows: CheckedTable['rows']): string[] {
  if (lines.length === 0) return []
  const unbalanced = countUnbalanced(lines, rows)
  return [
    readNote('summaryLines', { n: lines.length }),
    ...(unbalanced > 0 ? [readNote('statementUnbalanced', { n: unbalanced })] : []),
  ]
}

function countUnbalanced(lines: readonly SummaryLine[], rows: CheckedTable['rows']): number {
  const whole = openAndClose(lines)
  if (whole) return isBalanced(whole, rows) ? 0 : 1
  return [...new Set(lines.map(({ account }) => account))].filter((account) => {
    const balances = openAndClose(lines.filter((line) => line.account === account))
    const own = rows.filter(({ row }) => row.account === account)
    return balances && own.length > 0 && !isBalanced(balances, own)
  }).length
}

/** The one opening and the one closing balance among some lines; null when there is not one of each. */
function openAndClose(lines: readonly SummaryLine[]): [open: number, close: number] | null {
  const balances = (kind: SummaryLine['kind']) =>
    lines.flatMap((line) => (line.kind === kind && line.amount !== null ? line.amount : []))
  const [open, close] = [balances('open'), balances('close')]
  return open.length === 1 && close.length === 1 ? [open[0], close[0]] : null
}

// A balance owed can be written without its sign, and grows with what is spent.
function isBalanced(balances: [number, number], rows: CheckedTable['rows']): boolean {
  const units = moneyUnits()
  const [open, close] = balances.map(units)
  const sum = rows.reduce((total, { row }) => total + units(row.amount), 0)
  const changes = [close - open, Math.abs(close) - Math.abs(open)]
  return changes.some((change) => Math.abs(change) === Math.abs(sum))
}

/** Whether the file's own lines prove that it was read whole and with the right signs. */
export function provedBySummaryLines(lines: readonly SummaryLine[], notes: readonly string[]): boolean {
  const has = (kind: SummaryLine['kind']) => lines.some((line) => line.kind === kind && line.amount !== null)
  return has('open') && has('close') && !notes.some((note) => note.startsWith('statementUnbalanced'))
}
