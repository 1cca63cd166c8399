import {
  genericWords,
  keyProcessors,
  maxCityWords,
  noiseTokens,
  purchasePhrases,
  usCities,
  usStateCodes,
} from './merchant-key-words.ts'

type KeyResult = { key: string | null; processor: string | null }

type Words = ReadonlySet<string>
const noWords: Words = new Set()

/**
 * The key of a merchant text: the words that stay the same from one statement to the next. `keep` holds noise words
 * that stay in it; without `dropCity` a city and state at the end stay too.
 */
export function merchantKey(text: string | null | undefined, keep = noWords, dropCity = true): KeyResult {
  return keyOfLine(cleanLine(text ?? ''), keep, dropCity)
}

/** The version of the keys made here. Stored keys and rules are made anew when it changes. */
export const NORMALISER_VERSION = 6

/** Only this much of a text takes part in its key, which bounds the work on any text. */
export const maxKeyInputChars = 512

/** A merchant text as far as it is the same for every key made from it. */
type CleanLine = { tokens: string[]; processor: string | null; source: string }

/** Folds a text and takes processor, purchase phrases, references, dates, times, phone and card numbers off it. */
export function cleanLine(text: string): CleanLine {
  const source = text.slice(0, maxKeyInputChars)
  const { rest, processor } = splitProcessor(foldForKey(source).split(';', 1)[0]!)
  const line = stripPurchasePhrases(rest)
  const words = mayHoldCode.test(line) ? withoutCodes(line) : line
  return { tokens: keyTokens(words, 'plain'), processor, source }
}

/** Takes references, dates, times, phone and card numbers off a line. */
function withoutCodes(line: string): string {
  return withoutCardUse(line)
    .replace(dateTimeStampPattern, ' ')
    .split(/\s+/)
    .map((word) => (isReferenceToken(word) ? ' ' : word))
    .join(' ')
    .replace(maskedCardPattern, ' ')
    .replace(datePattern, ' ')
    .replace(timePattern, ' ')
    .replace(phonePattern, ' ')
}

/** The key of a cleaned text. */
export function keyOfLine(line: CleanLine, keep = noWords, dropCity = true): KeyResult {
  // "co" stays until the city is gone: it is also the code of Colorado.
  let tokens = line.tokens.filter((token) => token === 'co' || !isNoise(token, keep))
  if (dropCity) tokens = dropCityStateTail(tokens, line.source) ?? tokens
  if (!keep.has('co')) tokens = tokens.filter((token) => token !== 'co')
  const key = tokens.join(' ')
  const namesShop = key.length >= 2 && /\p{L}/u.test(key) && !tokens.every((token) => genericWords.has(token))
  return { key: namesShop ? key : null, processor: line.processor }
}

/** Lower case without accents, so that every way of writing a name gives the same letters. */
export function foldForKey(text: string): string {
  const source = text.slice(0, maxKeyInputChars)
  // Most lines, and these have nothing else to fold.
  if (/^[\x20-\x7e]*$/.test(source)) return source.toLowerCase()
  return source
    .normalize('NFKC')
    .toLowerCase()
    .normalize('NFKD')
    .replace(/\p{M}+/gu, '')
    .replaceAll('ß', 'ss')
}

function splitProcessor(folded: string): { rest: string; processor: string | null } {
  if (!folded.includes('*')) return { rest: folded, processor: null }
  const [first = '', ...others] = folded.split('*')
  const head = first.trim().replace(/\s+/g, ' ')
  if (others.length === 0 || !keyProcessors.has(head)) {
    return { rest: folded.replaceAll('*', ' '), processor: null }
  }
  // These two put a code of their own behind the name of the shop.
  const endsInCode = (head === 'sq' || head === 'sqc') && others.length > 1 && /\p{N}/u.test(others.at(-1)!)
  return { rest: others.slice(0, endsInCode ? -1 : undefined).join(' '), processor: head }
}

/** A folded text without the phrases that open a card line, unless nothing of substance would remain. */
export function stripPurchasePhrases(folded: string): string {
  let text = folded.trim()
  for (let round = 0; round < 4; round++) {
    const rest = text.replace(openingPhrasePattern, '')
    if (rest === text || keyTokens(rest.replace(datePattern, ' '), 'filtered').length === 0) break
    text = rest
  }
  return text
}

/** A text as it is written, without such phrases and the day or number that a bank puts behind one. */
export function withoutPurchasePhrases(text: string): string {
  // An Australian bank puts a number between this phrase and the name.
  let name = text.replace(/^direct (?:debit|credit) \d{4,} (?=.*\p{L})/iu, '')
  for (let round = 0; round < 4; round++) {
    const [phrase] = openingPhrasePattern.exec(foldForKey(name)) ?? []
    if (phrase === undefined) break
    // Word by word: a folded text can be longer than the one that was written.
    const rest = keyTokens(phrase, 'plain')
      .reduce((words) => words.replace(firstWordPattern, ''), name)
      .replace(dayOrNumberPattern, '')
    if (keyTokens(foldForKey(rest), 'filtered').every((token) => genericWords.has(token))) break
    name = rest
  }
  return name
}

/** A text without the amount, the card and the minute that Austrian banks put before a name or behind it. */
export function withoutCardUse(text: string): string {
  return text.replace(cardUsePattern, ' ')
}

/** The words of a folded text; `filtered` leaves out numbers, codes and noise words. */
export function keyTokens(folded: string, form: 'filtered' | 'plain'): string[] {
  const tokens: string[] = folded.match(/[\p{L}\p{N}]+/gu) ?? []
  return form === 'plain' ? tokens : tokens.filter((token) => !isNoise(token, noWords))
}

function isNoise(token: string, keep: Words): boolean {
  if (noiseTokens.has(token)) return !keep.has(token)
  if (/^[a-z]*$/.test(token)) return token.startsWith('xxx') && /^x*$/.test(token)
  return threeDigits.test(token) || (twoDigits.test(token) && /\p{L}/u.test(token))
}

const threeDigits = /(?:\p{N}\p{L}*){3}/u
const twoDigits = /(?:\p{N}\p{L}*){2}/u

/** Whether a word is a reference such as "123-456" or "ab-1234", and not part of a name. */
export function isReferenceToken(token: string): boolean {
  if (!token.includes('-') && !token.includes('/')) return false
  const inner = /[\p{L}\p{N}](?:.*[\p{L}\p{N}])?/su.exec(token)?.[0] ?? ''
  const pieces = inner.split(/[-/]+/)
  return (
    pieces.length > 1 &&
    pieces.some((piece) => /^\d{3,}$/.test(piece)) &&
    pieces.every((piece) => /^(?:\d+|\p{L}{1,4}|(?=\p{L}*\d)(?=\d*\p{L})[\p{L}\d]+)$/u.test(piece))
  )
}

/**
 * The tokens without the US city and state at their end, or null when they end otherwise or name no shop without
 * them. The state counts only in capitals, as card lines write it, so it is looked for in the text before folding.
 */
function dropCityStateTail(tokens: readonly string[], source: string): string[] | null {
  const country = tokens.at(-1) === 'us' || tokens.at(-1) === 'usa'
  const state = tokens.length - (country ? 2 : 1)
  const code = tokens[state]
  if (state < 2 || code === undefined || !usStateCodes.has(code)) return null
  if (!source.split(/[^\p{L}\p{N}]+/u).includes(code.toUpperCase())) return null
  for (let size = Math.min(maxCityWords, state - 1); size > 0; size--) {
    if (!usCities.has(tokens.slice(state - size, state).join(' '))) continue
    const shop = tokens.slice(0, state - size)
    const namesShop =
      shop.join(' ').length >= 2 && !shop.every((word) => genericWords.has(word) || noiseTokens.has(word))
    return namesShop ? shop : null
  }
  return null
}

const gap = String.raw`[^\p{L}\p{N}]`
const openingPhrases = Array.from(purchasePhrases, (phrase) => phrase.replaceAll(' ', `${gap}+`)).join('|')
const openingPhrasePattern = new RegExp(`^${gap}*(?:${openingPhrases})(?:${gap}+|$)`, 'u')
const firstWordPattern = new RegExp(String.raw`^${gap}*[\p{L}\p{N}\p{M}]+${gap}*`, 'u')

/** Of days with a dash both numbers are written in full: 7-11 is a shop. */
const day = String.raw`\d{4}-\d{2}-\d{2}|\d{1,2}[/.]\d{1,2}(?:[/.]\d{2,4})?|\d{2}-\d{2}(?:-\d{2,4})?`
const dayOrNumberPattern = new RegExp(String.raw`^(?:(?:${day})\.?|\d{4,})(?:\s+|$)`)

/** "26,62 AT K2 09.10. 11:16" */
const cardUsePattern =
  /(?<![\p{L}\p{N}])(?:\d{1,3}(?:\.?\d{3})?,\d\d\s{1,9}[a-z]{2}\s{1,9})?k\d\s{1,9}\d\d\.\d\d\.\s{1,9}\d\d:\d\d(?!\d)/giu

/** Each pattern stands alone: no letter or digit before or behind it. */
function standingAlone(pattern: string): RegExp {
  return new RegExp(`(?<![\\p{L}\\p{N}])(?:${pattern})(?![\\p{L}\\p{N}])`, 'gu')
}

/**
 * Holds for every line in which one of the patterns below or a reference can stand: where a digit stands beside a sign,
 * another number, "x", "card" or "on", or in a long number. Most lines hold none, and the patterns are slow.
 */
const mayHoldCode = /\d[^\p{L}\p{N}]+\d|\d[-/]|[-/]\d|[*#•.]\s*\d|\d{8}|x\d|card\s+\d|on\s+\d/u

const dateTimeStampPattern = standingAlone(
  String.raw`\p{L}{1,5}\s+\d{1,2}[/.]\d{1,2}[/.]\d{2,4},\s*\d{1,2}\.\d{2}\s+\p{L}{1,4}`,
)
/** "ON 04 JUL", as British banks write it behind the name. */
export const dayInWords: string = String.raw`on\s+\d{1,2}\s+(?:jan|feb|mar|apr|may|jun|jul|aug|sep|oct|nov|dec)`
const datePattern = standingAlone(`${dayInWords}|${day}`)
const timePattern = standingAlone(String.raw`\d{1,2}:\d{2}(?::\d{2})?(?:\s?(?:am|pm))?`)
const phonePattern = standingAlone(String.raw`\+?\d[\d ().-]{6,}\d`)
const maskedCardPattern = standingAlone(String.raw`x{2,}\d{2,6}|[*#•.]{2,}\s?\d{2,6}|x\d{4}|card\s\d{4}`)
