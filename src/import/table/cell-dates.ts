import { calendarDate, writesMonthFirst } from '../../bridge/days.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import { isWeekday, monthNamed } from '../../budget/names/month-names.ts'
import { foldText, narrowText } from './fold-text.ts'
import { islamicDate } from './islamic-dates.ts'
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
  /^\s*(?:\p{N}|(?:[RHSrhs]|令和|平成|昭和|民國|民国) ?[\p{N}元]|(?:[\p{L}\p{M}]{2,14}\.?,? )?[\p{L}\p{M}]{2,14}\.?,?[\s/-]{1,3}\d{1,2}\D)/u

const holdsDate = answersByReading((cell) => {
  const text = cell.trim()
  if (text.length > longestDate || /^\d{4}-\d{1,2}-\d{1,2}(?!-\d\d\.\d\d)[^\sT.\d]/.test(text)) return false
  const date = readDate(text, false) ?? readDate(text, true)
  if (date === null || !isUsualYear(Number(date.slice(0, 4)))) return false
  // Of what follows such a date, only its beginning was read.
  return !leadingIsoDate.test(text) || (text.match(/\p{L}/gu)?.length ?? 0) <= 9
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
  if (iso) return dateOf(iso[1], iso[2], iso[3])
  if (text.length > longestDate || !mayBeDate.test(text)) return null

  const date = withoutTail(text)
  const day = wholeDate(date, dayFirst)
  if (day) return day
  // In "mar 5, 2026" the first word is the month, in "mar 05/03/2026" the day of the week.
  const [found, first, last] = besideDate.exec(date) ?? []
  const rest = found ? wholeDate(date.replace(found, ''), dayFirst) : null
  return rest && isWeekday(first ?? last) ? rest : null
}

const besideDate = /^([\p{L}\p{M}]{2,14})[.,]{0,2} |,? ([\p{L}\p{M}]{2,14})\.?$/u

function wholeDate(text: string, dayFirst: boolean): string | null {
  for (const [shape, read] of numericDates) {
    const parts = shape.exec(text)
    // A shape that fits decides, also when there is no such day.
    if (parts) return read(parts.slice(1), dayFirst)
  }
  return writtenDate(text)
}

const leadingIsoDate = /^(\d{4})-(\d{1,2})-(\d{1,2})(?!\d)/
const dottedDate = /^(\d{1,2})\.(\d{1,2})\.(\d{2,4})$/
const slashedDate = /^(\d{1,2})([/-])(\d{1,2})\2(\d{2,4})$/

const numericDates: [shape: RegExp, read: (parts: string[], dayFirst: boolean) => string | null][] = [
  // Cameras and some cash machines write 2026:07:01.
  [/^(\d{4})([./:])(\d{1,2})\2(\d{1,2})$/, ([year, , month, day]) => dateOf(year, month, day)],
  [/^((?:19|20)\d\d)(\d\d)(\d\d)$/, ([year, month, day]) => dateOf(year, month, day)],
  [/^(\d{4}) (\d{1,2}) (\d{1,2})$/, ([year, month, day]) => dateOf(year, month, day)],
  // Taiwan counts its years from 1912
  [
    /^(?:民[國国] ?)?(1\d\d)([./年-]) ?(\d{1,2})(?:\2|月) ?(\d{1,2})日?$/,
    ([year, , month, day]) => dateOf(year, month, day),
  ],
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

function dateOf(year: string, month: string | number, day: string): string | null {
  // In Arabia the years count from 622, and are shorter.
  const islamic = /^1[34]\d\d$/.test(year)
  return islamic
    ? islamicDate(Number(year), Number(month), Number(day))
    : makeIsoDate(fullYear(year), Number(month), Number(day))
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
    .replace(/(?<=\d)(?: ?[гр])?\.$|(?<=[\d日]) ?(?:[(（]\p{L}{1,3}[)）]|هـ?|م)$/u, '')
    .replace(/(?<=\d)\.\s{1,2}(?=\d)/g, '.')
}

const timeWords = 'at|um|à|a las|alle(?: ore)?|om|às|kl\\.?|klo|kell|上午|下午|午前|午後|오전|오후'

const timeZones =
  'UTC|GMT|[PMCE][SD]T|[CEW]ES?T|BST|IST|MSK|SGT|HKT|JST|KST|PHT|ICT|WIB|WITA?|A[EC]?[SD]T|NZ[SD]T|[EWC]AT|SAST|BRT'

const timeOfDay = new RegExp(
  [
    // A line break that was lost leaves nothing between the year and the hour
    `(?:(?<=[\\d日일)]\\.?(?: [гр]\\.)?)(?:,?\\s{1,3}|T|-|,|\\s?[|/•·]\\s?)|(?<=[./-]20\\d\\d))(?:(?:${timeWords})\\s?)?`,
    // Finland, Denmark and Indonesia write points
    '(?:\\d{1,2}:\\d\\d(?::\\d\\d(?:[.,]\\d{1,9})?)?|(?<=\\s|-)\\d{1,2}[.h]\\d\\d(?:\\.\\d\\d(?:\\.\\d{1,9})?)?)',
    '(?:\\s?[ap]\\.?\\s?m\\.?|\\s?[πμ]\\.?μ\\.?| uhr)?',
    `(?: ?(?:Z|${timeZones}|[+-]\\d\\d:?\\d\\d))?$`,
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
    if (number !== null) return dateOf(year, number, day)
  }
  return null
}

const unitsDate = /^(\d{4})\s?[年년]\s?(\d{1,2})\s?[月월]\s?(\d{1,2})\s?[日일]?$/

const dayOfMonth = '(?<day>\\d{1,2})(?:st|nd|rd|th|er|º|\\.º)?'
// Thai months have points and marks inside, and some Arabic ones are two words.
const nameOfMonth = '(?<month>\\p{L}[\\p{L}\\p{M}.׳॰]{1,14}(?: \\p{Script=Arabic}{3,9})?)'

const namedDates = [
  // 5 March 2024, 05-Mar-24, 5 Mar '24, 05MAR2024, 5 de marzo de 2024, 5. ožujka 2024
  `${dayOfMonth}(?<point>\\.?)[\\s/-]{0,3}(?:de |of |ב)?${nameOfMonth},?[\\s/-]{0,3}(?:de |del )?['’‘]?(?<year>\\d{4}|\\d\\d)`,
  // March 5, 2024, Mar-05-24
  `${nameOfMonth}[\\s/-]{1,3}${dayOfMonth}(?:(?:,|[\\s/-]){1,3}(?<year>\\d{4})|[,\\s]{0,2}['’‘-](?<year>\\d\\d))`,
  // 2024-Mar-05, 2024. március 5, 2024 m. kovo 5 d
  `(?<year>\\d{4})(?:\\.| m\\.)?[\\s/-]${nameOfMonth}[\\s/-]${dayOfMonth}(?: d\\.?)?`,
  // 2024. gada 5. marts
  `(?<year>\\d{4})\\. gada ${dayOfMonth}\\. ${nameOfMonth}`,
  // 05 thg 3, 2024
  `(?:ngày )?${dayOfMonth} (?:thg|tháng) (?<month>\\d{1,2}),? (?:năm )?(?<year>\\d{4})`,
].map((shape) => new RegExp(`^${shape}$`, 'iu'))

const englishMonth = /^(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)/

function readableMonth(word: string, dayHasPoint: boolean): number | null {
  if (olderReadingMode() && !englishMonth.test(foldText(word))) return null
  if (/^\d/.test(word)) return Number(word)
  // In Croatia a point follows the day, in Poland and Czechia none does.
  return monthNamed(word, dayHasPoint ? 'hr' : undefined)
}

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
