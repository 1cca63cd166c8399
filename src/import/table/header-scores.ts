import { holdsWord, normalizeHeader, wordRun } from './fold-text.ts'
import {
  counterpartyWords,
  headerWordGroups,
  inflowWords,
  outflowWords,
  valueDateWords,
} from './header-words.ts'
import {
  answersByReading,
  newerDateAmountWords,
  newerDebitCreditHeaders,
  newerRegionalHeaderWords,
  olderReadingMode,
} from './older-reading.ts'
import type { Direction, ExportFormat, ImportField } from './table-records.ts'

/**
 * How well a header names a field: above 2,000 when it is one of the words, above 1,000 when it holds one, less for a
 * likeness, 0 for none. The words are those of the field unless others are given; an earlier one scores higher.
 */
export function scoreHeader(header: string, field: ImportField, words?: readonly string[]): number {
  return words === undefined ? fieldScores.get(field)!(header) : headerScore(header, field, words)
}

const wordsOfField = new Map(headerWordGroups.flat().map(({ field, words }) => [field, words]))

// Every header is scored for every field, more than once for each file.
const fieldScores = new Map(
  [...wordsOfField].map(([field, words]) => [
    field,
    answersByReading((header) => headerScore(header, field, words)),
  ]),
)

function headerScore(header: string, field: ImportField, words: readonly string[]): number {
  const name = normalizeHeader(header)
  const wordsScore = wordScore(name, field, words)
  const score = field === 'date' && isValueDate(name) ? Math.min(wordsScore, valueDateScore) : wordsScore
  if (olderReadingMode()) return score || spelledOutScore(name, field, words)
  return (
    bracketScore(header, name, field) ??
    bothSidesScore(name, field) ??
    (sideScore(name, field, score) || damagedScore(name, words) || spelledOutScore(name, field, words))
  )
}

/** Below every other header that holds a word for a date, above those that only look like one. */
const valueDateScore = 1500

function isValueDate(name: string): boolean {
  return valueDateWords.some((word) => holdsWord(name, word))
}

const moneyFields: readonly ImportField[] = ['amount', 'debit', 'credit']

/** Of "In" and "Amount (in)", a column of money in whatever the name before the bracket says. */
function bracketScore(header: string, name: string, field: ImportField): number | null {
  if (!moneyFields.includes(field)) return null
  const suffix = directionSuffix(header)
  const direction = suffix ?? directionOf(header)
  if (direction === null) return null
  if (suffix !== null && !moneyFields.some((money) => wordScore(name, money) > 0)) return null
  return field === (direction === 'in' ? 'credit' : 'debit') ? 2900 : 0
}

/** "Debit/Credit" and "Soll/Haben" stand over one column with both, and so with signs. */
function bothSidesScore(name: string, field: ImportField): number | null {
  if (!moneyFields.includes(field)) return null
  if (wordScore(name, 'debit') <= 1500 || wordScore(name, 'credit') <= 1500) return null
  return field === 'amount' ? 2500 : 0
}

/** A "Debit amount" is rather the debit column than the amount, and so is a "Sollbetrag". */
function sideScore(name: string, field: ImportField, score: number): number {
  if ((field !== 'debit' && field !== 'credit') || score <= 500 || score >= 3000) return score
  if (wordScore(name, field === 'debit' ? 'credit' : 'debit') > 0) return score
  const asAmount = wordScore(name, 'amount')
  // Whole words against whole words, parts of words against parts.
  return asAmount >= score && asAmount < (score < 1500 ? 1500 : 3000) ? asAmount + 1 : score
}

/** A file read in the wrong code page shows � for every letter that it lost. */
function damagedScore(name: string, words: readonly string[]): number {
  if (!name.includes('\ufffd')) return 0
  const letters = [...name]
  const rank = listWords(words).findIndex(({ text }) => {
    const wordLetters = [...text]
    return (
      wordLetters.length === letters.length &&
      letters.every(
        (letter, index) =>
          letter === wordLetters[index] || (letter === '\ufffd' && /\p{L}/u.test(wordLetters[index])),
      )
    )
  })
  return rank < 0 ? 0 : 3000 - rank
}

/** "Waehrung" is "Währung", whose accent the words have lost. */
function spelledOutScore(name: string, field: ImportField, words: readonly string[]): number {
  const bare = name.replace(/([aou])e/g, '$1')
  return bare === name ? 0 : wordScore(bare, field, words)
}

/** How well a normalised header fits the words of a field. */
export function wordScore(
  name: string,
  field: ImportField,
  words: readonly string[] = wordsOfField.get(field)!,
): number {
  if (name === '') return 0
  if (field === 'account' && namesOtherSide(name)) return 0
  const older = olderReadingMode()
  const run = wordRun(name)
  const namesOther = headerFieldIndex.get(name)?.some((other) => other !== field) ?? false
  let best = 0
  for (const [rank, word] of listWords(words).entries()) {
    if (older && word.newer) continue
    if (word.text === name) return 3000 - rank
    const whole = word.run !== '' && run.includes(word.run)
    if (!whole && ((word.short && !older) || !holdsPart(run, word.text))) continue
    best = Math.max(best, (namesOther ? 500 : whole ? 2000 : 1000) - rank)
  }
  return best
}

/**
 * Whether a word is a part of a longer one, as "betrag" is of "Sollbetrag". What stands inside a word by accident does
 * not count, as "state" in "zustatek" and "dare" in "avsändare".
 */
function holdsPart(run: string, word: string): boolean {
  if (!run.includes(word)) return false
  if (!alphabetic.test(word)) return true
  return run.includes(` ${word}`) || (word.length >= 5 && run.includes(`${word} `))
}

const alphabetic = /^[\p{Script=Latin}\p{Script=Greek}\p{Script=Cyrillic}]/u

/** Whether a header speaks of the one who paid or was paid. */
export function namesOtherSide(header: string): boolean {
  const name = normalizeHeader(header)
  return counterpartyWords.some((word) => holdsWord(name, word))
}

type ListWord = { text: string; run: string; short: boolean; newer: boolean }

const newerWords = new Set(
  [...newerDateAmountWords, ...newerRegionalHeaderWords, ...newerDebitCreditHeaders].map(normalizeHeader),
)

const listWordsOf = new WeakMap<readonly string[], readonly ListWord[]>()

/** The words of a list, made ready once. */
function listWords(words: readonly string[]): readonly ListWord[] {
  const known = listWordsOf.get(words)
  if (known) return known
  const ready = words.map((word) => {
    const text = normalizeHeader(word)
    return {
      text,
      run: wordRun(text),
      short: /^(?:[a-z]{1,3}|state)$/.test(text),
      newer: newerWords.has(text),
    }
  })
  listWordsOf.set(words, ready)
  return ready
}

/** The fields that each header word stands for, most often one. */
export const headerFieldIndex: ReadonlyMap<string, readonly ImportField[]> = fieldsByWord()

function fieldsByWord(): Map<string, ImportField[]> {
  const index = new Map<string, ImportField[]>()
  for (const { field, words } of headerWordGroups.flat()) {
    for (const word of new Set(words.map(normalizeHeader))) {
      index.set(word, [...(index.get(word) ?? []), field])
    }
  }
  return index
}

/** Which way the money of a column went, where its header ends in "(in)", "(debit)" or the like. */
export function directionSuffix(header: string): Direction | null {
  const word = /[(（]([^()（）]{1,12})[)）]$/.exec(header.slice(-40).trim())?.[1]
  return word === undefined ? null : directionOf(word)
}

function directionOf(text: string): Direction | null {
  const word = text.trim().toLowerCase()
  if (inflowWords.includes(word)) return 'in'
  return outflowWords.includes(word) ? 'out' : null
}

/** The program that a table comes from, by the names of its columns. */
export function exportFormat(headers: readonly string[]): ExportFormat {
  const names = new Set(headers.map((header) => header.trim().toLowerCase()))
  const hasAll = (...wanted: string[]) => wanted.every((name) => names.has(name))
  if (hasAll('merchant', 'category', 'source', 'pending')) return 'orvel'
  if (hasAll('source account', 'bank description')) return 'mercury'
  if ([...names].some((name) => name.includes('date (utc)'))) return 'mercury'
  return hasAll('account mask', 'parent category', 'type') ? 'copilot' : 'generic'
}
