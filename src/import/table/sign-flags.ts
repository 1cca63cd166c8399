import { answersByText } from '../../budget/names/answers-by-text.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { isWrittenSigned, parseAmount, writtenSide } from './cell-amounts.ts'
import { allColumns, cellAt, countWhere, filledCells, moneyColumns, sampleRows } from './column-cells.ts'
import { foldText, wordRun } from './fold-text.ts'
import { exportFormat, scoreHeader, sideOf } from './header-scores.ts'
import { newerFlagWords, newerGreekFlagWords, olderReadingMode } from './older-reading.ts'
import type { Direction, ImportField, MappedTable, SignFlag } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

// First letters of words such as Avere, Borç and Terhelés: the header has to name them.
const letterFlags = new Map<string, Direction>([
  ['a', 'in'],
  ['j', 'in'],
  ['b', 'out'],
  ['t', 'out'],
])
const directions = new Map<string, Direction>([
  ...letterFlags,
  ...bankPhrases('sign-out').map((word) => [foldText(word), 'out'] as const),
  ...bankPhrases('sign-in').map((word) => [foldText(word), 'in'] as const),
])
// A refund can be filed as an expense, so these say nothing beside amounts with signs.
const filingWords = new Set(bankPhrases('sign-budget').map(foldText))
const budgetWords = new Set([...filingWords, '支出', '收入'])
// Neither earned nor spent, but moved between accounts of one's own.
const neutralWords = bankPhrases('sign-neutral').map(foldText)
// A bank says "transfer" of money that people send each other, too; a budget, of nothing else.
const moveWords = wordPattern(bankPhrases('sign-moved').map(foldText))

// No pair of flag words is as long.
const longestFlag = 40

/** What a cell such as "D", "Haben" or "Debit/D" says about its row: money in, money out, or nothing. */
export function flagDirection(cell: string): Direction | null {
  return wordsDirection(cell) ?? writtenSide(cell)
}

function wordsDirection(cell: string): Direction | null {
  if (cell.length > longestFlag) return null
  const flag = flagText(cell)
  const direction = wordDirection(flag)
  if (direction !== null || olderReadingMode()) return direction
  const words = flag.split(/[\s/]+/)
  const first = wordDirection(words[0])
  return words.length === 2 && first === wordDirection(words[1]) ? first : null
}

const flagText = answersByText((cell) => foldText(cell).replace(/\.$/, ''))

function wordDirection(word: string): Direction | null {
  if (olderReadingMode() && (newerFlagWords.has(word) || newerGreekFlagWords.has(word))) return null
  return directions.get(word) ?? sideOf(word)
}

/** Whether a flag says what was earned or spent, as budgets do. */
export function isBudgetFlag(cell: string): boolean {
  return budgetWords.has(flagText(cell))
}

/** Whether a flag says that money was neither earned nor spent. In a budget, a transfer is neither. */
export function isMoveFlag(cell: string, isBudget: boolean): boolean {
  if (cell.length > longestFlag) return false
  const flag = flagText(cell)
  return neutralWords.includes(flag) || (isBudget && moveWords.test(flag))
}

const fieldsWithoutFlags: readonly ImportField[] = [
  ...(['date', 'amount', 'debit', 'credit', 'description', 'merchant'] as const),
  ...(['category', 'categoryGroup', 'account', 'notes'] as const),
]

type FoundFlag = Pick<SignFlag, 'col' | 'unmarked'>

/** The column that tells money in from money out beside amounts without a sign. */
export function flagColumn({ headers, rows, mapping }: MappedTable): FoundFlag {
  let oneSided: FoundFlag = { col: -1, unmarked: null }
  const money = moneyColumns(mapping)
  // The signs of our own export are the ledger's.
  if (money.length === 0 || exportFormat(headers) === 'orvel') return oneSided
  const sample = sampleRows(rows).filter(
    (row) =>
      money.some((col) => cellAt(row, col) !== '') && (mapping.date < 0 || cellAt(row, mapping.date) !== ''),
  )
  if (marksMoneyIn(filledCells(sample, mapping.amount))) return { col: mapping.amount, unmarked: 'out' }
  const taken = new Set(fieldsWithoutFlags.map((field) => mapping[field]))
  const says = (col: number) => {
    const cells = filledCells(sample, col)
    const isFull = cells.length > 0 && cells.length >= 0.9 * sample.length
    return isFull && tellsDirections(headers[col] ?? '', cells, sample, mapping.amount)
  }
  for (const col of allColumns(headers, sample)) {
    if (taken.has(col) || saysOther(headers[col] ?? '')) continue
    if (says(col)) return { col, unmarked: null }
    const cells = filledCells(sample, col)
    const isSparse = cells.length > 0 && cells.length < 0.9 * sample.length
    if (oneSided.col < 0 && isSparse && marksOneDirection(cells)) {
      oneSided = { col, unmarked: flagDirection(cells[0]) === 'in' ? 'out' : 'in' }
    }
  }
  // A savings book describes its rows as deposits and withdrawals, and no more.
  const { description } = mapping
  const isBook = oneSided.col < 0 && says(description) && !signsOf(sample, mapping.amount)[0]
  return isBook ? { col: description, unmarked: null } : oneSided
}

/** Whether a column tells something else, in words that can read as a flag. */
function saysOther(header: string): boolean {
  return headerSays(header, 'status', 'currency', 'account-currency') || scoreHeader(header, 'pending') > 0
}

/** Whether amounts say "CR" where money came in, and nothing where it went out. */
function marksMoneyIn(amounts: readonly string[]): boolean {
  const marked = countWhere(amounts, (cell) => writtenSide(cell) === 'in')
  return marked > 0 && marked < amounts.length && !amounts.some(isWrittenSigned)
}

function marksOneDirection(cells: readonly string[]): boolean {
  const first = wordsDirection(cells[0])
  return cells.every((cell) => oneSidedFlags.has(flagText(cell)) && wordsDirection(cell) === first)
}

const oneSidedFlags = new Set(['cr', 'dr', 'credit', 'debit'])

function tellsDirections(
  header: string,
  cells: readonly string[],
  rows: readonly string[][],
  amountCol: number,
): boolean {
  const isBudget = cells.some(isBudgetFlag)
  const moves = countWhere(cells, (cell) => isMoveFlag(cell, isBudget))
  const flags = cells.filter((cell) => wordsDirection(cell) !== null && !isMoveFlag(cell, isBudget))
  if (flags.length === 0 || flags.length + moves < 0.9 * cells.length) return false
  const values = new Set(flags.map(flagText))
  const said = new Set(flags.map(wordsDirection))
  if (values.size > 2 || said.size < values.size) return false
  if ([...values].some((value) => letterFlags.has(value)) && !namesLetters(foldText(header), values))
    return false
  const [negative, positive] = signsOf(rows, amountCol)
  if ([...values].some((value) => filingWords.has(value))) return !negative
  return said.size === 2 || !(negative && positive)
}

function namesLetters(header: string, letters: ReadonlySet<string>): boolean {
  return (
    ['segno', 'signo', 'sign'].includes(header) ||
    [...letters].every((letter) => wordRun(header).includes(` ${letter}`))
  )
}

/** Whether a column holds amounts below zero, and above. */
function signsOf(rows: readonly string[][], col: number): [negative: boolean, positive: boolean] {
  const amounts = rows.map((row) => parseAmount(cellAt(row, col)) ?? 0)
  return [amounts.some((amount) => amount < 0), amounts.some((amount) => amount > 0)]
}
