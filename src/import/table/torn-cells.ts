import { parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { countWhere } from './column-cells.ts'
import { scoreHeader } from './header-scores.ts'
import { isBalanceHeader } from './spare-columns.ts'
import type { Delimiter } from './table-records.ts'

type ColumnKind = 'date' | 'money' | 'text'

// No bank that forgets its quotes has more columns, nor more commas in a row: each way to join the cells is tried.
const mostColumns = 25
const mostMoneyColumns = 6
const mostTorn = 8
const mostTornTexts = 1000
const rowsTried = 200

/**
 * Joins the cells of rows that are wider than their header, which stands first. Some banks write "1,200.00" and "Smith,
 * John" between commas without quotes: the rent would be 1.
 */
export function joinTornCells([header = [], ...rows]: string[][], delimiter: Delimiter): void {
  if (header.length > mostColumns) return
  const isTorn = (row: readonly string[]) => {
    const width = filledWidth(row)
    return width > header.length && width <= header.length + mostTorn
  }
  const torn = rows.filter(isTorn)
  const kinds = torn.length > 0 ? header.map(columnKind) : []
  const moneyCount = countWhere(kinds, (kind) => kind === 'money')
  if (moneyCount === 0 || moneyCount > mostMoneyColumns) return
  const isLeft = (row: string[]) => !joinRow(row, kinds, delimiter, false)
  const head = torn.slice(0, rowsTried).filter(isLeft)
  // Where most rows stay wider, a column has no name, and the texts are whole.
  if (head.length === rowsTried && torn.length > rows.length / 2) return
  const left = [...head, ...torn.slice(rowsTried).filter(isLeft)]
  if (left.length > rows.length / 2 || left.length > mostTornTexts) return
  for (const row of left) joinRow(row, kinds, delimiter, true)
}

function filledWidth(row: readonly string[]): number {
  return row.findLastIndex((cell) => cell.trim() !== '') + 1
}

function columnKind(header: string): ColumnKind {
  if (scoreHeader(header, 'date') > 500) return 'date'
  const isMoney = (['amount', 'debit', 'credit'] as const).some((field) => scoreHeader(header, field) > 500)
  return isMoney || isBalanceHeader(header) ? 'money' : 'text'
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
  const cells = row.slice(0, filledWidth(row))
  for (const writing of writings) {
    const [joined, another] = joinings(cells, kinds, delimiter, { ...writing, tearsTexts })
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
      // Within a text, a blank follows the comma.
      if (kind === 'text' && end < last && /^ \S/.test(cells[end])) continue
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
