import { monthNames } from '../../budget/money/day-labels.ts'
import { currentMonth } from '../../budget/money/today.ts'
import { wordSet } from './reader-words.ts'
import { words } from './wording.ts'

/** The months in small letters, January first. */
export const monthNamesLower: readonly string[] = monthNames.map((name) => name.toLowerCase())

/** The whole name of a month in small letters, as a part of a larger pattern. */
export const monthNamePattern = `(?:${monthNamesLower.join('|')})`

/** The same, or its short form. */
export const monthWordPattern = `(?:${monthNamesLower.map((name) => `${name}|${name.slice(0, 3)}`).join('|')}|sept)`

/** A day of the week in small letters, as a part of a larger pattern. */
export const weekdayPattern = '(?:mon|tues|wednes|thurs|fri|satur|sun)days?'

/** Rows know their day, and nothing chooses them by these. */
export const habitualTimes = 'weekends|weekdays|evenings|mornings|nights'

/** What says that a text speaks of a time. */
export const timeWord = words(`${monthWordPattern}|(19|20)\\d\\d|month|week|year|today|yesterday`)

/** The month, 0 to 11, whose name or first three letters or more a word is. */
export function monthIndexOf(word: string): number | null {
  const start = word.toLowerCase()
  const index = word.length < 3 ? -1 : monthNamesLower.findIndex((name) => name.startsWith(start))
  return index < 0 ? null : index
}

/** The year of a month that stands without one: its last time, as seen from `referenceMonth`. */
export function yearOfBareMonth(
  monthIndex: number,
  referenceMonth: string,
  ledgerMonths: readonly string[] = [],
): number {
  const year = Number(referenceMonth.slice(0, 4))
  const lastYear = monthKey(year, monthIndex) > referenceMonth ? year - 1 : year
  if (process.env.ORVEL_BARE_MONTH_OLD === '1' || ledgerMonths.includes(monthKey(lastYear, monthIndex))) {
    return lastYear
  }
  // Somebody who looks back at an older month may mean a later one that the ledger holds, or will soon.
  const later = monthKey(lastYear + 1, monthIndex)
  const isHeld = ledgerMonths.includes(later) || (ledgerMonths.length > 0 && later === currentMonth())
  return isHeld ? lastYear + 1 : lastYear
}

/** The key of a month that is counted from 0. */
export function monthKey(year: number, monthIndex: number): string {
  return `${year}-${String(monthIndex + 1).padStart(2, '0')}`
}

/** Whether a phrase is made of nothing but words of dates. */
export function isDateWordsOnly(phrase: string): boolean {
  const words = phrase.toLowerCase().replace(/[,.]/g, ' ').split(/\s+/).filter(Boolean)
  return words.length > 0 && words.every(isDateWord)
}

function isDateWord(word: string): boolean {
  if (dateWords.has(word) || /^(?:\d+(?:st|nd|rd|th)?|\d{4}-\d\d(?:-\d\d)?)$/.test(word)) return true
  const [first, last] = word.split(/[-–]/)
  // "May 13-19", "january-march"
  if (first && last) return isDateWord(first) && isDateWord(last)
  return monthIndexOf(word) !== null
}

const dateWords: ReadonlySet<string> =
  wordSet(`last this next current previous prior ytd mtd month months week weeks weekend year years quarter quarters half q1 q2 q3 q4 of the day days ago today
  yesterday past few couple monday tuesday wednesday thursday friday saturday sunday onward onwards forward now present
  on up till until end start beginning early mid late to through thru and from between - –`)

/**
 * A text in small letters with blanks in place of what only looks like a date: quotations, and names behind "at" or
 * "from" such as "may street kitchen". Places in the text stay.
 */
export function maskNonDatePhrases(text: string): string {
  return text
    .replace(/"[^"]*"|“[^”]*”/g, blanks)
    .replace(nameBehindPlaceWord, (phrase) =>
      isDateWordsOnly(phrase.replace(/^\S+\s+/, '')) ? phrase : blanks(phrase),
    )
}

const nameBehindPlaceWord = new RegExp(
  // More than one blank is a name that was cut: "at Apple May 8-12".
  `\\b(?:at|from)\\s${monthWordPattern}(?:\\s+(?!(?:in|on|for|during|from|to|this|last|since|and|or)\\b)[a-z\\d'&.-]+){1,4}`,
  'g',
)

function blanks(text: string): string {
  return ' '.repeat(text.length)
}

/** A month or a year, as a part of larger patterns. */
export const aTime: string = `(?:(?:in|for|during) )?(?:${monthWordPattern}\\b|20\\d\\d\\b|(?:this|last) (?:month|quarter|year)\\b)`
