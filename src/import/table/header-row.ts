import { isCardSection } from './card-names.ts'
import { isAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { scoreHeader } from './header-scores.ts'
import type { ImportField } from './table-records.ts'

// Some banks write forty lines about the account before the table begins.
const leadingRows = 100

/** A table that begins with so many transactions has no header further down. */
const transactionsWithoutHeader = 3

/** `named`: by the row alone, or only together with those below it. */
type Candidate = { index: number; named: 'alone' | 'together' | null; transactions: number }

/**
 * The first row of column names, or -1 when the first rows are transactions without any. Lists of accounts and balances
 * can stand above the table with names of their own, so the row with known names and transactions below it wins.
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
    const isAlone = holdsNames(rows[index])
    if (!isAlone && current?.named && index < current.index + headerHeight(rows, current.index)) continue
    const named = isAlone ? 'alone' : holdsNames(headerFrom(rows, index).header) ? 'together' : null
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

/**
 * Known names with transactions below them come first, names with nothing below them last. What stands above a header
 * that runs over several rows could be one more of them: the last that will do is the first.
 */
function rank({ index, named, transactions }: Candidate): number {
  if (!named) return 2
  if (transactions === 0) return 1
  return named === 'together' ? 2 + index / leadingRows : 2 + Math.min(transactions, 2)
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

/**
 * The rows of a table from its header on, with a header that runs over several rows made one. `blankLines` takes the others
 * of these, so that the lines below keep their numbers.
 */
export function withWholeHeader(rows: readonly string[][], first: number, blankLines: number[]): string[][] {
  const { header, height } = headerFrom(rows, first)
  for (const [at, above] of blankLines.entries())
    if (above > first) blankLines[at] = Math.max(first + 1, above - height + 1)
  blankLines.push(...Array(height - 1).fill(first + 1))
  const above = first > 0 ? rows[first - 1] : []
  // "Posting" and "Transaction" above "Date" and "Date"
  const names = header.map((name, col) =>
    header.indexOf(name) !== header.lastIndexOf(name) ? nameOver(above, col) : '',
  )
  const isToldApart = !holdsValues(above) && new Set(names).size > 2
  const whole = header.map((name, col) => (isToldApart && names[col] ? `${names[col]} ${name}` : name))
  const written = rows.slice(first, first + height)
  const isRepeated = (row: readonly string[]) => height > 1 && written.some((line) => isSameHeader(row, line))
  return [whole, ...rows.slice(first + height).filter((row) => !isRepeated(row))]
}

/** The name that stands over a column, be it that of a group that begins further left. */
function nameOver(row: readonly string[], col: number): string {
  return (
    row
      .slice(0, col + 1)
      .findLast((cell) => cell.trim() !== '')
      ?.trim() ?? ''
  )
}

/** What the rows that a header consists of say of each column. */
function headerFrom(rows: readonly string[][], first: number): { header: string[]; height: number } {
  const height = headerHeight(rows, first)
  const lines = rows.slice(first, first + height).filter((row) => !numbersColumns(row))
  return { header: lines.reduce(joinNames, []), height }
}

// No bank breaks the names of its columns over more lines.
const mostHeaderRows = 4

/** How many rows from the first one on name the columns of the transactions that follow them. */
function headerHeight(rows: readonly string[][], first: number): number {
  let height = 1
  while (height < mostHeaderRows && rows[first + height] && goesOnNaming(rows[first], rows[first + height]))
    height++
  return rows[first + height]?.some(isDateLike) ? height : 1
}

/** Whether a row goes on with the names of the one above it, such as "Paid out" and "Paid in" below "Amount". */
function goesOnNaming(top: readonly string[], row: readonly string[]): boolean {
  if (numbersColumns(row)) return true
  const filled = [...row.keys()].filter((col) => row[col].trim() !== '')
  const cells = filled.map((col) => row[col])
  if (holdsValues(cells) || !cells.every((cell) => /\p{L}/u.test(cell) && !/\d{2}/.test(cell))) return false
  // A single cell can be the title of a section.
  const addsName = filled.some((col) => (top[col] ?? '').trim() === '')
  return cells.length > 1 || (cells.length === 1 && (addsName || goesOn.test(cells[0])))
}

/** How the second half of a name begins. */
const goesOn = /^\s*[\p{Ll}(]/u

/** "1", "2", "3" below the names of the columns, as in forms of the state. */
function numbersColumns(row: readonly string[]): boolean {
  return (
    row.length > 2 && row.every((cell, col) => /^\(?(\d+)\)?$/.exec(cell.trim())?.[1] === String(col + 1))
  )
}

/** Joins the names of two rows. A name over several columns says less than those below it. */
function joinNames(top: readonly string[], below: readonly string[]): string[] {
  const at = (row: readonly string[], col: number) => row[col]?.trim() ?? ''
  return Array.from({ length: Math.max(top.length, below.length) }, (_, col) => {
    if (at(top, col) === '' || at(below, col) === '') return at(below, col) || (top[col] ?? below[col] ?? '')
    const isOverSeveral = at(top, col + 1) === '' && at(below, col + 1) !== ''
    return isOverSeveral && !goesOn.test(at(below, col))
      ? at(below, col)
      : `${at(top, col)} ${at(below, col)}`
  })
}
