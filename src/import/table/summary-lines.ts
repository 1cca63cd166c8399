import { answersByText } from '../../budget/names/answers-by-text.ts'
import { balanceNames } from '../../budget/names/balance-names.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { headerSays } from '../../budget/names/header-meanings.ts'
import { readingTexts } from '../reading-texts.ts'
import { isKnownCurrencyCode } from './cell-amounts.ts'
import { foldText, headerHolds } from './fold-text.ts'
import { scoreHeader } from './header-scores.ts'
import type { SummaryKind } from './table-records.ts'

/** "Saldo per 31.12." */
const lastConnective =
  /\s(?:as (?:of|at|on)|per|am|au|on|at|zum|vom|del|al|du|to|for|in|a|em|op|den|pr|na(?: dzien)?|k|ke dni|ku dnu|на|за)$/

/** What banks call the lines that only tell a balance or a total. Each phrase stands for the whole line. */
const kinds = new Map<string, SummaryKind>(
  (
    [
      ['other', [...balanceNames, ...bankPhrases('balance-line')]],
      ['close', bankPhrases('balance-close')],
      ['open', bankPhrases('balance-open')],
    ] as const
  ).flatMap(([kind, phrases]) => phrases.map((phrase) => [plainWords(phrase), kind] as const)),
)
// A filling station, and what Romanians call a balance.
for (const word of ['total', 'sold']) kinds.delete(word)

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

const kindOfLine = answersByText((text) => kinds.get(plainWords(text)) ?? null)

/** The words of such a line, without its day, its amount and what joins them to the words. */
function plainWords(text: string): string {
  const words = foldText(text)
    .replaceAll('’', "'")
    .replace(/(?<![\p{L}\p{N}])\d{1,4}[./-]\d{1,2}[./-]\d{1,4}\.?/gu, ' ')
    .replace(/(?<![\p{L}\p{N}])[a-z]{3}(?=\s*(?:[-+−]?\d|\(|$))/gu, (word) => (isCurrency(word) ? ' ' : word))
    .replace(/[-+−]?\d[\d.,'’\s]*/g, ' ')
    .replace(/[:;()[\]*#=_|"\s]+/g, ' ')
    .trim()
  return withoutConnectives(words)
}

function isCurrency(word: string): boolean {
  return word.length === 3 && isKnownCurrencyCode(word.toUpperCase())
}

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

/** Whether some header names the day on which a deposit matures. */
export function namesMaturity(headers: readonly string[]): boolean {
  return headers.some((header) => headerSays(header, 'maturity'))
}

/** Whether some header tells how many securities a row is about. */
export function namesQuantity(headers: readonly string[]): boolean {
  return headers.some((header) => headerSays(header, 'quantity'))
}

/** Why a list of deposits, or of securities, cannot be imported; null for any other table. */
export function depositListMessage(headers: readonly string[]): string | null {
  if (namesMaturity(headers) && headers.some((header) => headerSays(header, 'interest-rate')))
    return readingTexts().depositList
  return listsSecurities(headers) ? readingTexts().securityList : null
}

function listsSecurities(headers: readonly string[]): boolean {
  const others = headers.filter((header) => !headerSays(header, 'market-value'))
  const isMoney = (header: string) =>
    (['amount', 'debit', 'credit'] as const).some((field) => scoreHeader(header, field) > 2000) ||
    headerHolds(header, ['amount'])
  return others.length < headers.length && namesQuantity(others) && !others.some(isMoney)
}
