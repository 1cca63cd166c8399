import { addDays, daysBetween, todayIso } from '../../budget/money/days.ts'
import { calendarDate } from './statement-csv.ts'

/** The names of the months, in the languages of the statements. */
export const pdfMonthNames: readonly string[] = [
  'jan january januar janvier janv januari gennaio gen enero ene janeiro jän jänner tammikuu stycznia styczeń sty января январь янв',
  'feb february februar février fevrier févr februari febbraio febrero fevereiro fev helmikuu lutego luty lut февраля февраль фев',
  'mar march märz maerz mär mrz mars maart mrt marzo março maaliskuu marca marzec марта март мар',
  'apr april avril aprile abril avr abr huhtikuu kwietnia kwiecień kwi апреля апрель апр',
  'may mai mei maggio mag mayo maio maj maja toukokuu мая май',
  'jun june juni juin giugno giu junio junho kesäkuu czerwca czerwiec cze июня июнь июн',
  'jul july juli juillet juil luglio lug julio julho heinäkuu lipca lipiec lip июля июль июл',
  'aug august août aout augustus augusti agosto ago elokuu sierpnia sierpień sie августа август авг',
  'sep sept september septembre settembre septiembre setembro set syyskuu września wrzesień wrz сентября сентябрь сен сент',
  'oct october oktober octobre ottobre octubre outubro okt ott out lokakuu października październik paź октября октябрь окт',
  'nov november novembre noviembre novembro marraskuu listopada listopad lis ноября ноябрь ноя нояб',
  'dec december dezember décembre decembre dicembre diciembre dezembro dez dic déc desember des joulukuu grudnia grudzień gru декабря декабрь дек',
]

const monthByName = new Map(
  pdfMonthNames.flatMap((names, index) => names.split(' ').map((name) => [name, index + 1] as const)),
)
const monthWord = `(?:${[...monthByName.keys()].sort((a, b) => b.length - a.length).join('|')})(?!\\p{L})`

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

const fullDate = [
  String.raw`\d{4}([-/.])\d{1,2}\1\d{1,2}(?!\d)`,
  String.raw`\d{4}\s?年\s?\d{1,2}\s?月\s?\d{1,2}\s?日`,
  String.raw`(?:令和|R)\s?\d{1,2}[年./-]\s?\d{1,2}[月./-]\s?\d{1,2}日?`,
  String.raw`\d{1,2}[./-]\d{1,2}[./-](?:\d{4}|\d{2})(?!\d|[.,]\d)`,
  String.raw`\d{1,2}\.?\s{0,3}${monthWord}\.?,?\s{1,3}\d{4}(?!\d)`,
  String.raw`\d{1,2}-${monthWord}\.?-\d{2,4}`,
  String.raw`${monthWord}\.?\s{1,3}\d{1,2},?\s{1,3}\d{4}(?!\d)`,
].join('|')
const dateWithoutYear = String.raw`\d{1,2}\.\d{1,2}\.(?!\d)`

/** A date anywhere in a text. */
export const dateToken = `(?:(?<![\\p{L}\\p{N}])(?:${fullDate.replace('\\1', '\\k<mark>').replace('([-/.])', '(?<mark>[-/.])')}|${dateWithoutYear}))`

const leadingForms = (shortYears: boolean) =>
  [
    unmarked(fullDate),
    dateWithoutYear,
    String.raw`\d{1,2}月\s?\d{1,2}日`,
    String.raw`\d{2}\/\d{2}(?![\d/.,:])`,
    // Without a closing mark it looks like an amount, so that words must follow.
    String.raw`[0-3]\d[.-][0-3]\d(?=\s+(?:[0-3]\d[.-][0-3]\d\s+)?[\p{L}(])`,
    ...(shortYears ? [String.raw`\d{1,2}[ -]${monthWord}\.?[ -]'?\d{2}(?!\d)`] : []),
    String.raw`\d{1,2}\.?[ -]?${monthWord}\.?`,
    String.raw`${monthWord}\.?\s{1,3}\d{1,2}(?![\d.,:/])`,
  ].join('|')
const weekday = String.raw`(?:(?:mon|tue|wed|thu|fri|sat|sun)[a-z]{0,6}[.,]?\s+)?`
const timeOfDay = String.raw`(?:,?\s+\d{1,2}:\d{2}(?::\d{2})?(?:\s?[ap]m)?)?`

function unmarked(forms: string): string {
  return forms.replace('([-/.])\\d{1,2}\\1', '[-/.]\\d{1,2}[-/.]')
}

function leadingPattern(shortYears: boolean): RegExp {
  return new RegExp(`^\\s*${weekday}(${leadingForms(shortYears)})${timeOfDay}[*,]?(?=\\s|$)`, 'iu')
}
const leadingPatterns = { long: leadingPattern(false), short: leadingPattern(true) }

/** The one or two dates that a line begins with, and what follows them. */
export function takeLeadingDates(line: string, shortYears: boolean): { dates: string[]; rest: string } {
  const pattern = shortYears ? leadingPatterns.short : leadingPatterns.long
  const dates: string[] = []
  let rest = line
  while (dates.length < 2) {
    const found = pattern.exec(rest.slice(0, 80))
    if (!found || !parseStatementDate(found[1], { dayFirst: true, yearFirst: false, shortYears })) break
    dates.push(found[1])
    rest = rest.slice(found[0].length)
  }
  return { dates, rest: dates.length ? rest.trimStart() : line }
}

const trailingPattern = new RegExp(`(?:^|\\s)(${unmarked(fullDate)}|${dateWithoutYear})\\s*$`, 'iu')

/** The date that a text ends with, and what stands before it. */
export function takeTrailingDate(text: string): { date: string; rest: string } | null {
  const tail = text.slice(-60)
  const found = trailingPattern.exec(tail)
  if (!found || (found.index === 0 && tail.length < text.length && !/^\s/.test(found[0]))) return null
  return { date: found[1], rest: text.slice(0, text.length - tail.length + found.index).trimEnd() }
}

const numericForm = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4}|\d{2})$/
const dayAndMonthForm = /^(\d{1,2})\.(\d{1,2})\.$|^(\d{2})[/.-](\d{2})$/
const dayNameForm = new RegExp(`^(\\d{1,2})[\\s.-]*(${monthWord})[\\s.,'-]*(\\d{4}|\\d{2})?$`, 'u')
const nameDayForm = new RegExp(`^(${monthWord})[\\s.]*(\\d{1,2})[\\s,]*(\\d{4})?$`, 'u')

/** Reads a written date; null when it is none. Which number is the day may depend on the statement. */
export function parseStatementDate(text: string, style: DateStyle): WrittenDate | null {
  const written = text.trim().toLowerCase()
  let found = /^(\d{4})\s?[-/.年]\s?(\d{1,2})\s?[-/.月]\s?(\d{1,2})日?$/.exec(written)
  if (found) return dateOf(found[1], found[2], found[3])
  // The years of the present Japanese era.
  found = /^(?:令和|r)\s?(\d{1,2})[年./-]\s?(\d{1,2})[月./-]\s?(\d{1,2})日?$/.exec(written)
  if (found) return dateOf(String(2018 + Number(found[1])), found[2], found[3])
  found = /^(\d{1,2})月\s?(\d{1,2})日$/.exec(written)
  if (found) return dateOf(null, found[1], found[2])
  found = numericForm.exec(written)
  if (found) {
    const [, first, second, third] = found
    if (style.yearFirst && third.length === 2 && first.length === 2) return dateOf(first, second, third)
    return ordered(first, second, third, written.includes('.') || isDayFirst(first, second, style))
  }
  found = dayAndMonthForm.exec(written)
  if (found) {
    const first = found[1] ?? found[3]
    const second = found[2] ?? found[4]
    return ordered(first, second, null, written.includes('.') || isDayFirst(first, second, style))
  }
  found = dayNameForm.exec(written)
  if (found) return dateOf(found[3] ?? null, monthByName.get(found[2])!, found[1])
  found = nameDayForm.exec(written)
  if (found) return dateOf(found[3] ?? null, monthByName.get(found[1])!, found[2])
  return null
}

function isDayFirst(first: string, second: string, { dayFirst }: DateStyle): boolean {
  return dayFirst ? Number(second) <= 12 : Number(first) > 12
}

function ordered(first: string, second: string, year: string | null, dayFirst: boolean): WrittenDate | null {
  return dayFirst ? dateOf(year, second, first) : dateOf(year, first, second)
}

function dateOf(year: string | null, month: string | number, day: string | number): WrittenDate | null {
  const date = { year: year === null ? null : fullYear(year), month: Number(month), day: Number(day) }
  return date.month >= 1 && date.month <= 12 && date.day >= 1 && date.day <= 31 ? date : null
}

function fullYear(year: string): number {
  return year.length === 2 ? 2000 + Number(year) : Number(year)
}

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

const periodJoin = String.raw`\s*(?:-|–|—|~|～|〜|to|bis|au|tot|al|till|til|do|по|から|through|thru|a|hasta)\s*`
const anyDate = new RegExp(dateToken, 'giu')
const periodPattern = new RegExp(
  `(?<![\\p{L}\\p{N}])(${unmarked(fullDate)})${periodJoin}(${unmarked(fullDate)})`,
  'iu',
)
const slashDate = /(?<![\d/-])(\d{1,2})[/-](\d{1,2})[/-](\d{4}|\d{2})(?!\d)/g
const pairDate = /(?<![\d./-])(\d{2})[./-](\d{2})[./-](\d{2})(?![\d./-]|[.,]\d)/g

/** Finds out how a statement writes its dates, and which time it covers. */
export function statementTime(lines: readonly string[]): StatementTime {
  const style = dateStyle(lines)
  const years = new Map<number, number>()
  const days: string[] = []
  let period: StatementTime['period'] = null
  const dayOf = (text: string) => {
    const date = parseStatementDate(text, style)
    return date?.year ? calendarDate(date.year, date.month, date.day) : null
  }
  for (const line of lines) {
    if (!/\d/.test(line)) continue
    for (const [text] of line.matchAll(anyDate)) {
      const date = parseStatementDate(text, style)
      if (!date?.year) continue
      years.set(date.year, (years.get(date.year) ?? 0) + 1)
      const day = dayOf(text)
      if (day) days.push(day)
    }
    if (period) continue
    const found = periodPattern.exec(line)
    const [first, last] = found ? [dayOf(found[1]), dayOf(found[2])] : []
    if (first && last && first <= last) period = { first, last }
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

/** Each date with a number above 12 tells the order of all. Without any, the dates that lie closer together are right. */
function dateStyle(lines: readonly string[]): DateStyle {
  const open: Pair[] = []
  const threePairs: [string, string, string][] = []
  let votes = 0
  let named = 0
  let namedWithYear = 0
  for (const line of lines) {
    if (!/\d/.test(line)) continue
    for (const [, first, second, year] of line.matchAll(slashDate)) open.push([first, second, year.slice(-2)])
    for (const [, first, second] of [leadingPair.exec(line), secondPair.exec(line)].filter(
      (pair) => pair !== null,
    )) {
      open.push([first, second, ''])
    }
    for (const [, first, second, third] of line.matchAll(pairDate)) threePairs.push([first, second, third])
    const begins = namedDay.exec(line.slice(0, 40))
    if (!begins) continue
    named++
    if (begins[1] !== undefined) namedWithYear++
  }
  for (const [first, second] of open) votes += Number(first) > 12 ? 1 : Number(second) > 12 ? -1 : 0
  return {
    dayFirst: votes ? votes > 0 : spread(open, 1) <= spread(open, 0),
    yearFirst:
      new Set(threePairs.map(([first]) => first)).size <= 2 &&
      new Set(threePairs.map((each) => each[2])).size > 2,
    shortYears: named > 0 && namedWithYear === named,
  }
}

type Pair = [first: string, second: string, year: string]

/** From the first to the last of these dates, in days or so, when the number at `month` is the month. */
function spread(dates: readonly Pair[], month: 0 | 1): number {
  let first = Number.POSITIVE_INFINITY
  let last = Number.NEGATIVE_INFINITY
  for (const each of dates) {
    const day = Number(each[2]) * 372 + Number(each[month]) * 31 + Number(each[1 - month])
    if (day < first) first = day
    if (day > last) last = day
  }
  return last - first
}

const leadingPair = /^\s*(\d{2})[/-](\d{2})(?![\d/.,:-])/
const secondPair = /^\s*\d{2}[/-]\d{2}\s+(\d{2})[/-](\d{2})(?![\d/.,:-])/
const namedDay = new RegExp(`^\\s*\\d{1,2}[ -]${monthWord}\\.?(?:[ -]('?[2-3]\\d)(?!\\d))?(?=\\s)`, 'iu')
