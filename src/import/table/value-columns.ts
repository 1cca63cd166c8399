import { isAmount, parseAmount } from './cell-amounts.ts'
import { detectDateOrder, isDateLike, parseDate } from './cell-dates.ts'
import { allColumns, cellAt, countWhere, filledCells, mostly } from './column-cells.ts'
import {
  isBanksThanks,
  isCalledReceived,
  isCalledRefund,
  isPaidBack,
  isPurchaseRow,
  namesOnlyBank,
  speaksOfIncome,
} from './said-in-row.ts'
import type { ColumnMapping } from './table-records.ts'

const rowsLookedAt = 200
// Columns are compared in threes. No bank writes as many of numbers.
const mostMoneyColumns = 20

/** A column of numbers, row by row; null where a cell holds none. */
type Numbers = { col: number; values: readonly (number | null)[] }

/**
 * The columns of the date and the money as the values alone tell them; -1 for each that they leave open. Those that are
 * headed as a balance or the like can tell the others apart, and hold no amounts themselves.
 */
export function valueColumns(
  dataRows: readonly string[][],
  used: readonly number[],
  knownDate: number,
  headedOtherwise: readonly number[] = [],
): Pick<ColumnMapping, 'date' | 'amount' | 'debit' | 'credit'> {
  // A total can stand alone in its row.
  const sample = dataRows
    .slice(0, rowsLookedAt)
    .filter((row) => row.filter((cell) => cell.trim() !== '').length > 1)
  const free = allColumns([], sample).filter((col) => col !== knownDate && !used.includes(col))
  const date = knownDate >= 0 ? knownDate : (free.find((col) => isDateColumn(sample, col)) ?? -1)
  const rows = date < 0 ? sample : oldestFirst(sample, date)
  const found = { date, amount: -1, debit: -1, credit: -1 }

  const numbers = free.filter((col) => col !== date && holdsNumbers(rows, col))
  const unnamed = numbers.filter((col) => !headedOtherwise.includes(col))
  const changing = unnamed.filter((col) => {
    const cells = filledCells(rows, col)
    return !cells.every(isZero) && (!isConstantOrCounter(cells) || cells.every(hasCurrencySign))
  })
  // A list of nothing but rents has one amount throughout.
  const written = changing.length > 0 ? changing : unnamed.filter((col) => isWrittenAsMoney(rows, col))
  const candidates = written.slice(0, mostMoneyColumns).map((col) => numbersOf(rows, col))
  const stated = numbers.filter((col) => headedOtherwise.includes(col)).map((col) => numbersOf(rows, col))
  const moved = candidates.filter(
    (column) => isRunningBalance(column, candidates) || isBeforeOrAfter(column, candidates),
  )
  const balances = [...moved, ...stated]
  const amounts = candidates.filter((column) => !moved.includes(column))
  // Beside a column with the signs of a currency, bare numbers count something else.
  const withSigns = amounts.filter(({ col }) => mostly(filledCells(rows, col), 0.5, hasCurrencySign))
  const money = withSigns.length > 0 ? withSigns : amounts
  const pair = nearestPairs(money).find(takeTurns)
  if (pair) {
    const [debit, credit] = isDebitFirst(pair, balances, rows) ? pair : pair.toReversed()
    return { ...found, debit: debit.col, credit: credit.col }
  }

  // A single row shows no running balance, and rows that are all alike neither.
  const isAlike = rows.length === 1 || changing.length === 0
  const isProved = (column: Numbers) => balances.some((balance) => isRunningBalance(balance, [column]))
  const single =
    (isAlike ? money.find(holdsNegatives) : null) ?? money.find(isProved) ?? money[0] ?? candidates[0]
  if (single === undefined) return found
  const { col } = single
  // The other side of a pair may never have come up.
  const isOtherSide = free.includes(col + 1) && col + 1 !== date && filledCells(rows, col + 1).every(isZero)
  if (isOtherSide && !holdsNegatives(single)) return { ...found, debit: col, credit: col + 1 }
  return { ...found, amount: col }
}

function numbersOf(rows: readonly string[][], col: number): Numbers {
  return { col, values: rows.map((row) => parseAmount(cellAt(row, col))) }
}

function isZero(cell: string): boolean {
  return parseAmount(cell) === 0
}

function hasCurrencySign(cell: string): boolean {
  return /\p{Sc}/u.test(cell)
}

function isDateColumn(rows: readonly string[][], col: number): boolean {
  const cells = filledCells(rows, col)
  return cells.length >= 0.4 * rows.length && mostly(cells, 0.8, isDateLike)
}

/** The rows with a date, turned round where the bank writes the newest first. */
function oldestFirst(rows: readonly string[][], dateCol: number): readonly string[][] {
  const dated = rows.filter((row) => isDateLike(cellAt(row, dateCol)))
  const cells = dated.map((row) => cellAt(row, dateCol))
  const { dayFirst } = detectDateOrder(cells)
  const days = cells.map((cell) => parseDate(cell, dayFirst) ?? '')
  let falls = 0
  for (let row = 1; row < days.length; row++) falls += Math.sign(days[row - 1].localeCompare(days[row]))
  return falls > 0 ? dated.toReversed() : dated
}

function holdsNumbers(rows: readonly string[][], col: number): boolean {
  const cells = filledCells(rows, col)
  if (!mostly(cells, 0.9, isAmount)) return false
  return !cells.every((cell) => /^\d{8,}$/.test(cell)) && !cells.every((cell) => /^0\d*$/.test(cell))
}

function isConstantOrCounter(cells: readonly string[]): boolean {
  return (cells.length >= 3 && new Set(cells).size === 1) || isCounter(cells)
}

function isWrittenAsMoney(rows: readonly string[][], col: number): boolean {
  return filledCells(rows, col).every((cell) => /^[-−+(]|[.,]\d{2}\D*$/.test(cell) && parseAmount(cell) !== 0)
}

/** Whether the cells number the rows. */
function isCounter(cells: readonly string[]): boolean {
  const step = Number(cells[1]) - Number(cells[0])
  return (
    cells.length >= 4 &&
    Math.abs(step) === 1 &&
    cells.every((cell, index) => Number(cell) === Number(cells[0]) + index * step)
  )
}

/** Whether a column moves from row to row by what another column holds, or by the difference of two others. */
function isRunningBalance(balance: Numbers, candidates: readonly Numbers[]): boolean {
  const others = candidates.filter((column) => column !== balance)
  // Some banks print the balance before each row: it moves by the amount of the row above.
  return [0, 1].some(
    (above) =>
      others.some(({ values }) => isMovedBy(balance, (row) => values[row - above])) ||
      nearestPairs(others).some((pair) => isMovedBy(balance, (row) => difference(pair, row - above))),
  )
}

/** Whether a column is one of two that tell the balance before and after a single row, whose amount parts them. */
function isBeforeOrAfter(column: Numbers, candidates: readonly Numbers[]): boolean {
  if (column.values.length !== 1) return false
  return candidates.some((before) => {
    const after = candidates.find(({ col }) => col === before.col + 1)
    if (!after || (column !== before && column !== after)) return false
    const change = (after.values[0] ?? 0) - (before.values[0] ?? 0)
    return candidates.some(
      (other) => other !== before && other !== after && isSame(other.values[0] ?? 0, change),
    )
  })
}

function isMovedBy({ values }: Numbers, amountOf: (row: number) => number | null): boolean {
  let steps = 0
  let explained = 0
  for (let row = 1; row < values.length; row++) {
    const [last, next, amount] = [values[row - 1], values[row], amountOf(row)]
    if (last === null || next === null || amount === null) continue
    steps++
    if (isSame(Math.abs(next - last), Math.abs(amount))) explained++
  }
  return (steps >= 2 || values.length === 2) && explained > 0 && explained >= 0.6 * steps
}

/** Whether two amounts are the same to the cent. */
export function isSame(one: number, other: number): boolean {
  return Math.abs(one - other) <= 0.005
}

type Pair = readonly [left: Numbers, right: Numbers]

/** What the right column adds and the left one takes away, with or without a minus; null where both are blank. */
function difference([left, right]: Pair, row: number): number | null {
  const [out, back] = [left.values[row], right.values[row]]
  return out === null && back === null ? null : Math.abs(back ?? 0) - Math.abs(out ?? 0)
}

/** Every two columns, the nearest to each other first. */
function nearestPairs(columns: readonly Numbers[]): Pair[] {
  const pairs = columns.flatMap((left, index) =>
    columns.slice(index + 1).map((right) => [left, right] as const),
  )
  return pairs.sort(([a, b], [c, d]) => b.col - a.col - (d.col - c.col))
}

/**
 * Whether nearly every row has its money in one of two columns, and either has some to itself: the number of a check
 * stands beside an amount, never in place of one.
 */
function takeTurns(pair: Pair): boolean {
  const [left, right] = pair.map(({ values }) => values.map(Boolean))
  const turns = left.map((isFilled, row) => isFilled !== right[row])
  const hasOwnRows = (column: boolean[]) => column.some((isFilled, row) => isFilled && turns[row])
  return mostly(turns, 0.9, Boolean) && hasOwnRows(left) && hasOwnRows(right)
}

/** Whether the left column of a pair is the money out. */
function isDebitFirst(pair: Pair, balances: readonly Numbers[], rows: readonly string[][]): boolean {
  const [left, right] = pair
  if (isThankedSide(right, left, rows)) return true
  if (isThankedSide(left, right, rows)) return false
  let leftOut = 0
  let rightOut = 0
  for (const { values } of balances) {
    for (let row = 1; row < values.length; row++) {
      const [last, next, gain] = [values[row - 1], values[row], difference(pair, row)]
      if (last === null || next === null || !gain) continue
      if (isSame(next - last, gain)) leftOut++
      else if (isSame(last - next, gain)) rightOut++
    }
  }
  if (leftOut > 2 * rightOut) return !isOwed(left, right, rows)
  // Money out stands left, as a rule: where the balance denies it, that of a card was paid off.
  if (rightOut > 2 * leftOut) return isOwed(right, left, rows) || isPaidOff(right, left, rows)
  const [leftIncome, rightIncome] = pair.map((column) => countRows(column, rows, speaksOfIncome))
  if (leftIncome !== rightIncome) return leftIncome < rightIncome
  if (holdsNegatives(left) !== holdsNegatives(right)) return holdsNegatives(left)
  // Money goes out more often than it comes in, though wages can be more than all that was spent.
  return countWhere(left.values, Boolean) >= countWhere(right.values, Boolean)
}

/**
 * Whether the bank gives thanks for amounts of this column alone, and the other one has as many amounts or more, leaving
 * out what was paid or given back.
 */
function isThankedSide(column: Numbers, other: Numbers, rows: readonly string[][]): boolean {
  const hasThanks = ({ values }: Numbers) => rows.some((row, at) => values[at] && row.some(isBanksThanks))
  const isSmaller = countRows(column, rows, (row) => !isPaidBack(row)) <= countWhere(other.values, Boolean)
  return isSmaller && hasThanks(column) && !hasThanks(other)
}

/** Whether the balance that falls and rises with these columns is that of a card: purchases raise what is owed. */
function isOwed(falls: Numbers, rises: Numbers, rows: readonly string[][]): boolean {
  const isBought = countRows(rises, rows, isPurchaseRow) > countRows(falls, rows, isPurchaseRow)
  return isBought && countRows(rises, rows, speaksOfIncome) === 0
}

/** Whether all that brings a balance down is called a payment and names nobody, and nothing that raises it was earned. */
function isPaidOff(falls: Numbers, rises: Numbers, rows: readonly string[][]): boolean {
  const isPayment = (row: string[]) => isPaidBack(row) && row.every(namesOnlyBank)
  const count = countRows(falls, rows, isPayment)
  return (
    count > 0 &&
    countRows(falls, rows, (row) => !isPayment(row) && !isCalledRefund(row)) === 0 &&
    countRows(rises, rows, isCalledReceived) === 0
  )
}

/** How many rows with money in a column pass a test. */
function countRows({ values }: Numbers, rows: readonly string[][], test: (row: string[]) => boolean): number {
  return countWhere(
    rows.filter((_, row) => Boolean(values[row])),
    test,
  )
}

function holdsNegatives({ values }: Numbers): boolean {
  return values.some((value) => value !== null && value < 0)
}
