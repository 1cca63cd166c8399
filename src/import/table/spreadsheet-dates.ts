import { addDays, daysBetween } from '../../bridge/days.ts'
import { makeIsoDate, parseDate } from './cell-dates.ts'
import { cellAt, filledCells } from './column-cells.ts'
import { scoreHeader } from './header-scores.ts'

/** Mends the dates of one column that a spreadsheet program spoiled before it saved the table, its header first. */
export function mendSpreadsheetDates(rows: string[][], sample: readonly string[][], col: number): void {
  spellSerials(rows, sample, col)
  turnBackDays(rows, sample, col)
}

const serial = /^\d{5}(?:\.\d+)?$/
// The days of 2000 and of 2050 as such a program counts them.
const firstSerial = 36_526
const lastSerial = 55_153

/** A cell without a date format shows the number of its day. */
function spellSerials(rows: string[][], sample: readonly string[][], col: number): void {
  const isSerial = (cell: string) =>
    serial.test(cell) && Number(cell) >= firstSerial && Number(cell) <= lastSerial
  const cells = filledCells(sample, col)
  if (cells.length === 0 || !cells.every(isSerial) || scoreHeader(rows[0][col] ?? '', 'date') <= 1000) return
  for (const row of rows.slice(1)) {
    if (isSerial(cellAt(row, col))) row[col] = addDays('1899-12-30', Math.floor(Number(cellAt(row, col))))
  }
}

const isoDay = /^\d{4}-(\d\d)-(\d\d)$/
const written = /^(\d{1,2})[./-](\d{1,2})[./-]\d{2,4}$/

/**
 * A program of another country takes 05/01 for May 1 and leaves 13/01 as a text. Such a column has only texts whose day
 * is above 12, and only dates whose day is not.
 */
function turnBackDays(rows: string[][], sample: readonly string[][], col: number): void {
  if (!sample.some((row) => isoDay.test(cellAt(row, col)))) return
  const cells = filledCells(rows.slice(1), col)
  const dates = cells.filter((cell) => isoDay.test(cell))
  const texts = cells.filter((cell) => written.test(cell))
  if (texts.length === 0 || dates.length + texts.length < cells.length) return
  const isDayAt = (part: 1 | 2) => texts.every((text) => Number(written.exec(text)![part]) > 12)
  if (!(isDayAt(1) || isDayAt(2)) || dates.some((date) => Number(date.slice(8)) > 12)) return

  const known = texts.flatMap((text) => parseDate(text, isDayAt(1)) ?? []).sort()
  const isNear = (day: string) =>
    daysBetween(day, known[0]) <= nearDays && daysBetween(known.at(-1)!, day) <= nearDays
  if (known.length === 0 || !dates.map(turned).every(isNear)) return
  if (cells.length < manyDates && dates.every(isNear)) return
  for (const row of rows.slice(1)) if (isoDay.test(cellAt(row, col))) row[col] = turned(cellAt(row, col))
}

// The days up to the 12th of a month follow those from the 13th on of the one before.
const nearDays = 20

// Of so many days of any year, some would be above 12.
const manyDates = 10

function turned(date: string): string {
  const [year, day, month] = date.split('-').map(Number)
  return makeIsoDate(year, month, day) ?? date
}
