import { headerSays } from '../../budget/names/header-meanings.ts'
import { parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { countWhere, mostly } from './column-cells.ts'
import { scoreHeader } from './header-scores.ts'
import type { Delimiter } from './table-records.ts'

type ColumnKind = 'date' | 'money' | 'text'

// No bank that forgets its quotes has more columns, nor more commas in a row: each way to join the cells is tried.
const mostColumns = 25
const mostMoneyColumns = 6
const mostTorn = 8
const mostTornCells = 200_000
const rowsTried = 200

/**
 * Joins the cells of rows that are wider than their header, which stands first. Some banks write "1,200.00" and "Smith,
 * John" between commas without quotes: the rent would be 1.
 */
export function joinTornCells([header = [], ...rows]: string[][], delimiter: Delimiter): void {
  if (header.length > mostColumns) return
  const wider = rows.filter((row) => row.length > header.length)
  const kinds = wider.length > 0 ? header.map(columnKind) : []
  const moneyCount = countWhere(kinds, (kind) => kind === 'money')
  if (moneyCount === 0 || moneyCount > mostMoneyColumns) return
  const torn = wider.filter((row) => {
    const width = filledWidth(row)
    // Blank cells at the end can be those of columns that have none, and the money then stands in the wrong one.
    return width <= header.length + mostTorn && (width > header.length || !fitsAsItStands(row, kinds))
  })
  const isLeft = (row: string[]) => !joinRow(row, kinds, delimiter, false)
  const head = torn.slice(0, rowsTried).filter(isLeft)
  if (head.length === rowsTried && torn.length * header.length > mostTornCells) return
  // Where most rows are wider and fit all the same, a column at their end has no name, and the texts are whole.
  if (torn.length > rows.length / 2 && mostly(head, 0.5, (row) => fitsAsItStands(row, kinds))) return
  const left = [...head, ...torn.slice(rowsTried).filter(isLeft)]
  if (left.length * header.length > mostTornCells) return
  for (const row of left) joinRow(row, kinds, delimiter, true)
}

/** Whether there is a date in each column for dates, money or nothing in each one for money, and no text that goes on. */
function fitsAsItStands(row: readonly string[], kinds: readonly ColumnKind[]): boolean {
  if (textGoesOn.test(row[kinds.length])) return false
  return kinds.every((kind, col) => {
    const cell = row[col].trim()
    if (kind === 'text' || cell === '') return true
    return kind === 'date' ? isDateLike(cell) : parseAmount(cell) !== null
  })
}

/** Within a text, a blank follows the comma. */
const textGoesOn = /^ \S/

function filledWidth(row: readonly string[]): number {
  return row.findLastIndex((cell) => cell.trim() !== '') + 1
}

function columnKind(header: string): ColumnKind {
  if (scoreHeader(header, 'date') > 500) return 'date'
  const isMoney = (['amount', 'debit', 'credit'] as const).some((field) => scoreHeader(header, field) > 500)
  return isMoney || headerSays(header, 'balance') ? 'money' : 'text'
}

/** How amounts are written: those that were torn, and those beside them that were not. */
const writings = [
  { torn: /^\D{0,6}(?:\d+|\d{1,3}(?:\.\d{3})+),\d\d?\D{0,6}$/, whole: /^(?!.*\.\d\d?\D*$)/ },
  { torn: /^\D{0,6}\d{1,3}(?:,\d{2,3})*,\d{3}(?:\.\d*)?\D{0,6}$/, whole: /^/ },
]

/** Gives a row one cell for each column. False where there is no way to. */
function joinRow(
  row: string[],
  kinds: readonly ColumnKind[],
  delimiter: Delimiter,
  tearsTexts: boolean,
): boolean {
  const filled = row.slice(0, filledWidth(row))
  const whole = filled.length > kinds.length ? filled : row
  for (const writing of writings) {
    const [joined, another] = joinings(whole, kinds, delimiter, { ...writing, tearsTexts })
    if (!joined) continue
    // "1,200,300" can be an amount and a balance in two ways. It is listed as unreadable rather than guessed.
    const isOpen = another?.some((cell, col) => kinds[col] === 'money' && cell !== joined[col])
    const settled = joined.map((cell, col) => (isOpen && kinds[col] === 'money' ? `${cell} ?` : cell))
    row.splice(0, row.length, ...settled)
    return true
  }
  return false
}

type Way = (typeof writings)[number] & { tearsTexts: boolean }

/** The ways to make one cell of each kind from more cells, two at most. Of each text the shortest is tried first. */
function joinings(
  cells: readonly string[],
  kinds: readonly ColumnKind[],
  delimiter: Delimiter,
  way: Way,
): string[][] {
  const known = new Map<number, string[][]>()
  return from(0, 0)

  function from(start: number, col: number): string[][] {
    if (col === kinds.length) return start === cells.length ? [[]] : []
    const key = start * mostColumns + col
    const found = known.get(key) ?? joinFrom(start, col)
    known.set(key, found)
    return found
  }

  function joinFrom(start: number, col: number): string[][] {
    const kind = kinds[col]
    const last = kind === 'text' && !way.tearsTexts ? start + 1 : cells.length - (kinds.length - col - 1)
    const found: string[][] = []
    for (let end = start + 1; end <= last && found.length < 2; end++) {
      if (kind === 'text' && end < last && textGoesOn.test(cells[end])) continue
      const parts = cells.slice(start, end)
      if (suits(parts, parts.join(delimiter), kind, way))
        found.push(...from(end, col + 1).map((rest) => [parts.join(delimiter), ...rest]))
    }
    return found.slice(0, 2)
  }
}

/** Whether a cell, made of these parts, can stand in a column. */
function suits(parts: readonly string[], cell: string, kind: ColumnKind, way: Way): boolean {
  // A number behind a text can as well be the amount.
  if (kind === 'text') return parts.every((part, at) => at === 0 || /\p{L}/u.test(part))
  if (parts.length === 1 && cell.trim() === '') return true
  if (kind === 'date') return isDateLike(cell)
  return (
    parts.every((part) => part.trim() !== '') &&
    parseAmount(cell) !== null &&
    (parts.length > 1 ? way.torn : way.whole).test(cell)
  )
}
