import { answersByText } from '../../budget/names/answers-by-text.ts'
import { readingTexts } from '../reading-texts.ts'
import { isKnownCurrencyCode } from './cell-amounts.ts'
import { foldText, headerHolds, normalizeHeader } from './fold-text.ts'
import { scoreHeader } from './header-scores.ts'
import {
  marketValueWords,
  maturityWords,
  quantityWords,
  rateWords,
  summaryConnectives,
  summaryWords,
} from './summary-words.ts'
import type { SummaryKind } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

const kinds = new Map<string, SummaryKind>(
  (['open', 'close', 'other'] as const).flatMap((kind) =>
    summaryWords[kind].map((words) => [foldText(words), kind] as const),
  ),
)

const firstWords = new Set(Array.from(kinds.keys(), firstWordOf))

// The longest phrase with its account, day and amount is shorter, even in cells padded with blanks.
const longestLine = 500

/** What a line such as "Opening balance as of 01.03.2024: 1.234,56 EUR" tells, or null for any other text. */
export function summaryLineKind(text: string): SummaryKind | null {
  if (text.length > longestLine || shoeShop.test(text)) return null
  // Asked for every row of a file: nearly all are told by their first word, which comes again and again.
  const first = foldedWord(firstWordOf(text))
  return firstWords.has(first) || isCurrency(first) ? kindOfLine(text) : null
}

// With the number of its branch, which unlike a balance has no decimals.
const shoeShop = /^\s*new balance\s+#?\d+\s*$/i

function firstWordOf(text: string): string {
  return /[\p{L}\p{M}]+/u.exec(text)?.[0] ?? ''
}

const foldedWord = answersByText(foldText)

const kindOfLine = answersByText((text) => {
  const words = foldText(text)
    .replace(/(?<![\p{L}\p{N}])\d{1,4}[./-]\d{1,2}[./-]\d{1,4}\.?/gu, ' ')
    .replace(/(?<![\p{L}\p{N}])[a-z]{3}(?=\s*(?:[-+−]?\d|\(|$))/gu, (word) => (isCurrency(word) ? ' ' : word))
    .replace(/[-+−]?\d[\d.,'’\s]*/g, ' ')
    .replace(/[:;()[\]*#=_"\s]+/g, ' ')
    .trim()
  return kinds.get(withoutConnectives(words)) ?? null
})

function isCurrency(word: string): boolean {
  return word.length === 3 && isKnownCurrencyCode(word.toUpperCase())
}

const lastConnective = new RegExp(`\\s(?:${summaryConnectives.join('|')})$`)

function withoutConnectives(words: string): string {
  let rest = words
  for (let round = 0; round < 3; round++) {
    rest = rest
      .replace(lastConnective, '')
      .replace(/[.,-]+$/, '')
      .trim()
  }
  return rest
}

const maturityWord = wordPattern(maturityWords)
const rateWord = wordPattern(rateWords)
const quantityWord = wordPattern(quantityWords)
const marketValueWord = wordPattern(marketValueWords)

/** Whether some header names the day on which a deposit matures. */
export function namesMaturity(headers: readonly string[]): boolean {
  return headersHold(headers, maturityWord)
}

/** Whether some header tells how many securities a row is about. */
export function namesQuantity(headers: readonly string[]): boolean {
  return headersHold(headers, quantityWord)
}

/** Why a list of deposits, or of securities, cannot be imported; null for any other table. */
export function depositListMessage(headers: readonly string[]): string | null {
  if (namesMaturity(headers) && headersHold(headers, rateWord)) return readingTexts().depositList
  return listsSecurities(headers) ? readingTexts().securityList : null
}

function listsSecurities(headers: readonly string[]): boolean {
  const others = headers.filter((header) => !marketValueWord.test(normalizeHeader(header)))
  const isMoney = (header: string) =>
    (['amount', 'debit', 'credit'] as const).some((field) => scoreHeader(header, field) > 2000) ||
    headerHolds(header, ['amount'])
  return others.length < headers.length && headersHold(others, quantityWord) && !others.some(isMoney)
}

function headersHold(headers: readonly string[], words: RegExp): boolean {
  return headers.some((header) => words.test(normalizeHeader(header)) || words.test(header))
}
