import { answersByText } from '../../budget/names/answers-by-text.ts'
import { parseAmount } from './cell-amounts.ts'
import { allColumns, cellAt, countWhere, filledCells, moneyColumns, sampleRows } from './column-cells.ts'
import { foldText, holdsWord } from './fold-text.ts'
import { newerFlagWords, newerGreekFlagWords, olderReadingMode } from './older-reading.ts'
import type { ColumnMapping, Direction, ImportField, SignFlag } from './table-records.ts'

// Written as they fold.
const debitFlagWords =
  'debit d dr db deb af soll s o out outflow kiadas uitgave lastschrift belastung debet withdrawal debito cargo ' +
  'addebito 借 借方 支出 χ χρεωση'
const creditFlagWords =
  'credit c cr k kredit bij haben h i in inflow bevetel inkomst gutschrift deposit credito abono accredito 贷 贷方 ' +
  '收入 π πιστωση'

const directions = new Map<string, Direction>([
  ...debitFlagWords.split(' ').map((word) => [word, 'out'] as const),
  ...creditFlagWords.split(' ').map((word) => [word, 'in'] as const),
])

// No pair of flag words is as long.
const longestFlag = 40

/** What a cell such as "D", "Haben" or "Debit/D" says about its row: money in, money out, or nothing. */
export function flagDirection(cell: string): Direction | null {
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
  return directions.get(word) ?? null
}

// What these hold says something else, in words that can read as a flag.
const flagExcludedHeaders = [
  ...['status', 'statut', 'state', 'cleared', 'reconciled', 'pending'],
  ...['currency', 'devise', 'wahrung', 'munt'],
]

const fieldsWithoutFlags: readonly ImportField[] = [
  ...(['date', 'amount', 'debit', 'credit', 'description', 'merchant'] as const),
  ...(['category', 'categoryGroup', 'account', 'notes'] as const),
]

type FoundFlag = Pick<SignFlag, 'col' | 'unmarked'>

/** The column that tells money in from money out beside amounts without a sign. */
export function flagColumn(
  headers: readonly string[],
  rows: readonly string[][],
  mapping: ColumnMapping,
): FoundFlag {
  let oneSided: FoundFlag = { col: -1, unmarked: null }
  if (moneyColumns(mapping).length === 0) return oneSided
  const sample = sampleRows(rows)
  const taken = new Set(fieldsWithoutFlags.map((field) => mapping[field]))
  for (const col of allColumns(headers, sample)) {
    if (taken.has(col) || isExcluded(headers[col] ?? '')) continue
    const cells = filledCells(sample, col)
    if (cells.length === 0) continue
    if (cells.length >= 0.9 * sample.length) {
      if (tellsDirections(cells, sample, mapping.amount)) return { col, unmarked: null }
    } else if (oneSided.col < 0 && marksOneDirection(cells)) {
      oneSided = { col, unmarked: flagDirection(cells[0]) === 'in' ? 'out' : 'in' }
    }
  }
  return oneSided
}

function isExcluded(header: string): boolean {
  const folded = foldText(header)
  return flagExcludedHeaders.some((word) => holdsWord(folded, word))
}

function marksOneDirection(cells: readonly string[]): boolean {
  const first = flagDirection(cells[0])
  return cells.every((cell) => oneSidedFlags.has(flagText(cell)) && flagDirection(cell) === first)
}

const oneSidedFlags = new Set(['cr', 'dr', 'credit', 'debit'])

function tellsDirections(cells: readonly string[], rows: readonly string[][], amountCol: number): boolean {
  const flags = cells.filter((cell) => flagDirection(cell) !== null)
  if (flags.length < 0.9 * cells.length) return false
  const values = new Set(flags.map(flagText))
  const said = new Set(flags.map(flagDirection))
  if (values.size > 2 || said.size < values.size) return false
  return said.size === 2 || !holdsBothSigns(rows, amountCol)
}

function holdsBothSigns(rows: readonly string[][], col: number): boolean {
  const amounts = rows.map((row) => parseAmount(cellAt(row, col)) ?? 0)
  return countWhere(amounts, (amount) => amount < 0) > 0 && countWhere(amounts, (amount) => amount > 0) > 0
}
