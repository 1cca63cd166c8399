import { monthOf } from '../../bridge/days.ts'
import type { PlanContext } from '../../payloads/plan-context.ts'
import { expandedCategoryAliases } from './category-words.ts'
import { isWordOfName } from './ledger-names.ts'
import { transpositionDistance } from './letter-distance.ts'
import {
  isDateWordsOnly,
  misspelledMonthIndex,
  monthIndexOf,
  monthKey,
  monthNamesLower,
  monthWordPattern,
  nearestMonthIndex,
  yearOfBareMonth,
} from './month-words.ts'
import { isReaderWord, wordSet } from './reader-words.ts'
import { type TimeName, timeNames } from './time-names.ts'
import { everywhere, words } from './wording.ts'

type MonthMention = {
  month: string
  /** Its place in the question. */
  at: number
  /** The side that another is set against. */
  comparator: boolean
  /** The number behind the month that is neither a day nor a year. */
  badYear?: string
}

/** Every single month that a question names, in the order of the text. */
export function monthMentions(
  question: string,
  referenceMonth: string,
  ledgerMonths: readonly string[] = [],
): MonthMention[] {
  const text = question.toLowerCase()
  const named = timeNames(text, { screenMonth: referenceMonth, months: ledgerMonths })
  const months = named.filter(isOneMonth).map((name) => ({
    month: monthOf(name.from),
    at: name.start,
    ...badYearOf(name, text),
  }))
  const slips = slotWords(text).flatMap(({ word, at, number }) => {
    const index = misspelledMonthIndex(word)
    if (index === null || named.some(({ start, end }) => start <= at && at < end)) return []
    const year = yearIn(number) ?? yearOfBareMonth(index, referenceMonth, ledgerMonths)
    return [{ month: monthKey(year, index), at, ...badNumber(number) }]
  })
  const mentions = [...months, ...slips]
    .sort((one, other) => one.at - other.at)
    .map((mention) => ({ ...mention, comparator: comparedBefore.test(text.slice(0, mention.at)) }))
  // "From March to April" sets April against March.
  const change = /\bfrom\b[^,.?]{0,24}?\bto\b/.exec(text)
  const [first, second] = mentions
  if (change && second && first.at > change.index && second.at < change.index + change[0].length + 24) {
    first.comparator = true
    second.comparator = false
  }
  return mentions
}

function isOneMonth({ kind, unit, from, to, monthIndex }: TimeName): boolean {
  if (monthIndex !== undefined || kind === 'iso day') return true
  // In January "this year" is a month long, too.
  return unit === 'month' && from === to && kind !== 'this year' && kind !== 'turn'
}

function badYearOf({ monthIndex, start }: TimeName, text: string): { badYear?: string } {
  return monthIndex === undefined ? {} : badNumber(numberBehindMonth.exec(text.slice(start))?.groups?.number)
}

const numberBehindMonth = new RegExp(
  `^(?:[^\\d]*?\\b)?${monthWordPattern}\\b\\.?\\s+(?<number>\\d{1,6})(?!\\d)`,
)

function badNumber(number: string | undefined): { badYear?: string } {
  if (number === undefined || yearIn(number) !== null) return {}
  return number.length <= 2 && Number(number) >= 1 && Number(number) <= 31 ? {} : { badYear: number }
}

function yearIn(number: string | undefined): number | null {
  return number !== undefined && /^(?:19|20)\d\d$/.test(number) ? Number(number) : null
}

const comparedWith = 'than|vs\\.?|versus|against|compared? (with|to)'

/** What stands just before the month that another is set against. */
const comparedBefore = new RegExp(
  `${words(`${comparedWith}|compare [^\\s]+( \\d{4})? (with|to)|relative to|up on|down on|over|from|with|since`).source}(?:\\s+(?:in|during))?\\s+$`,
  'iu',
)

/** Words that stand where a compared month could, and are never a misspelled one. */
const nonNameWords: ReadonlySet<string> =
  wordSet(`last this previous current the my a an month usual normal typical average other plan budget target before now
  today earlier then what where when how each every all same here there it that those these june year week`)

type SlotWord = { word: string; at: number; number?: string }

const slot = '(?<word>[a-z]{3,})( (?<number>\\d{1,6})(?!\\d))?'
/** Where a compared month stands. */
const comparedSlots = [
  everywhere(`(compare|comparing) ${slot} (with|to|against|and|vs\\.?|versus)`),
  everywhere(`why (is|was|were) ${slot} (higher|lower|more|less|up|down|bigger|smaller|expensive)`),
  everywhere(`${slot} (vs\\.?|versus|against)(?=\\s)`),
  everywhere(`(${comparedWith}|with|from|to|up on|down on) ${slot}`),
]

/** The words that stand where a compared month should, and that no list knows. */
function slotWords(text: string): SlotWord[] {
  const found = new Map<number, SlotWord>()
  for (const wording of comparedSlots) {
    for (const { groups, indices } of text.matchAll(wording)) {
      const { word, number } = groups!
      if (nonNameWords.has(word) || monthIndexOf(word) !== null) continue
      const [at] = indices!.groups!.word
      if (!found.has(at)) found.set(at, { word, at, number })
    }
  }
  return [...found.values()]
}

/** The number of a question that stands for a year and is none: "June 20266". */
export function readUnknownYear(question: string, { screenMonth, months }: PlanContext): string | null {
  const mentions = monthMentions(question, screenMonth, months)
  // "In May 500 dollars" has an amount.
  return mentions.find(({ badYear }) => badYear && nearlyYear.test(badYear))?.badYear ?? null
}

const nearlyYear = /^(?:19|20)\d(?:\d\d)?$/

/** The word of a question that stands for a month and is none, as typed. */
export function readUnknownMonthWord(question: string, context: PlanContext): string | null {
  const text = question.toLowerCase()
  for (const { wording, isMonthLike } of monthPlaces) {
    for (const { groups, indices } of text.matchAll(wording)) {
      const { word } = groups!
      if (isKnownWord(word, context) || (isMonthLike && !isMonthLike(word))) continue
      return question.slice(...indices!.groups!.word)
    }
  }
  return null
}

const word = '(?<word>[a-z]{3,9})'
const year = '(,? 20\\d\\d)?'
const until = '(to|through|until|till|thru|-|–)'
const beside = '(with|to|against|and|vs\\.?|versus)'
const monthPlaces: readonly { wording: RegExp; isMonthLike?: (word: string) => boolean }[] = [
  { wording: everywhere(`(in|during|since|until|before|after) ${word}\\.? 20\\d\\d(?!-\\d)`) },
  { wording: everywhere(`(in|during|since|until) ${word}(?! [a-z]{3})`), isMonthLike: isLetterAway },
  // "Vacation 2025" names a thing, and "smarch 2026" a month.
  {
    wording: everywhere(`${word}\\.? 20\\d\\d(?!-\\d)`),
    isMonthLike: (word) => word.length > 4 && nearestMonthIndex(word) !== null,
  },
  { wording: everywhere(`(from|between) ${word}\\.?${year} (${until}|and) ${monthWordPattern}`) },
  { wording: everywhere(`${monthWordPattern}\\.?${year} ${until} ${word}`) },
  // "Compare June with Smarch", "why is Smarch higher than May?"
  { wording: everywhere(`compar(e|ing) ${monthWordPattern}${year} ${beside} ${word}(?=${year} *[?.!]*$)`) },
  {
    wording: everywhere(
      `${monthWordPattern}${year} ((\\S+)? than|vs\\.?|versus|against) ${word}(?=${year} *[?.!]*$)`,
    ),
  },
  { wording: everywhere(`compar(e|ing) ${word} ${beside} ${monthWordPattern}`) },
  { wording: everywhere(`why (is|was) ${word} (\\S+)? (than|vs\\.?|versus|against) ${monthWordPattern}`) },
]

/** Without a year behind it, only a word like "smarch" stands for a month: "in Paris" is a place. */
function isLetterAway(word: string): boolean {
  return word.length > 4 && monthNamesLower.some((name) => transpositionDistance(word, name) === 1)
}

const otherTimeWords = wordSet('against versus starting spring summer autumn fall winter christmas eve')
const everydayWords = new Set(
  [...expandedCategoryAliases.values()].flat().flatMap((phrase) => phrase.split(' ')),
)

function isKnownWord(word: string, context: PlanContext): boolean {
  if (monthIndexOf(word) !== null || misspelledMonthIndex(word) !== null) return true
  if (isReaderWord(word) || isDateWordsOnly(word) || otherTimeWords.has(word) || everydayWords.has(word))
    return true
  return isWordOfName(word, context)
}
