import { monthNamed } from '../../budget/names/month-names.ts'

/**
 * The names of months that stand without a year, in the languages of most statements: in others, "12 Pro" or "5 Led" is no
 * day.
 */
const pdfMonthNames: readonly string[] = [
  'jan january januar janvier janv januari januarie gennaio gen enero ene janeiro jän jänner tammikuu stycznia styczeń sty января январь янв',
  'feb february februar février fevrier févr februari februarie febbraio febrero fevereiro fev helmikuu lutego luty lut февраля февраль фев',
  'mar march märz maerz mär mrz mars maart mrt marzo março maaliskuu marca marzec марта март мар',
  'apr april avril aprile abril avr abr huhtikuu kwietnia kwiecień kwi апреля апрель апр',
  'may mai mei maggio mag mayo maio maj maja toukokuu мая май',
  'jun june juni junie juin giugno giu junio junho kesäkuu czerwca czerwiec cze июня июнь июн',
  'jul july juli julie juillet juil luglio lug julio julho heinäkuu lipca lipiec lip июля июль июл',
  'aug august août aout augustus augusti agosto ago elokuu sierpnia sierpień sie августа август авг',
  'sep sept september septembre settembre septiembre setembro set syyskuu września wrzesień wrz сентября сентябрь сен сент',
  'oct october oktober octobre ottobre octubre outubro okt ott out lokakuu października październik paź октября октябрь окт',
  'nov november novembre noviembre novembro marraskuu listopada listopad lis ноября ноябрь ноя нояб',
  'dec december dezember décembre decembre dicembre diciembre dezembro dez dic déc desember des joulukuu grudnia grudzień gru декабря декабрь дек',
]

/** A pattern for the name of any month. */
export const monthWord = `(?:${pdfMonthNames
  .flatMap((names) => names.split(' '))
  .sort((a, b) => b.length - a.length)
  .join('|')})(?!\\p{L})`
/** Beside a year, a month of any language. Which words are months shows when the date is read. */
const anyMonth = String.raw`\p{L}[\p{L}\p{M}]{1,14}(?:\.\p{L}\.?)?(?![\p{L}\p{M}])`

/** A date as a statement writes it, with the year it may leave out. */
export type WrittenDate = { year: number | null; month: number; day: number }

/** How a statement orders its numbers. */
export type DateStyle = {
  dayFirst: boolean
  /** Three pairs of digits begin with the year. */
  yearFirst: boolean
  /** The two digits after the name of a month are a year, and no part of the text. */
  shortYears: boolean
}

/** How nearly all statements outside America do. */
export const dayFirstStyle: DateStyle = { dayFirst: true, yearFirst: false, shortYears: false }

/** A number behind a day and a month may be that of a cheque. Thailand is 543 years ahead. */
const century = '(?:19|20|25)'
/** The day in "4 March", "4. März", "4th March" and "1er mars". */
const namedDay = String.raw`(?<day>\d{1,2})(?:\.|st|nd|rd|th|er)?`

// The forms of a date. Their groups name its parts; `first` and `second` are day and month in either order.
const fullDateWith = (month: string) =>
  [
    String.raw`(?<year>\d{4})(?<mark>[-/.])(?<month>\d{1,2})\k<mark>(?<day>\d{1,2})(?!\d)`,
    String.raw`(?<year>\d{4})\s?年\s?(?<month>\d{1,2})\s?月\s?(?<day>\d{1,2})\s?日`,
    String.raw`(?<year>1\d\d)[./](?<month>\d\d)[./](?<day>\d\d)(?!\d)`,
    String.raw`(?:令和|R)\s?(?<era>\d{1,2})[年./-]\s?(?<month>\d{1,2})[月./-]\s?(?<day>\d{1,2})日?`,
    String.raw`(?<first>\d{1,2})[./-](?<second>\d{1,2})[./-](?<third>\d{4}|\d{2})(?!\d|[.,]\d)`,
    String.raw`${namedDay}\s{0,3}(?:de\s)?(?<name>${month})\.?,?\s{1,3}(?:de\s)?(?<year>${century}\d\d)(?!\d)`,
    String.raw`(?<day>\d{1,2})[/-]?(?<name>${month})\.?[/-]?(?<year>\d{4}|\d{2})(?!\d)`,
    String.raw`(?<name>${month})\.?\s{1,3}(?<day>\d{1,2})(?:st|nd|rd|th)?,?\s{1,3}(?<year>${century}\d\d)(?!\d)`,
    String.raw`(?<name>${month})\s{0,3}(?<day>\d{1,2})/(?<year>\d{2})(?!\d)`,
  ].join('|')
const fullDate = fullDateWith(anyMonth)
const pointedDay = String.raw`(?<first>\d{1,2})\.(?<second>\d{1,2})\.(?!\d)`
const shortYearDate = String.raw`${namedDay}[ -](?<name>${monthWord})\.?[ -]'?(?<year>\d{2})(?!\d)`
const bareDay = String.raw`(?<first>[0-3]\d)[.-](?<second>[0-3]\d)`
const otherDays = [
  String.raw`(?<month>\d{1,2})月\s?(?<day>\d{1,2})日`,
  String.raw`(?<first>\d{1,2})\/(?<second>\d{1,2})(?![\d/.,:])`,
  String.raw`${namedDay}[ /-]?(?<name>${monthWord})\.?`,
  String.raw`(?<name>${monthWord})\.?\s{0,3}(?<day>\d{1,2})(?![\d.,:/])`,
].join('|')

/** A date anywhere in a text. */
export const dateToken = `(?:(?<![\\p{L}\\p{N}])(?:${fullDateWith(monthWord)}|${pointedDay}))`

/** A day whose year is left out. Its groups are those of the forms above. */
export const dayWithoutYear = [pointedDay, bareDay, otherDays].join('|')

/** Some banks number the rows or put a reference first, and some name the day of the week. */
const rowNumber = String.raw`(?:(?:\d{1,5}[.)]?|(?=\p{L}*\d)[\p{L}\d]{8,14})\s+)??`
const weekday = String.raw`(?:(?:mon|tue|wed|thu|fri|sat|sun)[a-z]{0,6}[.,]?\s+)?`
const timeOfDay = String.raw`(?:,?\s+\d{1,2}:\d{2}(?::\d{2})?(?:\s?[ap]m)?)?`

function leadingPattern(shortYears: boolean, start: string): RegExp {
  // Without a closing mark it looks like an amount, so that words must follow.
  const bareDayBeforeWords = String.raw`${bareDay}(?=\s+(?!(?:DR|CR)(?:\s|$))(?:[0-3]\d[.-][0-3]\d\s+)?[\p{L}(])`
  const forms = [fullDate, pointedDay, bareDayBeforeWords, ...(shortYears ? [shortYearDate] : []), otherDays]
  return new RegExp(`^\\s*${start}${weekday}(${forms.join('|')})${timeOfDay}[*,]?(?=\\s|$)`, 'iu')
}
const firstDay = { long: leadingPattern(false, rowNumber), short: leadingPattern(true, rowNumber) }
// A number between two days is that of a cheque.
const secondDay = { long: leadingPattern(false, ''), short: leadingPattern(true, '') }

/** The one or two dates that a line begins with, and what follows them. For `shortYears` see `DateStyle`. */
export function takeLeadingDates(line: string, shortYears = false): { dates: string[]; rest: string } {
  const length = shortYears ? 'short' : 'long'
  const dates: string[] = []
  let rest = line
  while (dates.length < 2) {
    const found = (dates.length ? secondDay : firstDay)[length].exec(rest.slice(0, 80))
    if (!found || !parseStatementDate(found[1], { ...dayFirstStyle, shortYears })) break
    dates.push(found[1])
    rest = rest.slice(found[0].length)
  }
  return { dates, rest: dates.length ? rest.trimStart() : line }
}

const trailingPattern = new RegExp(`(?:^|\\s)(${fullDate}|${pointedDay})\\s*$`, 'iu')
const shortTrailingPattern = new RegExp(`(?:^|\\s)(${shortYearDate}|${otherDays})\\s*$`, 'iu')

/** The date that a text ends with, and what stands before it. One without a year and full stops is `short`. */
export function takeTrailingDate(text: string, short = false): { date: string; rest: string } | null {
  const tail = text.slice(-60)
  const found = (short ? shortTrailingPattern : trailingPattern).exec(tail)
  if (!found || (found.index === 0 && tail.length < text.length && !/^\s/.test(found[0]))) return null
  return { date: found[1], rest: text.slice(0, text.length - tail.length + found.index).trimEnd() }
}

const wholeDate = new RegExp(
  `^(?:${[fullDate, pointedDay, shortYearDate, bareDay, otherDays].join('|')})$`,
  'iu',
)

/** Reads a written date; null when it is none. Which number is the day may depend on the statement. */
export function parseStatementDate(text: string, style: DateStyle): WrittenDate | null {
  const written = text.trim()
  const found = wholeDate.exec(written)?.groups
  if (!found) return null
  const { year, era, month, name, day, first, second, third } = found
  // The present era of Japan began in 2019.
  if (era) return dateOf(String(2018 + Number(era)), month, day)
  if (name) return dateOf(year, monthNamed(name) ?? 0, day)
  if (!first) return dateOf(year, month, day)
  if (style.yearFirst && third?.length === 2 && first.length === 2) return dateOf(first, second, third)
  const dayFirst = written.includes('.') || isDayFirst(first, second, style)
  return dayFirst ? dateOf(third, second, first) : dateOf(third, first, second)
}

function isDayFirst(first: string, second: string, { dayFirst }: DateStyle): boolean {
  return dayFirst ? Number(second) <= 12 : Number(first) > 12
}

function dateOf(year: string | undefined, month: string | number, day: string): WrittenDate | null {
  const date = { year: year ? fullYear(year) : null, month: Number(month), day: Number(day) }
  return date.month >= 1 && date.month <= 12 && date.day >= 1 && date.day <= 31 ? date : null
}

/** Taiwan counts from 1912, and Thailand is 543 years ahead. */
function fullYear(year: string): number {
  const number = Number(year)
  if (year.length < 4) return number + (year.length === 2 ? 2000 : 1911)
  return number > 2500 ? number - 543 : number
}
