import { foldSpecialLetters, spellingsOf, withoutAccents } from '../../bridge/plain-letters.ts'
import { answersByText } from '../../budget/names/answers-by-text.ts'
import { monthWordPattern, weekdayPattern } from './month-words.ts'
import { isReaderWord, numberWords, wordSet } from './reader-words.ts'
import { type Span, spanOf } from './text-spans.ts'

/** A word of a text in the form in which names are compared, and its place there. */
export type NameWord = {
  word: string
  at: number
  end: number
  /** The same without its possessive ending, where it has one. */
  owner?: string
}

/**
 * The words of a text in small letters without accents. An apostrophe parts nothing, so "Lowe's" is "lowes", and a
 * change of script does: "モバイルSuica" holds "suica".
 */
export const nameWords: (text: string) => readonly NameWord[] = answersByText(
  (text) =>
    Array.from(text.matchAll(wordInText), ({ 0: typed, index }) => ({
      word: foldName(typed),
      at: index,
      end: index + typed.length,
      ...(/['’]s$/i.test(typed) ? { owner: foldName(typed.slice(0, -2)) } : {}),
    })),
  5000,
)

const wordInText =
  /[\p{Script=Latin}\p{N}\p{M}]+(?:['’][\p{Script=Latin}\p{M}]+)*|(?:(?!\p{Script=Latin})[\p{L}\p{M}\p{N}])+/gu

function foldName(typed: string): string {
  if (/^[a-z\d]*$/.test(typed)) return typed
  return foldSpecialLetters(withoutAccents(typed.normalize('NFKC')).toLowerCase().replace(/['’]/g, ''))
}

/** The words of a name, one blank between them. */
export const plainKey: (text: string) => string = answersByText(
  (text) =>
    nameWords(text)
      .map(({ word }) => word)
      .join(' '),
  5000,
)

/** The same, or its emoji for a name that has no words. */
export function nameKey(text: string): string {
  return plainKey(text) || (text.match(/\p{Extended_Pictographic}/gu) ?? []).join(' ')
}

/** Whether the words of `key` stand in `text`, both of them keys. An empty key stands nowhere. */
export function holdsKey(text: string, key: string): boolean {
  return key !== '' && ` ${text} `.includes(` ${key} `)
}

/**
 * The letters and digits of a name, which make it the same however it is parted: "T-Mobile" and "t mobile". An "and" in
 * it is left out, as is "&", and "seven eleven" is 7-Eleven.
 */
export function nameLetters(words: readonly string[]): string {
  return words
    .filter((word, index) => word !== 'and' || index === 0 || index === words.length - 1)
    .map((word) => digitsOfWords.get(word) ?? word)
    .join('')
}

const digitsOfWords: ReadonlyMap<string, string> = new Map(
  numberWords.map((word, index) => [word, String(index + 1)]),
)

/** "7" as "seven"; every other word as it is. */
export function wordOfNumber(word: string): string {
  return /^\d\d?$/.test(word) ? (numberWords[Number(word) - 1] ?? word) : word
}

/** The letters of words of a text, and the same without the possessive ending of the last: "Blue Finch's". */
export function runLetters(run: readonly NameWord[]): string[] {
  const words = run.map(({ word }) => word)
  const { owner } = run.at(-1)!
  return [nameLetters(words), ...(owner ? [nameLetters([...words.slice(0, -1), owner])] : [])]
}

/** Where a whole name stands in a text, however it is spelled and parted there. */
export function findName(text: string, name: string): Span[] {
  const spellings = new Set(spellingsOf(name).map((spelling) => nameLetters(plainKey(spelling).split(' '))))
  spellings.delete('')
  const words = nameWords(text)
  const spans: Span[] = []
  for (let start = 0; start < words.length; start++) {
    for (let end = start + 1; end <= Math.min(words.length, start + longestName); end++) {
      const run = words.slice(start, end)
      if (!runLetters(run).some((letters) => spellings.has(letters))) continue
      spans.push(spanOf(run))
      start = end - 1
      break
    }
  }
  return spans
}

/** How many words of a text are tried as one name. */
export const longestName = 8

/** Whether a word belongs to questions, dates, banks or everyday talk, so that by itself it is no name. */
export function isPlainWord(word: string): boolean {
  return isReaderWord(word) || everydayWords.has(word.toLowerCase()) || datePattern.test(word)
}

const datePattern = new RegExp(`^(?:${monthWordPattern}|${weekdayPattern}|\\d+)$`, 'i')

/** Many shops begin with one of these, and nobody means them by it: "a normal month", "split between 4 people". */
const everydayWords =
  wordSet(`atm plus minus together altogether separately except besides aside instead twice double normal people person friend
  friends kid child children parents wife husband partner age open free extra new old real good great nice true fair smart
  fresh simple easy fun happy early late long short hard half full empty morning evening night tonight noon lunch dinner
  breakfast spring summer autumn winter season holiday holidays birthday world life live work job office school college
  question answer idea reason problem mistake goal limit price deal sale gift foreign save safe quick red black wish hope guess
  wonder`)

/** Straight quotation marks and apostrophes; a phrase in single quotes gets double ones. */
export function normalizeQuotes(text: string): string {
  return text
    .replace(/(^|[\s([:,])['‘](\S|\S.{0,58}?\S)['’](?=$|[\s.,;:!?)\]])/g, '$1"$2"')
    .replace(/[“”„]/g, '"')
    .replace(/[‘’]/g, "'")
}

/** By these "pizza" is like "Pizzeria". */
export function wordStarts(text: string): string[] {
  return (text.toLowerCase().match(/\p{L}{3,}/gu) ?? []).map((word) => word.slice(0, 4))
}
