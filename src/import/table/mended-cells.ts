import { calendarDate, daysBetween, writesYearFirst } from '../../bridge/days.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { todayIso } from '../../budget/money/today.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'
import { isAmount } from './cell-amounts.ts'
import { isDateLike, parseDate } from './cell-dates.ts'
import { allColumns, cellAt, countWhere, filledCells, mostly, sampleRows } from './column-cells.ts'
import { exportFormat, scoreHeader } from './header-scores.ts'
import { purchaseAndBooking } from './purchase-day.ts'
import { mendSpreadsheetDates } from './spreadsheet-dates.ts'

/**
 * Makes the cells of a table, its header first, say what its bank left to the eye or to a spreadsheet: a dash for a minus
 * or for nothing, an apostrophe before texts, a date in three columns, a year of two digits before its month, a date of
 * digits alone, points in a date with the month first, and a day that stands only beside the first of its transactions.
 */
export function mendCells(rows: string[][]): void {
  joinDates(rows)
  const sample = sampleRows(rows)
  // In our own export a dash is one that the ledger has.
  const isOwnExport = exportFormat(rows[0] ?? []) === 'orvel'
  for (const col of allColumns([], sample)) {
    if (!isOwnExport) {
      blankDashes(rows, sample, col)
      shortenDashes(rows, sample, col)
      dropTextMarks(rows, sample, col)
      spellPowers(rows, sample, col)
    }
    spellYears(rows, sample, col)
    partDigits(rows, sample, col)
    slashMonths(rows, sample, col)
    mendSpreadsheetDates(rows, sample, col)
  }
  fillPurchaseDays(rows)
  carryDays(rows, sample)
}

/**
 * Fees have no day of a purchase, and what is paid by instalments has the same one each month: both count on the day on
 * which they were booked.
 */
function fillPurchaseDays(rows: string[][]): void {
  const [purchase, booking] = purchaseAndBooking(rows[0] ?? [], rows)
  if (purchase < 0) return
  // A card can book all that it bills on one day.
  const longest = new Set(filledCells(rows.slice(1), booking)).size === 1 ? 35 : 20
  const isLate = answersByText((days) => {
    const dates = days.split('\n')
    // Which of the numbers is the month is not known yet.
    const lengths = [true, false].flatMap((dayFirst) => {
      const [bought, booked] = dates.map((date) => parseDate(date, dayFirst))
      return bought && booked ? daysBetween(bought, booked) : []
    })
    return lengths.length > 0 && Math.min(...lengths) > longest
  })
  for (const row of rows.slice(1)) {
    const [bought, booked] = [cellAt(row, purchase), cellAt(row, booking)]
    // A note below the table can be shorter than its rows.
    if (booked !== '' && (bought === '' || isLate(`${bought}\n${booked}`))) row[purchase] = booked
  }
}

const dateParts = [
  /(?:^|[(（])(?:年|year)[)）]?$/i,
  /(?:^|[(（])(?:月|month)[)）]?$/i,
  /(?:^|[(（])(?:日|day)[)）]?$/i,
]

/** Puts the date into the first of three columns that are headed as its year, month and day. */
function joinDates([header = [], ...rows]: string[][]): void {
  const year = header.findIndex((_, col) => dateParts.every((part, at) => part.test(header[col + at] ?? '')))
  if (year < 0) return
  const name = header[year].replace(dateParts[0], '') || 'Date'
  header.splice(year, dateParts.length, name, '', '')
  for (const row of rows) {
    const date = row.slice(year, year + dateParts.length).map((part) => part.trim())
    if (/^\d{4}-\d{1,2}-\d{1,2}$/.test(date.join('-')))
      row.splice(year, dateParts.length, date.join('-'), '', '')
  }
}

const dash = /^\s*[-–—]\s*$/

/** A dash among numbers or texts stands for none. Alone, and beside a plus, it is a sign. */
function blankDashes(rows: string[][], sample: readonly string[][], col: number): void {
  if (!sample.some((row) => dash.test(row[col] ?? ''))) return
  if (!filledCells(sample, col).some((cell) => /[\p{L}\p{N}]/u.test(cell))) return
  for (const row of rows) if (dash.test(row[col] ?? '')) row[col] = ''
}

const longDash = /^\s*[‐-―](?=\s*[^\d\s]{0,3}\s*\d)/

/** A program that makes texts look nice also turns the minus of an amount into a dash. */
function shortenDashes(rows: string[][], sample: readonly string[][], col: number): void {
  if (!sample.some((row) => longDash.test(row[col] ?? ''))) return
  for (const row of rows) {
    const amount = row[col]?.replace(longDash, '-')
    if (amount !== undefined && amount !== row[col] && isAmount(amount)) row[col] = amount
  }
}

const textMark = /^\s*'/
const textInMarks = /^\s*'(.*)'\s*$/s

/** Some banks write '00123 and 'Shop, so that a spreadsheet takes them for texts, and some close the mark: 'Shop'. */
function dropTextMarks(rows: string[][], sample: readonly string[][], col: number): void {
  const cells = filledCells(sample, col)
  if (!mostly(cells, 0.9, (cell) => textMark.test(cell))) return
  const areClosed = mostly(cells, 0.9, (cell) => textInMarks.test(cell))
  for (const row of rows.slice(1)) {
    const cell = row[col] ?? ''
    if (areClosed && textInMarks.test(cell)) row[col] = cell.replace(textInMarks, '$1')
    else if (textMark.test(cell)) row[col] = cell.replace(textMark, '')
  }
}

// With five decimals, as in 1.23457E+11, the digits behind them are lost.
const wholePower = /^[-+]?\d(?:[.,]\d{1,4})?E\+\d{1,2}$/i

/** A spreadsheet program writes large amounts as 2.5E+08. */
function spellPowers(rows: string[][], sample: readonly string[][], col: number): void {
  const cells = filledCells(sample, col)
  if (!cells.some((cell) => wholePower.test(cell))) return
  if (!cells.every((cell) => wholePower.test(cell) || isAmount(cell))) return
  for (const row of rows) {
    if (wholePower.test(cellAt(row, col))) row[col] = String(Number(cellAt(row, col).replace(',', '.')))
  }
}

const shortDate = /^(?=\d{6}(?!\d)|\d\d?[/.-])(\d\d?)([/.-]?)(\d\d?)\2(\d\d?)(?!\d)/
const oldestYears = 10
const yearsBeforeReiwa = 2018

/** Writes out the year of dates such as 26/07/31 and 260731, in Japan also of 08/07/31, where 2026 is the 8th of Reiwa. */
function spellYears(rows: string[][], sample: readonly string[][], col: number): void {
  if (!sample.some((row) => shortDate.test(cellAt(row, col)))) return
  const cells = filledCells(sample, col)
  const dates = cells.flatMap((cell) => [shortDate.exec(cell) ?? []].filter(({ length }) => length > 0))
  if (dates.length < 0.9 * cells.length) return
  // Without its marks such a date is a number like any other.
  if (dates.some(([, , mark]) => mark === '') && scoreHeader(rows[0][col] ?? '', 'date') <= 500) return
  const thisYear = Number(todayIso().slice(0, 4))
  const areYears = (part: 1 | 4, before = 2000) =>
    dates.every((date) => {
      const year = before + Number(date[part])
      return year <= thisYear && year > thisYear - oldestYears
    })
  const areDays = dates.every(([, , , month, day]) => calendarDate(2000, Number(month), Number(day)) !== null)
  if (!areDays) return
  const region = currentRegion().code
  const isReiwa = region === 'JP' && areYears(1, yearsBeforeReiwa) && !areYears(4)
  if (!isReiwa && (!areYears(1) || (areYears(4) && !writesYearFirst(region)))) return
  const before = isReiwa ? yearsBeforeReiwa : 2000
  for (const row of rows) {
    const [found, year, , month, day] = shortDate.exec(cellAt(row, col)) ?? []
    if (found) row[col] = cellAt(row, col).replace(found, `${before + Number(year)}-${month}-${day}`)
  }
}

const digitDates: [shape: RegExp, parted: string][] = [
  // 20260731235959
  [/^((?:19|20)\d\d)(\d\d)(\d\d)[0-2]\d[0-5]\d(?:[0-5]\d)?$/, '$1-$2-$3'],
  // In Taiwan, 1150731
  [/^(1[0-2]\d)(\d\d)(\d\d)$/, '$1/$2/$3'],
  // 31072026, and 1072026 where a spreadsheet program dropped the zero
  [/^(\d{1,2})(\d\d)((?:19|20)\d\d)$/, '$1/$2/$3'],
  [/^(\d\d)(\d\d)(\d\d)$/, '$1/$2/$3'],
]

/** Parts the digits of dates such as 31072026. Elsewhere they are a number like any other. */
function partDigits(rows: string[][], sample: readonly string[][], col: number): void {
  const cells = filledCells(sample, col)
  if (!/^\d{6,14}$/.test(cells[0] ?? '') || scoreHeader(rows[0][col] ?? '', 'date') <= 500) return
  if (cells.every(isDateLike)) return
  const [shape, parted] =
    digitDates.find(([each, to]) => cells.every((cell) => isDateLike(cell.replace(each, to)))) ?? []
  if (!shape || !parted) return
  for (const row of rows) {
    if (shape.test(cellAt(row, col))) row[col] = cellAt(row, col).replace(shape, parted)
  }
}

const pointedDate = /^(\d{1,2})\.(\d{1,2})\.(\d{4}|\d\d)(?=$|[\sT,])/

/** Between points the day comes first, unless some number can only be a day and stands second: 01.17.2026. */
function slashMonths(rows: string[][], sample: readonly string[][], col: number): void {
  if (!mostly(filledCells(sample, col), 0.9, (cell) => pointedDate.test(cell))) return
  const dates = filledCells(rows, col).map((cell) => pointedDate.exec(cell)?.map(Number) ?? [])
  if (!dates.some(([, , day]) => day > 12 && day <= 31) || dates.some(([, month]) => month > 12)) return
  for (const row of rows) {
    if (pointedDate.test(cellAt(row, col))) row[col] = cellAt(row, col).replace(pointedDate, '$1/$2/$3')
  }
}

// Fewer rows without a day are totals.
const fewRows = 3

function carryDays(rows: string[][], sample: readonly string[][]): void {
  const dayless = countWhere(sample, lacksDay)
  if (dayless < fewRows || dayless < 0.3 * sample.length) return
  // What stands below the last day is what the bank adds to its table: limits, balances and totals.
  const hasDay = (row: readonly string[]) => row.some(isDateLike)
  const dated = sample.slice(sample.findIndex(hasDay), sample.findLastIndex(hasDay))
  if (!dated.some(lacksDay)) return
  const col = allColumns([], sample).find((each) => mostly(filledCells(sample, each), 0.9, isDateLike))
  if (col === undefined) return
  let day = ''
  for (const row of rows.slice(1)) {
    if (isDateLike(cellAt(row, col))) day = row[col]
    else if (lacksDay(row) && cellAt(row, col) === '') row[col] = day
  }
}

/** Whether a row has a text and an amount like any transaction, but no date. */
function lacksDay(row: readonly string[]): boolean {
  return !row.some(isDateLike) && row.some(isAmount) && row.some((cell) => /\p{L}{2}/u.test(cell))
}
