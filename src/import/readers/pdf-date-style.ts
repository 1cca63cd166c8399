import { todayIso } from '../../budget/money/today.ts'
import { type Decimals, takeAmount } from './pdf-amounts.ts'
import { type DateStyle, monthWord } from './pdf-dates.ts'

/**
 * Finds out how a statement writes its dates. `own` are the texts that tell of the statement itself, and `monthFirst` is
 * what to expect where the dates could be read both ways.
 */
export function dateStyle(
  lines: readonly string[],
  own: readonly string[],
  decimals: Decimals,
  monthFirst: boolean,
): DateStyle {
  const days = own.flatMap(slashedDays)
  // Each number above 12 tells the order of all.
  let votes = 0
  for (const { first, second } of days) votes += first > 12 ? 1 : second > 12 ? -1 : 0
  const beginsWithYear = own.some((line) => /(?<!\d)20\d\d[-/年]\s?\d{1,2}[-/月]/.test(line))
  const named = lines.flatMap((line) => {
    const found = namedDay.exec(line.slice(0, 40))
    // The day of the statement stands above the rows, and may be written in full.
    return found && takeAmount(line, decimals) ? { year: found[1] } : []
  })
  return {
    dayFirst: votes ? votes > 0 : !isMonthFirst(days, monthFirst || beginsWithYear),
    yearFirst: isYearFirst(own.flatMap((line) => [...line.matchAll(threePairs)])),
    shortYears: named.length > 0 && named.every(({ year }) => year !== undefined),
  }
}

/** Two numbers that are a day and a month in either order, with the last two digits of the year beside them. */
type SlashedDay = { first: number; second: number; year: number | null }

const slashedDate = /(?<![\d/-])(\d{1,2})[/-](\d{1,2})[/-](?:\d\d)?(\d\d)(?!\d)/g
const oneAtStart = /^\s*(\d{1,2})[/-](\d{1,2})(?![\d/.,:-])/
const nextAtStart = /^\s*\d{1,2}[/-]\d{1,2}\s+(\d{1,2})[/-](\d{1,2})(?![\d/.,:-])/

function slashedDays(line: string): SlashedDay[] {
  return [...line.matchAll(slashedDate), oneAtStart.exec(line), nextAtStart.exec(line)].flatMap((found) =>
    found
      ? { first: Number(found[1]), second: Number(found[2]), year: found[3] ? Number(found[3]) : null }
      : [],
  )
}

/** The dates of one statement lie close together when they are read right. */
function isMonthFirst(days: readonly SlashedDay[], expected: boolean): boolean {
  const asExpected = longestSpan(days, expected)
  return asExpected <= 35 || asExpected <= longestSpan(days, !expected) ? expected : !expected
}

/** From the first to the last of these dates, in days or so. Those with a year are no measure for the others. */
function longestSpan(days: readonly SlashedDay[], monthFirst: boolean): number {
  const span = (some: readonly SlashedDay[]) => {
    let earliest = Number.POSITIVE_INFINITY
    let latest = 0
    for (const { first, second, year } of some) {
      const day = (year ?? 0) * 372 + (monthFirst ? first * 31 + second : second * 31 + first)
      earliest = Math.min(earliest, day)
      latest = Math.max(latest, day)
    }
    return Math.max(0, latest - earliest)
  }
  return Math.max(
    span(days.filter(({ year }) => year !== null)),
    span(days.filter(({ year }) => year === null)),
  )
}

const threePairs = /(?<![\d./-])(\d{2})[./-](\d{2})[./-](\d{2})(?![\d./-]|[.,]\d)/g

/** The years of a statement hardly change, and lie near today. */
function isYearFirst(dates: readonly RegExpExecArray[]): boolean {
  const firsts = new Set(dates.map((found) => Number(found[1])))
  const lasts = new Set(dates.map((found) => Number(found[3])))
  if (firsts.size <= 2 && lasts.size > 2) return true
  const thisYear = Number(todayIso().slice(2, 4))
  const isNear = (year: number) => Math.abs(year - thisYear) <= 10
  return dates.length > 0 && [...firsts].every(isNear) && ![...lasts].some(isNear)
}

/** "4 Mar 24" at the start of a line. */
const namedDay = new RegExp(`^\\s*\\d{1,2}[ -]${monthWord}\\.?(?:[ -]('?[2-3]\\d)(?!\\d))?(?=\\s)`, 'iu')
