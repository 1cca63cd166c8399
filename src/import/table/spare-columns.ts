import { bankPhrases } from '../../budget/names/bank-words.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { isNotText } from './cell-amounts.ts'
import { allColumns, filledCells, moneyColumns, sampleRows } from './column-cells.ts'
import { currencyFromCell, isPointsUnit } from './currency-cells.ts'
import { foldText, normalizeHeader } from './fold-text.ts'
import { scoreHeader } from './header-scores.ts'
import { importFields } from './header-words.ts'
import type { ColumnMapping, MappedTable } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

/** The fields whose columns say nothing that could name a transaction. */
const namelessFields = importFields.filter((field) => !['description', 'merchant', 'notes'].includes(field))

/** The columns of text that no field took, the longest texts first. Those with one text throughout count on request. */
export function textColumns({ headers, rows, mapping }: MappedTable, constantToo = false): number[] {
  const sample = sampleRows(rows)
  const taken = new Set(Object.values({ ...mapping, notes: -1 }))
  return allColumns(headers, sample)
    .filter((col) => !taken.has(col) && !isNameless(headers[col] ?? ''))
    .map((col) => ({ col, length: textLength(filledCells(sample, col), constantToo) }))
    .filter(({ length }) => length > 0)
    .sort((a, b) => b.length - a.length)
    .map(({ col }) => col)
}

function isNameless(header: string): boolean {
  // Part of a word is little: "Buchungsinformation" is no day.
  return namelessFields.some((field) => scoreHeader(header, field) > 1000)
}

// Such a column can be headed by whose account it is.
const bareNames = ['name', 'naam', 'namn', 'navn', 'nimi']

/** The columns, from the left, that no field took although they are headed as the name of the other side. */
export function spareNameColumns({ headers, rows, mapping }: MappedTable): number[] {
  const sample = sampleRows(rows)
  const taken = new Set(Object.values(mapping))
  const isName = (header: string) =>
    scoreHeader(header, 'merchant') > 2000 && !bareNames.includes(normalizeHeader(header))
  // One name in most rows is the person's own, as the payer.
  const isOwn = (cells: readonly string[]) =>
    cells.length > 1 && cells.length >= sample.length / 2 && new Set(cells).size === 1
  return Array.from(headers.keys()).filter(
    (col) => !taken.has(col) && isName(headers[col]) && !isOwn(filledCells(sample, col)),
  )
}

/** How long the texts of a column are on average; 0 when it holds other things. */
function textLength(cells: readonly string[], constantToo: boolean): number {
  const texts = cells.filter((cell) => isTextAmongTexts(cell) && currencyFromCell(cell) === null)
  if (texts.every(isNotText)) return 0
  const isConstant = !constantToo && cells.length >= 3 && new Set(texts).size === 1
  if (texts.length < 0.8 * cells.length || isConstant) return 0
  return texts.reduce((sum, text) => sum + text.length, 0) / texts.length
}

/** Whether a cell names something, in a column that does. There "KFC" is a name, which alone could be a code. */
export function isTextAmongTexts(cell: string): boolean {
  return !isNotText(cell) || (/^[A-Z]{3}$/.test(cell.trim()) && currencyFromCell(cell) === null)
}

/**
 * Of the spare columns of text, the one that names the transactions: most rows fill it, and no text stands in most of
 * them, as that of the card does that paid. The first where none is like that, -1 where there is none at all.
 */
export function namingColumn(rows: readonly string[][], textCols: readonly number[]): number {
  const sample = sampleRows(rows)
  const names = (col: number) => {
    const cells = filledCells(sample, col)
    const counts = Map.groupBy(cells, (cell) => cell).values()
    return cells.length >= sample.length / 2 && counts.every((same) => same.length <= cells.length / 2)
  }
  return textCols.find(names) ?? textCols[0] ?? -1
}

/** The currency column in which some rows name reward points; -1 when there is none. */
export function pointsColumn({ headers, rows, mapping }: MappedTable): number {
  const sample = sampleRows(rows, 500)
  const money = moneyColumns(mapping)
  return headers.findIndex((header, col) => {
    if (money.includes(col) || !headerSays(header, 'currency', 'account-currency', 'original-currency'))
      return false
    const cells = filledCells(sample, col)
    return cells.some(isPointsUnit) && cells.some((cell) => currencyFromCell(cell) !== null)
  })
}

/** The column of the running balance, or -1. */
export function balanceColumn(headers: readonly string[], mapping: ColumnMapping): number {
  const money = moneyColumns(mapping)
  return headers.findIndex(
    (header, col) =>
      !money.includes(col) && headerSays(header, 'balance') && !beforeWord.test(foldText(header)),
  )
}

// Some banks write beside each payment what the account held before it, and what after.
const beforeWord = wordPattern(bankPhrases('t-before').map(foldText))
