import { answersByText } from '../../budget/names/answers-by-text.ts'
import { bankPhrases, saysOneOf } from '../../budget/names/bank-words.ts'
import { isDateLike } from './cell-dates.ts'
import { allColumns, filledCells, mostly, sampleRows } from './column-cells.ts'
import { foldText } from './fold-text.ts'
import type { ColumnMapping } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

const creditCards = bankPhrases('credit-card').map(foldText)
// As in "Kreditkartenumsätze".
const longNames = creditCards.filter((name) => name.length > 7 && !name.includes(' '))
const creditCardName = wordPattern(bankPhrases('t-credit-card').map(foldText), longNames)
const cardName = wordPattern([...creditCards, ...bankPhrases('t-card').map(foldText)], longNames)
const accountName = wordPattern(bankPhrases('t-account').map(foldText))

/** Whether the name of a file, an account or a column names a card. */
export function isCardName(text: string): boolean {
  return cardName.test(wordsOfName(text))
}

/** Whether a name says that an account holds money of one's own, or is a loan. Debit cards spend what such an account has. */
export function isNameOfOtherAccount(text: string): boolean {
  return accountName.test(wordsOfName(text))
}

/** The words of "KrediKarti_Hareketleri.csv". */
function wordsOfName(text: string): string {
  return foldText(
    text
      .replace(/\.[a-z\d]{2,5}$/i, '')
      .replace(/[_.-]+/g, ' ')
      .replace(/(?<=\p{Ll})(?=\p{Lu})/gu, ' '),
  )
}

/** Whether what stands above a table says that it is of a credit card, or has the number of a card. */
export function isCardHeading(heading: string): boolean {
  // A "card" alone can be one of an account.
  return heading.split('\n').some(namesCreditCard) || holdsMaskedCard(heading)
}

/** Whether a text names a credit card, and not just any card, nor how its bill was paid. */
export const namesCreditCard = answersByText(
  (text): boolean => creditCardName.test(foldText(text)) || saysOneOf([text], ['credit-card']),
)

/** Whether the account column speaks of cards. */
export function accountColumnNamesCard(rows: readonly string[][], mapping: ColumnMapping): boolean {
  return mostly(filledCells(sampleRows(rows), mapping.account), 0.5, isCardName)
}

/** Whether a column tells the card of every row: what else happens on an account has none. */
export function eachRowHasCard(headers: readonly string[], rows: readonly string[][]): boolean {
  const sample = sampleRows(rows).filter((row) => row.some(isDateLike))
  return allColumns(headers, sample).some((col) => {
    const cells = filledCells(sample, col)
    const areCards = isCardName(headers[col] ?? '') || cells.every((cell) => maskedCards(cell)[0] === cell)
    return areCards && cells.length > 0 && cells.length === sample.length
  })
}

/** Whether a row only names the card whose purchases follow, and perhaps its holder and kind. */
export function isCardSection(row: readonly string[]): boolean {
  const filled = row.filter((cell) => cell.trim() !== '')
  return filled.length <= 3 && filled.some(holdsMaskedCard) && !filled.some(isDateLike)
}

const cardNumber = /[\dx*•]{4}[- ][\dx*•]{4}[- ][\dx*•]{4}[- ][\dx*•]{1,4}|\d{4,6}[x*•]{4,9}\d{3,4}/gi

function holdsMaskedCard(text: string): boolean {
  return maskedCards(text).length > 0
}

/** The numbers of cards in a text of which some digits are hidden, as they stand there. */
export function maskedCards(text: string): string[] {
  return (text.match(cardNumber) ?? []).filter((number) => /[x*•]/i.test(number) && /\d/.test(number))
}
