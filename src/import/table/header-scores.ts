import { headerSenses, headerWords } from '../../budget/names/header-meanings.ts'
import { fieldGroups } from './header-words.ts'
import {
  newerDateAmountWords,
  newerDebitCreditHeaders,
  newerRegionalHeaderWords,
  olderReadingMode,
} from './older-reading.ts'
import type { Direction, ExportFormat, ImportField } from './table-records.ts'

/**
 * How well a header names a field: above 2,000 when it is one of its phrases, above 1,000 when it holds one, less for a
 * part of a word, 0 for none. An earlier phrase scores higher.
 */
export function scoreHeader(header: string, field: ImportField): number {
  if (olderReadingMode()) {
    const name = header.replace(/[(（][^()（）]{1,12}[)）]$/, '')
    return newerHeaders.has(headerWords(name)) ? 0 : phraseScore(name, field)
  }
  const score = phraseScore(header, field)
  if (!moneyFields.includes(field)) return score
  return bracketScore(header, field) ?? bothSidesScore(header, field) ?? sideScore(header, field, score)
}

const newerHeaders = new Set(
  [...newerDateAmountWords, ...newerRegionalHeaderWords, ...newerDebitCreditHeaders].map(headerWords),
)
const byField = new Map(fieldGroups.flat().map((headers) => [headers.field, headers]))
const extentScores = { whole: 3000, words: 2000, part: 1000 } as const

function phraseScore(header: string, field: ImportField): number {
  const { says, butNot = [], words = [], isUnranked } = byField.get(field)!
  const senses = headerSenses(header)
  const isWhole = senses.some(({ extent }) => extent === 'whole')
  if (!isWhole && senses.some(({ meaning }) => butNot.includes(meaning))) return 0
  const scores = senses.flatMap(({ meaning, extent, rank }) => {
    const less = says[meaning]
    return less === undefined ? [] : Math.max(1, extentScores[extent] - (isUnranked ? 0 : rank) - less)
  })
  return Math.max(0, ...scores, ...words.map((word, rank) => wordScore(header, word, rank)))
}

function wordScore(header: string, word: string, rank: number): number {
  const name = headerWords(header)
  if (name === word) return 3000 - rank
  return ` ${name} `.includes(` ${word} `) ? 2000 - rank : 0
}

const moneyFields: readonly ImportField[] = ['amount', 'debit', 'credit']

/** Of "Amount (in)", a column of money in whatever the name before the bracket says. */
function bracketScore(header: string, field: ImportField): number | null {
  const word = /[(（]([^()（）]{1,12})[)）]$/.exec(header.slice(-40).trim())?.[1]
  const direction = word === undefined ? null : sideOf(word)
  if (direction === null || !moneyFields.some((money) => phraseScore(header, money) > 0)) return null
  return field === (direction === 'in' ? 'credit' : 'debit') ? 2900 : 0
}

/** "Debit/Credit" and "Soll/Haben" stand over one column with both, and so with signs. */
function bothSidesScore(header: string, field: ImportField): number | null {
  const sides = new Set(header.split(/[/|]/, 4).map(sideOf))
  if (!sides.has('in') || !sides.has('out')) return null
  return field === 'amount' ? 2500 : 0
}

/** Which way the money of a column went, by its name; null where that tells nothing. */
export function sideOf(name: string): Direction | null {
  const [in_, out] = (['credit', 'debit'] as const).map((side) => phraseScore(name, side) > 2000)
  return in_ === out ? null : in_ ? 'in' : 'out'
}

/** A "Debit sum" is rather the debit column than the amount. */
function sideScore(header: string, field: ImportField, score: number): number {
  if (field === 'amount' || score === 0) return score
  const isOther = phraseScore(header, field === 'debit' ? 'credit' : 'debit') > 0
  return isOther ? score : Math.max(score, phraseScore(header, 'amount') + 1)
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
