import { answersByText } from '../../budget/names/answers-by-text.ts'
import { calendarDate } from './statement-csv.ts'

/** How a date can be read. At least one of its days is there; both are the same for a date that begins with its year. */
export type QifDate = {
  dayFirst: string | null
  monthFirst: string | null
  /** The day as far as the date alone tells it. */
  undecided: string
  order: QifDateOrder
}

/** What a date tells of the order of day and month in its file: the strongest word of all its dates holds. */
export type QifDateOrder = (typeof qifDateOrders)[keyof typeof qifDateOrders]
export const qifDateOrders = { open: 0, writtenWithDots: 1, monthFirst: 2, dayFirst: 3 } as const

/** Reads dates such as 3/15/2024, 15.03.24, 1/ 5'04 and 2024-03-15; null when there is no such day. */
export const readQifDate = answersByText((written: string): QifDate | null => {
  const text = written.replace(/\s/g, '')
  const yearFirst = /^(\d{4})(?:[-/.](\d\d?)[-/.](\d\d?)|(\d\d)(\d\d))$/.exec(text)
  if (yearFirst) {
    const [, year, month, day, bareMonth, bareDay] = yearFirst
    const date = calendarDate(Number(year), Number(month ?? bareMonth), Number(day ?? bareDay))
    if (date === null) return null
    return { dayFirst: date, monthFirst: date, undecided: date, order: qifDateOrders.open }
  }

  const parts = /^(\d\d?)[/.-](\d\d?)[/.'-](\d{1,4})$/.exec(text)
  if (!parts) return null
  const [first, second] = [Number(parts[1]), Number(parts[2])]
  const year = fullYear(parts[3], text.includes("'"))
  const dayFirst = calendarDate(year, second, first)
  const monthFirst = calendarDate(year, first, second)
  if (dayFirst === null && monthFirst === null) return null
  const undecided = `${parts[1].padStart(2, '0')}/${parts[2].padStart(2, '0')}/${String(year).padStart(4, '0')}`
  return { dayFirst, monthFirst, undecided, order: orderOf(text, dayFirst, monthFirst) }
})

/** A short year counts from 2000 after an apostrophe or when it is below 70, else from 1900. */
function fullYear(digits: string, apostrophe: boolean): number {
  const year = Number(digits)
  if (digits.length === 4) return year
  return year + (apostrophe || year < 70 ? 2000 : 1900)
}

function orderOf(text: string, dayFirst: string | null, monthFirst: string | null): QifDateOrder {
  if (monthFirst === null) return qifDateOrders.dayFirst
  if (dayFirst === null) return qifDateOrders.monthFirst
  return /^\d\d?\.\d\d?\./.test(text) ? qifDateOrders.writtenWithDots : qifDateOrders.open
}

/**
 * The day in the file's order, which a date that can be read in one way only need not follow. Where no date of the file
 * tells the order, it stays open for the import to decide.
 */
export function qifDay(date: QifDate, order: QifDateOrder): string {
  if (order === qifDateOrders.open) return date.undecided
  const day = order === qifDateOrders.monthFirst ? date.monthFirst : date.dayFirst
  return (day ?? date.dayFirst ?? date.monthFirst)!
}
