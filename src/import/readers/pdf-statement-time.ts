import { addDays, daysBetween, todayIso } from '../../budget/money/days.ts'
import { type DateStyle, dateToken, monthWord, parseStatementDate } from './pdf-dates.ts'
import { calendarDate } from './statement-csv.ts'

/** What a statement tells of its time. */
export type StatementTime = {
  style: DateStyle
  period: { first: string; last: string } | null
  year: number
  /** The latest day that is written in full near that year. */
  latest: string | null
}

/** The day of a written date. Where it has no year, the statement's period gives it, or its latest full date. */
export function resolveRowDate(written: string, time: StatementTime): string | null {
  const date = parseStatementDate(written, time.style)
  if (!date) return null
  const { month, day } = date
  if (date.year !== null) return calendarDate(date.year, month, day)
  const daysIn = (years: number[]) => years.flatMap((year) => calendarDate(year, month, day) ?? [])

  if (time.period) {
    const { first, last } = time.period
    const [firstYear, lastYear] = [Number(first.slice(0, 4)), Number(last.slice(0, 4))]
    const distance = (each: string) => Math.max(0, daysBetween(each, first), daysBetween(last, each))
    return nearest(daysIn([lastYear + 1, lastYear, firstYear, firstYear - 1]), distance)
  }
  const { latest, year } = time
  const near =
    latest === null ? [] : daysIn([year + 1, year, year - 1]).filter((each) => each <= addDays(latest, 7))
  return nearest(near, (each) => daysBetween(each, latest!)) ?? calendarDate(year, month, day)
}

/** The first of those with the smallest distance. */
function nearest(days: string[], distance: (day: string) => number): string | null {
  let best: string | null = null
  for (const day of days) if (best === null || distance(day) < distance(best)) best = day
  return best
}

const anyDate = new RegExp(dateToken, 'giu')
const betweenDates =
  /^\s*(?:-|–|—|~|～|〜|to|bis|au|tot|t\/m|al|till|til|do|по|から|至|đến|through|thru|a|hasta)\s*$/iu
const slashDate = /(?<![\d/-])(\d{1,2})[/-](\d{1,2})[/-](\d{4}|\d{2})(?!\d)/g
const pairDate = /(?<![\d./-])(\d{2})[./-](\d{2})[./-](\d{2})(?![\d./-]|[.,]\d)/g

/**
 * Finds out how a statement writes its dates, and which time it covers. `monthFirst` is what to expect where the dates
 * could be read both ways.
 */
export function statementTime(lines: readonly string[], monthFirst: boolean): StatementTime {
  const style = dateStyle(lines, monthFirst)
  const years = new Map<number, number>()
  const days: string[] = []
  let period: StatementTime['period'] = null
  for (const line of lines) {
    if (!/\d/.test(line)) continue
    let before: { day: string; end: number } | null = null
    for (const { 0: text, index } of line.matchAll(anyDate)) {
      const date = parseStatementDate(text, style)
      const day = date?.year ? calendarDate(date.year, date.month, date.day) : null
      if (!date?.year || !day) continue
      years.set(date.year, (years.get(date.year) ?? 0) + 1)
      days.push(day)
      if (!period && before && before.day <= day && betweenDates.test(line.slice(before.end, index))) {
        period = { first: before.day, last: day }
      }
      before = { day, end: index + text.length }
    }
  }
  let year = 0
  for (const [each, count] of years) if (count > (years.get(year) ?? 0)) year = each
  if (!year) year = Number(todayIso().slice(0, 4))
  let latest: string | null = null
  for (const day of days) {
    if (Math.abs(Number(day.slice(0, 4)) - year) <= 1 && (latest === null || day > latest)) latest = day
  }
  return { style, period, year, latest }
}

/** Each date with a number above 12 tells the order of all. */
function dateStyle(lines: readonly string[], monthFirst: boolean): DateStyle {
  const pairs: Pair[] = []
  const triples: Pair[] = []
  let votes = 0
  let named = 0
  let namedWithYear = 0
  let startsWithYear = false
  for (const line of lines) {
    if (!/\d/.test(line)) continue
    startsWithYear ||= /(?<!\d)20\d\d[-/年]\s?\d/.test(line)
    for (const [, first, second, year] of line.matchAll(slashDate))
      pairs.push([first, second, year.slice(-2)])
    for (const found of [leadingPair.exec(line), secondPair.exec(line)]) {
      if (found) pairs.push([found[1], found[2], ''])
    }
    for (const [, first, second, third] of line.matchAll(pairDate)) triples.push([first, second, third])
    const begins = namedDay.exec(line.slice(0, 40))
    if (!begins) continue
    named++
    if (begins[1] !== undefined) namedWithYear++
  }
  for (const [first, second] of pairs) votes += Number(first) > 12 ? 1 : Number(second) > 12 ? -1 : 0
  return {
    dayFirst: votes ? votes > 0 : !isMonthFirst(pairs, monthFirst || startsWithYear),
    yearFirst: isYearFirst(triples),
    shortYears: named > 0 && namedWithYear === named,
  }
}

/** Without such a number, the dates of one statement lie close together when they are read right. */
function isMonthFirst(dates: readonly Pair[], expected: boolean): boolean {
  const asExpected = spread(dates, expected ? 0 : 1)
  return asExpected <= 35 || asExpected <= spread(dates, expected ? 1 : 0) ? expected : !expected
}

/** The years of a statement hardly change, and lie near today. */
function isYearFirst(dates: readonly Pair[]): boolean {
  if (!dates.length) return false
  if (new Set(dates.map(([first]) => first)).size <= 2 && new Set(dates.map((each) => each[2])).size > 2)
    return true
  const thisYear = Number(todayIso().slice(2, 4))
  const isNear = (year: string) => Math.abs(Number(year) - thisYear) <= 10
  return dates.every(([first, , last]) => isNear(first) && !isNear(last))
}

type Pair = [first: string, second: string, year: string]

/** From the first to the last of these dates, in days or so, when the number at `month` is the month. */
function spread(dates: readonly Pair[], month: 0 | 1): number {
  const span = (some: readonly Pair[]) => {
    let first = Number.POSITIVE_INFINITY
    let last = 0
    for (const each of some) {
      const day = Number(each[2]) * 372 + Number(each[month]) * 31 + Number(each[1 - month])
      first = Math.min(first, day)
      last = Math.max(last, day)
    }
    return Math.max(0, last - first)
  }
  return Math.max(span(dates.filter(([, , year]) => year)), span(dates.filter(([, , year]) => !year)))
}

const leadingPair = /^\s*(\d{1,2})[/-](\d{1,2})(?![\d/.,:-])/
const secondPair = /^\s*\d{1,2}[/-]\d{1,2}\s+(\d{1,2})[/-](\d{1,2})(?![\d/.,:-])/
const namedDay = new RegExp(`^\\s*\\d{1,2}[ -]${monthWord}\\.?(?:[ -]('?[2-3]\\d)(?!\\d))?(?=\\s)`, 'iu')
