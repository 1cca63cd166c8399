import { isCardSection } from './card-names.ts'
import { isAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { scoreHeader } from './header-scores.ts'
import type { ImportField } from './table-records.ts'

// Some banks write forty lines about the account before the table begins.
const leadingRows = 100

/** A table that begins with so many transactions has no header further down. */
const transactionsWithoutHeader = 3

type Candidate = { index: number; named: boolean; transactions: number }

/**
 * The row of column names, or -1 when the first rows are transactions without any. Lists of accounts and balances can
 * stand above the table with names of their own, so the row with known names and transactions below it wins.
 */
export function findHeaderRow(rows: readonly string[][]): number {
  const candidates: Candidate[] = []
  let inSequence = 0
  for (let index = 0; index < Math.min(rows.length, leadingRows); index++) {
    const current = candidates.at(-1)
    if (isTransaction(rows[index])) {
      inSequence++
      if (current) current.transactions++
      if (inSequence >= transactionsWithoutHeader && (!current || current.named)) break
      continue
    }
    inSequence = 0
    const named = holdsNames(rows[index])
    if (!named && !standsOverTransactions(rows, index)) continue
    candidates.push({ index, named, transactions: 0 })
  }
  const [best] = candidates.sort((a, b) => rank(b) - rank(a))
  return best === undefined ? -1 : firstOfItsKind(rows, best.index)
}

/** Where a header comes again, the table begins at the first one with a transaction below it. */
function firstOfItsKind(rows: readonly string[][], header: number): number {
  const above = rows.slice(0, header)
  const first = above.findIndex(
    (row, index) => isSameHeader(row, rows[header]) && above.slice(index).some(isTransaction),
  )
  return first < 0 ? header : first
}

/** Whether two rows name the same columns. */
export function isSameHeader(row: readonly string[], header: readonly string[]): boolean {
  return row.length === header.length && row.every((cell, col) => plainName(cell) === plainName(header[col]))
}

function plainName(cell: string): string {
  return cell.trim().toLowerCase()
}

/** Known names with transactions below them come first, names with nothing below them last. */
function rank({ named, transactions }: Candidate): number {
  if (!named) return 2
  return transactions === 0 ? 1 : 2 + Math.min(transactions, 2)
}

/** `findHeaderRow`, with the first row for a table in which no row reads as the header. */
export function headerRowIndex(rows: readonly string[][]): number {
  return Math.max(0, findHeaderRow(rows))
}

/** Whether a row holds a date and an amount. */
export function isTransaction(row: readonly string[]): boolean {
  return row.some(isDateLike) && row.some(isAmount)
}

function holdsValues(row: readonly string[]): boolean {
  return row.some((cell) => isDateLike(cell) || isAmount(cell))
}

/** Whether a row names a date column and another one of money. */
function holdsNames(row: readonly string[]): boolean {
  if (holdsValues(row)) return false
  const date = row.findIndex((cell) => names(cell, ['date']))
  return date >= 0 && row.some((cell, col) => col !== date && names(cell, ['amount', 'debit', 'credit']))
}

// What is longer is a sentence.
const longestName = 60

function names(cell: string, fields: readonly ImportField[]): boolean {
  // Lower scores go to headers that are rather the name of something else.
  return cell.length <= longestName && fields.some((field) => scoreHeader(cell, field) > 500)
}

/** Whether a row of texts has one over the date and one over the amount below it: names in words that are not known. */
function standsOverTransactions(rows: readonly string[][], index: number): boolean {
  const row = rows[index]
  const below = rows[index + 1]
  if (below === undefined || !isTransaction(below) || holdsValues(row) || isCardSection(row)) return false
  const isNamed = (col: number) => /\p{L}/u.test(row[col] ?? '') && row[col].length <= longestName
  return isNamed(below.findIndex(isDateLike)) && below.some((cell, col) => isAmount(cell) && isNamed(col))
}

/** The rows of a table, its header first, with a header that is spread over two rows made one. */
export function mergeTwoRowHeader(rows: string[][]): string[][] {
  if (!isTwoRowHeader(rows)) return rows
  const [top, second] = rows
  const width = Math.max(top.length, second.length)
  const header = Array.from({ length: width }, (_, col) => second[col]?.trim() || (top[col] ?? ''))
  return [header, ...rows.slice(2)]
}

/** Whether the second row only adds to the names of the first, such as "Paid out" and "Paid in" below "Amount". */
function isTwoRowHeader([top, second, below]: readonly string[][]): boolean {
  if (below === undefined || !below.some(isDateLike)) return false
  const filled = second.filter((cell) => cell.trim() !== '')
  return (
    filled.every((cell) => /\p{L}/u.test(cell)) &&
    !holdsValues(filled) &&
    second.some((cell, col) => cell.trim() !== '' && (top[col] ?? '').trim() === '')
  )
}
