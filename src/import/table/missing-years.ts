import { calendarDate, writesMonthFirst } from '../../bridge/days.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { dayInTime, type StatementTime, statementTime } from '../readers/pdf-statement-time.ts'
import { isAmount } from './cell-amounts.ts'
import { isDateLike, parseDate } from './cell-dates.ts'
import { allColumns, cellAt, mostly } from './column-cells.ts'
import { areInOrder } from './date-order.ts'
import { scoreHeader } from './header-scores.ts'
import { olderReadingMode } from './older-reading.ts'

// The table begins within so many lines.
const rowsLookedAt = 300

/**
 * Writes out the days that stand without their year, such as '28/05 and "28 May". What stands above the table tells the
 * year, or the other dates of the rows, or today.
 */
export function addMissingYears(rows: string[][]): void {
  const sample = rows.slice(0, rowsLookedAt)
  if (olderReadingMode() || !sample.some((row) => row.some(isDayOfYear))) return
  for (const col of allColumns([], sample)) {
    const start = sample.findIndex((row) => isDayOfYear(cellAt(row, col)) && isMoneyBeside(row, col))
    if (start < 0 || !isDayColumn(sample, col, start)) continue
    const time = timeOf(rows, col, start)
    const years = yearColumn(sample, col, start)
    const dates = rows.slice(start).map((row) => {
      const date = dayOfYear(cellAt(row, col), time.style.dayFirst)
      if (!date || years < 0) return date && dayInTime(date, time)
      return calendarDate(Number(cellAt(row, years)), date.month, date.day)
    })
    if (!isCalledDate(sample, col, start) && !areInOrder(dates.filter((date) => date !== null))) continue
    for (const [at, date] of dates.entries()) if (date) rows[start + at][col] = date
  }
}

function isMoneyBeside(row: readonly string[], col: number): boolean {
  return row.some((cell, at) => at !== col && isAmount(cell))
}

function isDayColumn(sample: readonly string[][], col: number, start: number): boolean {
  // Totals stand below the last day.
  const end = sample.findLastIndex((row) => isDayOfYear(cellAt(row, col)))
  const body = sample.slice(start, end + 1).filter((row) => isMoneyBeside(row, col))
  const cells = body.map((row) => cellAt(row, col)).filter((cell) => cell !== '')
  if (!mostly(cells, 0.9, isDayOfYear)) return false
  const hasDates = body.some((row) => row.some(isDateLike))
  // One throughout is that on which a card ends, or has to be paid.
  if (hasDates && cells.length > 2 && new Set(cells).size === 1) return false
  // 12.10 can also be an amount, and 03/12 the third of twelve payments.
  const isOpen = hasDates || cells.some((cell) => /^\d+\.\d+$/.test(cell))
  return !isOpen || isCalledDate(sample, col, start)
}

function isCalledDate(sample: readonly string[][], col: number, start: number): boolean {
  const name = sample.slice(0, start).findLast((row) => /\p{L}/u.test(cellAt(row, col)))?.[col]
  return name !== undefined && scoreHeader(name, 'date') > 500
}

/** The column that holds the year of each day, beside one of money; -1 for none. */
function yearColumn(sample: readonly string[][], col: number, start: number): number {
  const dated = sample.slice(start).filter((row) => isDayOfYear(cellAt(row, col)))
  return allColumns([], dated).findIndex((year) =>
    dated.every(
      (row) =>
        /^20\d\d$/.test(cellAt(row, year)) &&
        row.some((cell, at) => at !== year && at !== col && isAmount(cell)),
    ),
  )
}

/** The time that the lines above the table and the other dates of its rows tell of. */
function timeOf(rows: readonly string[][], col: number, start: number): StatementTime {
  const lines = rows.slice(start).map((row) => {
    const dates = row.filter((cell, at) => at !== col && isDateLike(cell))
    return [cellAt(row, col).replace(/^'/, ''), ...dates.slice(0, 1), 'x', '1.00'].join('   ')
  })
  const above = rows.slice(0, start).map((row) => row.join(' '))
  return statementTime([...above, ...new Set(lines)], 2, writesMonthFirst(currentRegion().code))
}

function isDayOfYear(cell: string): boolean {
  return mayBeDay.test(cell) && (dayOfYear(cell, true) ?? dayOfYear(cell, false)) !== null
}

const mayBeDay =
  /^\s*'?(?:\d{1,2}[./-]\d{1,2}\b|\d{1,2}[月\s-]{0,2}[\d\p{L}]|\p{L}{3,12}\.?[\s-]\d)[^/]{0,25}$/u

/** The month and the day of a date without its year. */
function dayOfYear(cell: string, dayFirst: boolean): { month: number; day: number } | null {
  const text = cell.trim().replace(/^'|,?\s\d{1,2}:\d\d\S{0,3}(?: [ap]m)?$/gi, '')
  const mark = /^\d{1,2}([./-])\d{1,2}\.?$/.exec(text)?.[1]
  // Each day is one of this year.
  const whole = mark
    ? `${text.replace(/\.$/, '')}${mark}2000`
    : text.includes('月')
      ? `2000年${text}`
      : `${text} 2000`
  const date = parseDate(whole, dayFirst)
  return date?.startsWith('2000') ? { month: Number(date.slice(5, 7)), day: Number(date.slice(8)) } : null
}
