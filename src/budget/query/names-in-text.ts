import { nameInAnswer } from '../names/name-in-answer.ts'
import { metricMentions, metricWordPattern, monthsInText } from './figure-words.ts'

/** Names of the ledger made ready for being found in many texts. */
export type NameIndex = {
  /** All of them, in small letters. */
  names: ReadonlySet<string>
  /** By their first word, the longest first, with what stands before that word. */
  byFirstWord: ReadonlyMap<string, readonly IndexedName[]>
}

type IndexedName = {
  text: string
  before: number
  /** Whether it is also what answers call a figure or a month: "Income", "May". */
  isAnswerWord: boolean
}

type NameInText = { start: number; end: number; isAnswerWord: boolean }

const indexes = new WeakMap<readonly string[], NameIndex>()

/** Kept for each list, since a long answer asks for every cell. */
export function nameIndex(names: readonly string[]): NameIndex {
  const index = indexes.get(names) ?? indexOf(names)
  indexes.set(names, index)
  return index
}

function indexOf(list: readonly string[]): NameIndex {
  const names = new Set(list.map((name) => smallLetters(nameInAnswer(name))))
  const byFirstWord = new Map<string, IndexedName[]>()
  for (const text of [...names].sort((one, other) => other.length - one.length)) {
    const first = text.match(/[\p{L}\p{N}]+/u)
    // A name without a letter would hide a figure.
    if (!first || text.length < 2 || !/\p{L}/u.test(text)) continue
    const sameStart = byFirstWord.get(first[0]) ?? []
    sameStart.push({ text, before: first.index!, isAnswerWord: isAnswerWord(text) })
    byFirstWord.set(first[0], sameStart)
  }
  return { names, byFirstWord }
}

function isAnswerWord(name: string): boolean {
  if (/\s/.test(name)) return false
  const [mention] = metricMentions(name)
  return (
    (mention?.start === 0 && mention.end === name.length) ||
    monthsInText(name.charAt(0).toUpperCase() + name.slice(1)).length > 0
  )
}

/**
 * The text with the names of the ledger covered, every other letter in its place. Nothing in a name says anything about a
 * figure, and none is one: "High Yield 4.35%", "Visa 4421 CHF 20".
 */
export function coverNames(text: string, index: NameIndex): string {
  let covered = ''
  let at = 0
  for (const { start, end, isAnswerWord } of namesInText(text, index)) {
    if (isAnswerWord && !isUsedAsName(text, start, end)) continue
    covered += text.slice(at, start) + cover(text.slice(start, end))
    at = end
  }
  return covered + text.slice(at)
}

/** What stands in the place of a name. */
export function cover(name: string): string {
  return '█'.repeat(name.length)
}

/**
 * "Income" is a name in "at Income" and in "Income was the biggest category", and none in "Income was $40". With its
 * capital, "Target" is always the shop.
 */
function isUsedAsName(text: string, start: number, end: number): boolean {
  const word = text.slice(start, end)
  const before = text.slice(Math.max(0, start - 8), start)
  const isWritten = /^\p{Lu}/u.test(word) && monthsInText(word).length === 0
  return (
    /\b(?:on|at)\s$/i.test(before) ||
    /^ (?:was|had) the /.test(text.slice(end, end + 9)) ||
    // Answers say "in fees", and "in Fees" of the category.
    (isWritten && (/\b(?:in|within)\s$/.test(before) || !metricWordPattern.test(word)))
  )
}

/** As whole words and whatever their capitals. */
function namesInText(text: string, { byFirstWord }: NameIndex): NameInText[] {
  const found: NameInText[] = []
  if (byFirstWord.size === 0) return found
  const letters = smallLetters(text)
  let end = 0
  for (const { 0: word, index } of letters.matchAll(/[\p{L}\p{N}]+/gu)) {
    if (index < end) continue
    const name = byFirstWord.get(word)?.find(({ text: name, before }) => {
      const start = index - before
      return (
        start >= end && letters.startsWith(name, start) && !touchesWord(letters, start, start + name.length)
      )
    })
    if (!name) continue
    const start = index - name.before
    end = start + name.text.length
    found.push({ start, end, isAnswerWord: name.isAnswerWord })
  }
  return found
}

function touchesWord(text: string, start: number, end: number): boolean {
  return (
    /[\p{L}\p{N}]$/u.test(text.slice(Math.max(0, start - 2), start)) ||
    /^[\p{L}\p{N}]/u.test(text.slice(end, end + 2))
  )
}

/** In small letters, every letter in its place: "İ" alone would become two. */
export function smallLetters(text: string): string {
  const small = text.toLowerCase()
  if (small.length === text.length) return small
  return text.replace(/./gsu, (letter) => {
    const one = letter.toLowerCase()
    return one.length === letter.length ? one : letter
  })
}
