import { calendarDate } from '../../bridge/days.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'

/** The days that a date can mean, by the order of its parts. At least one of them is there. */
export type QifDate = {
  dayFirst: string | null
  monthFirst: string | null
  yearFirst: string | null
  /** The day as far as the date alone tells it. */
  undecided: string
  order: QifDateOrder
}

/** What a date tells of the order of the parts in its file: the strongest word of all its dates holds. */
export type QifDateOrder = (typeof qifDateOrders)[keyof typeof qifDateOrders]
export const qifDateOrders = {
  open: 0,
  writtenWithDots: 1,
  monthFirst: 2,
  dayFirst: 3,
  yearFirst: 4,
} as const

/** Reads dates such as 3/15/2024, 15.03.24, 1/ 5'04, 98-12-31 and 2024-03-15; null when there is no such day. */
export const readQifDate = answersByText((written: string): QifDate | null => {
  const text = written.replace(/\s/g, '')
  const full = /^(\d{4})(?:[-/.](\d\d?)[-/.](\d\d?)|(\d\d)(\d\d))$/.exec(text)
  if (full) {
    const [, year, month, day, bareMonth, bareDay] = full
    const date = calendarDate(Number(year), Number(month ?? bareMonth), Number(day ?? bareDay))
    if (date === null) return null
    return { dayFirst: date, monthFirst: date, yearFirst: date, undecided: date, order: qifDateOrders.open }
  }

  const parts = /^(\d\d?)[/.-](\d\d?)[/.'-](\d{1,4})$/.exec(text)
  if (!parts) return null
  const [first, second, third] = parts.slice(1).map(Number)
  const year = fullYear(parts[3], text.includes("'"))
  const dayFirst = calendarDate(year, second, first)
  const monthFirst = calendarDate(year, first, second)
  const yearFirst = calendarDate(fullYear(parts[1], false), second, third)
  // "30/02/05" is no day, and must not make its whole file begin with the year.
  const isReadable = (dayFirst ?? monthFirst) !== null || (yearFirst !== null && (first > 31 || first === 0))
  if (!isReadable) return null
  const undecided = `${parts[1].padStart(2, '0')}/${parts[2].padStart(2, '0')}/${String(year).padStart(4, '0')}`
  return { dayFirst, monthFirst, yearFirst, undecided, order: orderOf(text, dayFirst, monthFirst) }
})

/** A short year counts from 2000 after an apostrophe or when it is below 70, else from 1900. */
function fullYear(digits: string, apostrophe: boolean): number {
  const year = Number(digits)
  if (digits.length === 4) return year
  return year + (apostrophe || year < 70 ? 2000 : 1900)
}

function orderOf(text: string, dayFirst: string | null, monthFirst: string | null): QifDateOrder {
  if (dayFirst === null && monthFirst === null) return qifDateOrders.yearFirst
  if (monthFirst === null) return qifDateOrders.dayFirst
  if (dayFirst === null) return qifDateOrders.monthFirst
  return /^\d\d?\.\d\d?\./.test(text) ? qifDateOrders.writtenWithDots : qifDateOrders.open
}

/**
 * The day in the file's order, which a date that can be read in one way only need not follow. Where no date of the file
 * tells the order, it stays open for the import to decide.
 */
export function qifDay({ dayFirst, monthFirst, yearFirst, undecided }: QifDate, order: QifDateOrder): string {
  if (order === qifDateOrders.open) return undecided
  if (order === qifDateOrders.yearFirst && yearFirst) return yearFirst
  if (order === qifDateOrders.monthFirst && monthFirst) return monthFirst
  return (dayFirst ?? monthFirst ?? yearFirst)!
}
