import { bankFileExtensions } from '../bridge/file-extensions.ts'
import { isAccountNumber } from '../budget/names/account-numbers.ts'
import { monthNamed } from '../budget/names/month-names.ts'

/**
 * The name of a file without what changes from one download to the next: its ending, the number of the copy, days,
 * months, times and ids. Empty where that leaves nothing that could tell files apart.
 */
export function shortenedName(fileName: string): string {
  const whole = fileName.slice(0, longestName).replace(ending, '').trim()
  const short = changingParts
    .reduce((name, part) => name.replace(part, gap), whole)
    .replace(mixedPart, (part) => (isRandomId(part) ? gap : part))
    .replace(words, (word, at: number, name: string) =>
      isMonth(word, name.slice(at + word.length)) ? monthMark : word,
    )
    .replace(monthWithDayAndYear, gap)
    .replace(loneYear, gap)
    .replace(wordBetweenGaps, gap)
    .replace(emptyBrackets, gap)
    .replace(gaps, (parting) => parting.replaceAll(gap, '').charAt(0) || ' ')
    .replace(/^[\s_.,-]+|[\s_.,-]+$/g, '')
  return /\p{L}/u.test(short) || short.replace(/\D/g, '').length >= 4 ? short : ''
}

// No system lets a name be longer.
const longestName = 255
const ending = new RegExp(`\\.(?:${bankFileExtensions.join('|')})$`, 'i')

/** Stands where something was taken out. */
const gap = '\0'
const gaps = /[\s_.,-]*\0[\s_.,\0-]*/g
const emptyBrackets = /[([（][^\p{L}\d]*[)\]）]/gu
/** The "to" between two days. */
const wordBetweenGaps = /\0[\s_.-]*\p{L}{1,5}[\s_.-]*(?=\0)/gu

const year = '20\\d\\d'
const month = '(?:0[1-9]|1[0-2])'
const day = '(?:0[1-9]|[12]\\d|3[01])'
const time = '(?:[01]\\d|2[0-3])[0-5]\\d[0-5]\\d'

const changingParts = [
  // 9f8e7d6c-77aa-4b1b-9c11-aabbccddeeff
  /(?<![a-f\d])[a-f\d]{8}(?:-[a-f\d]{4}){3}-[a-f\d]{12}(?![a-f\d])/gi,
  // "fr-fr_a1b2c3": a code made for this download
  /(?<=[_-])(?=[a-f]*\d)(?=\d*[a-f])[a-f\d]{6,}$/g,
  /[(（]\d{1,3}[)）]/g,
  /(?<!\p{L})(?:copy|kopie|copie|copia|kopia|kopi)(?: (?:of|de|von|av|\d{1,2}))?(?![\p{L}\d])|の?コピー/giu,
  ...[
    // 20260630, 20260630T101500, 20260630-101500
    `${year}${month}${day}(?:[T_ -]?${time})?`,
    // 30062026, 06302026
    `(?:${day}${month}|${month}${day})${year}`,
    // 2026-6-30, 2026-06-30_101500, 2026年6月30日, 2026年6月
    `${year}(?:([-_. ])\\d{1,2}\\1\\d{1,2}(?:[T_ -]?${time})?|年\\d{1,2}月(?:\\d{1,2}日)?)`,
    // 30.06.2026, 6-30-26, and the time 10-15-00
    `\\d{1,2}([-_. ])\\d{1,2}\\1(?:${year}|\\d\\d)`,
    // 2026-06, 202606, 06-2026
    `${year}[-_. ]?${month}|${month}[-_. ]?${year}`,
    // 260630, 300626
    `2\\d${month}${day}|${day}${month}2\\d`,
    // 2606 behind a name, which most often tells no account
    `(?<=\\p{L}[-_. ])2\\d${month}`,
  ].map((digits) => new RegExp(`(?<!\\d)(?:${digits})(?!\\d)`, 'gu')),
]

const mixedPart = /(?<![\p{L}\d])[a-z\d]{10,}(?![\p{L}\d])/giu

/** Whether letters and digits change as in "x8Fk39QzL2". An IBAN can look so, too. */
function isRandomId(part: string): boolean {
  return (part.match(/\d+/g) ?? []).length >= 3 && !isAccountNumber(part)
}

// "StatementJune2026" has two.
const words = /\p{Lu}?\p{Ll}+|\p{Lu}+/gu
const monthMark = '\x01'
const monthWithDayAndYear = new RegExp(
  `(?:(?<!\\d)\\d{1,2}[-_. ]?)?${monthMark}(?:[-_. ']*(?:\\d{1,2},?[-_. ]+)?(?:${year}|\\d\\d)(?!\\d))?`,
  'g',
)
const loneYear = new RegExp(`(?<![\\p{L}\\d])${year}(?![\\p{L}\\d])`, 'gu')

/** Other languages have short names of months that are words as well, as "pro" and "set": a number stands behind them. */
function isMonth(word: string, rest: string): boolean {
  if (monthNamed(word) === null) return false
  return word.length > 3 || englishMonth.test(word) || /^[-_. ']*\d/.test(rest)
}

const englishMonth = /^(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)$/i
