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
/** A pattern for the name of any month. */
export const monthWord = `(?:${[...monthByName.keys()].sort((a, b) => b.length - a.length).join('|')})(?!\\p{L})`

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
  String.raw`\d{4}(?:-\d{1,2}-|\/\d{1,2}\/|\.\d{1,2}\.)\d{1,2}(?!\d)`,
  String.raw`\d{4}\s?年\s?\d{1,2}\s?月\s?\d{1,2}\s?日`,
  String.raw`1\d\d[./]\d\d[./]\d\d(?!\d)`,
  String.raw`(?:令和|R)\s?\d{1,2}[年./-]\s?\d{1,2}[月./-]\s?\d{1,2}日?`,
  String.raw`\d{1,2}[./-]\d{1,2}[./-](?:\d{4}|\d{2})(?!\d|[.,]\d)`,
  String.raw`\d{1,2}\.?\s{0,3}(?:de\s)?${monthWord}\.?,?\s{1,3}(?:de\s)?\d{4}(?!\d)`,
  String.raw`\d{1,2}[/-]?${monthWord}\.?[/-]?\d{2,4}(?!\d)`,
  String.raw`${monthWord}\.?\s{1,3}\d{1,2},?\s{1,3}\d{4}(?!\d)`,
].join('|')
const dateWithoutYear = String.raw`\d{1,2}\.\d{1,2}\.(?!\d)`

/** A date anywhere in a text. */
export const dateToken = `(?:(?<![\\p{L}\\p{N}])(?:${fullDate}|${dateWithoutYear}))`

const leadingForms = (shortYears: boolean) =>
  [
    fullDate,
    dateWithoutYear,
    String.raw`\d{1,2}月\s?\d{1,2}日`,
    String.raw`\d{1,2}\/\d{1,2}(?![\d/.,:])`,
    // Without a closing mark it looks like an amount, so that words must follow.
    String.raw`[0-3]\d[.-][0-3]\d(?=\s+(?:[0-3]\d[.-][0-3]\d\s+)?[\p{L}(])`,
    ...(shortYears ? [String.raw`\d{1,2}[ -]${monthWord}\.?[ -]'?\d{2}(?!\d)`] : []),
    String.raw`\d{1,2}\.?[ /-]?${monthWord}\.?`,
    String.raw`${monthWord}\.?\s{1,3}\d{1,2}(?![\d.,:/])`,
  ].join('|')
/** Some banks number the rows or put a reference first, and some name the day of the week. */
const rowNumber = String.raw`(?:(?:\d{1,5}[.)]?|(?=\p{L}*\d)[\p{L}\d]{8,14})\s+)??`
const weekday = String.raw`(?:(?:mon|tue|wed|thu|fri|sat|sun)[a-z]{0,6}[.,]?\s+)?`
const timeOfDay = String.raw`(?:,?\s+\d{1,2}:\d{2}(?::\d{2})?(?:\s?[ap]m)?)?`

function leadingPattern(shortYears: boolean): RegExp {
  return new RegExp(
    `^\\s*${rowNumber}${weekday}(${leadingForms(shortYears)})${timeOfDay}[*,]?(?=\\s|$)`,
    'iu',
  )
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

const trailingPattern = new RegExp(`(?:^|\\s)(${fullDate}|${dateWithoutYear})\\s*$`, 'iu')

/** The date that a text ends with, and what stands before it. */
export function takeTrailingDate(text: string): { date: string; rest: string } | null {
  const tail = text.slice(-60)
  const found = trailingPattern.exec(tail)
  if (!found || (found.index === 0 && tail.length < text.length && !/^\s/.test(found[0]))) return null
  return { date: found[1], rest: text.slice(0, text.length - tail.length + found.index).trimEnd() }
}

const numericForm = /^(\d{1,2})[./-](\d{1,2})[./-](\d{4}|\d{2})$/
const dayAndMonthForm = /^(\d{1,2})\.(\d{1,2})\.$|^(\d{1,2})[/.-](\d{1,2})$/
const dayNameForm = new RegExp(
  `^(\\d{1,2})[\\s./-]*(?:de\\s)?(${monthWord})[\\s.,'/-]*(?:de\\s)?(\\d{4}|\\d{2})?$`,
  'u',
)
const nameDayForm = new RegExp(`^(${monthWord})[\\s.]*(\\d{1,2})[\\s,]*(\\d{4})?$`, 'u')

/** Reads a written date; null when it is none. Which number is the day may depend on the statement. */
export function parseStatementDate(text: string, style: DateStyle): WrittenDate | null {
  const written = text.trim().toLowerCase()
  let found = /^(\d{4}|1\d\d)\s?[-/.年]\s?(\d{1,2})\s?[-/.月]\s?(\d{1,2})日?$/.exec(written)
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

/** Taiwan counts from 1912, and Thailand is 543 years ahead. */
function fullYear(year: string): number {
  const number = Number(year)
  if (year.length < 4) return number + (year.length === 2 ? 2000 : 1911)
  return number > 2500 ? number - 543 : number
}
