/*
 * Rewrites dates in digits as month names, in small letters. `writeOutDates` first runs three
 * rewrites for East Asian dates, months with a year and spans, then looks at each numeric date
 * left and replaces it only where its surroundings speak for a date. Quoted text keeps its slashed
 * and dotted digits.
 */
import { plainDayLabel } from '../../budget/money/day-labels.ts'
import { ledgerDecimalMark } from '../../budget/money/number-text.ts'
import { detectDateOrder, parseDate } from '../../import/table/cell-dates.ts'
import { monthNamesLower } from './month-words.ts'

/** A text in small letters in which dates in digits have the name of their month: "3/4", "1.4.-15.4.", "05/2026", "5月". */
export function writeOutDates(text: string): string {
  // Spans must be opened up before `numericDate` is used, as it refuses a date that touches a
  // hyphen: "1.4.-15.4." first becomes "1.4. to 15.4.".
  const written = [eastAsianDates, monthsOfYears, spansOfDates].reduce((rest, rewrite) => rewrite(rest), text)
  const cells = [...written.matchAll(numericDate)].map(([date]) => withYear(date))
  // One order of day and month holds for the whole text, so "3/4" and "25/4" in one question are
  // not read in different orders.
  const { dayFirst } = detectDateOrder(cells)
  return written.replace(numericDate, (date: string, ...rest: unknown[]) => {
    // The captured groups come before the offset and are strings or undefined, so the first number
    // is the offset.
    const at = rest.find((part) => typeof part === 'number')!
    const [before, after] = [written.slice(0, at), written.slice(at + date.length)]
    if (isQuoted(before) || !isDateHere(date, before, after)) return date
    const day = parseDate(withYear(date), dayFirst)
    if (day === null) return date
    const label = plainDayLabel(day).toLowerCase()
    // The year lent by `withYear` is cut off again, as the question named none.
    return withYear(date) === date ? label : label.slice(0, label.indexOf(','))
  })
}

/**
 * The spans go first, while 月 and 日 still mark them: "5月から7月" becomes "5月 to 7月" and then "may to
 * july".
 */
function eastAsianDates(text: string): string {
  return text
    .replace(/(?<=[月日])\s?(?:から|[〜～~])\s?(?=\d)/g, ' to ')
    .replace(
      /(?<joined>(?<=\S))?(?:(?<year>20\d\d)年\s?)?(?<month>1[0-2]|0?[1-9])月(?:\s?(?<day>\d{1,2})日)?/g,
      (...match) => {
        const { joined, year, month, day } = match.at(-1) as Record<string, string | undefined>
        const written = [monthNamesLower[Number(month) - 1], day, year].filter(Boolean).join(' ')
        return joined === undefined ? written : ` ${written}`
      },
    )
}

const monthOfYear =
  /(?<![\p{L}\p{N}.,/-])(?:(0?[1-9]|1[0-2])[/.-](20\d\d)|(20\d\d)\/(0?[1-9]|1[0-2]))(?![\p{L}\p{N}%/€]|[.,-]\d)/gu

function monthsOfYears(text: string): string {
  return text.replace(monthOfYear, (written, month, year, yearAhead, monthBehind, at: number) =>
    isQuoted(text.slice(0, at))
      ? written
      : `${monthNamesLower[Number(month ?? monthBehind) - 1]} ${year ?? yearAhead}`,
  )
}

function spansOfDates(text: string): string {
  return text.replace(
    /(?<=\d[./]\d{1,2}(?:[./](?:\d{4}|\d\d))?\.?)\s*[-–]\s*(?=\d{1,4}[./]\d{1,2}(?!\d))/g,
    ' to ',
  )
}

const numericDate =
  /(?<![\p{L}\p{N}.,/-])(?:\d{4}([./-])\d{1,2}\1\d{1,2}|\d{1,2}([./-])\d{1,2}\2(?:\d{4}|\d\d)|\d{1,2}\.\d{1,2}\.?|\d{1,2}\/\d{1,2})(?![\p{L}\p{N}%/€]|[.,-]\d)/gu

/** A date without a year gets one, or it could not be read; a leap year, for February 29. */
function withYear(date: string): string {
  // The point at the end of "1.4." leaves an empty part, which is dropped before counting: two
  // parts remain, and the result is "1.4.2024".
  const parts = date.split(/[./-]/).filter(Boolean)
  const mark = date.includes('/') ? '/' : '.'
  return parts.length > 2 ? date : `${parts.join(mark)}${mark}2024`
}

/**
 * The tests run from sure to doubtful. A full date counts unless "at" stands before it; a short
 * one needs a time word before it or a span after it, or else must begin or end the question.
 * "Over 1/2" fails at the last step because of `boundBefore`.
 */
function isDateHere(date: string, before: string, after: string): boolean {
  if (/\bat\s+$/.test(before)) return false
  if (withYear(date) === date) return true
  // "3.4" is an amount where people write a decimal point, and "1/2" a half.
  if (/^\d+\.\d+$/.test(date) && ledgerDecimalMark() !== ',') return false
  if (timeWordBefore.test(before) || /^\s*(?:to|until|till|through)\s+\d{1,2}[./]\d/.test(after)) return true
  const standsAlone = /^\s*$/.test(before) || /^\s*[?!.]*$/.test(after)
  return standsAlone && /[/]|\.$/.test(date) && !boundBefore.test(before)
}

const timeWordBefore = /(?:\b(?:on|since|from|to|until|till?|before|after|between|and|through|by)|[-–])\s*$/
const boundBefore = /\b(?:over|under|above|below|than|least|most|exactly|of|for)\s*$/

/**
 * An odd number of double quotes before a place means that a quotation is still open there.
 */
function isQuoted(before: string): boolean {
  return (before.match(/["“”]/g) ?? []).length % 2 === 1
}
