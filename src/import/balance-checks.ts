import { currencyDecimals } from '../budget/money/money-style.ts'
import type { SummaryLine } from './import-records.ts'
import { type CheckedTable, readNote } from './reading-notes.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { cellAt } from './table/column-cells.ts'
import { normalizeHeader } from './table/fold-text.ts'
import { balanceColumn } from './table/spare-columns.ts'
import { wordPattern } from './table/word-pattern.ts'

/**
 * How the running balance of a file moves from one balance to the next one below it. There are four ways to write it:
 * oldest row first (0) or newest first (1), and each of them for an amount owed (2 and 3).
 */
export type BalanceSteps = {
  count: number
  /** For each way, the steps that move as it says, and those that move by the same amount the other way. */
  agree: number[]
  turned: number[]
}

/** The steps of the running balance, or null when the file prints too few balances to tell anything. */
export function balanceSteps({ headers, analysis, rows }: CheckedTable): BalanceSteps | null {
  const column = balanceColumn(headers, analysis.mapping)
  if (column < 0 || rows.length < 2) return null
  const balances = rows.map(({ cells }) => inUnits(parseAmount(cellAt(cells, column), analysis.decimal)))
  const places = balances.flatMap((balance, place) => (balance === null ? [] : place))
  const isFull = places.length >= 0.8 * rows.length
  if (!isFull && places.length < 3) return null

  const steps: BalanceSteps = { count: 0, agree: [0, 0, 0, 0], turned: [0, 0, 0, 0] }
  for (let at = 1; at < places.length; at++) {
    const [from, to] = [places[at - 1], places[at]]
    if (isFull && to !== from + 1) continue
    const change = balances[to]! - balances[from]!
    const lower = sumUnits(rows, from + 1, to)
    const upper = sumUnits(rows, from, to - 1)
    steps.count++
    for (const [way, expected] of [lower, -upper, -lower, upper].entries()) {
      if (change === expected) steps.agree[way]++
      else if (change === -expected) steps.turned[way]++
    }
  }
  return steps.count >= (rows.length === 2 ? 1 : 2) ? steps : null
}

/** Whole cents, or thousandths where the ledger's money has them: floating amounts do not add up exactly. */
function inUnits(amount: number | null): number | null {
  // Adding 0 makes 0 of -0.
  return amount === null ? null : Math.round(amount * 10 ** Math.max(2, currencyDecimals())) + 0
}

function sumUnits(rows: readonly { amount: number }[], first: number, last: number): number {
  let sum = 0
  for (let at = first; at <= last; at++) sum += inUnits(rows[at].amount)!
  return sum
}

/** The ways that the dates leave open: oldest first, newest first, or both. */
export function dateDirections(rows: CheckedTable['rows']): number[] {
  let [rises, falls] = [false, false]
  for (let at = 1; at < rows.length; at++) {
    if (rows[at].date > rows[at - 1].date) rises = true
    if (rows[at].date < rows[at - 1].date) falls = true
  }
  if (rises === falls) return [0, 1]
  return rises ? [0] : [1]
}

/** Whether the running balance decides which amounts are money out, whatever it decides. */
export function balanceProvesSigns(table: CheckedTable, steps = balanceSteps(table)): boolean {
  if (!steps) return false
  const telling = dateDirections(table.rows).filter(
    (way) => steps.agree[way] + steps.turned[way] >= steps.count / 2,
  )
  const verdicts = new Set(telling.map((way) => steps.agree[way] >= steps.turned[way]))
  return verdicts.size === 1
}

/** Whether every step of the running balance moves by the amounts as they were read. */
export function balancesAgree(steps: BalanceSteps | null): boolean {
  return steps?.agree.includes(steps.count) ?? false
}

const owedWords = wordPattern(['owed', 'owing', 'due', 'outstanding', 'card'])

/** The note on rows whose running balance moves the other way from their amounts. */
export function balanceBrokenNote(table: CheckedTable, steps = balanceSteps(table)): string[] {
  if (!steps) return []
  const { headers, analysis, rows } = table
  const header = normalizeHeader(headers[balanceColumn(headers, analysis.mapping)] ?? '')
  const directions = dateDirections(rows)
  const countsOwed = analysis.cardSigned || owedWords.test(header)
  const ways = countsOwed ? [...directions, ...directions.map((way) => way + 2)] : directions

  const best = ways.reduce((most, way) => (steps.agree[way] > steps.agree[most] ? way : most))
  const turned =
    steps.agree[best] >= steps.count / 2
      ? steps.turned[best]
      : Math.max(...ways.map((way) => steps.turned[way]))
  const tells = steps.agree[best] >= steps.count / 2 || turned >= steps.count / 2
  return tells && turned > 0 ? [readNote('balanceBroken', { n: turned })] : []
}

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
    const own = rows.filter((row) => row.account === account)
    return balances && own.length > 0 && !isBalanced(balances, own)
  }).length
}

/** The one opening and the one closing balance among some lines, in units; null when there is not one of each. */
function openAndClose(lines: readonly SummaryLine[]): [open: number, close: number] | null {
  const balances = (kind: SummaryLine['kind']) =>
    lines.filter((line) => line.kind === kind && line.amount !== null).map(({ amount }) => inUnits(amount)!)
  const [open, close] = [balances('open'), balances('close')]
  return open.length === 1 && close.length === 1 ? [open[0], close[0]] : null
}

// A balance owed can be written without its sign, and grows with what is spent.
function isBalanced([open, close]: [number, number], rows: CheckedTable['rows']): boolean {
  const sum = sumUnits(rows, 0, rows.length - 1)
  const [openSize, closeSize] = [Math.abs(open), Math.abs(close)]
  return [open + sum, open - sum].includes(close) || [openSize + sum, openSize - sum].includes(closeSize)
}

/** Whether the file's own lines prove that it was read whole and with the right signs. */
export function provedBySummaryLines(lines: readonly SummaryLine[], notes: readonly string[]): boolean {
  const has = (kind: SummaryLine['kind']) => lines.some((line) => line.kind === kind && line.amount !== null)
  return has('open') && has('close') && !notes.some((note) => note.startsWith('statementUnbalanced'))
}
