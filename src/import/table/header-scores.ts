import { headerHolds, normalizeHeader, wordRun } from './fold-text.ts'
import { headerWordGroups, inflowWords, otherMeanings, outflowWords, valueDateWords } from './header-words.ts'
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
 * likeness, 0 for none. An earlier word scores higher.
 */
export function scoreHeader(header: string, field: ImportField): number {
  return scorers.get(field)!(header)
}

function headerScore(header: string, field: ImportField): number {
  const name = normalizeHeader(header)
  const score = wordScore(name, field)
  if (olderReadingMode()) return score || spelledOutScore(name, field)
  return (
    bracketScore(header, name, field) ??
    bothSidesScore(name, field) ??
    (sideScore(name, field, score) || damagedScore(name, field) || spelledOutScore(name, field))
  )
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

/** A "Debit amount" is rather the debit column than the amount. */
function sideScore(name: string, field: ImportField, score: number): number {
  if ((field !== 'debit' && field !== 'credit') || score < 1500 || score >= 3000) return score
  if (wordScore(name, field === 'debit' ? 'credit' : 'debit') > 0) return score
  const asAmount = wordScore(name, 'amount')
  return asAmount >= score && asAmount < 3000 ? asAmount + 1 : score
}

/** A file read in the wrong code page shows � for every letter that it lost. */
function damagedScore(name: string, field: ImportField): number {
  if (!name.includes('\ufffd')) return 0
  const whole = new RegExp(`^${name.split('\ufffd').map(RegExp.escape).join('\\p{L}')}$`, 'u')
  const rank = listWords.get(field)!.findIndex(({ text }) => whole.test(text))
  return rank < 0 ? 0 : 3000 - rank
}

/** "Waehrung" is "Währung", whose accent the words have lost. */
function spelledOutScore(name: string, field: ImportField): number {
  const bare = name.replace(/([aou])e/g, '$1')
  return bare === name ? 0 : wordScore(bare, field)
}

/** How well a normalised header fits the words of a field. */
function wordScore(name: string, field: ImportField): number {
  if (name === '' || headerHolds(name, otherMeanings[field] ?? [])) return 0
  const older = olderReadingMode()
  const run = wordRun(name)
  const namesOther = headerFieldIndex.get(name)?.some((other) => other !== field) ?? false
  let best = 0
  for (const [rank, word] of listWords.get(field)!.entries()) {
    if (older && word.newer) continue
    if (word.text === name) best = Math.max(best, 3000 - rank)
    else if (run.includes(word.run)) best = Math.max(best, (namesOther ? 500 : 2000) - rank)
    else if ((older || !word.short) && holdsPart(run, word.text)) {
      best = Math.max(best, (namesOther ? 500 : 1000) - rank)
    }
  }
  // A value date comes after every other header that holds a word for a date.
  return field === 'date' && headerHolds(name, valueDateWords) ? Math.min(best, 1500) : best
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

const newerWords = new Set(
  [...newerDateAmountWords, ...newerRegionalHeaderWords, ...newerDebitCreditHeaders].map(normalizeHeader),
)

const listWords = new Map(headerWordGroups.flat().map(({ field, words }) => [field, words.map(listWord)]))

function listWord(word: string) {
  const text = normalizeHeader(word)
  const short = /^(?:[a-z]{1,3}|state)$/.test(text)
  return { text, run: wordRun(text), short, newer: newerWords.has(text) }
}

// Every header is scored for every field, more than once for each file.
const scorers = new Map(
  Array.from(listWords.keys(), (field) => [field, answersByReading((header) => headerScore(header, field))]),
)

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
function directionSuffix(header: string): Direction | null {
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
