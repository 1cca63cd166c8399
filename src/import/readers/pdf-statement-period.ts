import { calendarDate, monthEnd, monthOf } from '../../bridge/days.ts'
import {
  type DateStyle,
  dateToken,
  dayFirstStyle,
  dayWithoutYear,
  monthWord,
  parseStatementDate,
} from './pdf-dates.ts'

/** The first and the last day that a statement covers. */
export type Period = { first: string; last: string }

const anyDate = new RegExp(dateToken, 'giu')

/** The days of a line that are written in full, and where they stand. */
export function fullDays(line: string, style: DateStyle): { day: string; start: number; end: number }[] {
  if (!/\d/.test(line)) return []
  return [...line.matchAll(anyDate)].flatMap(({ 0: text, index }) => {
    const date = parseStatementDate(text, style)
    const day = date?.year ? calendarDate(date.year, date.month, date.day) : null
    return day ? { day, start: index, end: index + text.length } : []
  })
}

const between =
  '(?:-|–|—|~|～|〜|to|bis|au|tot|t/m|al|till|til|do|по|から|至|đến|through|thru|a|hasta|closing date:?)'
const betweenDates = new RegExp(String.raw`^\s*${between}\s*$`, 'iu')
/** "February 28 - ", before a date in full. */
const dayBetween = new RegExp(String.raw`(?<![\p{L}\p{N}.,/-])(${dayWithoutYear})\s{0,3}${between}\s*$`, 'iu')

/** The first time from one day to another in some lines; the first day may stand without its year. */
export function firstPeriod(lines: readonly string[], style: DateStyle): Period | null {
  for (const line of lines) {
    const days = fullDays(line, style)
    for (const [index, { day: last, start }] of days.entries()) {
      const before = days[index - 1]
      const written = dayBetween.exec(line.slice(Math.max(0, start - 40), start))?.[1]
      const first =
        before && betweenDates.test(line.slice(before.end, start))
          ? before.day
          : written && lastSuchDay(written, last, style)
      if (first && first <= last) return { first, last }
    }
  }
  return null
}

/** The last time that a day without a year came, up to another day. */
function lastSuchDay(written: string, last: string, style: DateStyle): string | null {
  const date = parseStatementDate(written, style)
  const year = Number(last.slice(0, 4))
  const days = date ? [year, year - 1].map((each) => calendarDate(each, date.month, date.day)) : []
  return days.find((day) => day !== null && day <= last) ?? null
}

const monthOfYear = new RegExp(
  String.raw`(?<![\p{L}\p{N}.,/-])(?:${monthWord}\.?\s{1,3}|(?:0?[1-9]|1[0-2])/)20\d\d(?!\d)`,
  'iu',
)

/** The first month up to a day that some lines name with its year, such as "March 2024" and "3/2024". */
export function firstMonth(lines: readonly string[], today: string): Period | null {
  for (const line of lines) {
    const written = monthOfYear.exec(line)?.[0]
    const [start] = written ? fullDays(`1${/^\d/.test(written) ? '/' : ' '}${written}`, dayFirstStyle) : []
    if (start && start.day <= today) return { first: start.day, last: monthEnd(monthOf(start.day)) }
  }
  return null
}
