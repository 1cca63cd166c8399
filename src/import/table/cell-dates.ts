import { calendarDate, writesMonthFirst } from '../../bridge/days.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { bankMonthNames, croatianMonths } from '../../budget/names/month-names.ts'
import { foldText, narrowText } from './fold-text.ts'
import { answersByReading, olderReadingMode } from './older-reading.ts'
import type { DateOrder } from './table-records.ts'

// No date is longer, and what is longer need not be tried.
const longestDate = 60

/** Whether a cell holds a date, in whichever order, rather than a text that happens to begin with one. */
export function isDateLike(cell: string): boolean {
  return mayBeDate.test(cell) && holdsDate(cell)
}

// Tells most texts from dates at once: a date begins with a number, with "R6." or with the name of a month or a day.
const mayBeDate =
  /^\s*(?:\p{N}|(?:[RHSrhs]|令和|平成|昭和) ?[\p{N}元]|(?:\p{L}{3,9}\.?,? )?\p{L}{3,12}\.?,?[\s/-]{1,3}\d{1,2}\D)/u

const holdsDate = answersByReading((cell) => {
  const text = cell.trim()
  if (text.length > longestDate || /^\d{4}-\d{1,2}-\d{1,2}[^\sT.\d]/.test(text)) return false
  const date = readDate(text, false) ?? readDate(text, true)
  if (date === null || !isUsualYear(Number(date.slice(0, 4)))) return false
  // A long name of a month is no reason to take "5 septiembre 2024" for a text.
  return (text.match(/\p{L}/gu)?.length ?? 0) <= 9 || writtenDate(withoutTail(text)) !== null
})

/** The day that a cell names, YYYY-MM-DD. `dayFirst` settles 03/05/2024. */
export function parseDate(cell: string, dayFirst = false): string | null {
  return dayFirst ? parseDayFirst(cell) : parseMonthFirst(cell)
}

const parseDayFirst = answersByReading((cell) => readDate(cell, true))
const parseMonthFirst = answersByReading((cell) => readDate(cell, false))

function readDate(cell: string, dayFirst: boolean): string | null {
  const text = cell.trim()
  const iso = leadingIsoDate.exec(text)
  if (iso) return makeIsoDate(Number(iso[1]), Number(iso[2]), Number(iso[3]))
  if (text.length > longestDate || !mayBeDate.test(text)) return null

  const date = withoutTail(text)
  for (const [shape, read] of numericDates) {
    const parts = shape.exec(date)
    // A shape that fits decides, also when there is no such day.
    if (parts) return read(parts.slice(1), dayFirst)
  }
  return writtenDate(date)
}

const leadingIsoDate = /^(\d{4})-(\d{1,2})-(\d{1,2})(?!\d)/
const dottedDate = /^(\d{1,2})\.(\d{1,2})\.(\d{2,4})$/
const slashedDate = /^(\d{1,2})([/-])(\d{1,2})\2(\d{2,4})$/

const numericDates: [shape: RegExp, read: (parts: string[], dayFirst: boolean) => string | null][] = [
  [/^(\d{4})([./])(\d{1,2})\2(\d{1,2})$/, ([year, , month, day]) => dateOf(year, month, day)],
  [/^((?:19|20)\d\d)(\d\d)(\d\d)$/, ([year, month, day]) => dateOf(year, month, day)],
  [/^(\d{4}) (\d{1,2}) (\d{1,2})$/, ([year, month, day]) => dateOf(year, month, day)],
  // Taiwan counts its years from 1912
  [/^(1\d\d)([./-])(\d{1,2})\2(\d{1,2})$/, ([year, , month, day]) => dateOf(year, month, day)],
  [
    /^([RHS]|令和|平成|昭和) ?(\d{1,2}|元)[./年] ?(\d{1,2})[./月] ?(\d{1,2})日?$/i,
    ([era, year, month, day]) =>
      makeIsoDate(
        yearsBeforeEra[era.toUpperCase()] + (year === '元' ? 1 : Number(year)),
        Number(month),
        Number(day),
      ),
  ],
  [dottedDate, ([day, month, year]) => dateOf(year, month, day)],
  [
    slashedDate,
    ([first, , second, year], dayFirst) =>
      dayFirst ? dateOf(year, second, first) : dateOf(year, first, second),
  ],
]

/** Of the Japanese eras Reiwa, Heisei and Showa. */
const yearsBeforeEra: Record<string, number> = {
  R: 2018,
  H: 1988,
  S: 1925,
  令和: 2018,
  平成: 1988,
  昭和: 1925,
}

function dateOf(year: string, month: string, day: string): string | null {
  return makeIsoDate(fullYear(year), Number(month), Number(day))
}

function fullYear(year: string): number {
  const number = Number(year)
  if (year.length === 3) return number + 1911
  // Thailand is 543 years ahead, and writes 69 for 2026.
  if (year.length === 2) return number + (number >= 60 && number < 80 ? 2500 - 543 : 2000)
  return isUsualYear(number - 543) ? number - 543 : number
}

/** The day as YYYY-MM-DD; null when there is no such day, or when it lies far from any bank file. */
export function makeIsoDate(year: number, month: number, day: number): string | null {
  return isUsualYear(year) ? calendarDate(year, month, day) : null
}

function isUsualYear(year: number): boolean {
  return year >= 1970 && year <= 2100
}

/** A date without what follows it: the time, the day on which it was entered, a final point, blanks after points. */
function withoutTail(text: string): string {
  return withoutTime(narrowText(text))
    .replace(/(?<=\d) as of \S+$/i, '')
    .replace(/(?<=\d)(?: ?[гр])?\.$|(?<=[\d日]) ?[(（]\p{L}{1,3}[)）]$/u, '')
    .replace(/(?<=\d)\.\s{1,2}(?=\d)/g, '.')
}

const timeWords = 'at|um|à|a las|alle(?: ore)?|om|às|kl\\.?|klo|kell|上午|下午|午前|午後|오전|오후'

const timeOfDay = new RegExp(
  [
    `(?<=[\\d日일]\\.?(?: [гр]\\.)?)(?:,?\\s{1,3}|T|-)(?:(?:${timeWords})\\s?)?`,
    // Finland, Denmark and Indonesia write points
    '(?:\\d{1,2}:\\d\\d(?::\\d\\d(?:[.,]\\d{1,9})?)?|(?<=\\s)\\d{1,2}[.h]\\d\\d(?:\\.\\d\\d)?)',
    '(?:\\s?[ap]\\.?\\s?m\\.?|\\s?[πμ]\\.?μ\\.?| uhr)?',
    '(?: ?(?:Z|UTC|GMT|[+-]\\d\\d:?\\d\\d))?$',
  ].join(''),
  'iu',
)

function withoutTime(text: string): string {
  return text.length > 10 ? text.replace(timeOfDay, '') : text
}

/** A date with its units or with the name of its month, in the languages that banks write it in. */
function writtenDate(text: string): string | null {
  const units = olderReadingMode() ? null : unitsDate.exec(text)
  if (units) return dateOf(units[1], units[2], units[3])
  for (const shape of namedDates) {
    const { day, point, month, year } = shape.exec(text)?.groups ?? {}
    const number = month === undefined ? null : readableMonth(month, point === '.')
    if (number !== null) return makeIsoDate(fullYear(year), number, Number(day))
  }
  return null
}

const unitsDate = /^(\d{4})\s?[年년]\s?(\d{1,2})\s?[月월]\s?(\d{1,2})\s?[日일]?$/

const weekday = '(?:(?:mon|tue|wed|thu|fri|sat|sun)[a-z]{0,6}\\.?,? )?'
const dayOfMonth = '(?<day>\\d{1,2})(?:st|nd|rd|th)?'
// Thai months have points and marks inside.
const nameOfMonth = '(?<month>\\p{L}[\\p{L}\\p{M}.׳]{1,14})'

const namedDates = [
  // 5 March 2024, 05-Mar-24, 05MAR2024, 5 de marzo de 2024, 5. ožujka 2024
  `${weekday}${dayOfMonth}(?<point>\\.?)[\\s/-]{0,3}(?:de |ב)?${nameOfMonth},?[\\s/-]{0,3}(?:de )?(?<year>\\d{4}|\\d\\d)`,
  // March 5, 2024
  `${weekday}${nameOfMonth}[\\s/-]{1,3}${dayOfMonth}(?:,|[\\s/-]){1,3}(?<year>\\d{4})`,
  // 2024-Mar-05, 2024. március 5, 2024 m. kovo 5 d
  `(?<year>\\d{4})(?:\\.| m\\.)?[\\s/-]${nameOfMonth}[\\s/-]${dayOfMonth}(?: d\\.?)?`,
  // 2024. gada 5. marts
  `(?<year>\\d{4})\\. gada ${dayOfMonth}\\. ${nameOfMonth}`,
  // 05 thg 3, 2024
  `${dayOfMonth} (?:thg|tháng) (?<month>\\d{1,2}),? (?<year>\\d{4})`,
].map((shape) => new RegExp(`^${shape}$`, 'iu'))

const englishMonth = /^(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)/

function readableMonth(word: string, dayHasPoint: boolean): number | null {
  if (olderReadingMode() && !englishMonth.test(foldText(word))) return null
  if (/^\d/.test(word)) return Number(word)
  return (dayHasPoint ? croatianMonths.get(plainMonth(word)) : null) ?? monthNumber(word)
}

/** The number of a month, given by a name that bank files use for it. */
export function monthNumber(word: string): number | null {
  return monthsByName.get(plainMonth(word)) ?? null
}

function plainMonth(word: string): string {
  return foldText(word).replace(/[.׳]/g, '')
}

const monthsByName = new Map(
  bankMonthNames.flatMap((names, index) => names.split(/\s+/).map((name) => [name, index + 1] as const)),
)

/** The order of day and month in a date column, as far as its cells prove it; else the one of the ledger's country. */
export function detectDateOrder(cells: readonly string[]): { order: DateOrder; dayFirst: boolean } {
  let iso = false
  let slashed = false
  let dayFirst = false
  let monthFirst = false
  for (const cell of new Set(cells)) {
    const text = cell.trim()
    if (leadingIsoDate.test(text)) iso = true
    if (text.length > longestDate) continue
    const date = olderReadingMode() ? text : withoutTail(text)
    if (dottedDate.test(date)) dayFirst = true
    const parts = slashedDate.exec(date)
    if (!parts) continue
    slashed = true
    if (Number(parts[1]) > 12) dayFirst = true
    if (Number(parts[3]) > 12) monthFirst = true
  }
  if (dayFirst !== monthFirst) return { order: dayFirst ? 'dmy' : 'mdy', dayFirst }
  if (slashed) return { order: 'ambiguous', dayFirst: !writesMonthFirst(currentRegion().code) }
  return { order: iso ? 'iso' : 'none', dayFirst: false }
}
