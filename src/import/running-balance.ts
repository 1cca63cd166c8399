import { currencyDecimals } from '../budget/money/money-style.ts'
import { type CheckedTable, readNote } from './reading-notes.ts'
import { isOwedBalance } from './table/card-signs.ts'
import { parseAmount } from './table/cell-amounts.ts'
import { cellAt, countWhere } from './table/column-cells.ts'
import { readRowAmount } from './table/row-amount.ts'
import { balanceColumn } from './table/spare-columns.ts'
import type { TableAnalysis } from './table/table-records.ts'
import { isSame } from './table/value-columns.ts'

/**
 * How the running balance of a file moves from one balance to the next one below it. There are four ways to write it:
 * oldest row first (0) or newest first (1), and each of them for an amount owed (2 and 3).
 */
type BalanceSteps = {
  count: number
  /** For each way, the steps that move as it says, and those that move by the same amount the other way. */
  agree: number[]
  turned: number[]
}

/** The steps of the running balance, or null when the file prints too few balances to tell anything. */
export function balanceSteps({ headers, analysis, rows }: CheckedTable): BalanceSteps | null {
  const column = balanceColumn(headers, analysis.mapping)
  if (column < 0 || rows.length < 2) return null
  const balances = rows.map(({ cells }) => parseAmount(cellAt(cells, column), analysis.decimal))
  const filled = countWhere(balances, (balance) => balance !== null)
  const isFull = filled >= 0.8 * rows.length
  if (!isFull && filled < 3) return null

  const units = moneyUnits()
  const steps: BalanceSteps = { count: 0, agree: [0, 0, 0, 0], turned: [0, 0, 0, 0] }
  // The row with the balance before, and what the rows without one moved since.
  let last: { balance: number; amount: number } | null = null
  let between = 0
  for (const [at, { row }] of rows.entries()) {
    const amount = units(row.amount)
    if (balances[at] === null) {
      between += amount
      // Where nearly every row has its balance, only neighbours are compared.
      if (isFull) last = null
      continue
    }
    const balance = units(balances[at])
    if (last) addStep(steps, balance - last.balance, between + amount, last.amount + between)
    last = { balance, amount }
    between = 0
  }
  return steps.count >= (rows.length === 2 ? 1 : 2) ? steps : null
}

/** Adds a step, given the amounts without the row it starts from (`lower`) and without the one it ends at (`upper`). */
function addStep(steps: BalanceSteps, change: number, lower: number, upper: number): void {
  steps.count++
  for (let way = 0; way < 4; way++) {
    const amount = way === 0 || way === 2 ? lower : upper
    const expected = way === 0 || way === 3 ? amount : -amount
    if (change === expected) steps.agree[way]++
    else if (change === -expected) steps.turned[way]++
  }
}

/**
 * Whether a row of a table, its header first, moves the running balance by its amount. Transactions do; lines that tell
 * a balance or a total do not.
 */
export function movesBalance(rows: readonly string[][], at: number, analysis: TableAnalysis): boolean {
  const column = balanceColumn(rows[0], analysis.mapping)
  const balanceAt = (row: number) =>
    row > 0 ? parseAmount(cellAt(rows[row] ?? [], column), analysis.decimal) : null
  const balance = column < 0 ? null : balanceAt(at)
  const { amount } = readRowAmount(rows[at], analysis)
  // From nothing, an opening balance seems to move it as well.
  if (balance === null || !amount || isSame(Math.abs(balance), Math.abs(amount))) return false
  return [balanceAt(at - 1), balanceAt(at + 1)].some(
    (other) => other !== null && isSame(Math.abs(balance - other), Math.abs(amount)),
  )
}

/** Turns amounts into whole cents, or thousandths where the ledger's money has them: others do not add up exactly. */
export function moneyUnits(): (amount: number) => number {
  const unit = 10 ** Math.max(2, currencyDecimals())
  return (amount) => Math.round(amount * unit)
}

/** The ways that the dates leave open: oldest first, newest first, or both. */
export function dateDirections(rows: CheckedTable['rows']): number[] {
  let [rises, falls] = [false, false]
  for (let at = 1; at < rows.length; at++) {
    const [before, date] = [rows[at - 1].row.date, rows[at].row.date]
    if (date > before) rises = true
    if (date < before) falls = true
  }
  if (rises === falls) return [0, 1]
  return rises ? [0] : [1]
}

/** Whether the running balance decides which amounts are money out, whatever it decides. */
export function balanceProvesSigns(rows: CheckedTable['rows'], steps: BalanceSteps | null): boolean {
  if (!steps) return false
  const telling = dateDirections(rows).filter(
    (way) => steps.agree[way] + steps.turned[way] >= steps.count / 2,
  )
  const verdicts = new Set(telling.map((way) => steps.agree[way] >= steps.turned[way]))
  return verdicts.size === 1
}

/** Whether every step of the running balance moves by the amounts as they were read. */
export function balancesAgree(steps: BalanceSteps | null): boolean {
  return steps?.agree.includes(steps.count) ?? false
}

/** The note on rows whose running balance moves the other way from their amounts. */
export function balanceBrokenNote(
  { headers, analysis, rows }: CheckedTable,
  steps: BalanceSteps | null,
): string | null {
  if (!steps) return null
  const header = headers[balanceColumn(headers, analysis.mapping)] ?? ''
  const directions = dateDirections(rows)
  const countsOwed = analysis.cardSigned || isOwedBalance(header)
  const ways = countsOwed ? [...directions, ...directions.map((way) => way + 2)] : directions

  const best = ways.reduce((most, way) => (steps.agree[way] > steps.agree[most] ? way : most))
  const turned =
    steps.agree[best] >= steps.count / 2
      ? steps.turned[best]
      : Math.max(...ways.map((way) => steps.turned[way]))
  const tells = steps.agree[best] >= steps.count / 2 || turned >= steps.count / 2
  return tells && turned > 0 ? readNote('balanceBroken', { n: turned }) : null
}
