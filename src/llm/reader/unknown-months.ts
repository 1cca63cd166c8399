import type { PlanContext } from '../../payloads/plan-context.ts'
import { expandedCategoryAliases } from './category-aliases.ts'
import { isWordOfName } from './ledger-names.ts'
import { transpositionDistance } from './letter-distance.ts'
import { isDateWordsOnly, monthNamesLower, monthWordPattern } from './month-words.ts'
import { isReaderWord, wordSet } from './reader-words.ts'
import { everywhere, words } from './wording.ts'

/** The number of a question that stands for a year and is none: "June 20266". */
export function readUnknownYear(question: string): string | null {
  return unknownYear.exec(question)?.groups?.number ?? null
}

const unknownYear = words(`${monthWordPattern} (?<number>(19|20)\\d(\\d\\d)?)(?=[?.!]*$)`)

/** The word of a question that stands for a month and is none, as typed. */
export function readUnknownMonthWord(question: string, context: PlanContext): string | null {
  const text = question.toLowerCase()
  const places = monthPlaces.flatMap((wording) => [...text.matchAll(wording)])
  const slips = [...text.matchAll(longWord)].filter(([word]) => isLetterAway(word))
  const found = [...places, ...slips].find(({ groups }) => !isKnownWord(groups!.word, context))
  return found ? question.slice(...found.indices!.groups!.word) : null
}

const word = '(?<word>[a-z]{3,9})'
const year = '(,? 20\\d\\d)?'
const until = '(to|through|until|till|thru|-|–)'
const monthPlaces = [
  everywhere(`(in|during|since|until|before|after) ${word}\\.? 20\\d\\d(?!-\\d)`),
  everywhere(`(from|between) ${word}\\.?${year} (${until}|and) ${monthWordPattern}`),
  everywhere(`${monthWordPattern}\\.?${year} ${until} ${word}`),
]

const longWord = everywhere('(?<word>[a-z]{5,9})')

/** "Smarch" stands for a month wherever it is; "marhc" has been read as March before, and "match" is a word. */
function isLetterAway(word: string): boolean {
  return monthNamesLower.some((name) => name[0] !== word[0] && transpositionDistance(word, name) === 1)
}

const otherTimeWords = wordSet('against versus starting spring summer autumn fall winter christmas eve')
const everydayWords = new Set(
  [...expandedCategoryAliases.values()].flat().flatMap((phrase) => phrase.split(' ')),
)

function isKnownWord(word: string, context: PlanContext): boolean {
  const isWord = isReaderWord(word) || isDateWordsOnly(word)
  return isWord || otherTimeWords.has(word) || everydayWords.has(word) || isWordOfName(word, context)
}
