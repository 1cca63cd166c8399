import { addDays, calendarDate } from '../../bridge/days.ts'

/** The parts of a date; the year is null where the file gives a day and a month only. */
type FnbDate = { year: number | null; month: number; day: number }

/** Reads dates such as 3 Mei, 3 May 2024, 2024/05/03 and 03/05/2024; null for anything else. */
export function parseFnbDate(written: string): FnbDate | null {
  const text = written.trim().toLowerCase()
  const named = /^(\d\d?)\s+([a-z]{3,10})\.?(?:\s*(\d{4}))?$/.exec(text)
  const month = named && fnbMonths.get(named[2])
  if (named && month) return { year: named[3] ? Number(named[3]) : null, month, day: Number(named[1]) }

  const yearFirst = /^(\d{4})[/-](\d\d?)[/-](\d\d?)$/.exec(text)
  if (yearFirst) return { year: Number(yearFirst[1]), month: Number(yearFirst[2]), day: Number(yearFirst[3]) }
  const dayFirst = /^(\d\d?)[/-](\d\d?)[/-](\d{4})$/.exec(text)
  if (dayFirst) return { year: Number(dayFirst[3]), month: Number(dayFirst[2]), day: Number(dayFirst[1]) }
  return null
}

const fnbMonths = new Map(
  [
    ['jan', 'januarie', 'january'],
    ['feb', 'februarie', 'february'],
    ['mrt', 'mar', 'maart', 'march'],
    ['apr', 'april'],
    ['mei', 'may'],
    ['jun', 'junie', 'june'],
    ['jul', 'julie', 'july'],
    ['aug', 'augustus', 'august'],
    ['sep', 'sept', 'september'],
    ['okt', 'oct', 'oktober', 'october'],
    ['nov', 'november'],
    ['des', 'dec', 'desember', 'december'],
  ].flatMap((words, index) => words.map((word) => [word, index + 1] as const)),
)

/** The day of a transaction; null when there is no such day, or its year stays open. */
export function fnbDay({ year, month, day }: FnbDate, period: FnbPeriod | null): string | null {
  const knownYear = year ?? (period && fnbYearFromPeriod(month, day, period))
  return knownYear === null ? null : calendarDate(knownYear, month, day)
}

/** The first and the last day that a statement names. */
export type FnbPeriod = { first: string; last: string }

/**
 * The year in which a day and month lie in the period, or else within a week of it; null when no year or more than
 * one does.
 */
function fnbYearFromPeriod(month: number, day: number, period: FnbPeriod): number | null {
  for (const slack of [0, 7]) {
    const [first, last] = [addDays(period.first, -slack), addDays(period.last, slack)]
    const years: number[] = []
    // Any day and month lies in a longer period more than once.
    for (let year = yearOf(first); year <= Math.min(yearOf(last), yearOf(first) + 3); year++) {
      const date = calendarDate(year, month, day)
      if (date !== null && date >= first && date <= last) years.push(year)
    }
    if (years.length > 0) return years.length === 1 ? years[0] : null
  }
  return null
}

function yearOf(day: string): number {
  return Number(day.slice(0, 4))
}
