import { cardNameParts, cardWords } from './card-words.ts'
import { isDateLike } from './cell-dates.ts'
import { filledCells, mostly, sampleRows } from './column-cells.ts'
import { foldText } from './fold-text.ts'
import type { ColumnMapping } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

/** Finds in a folded text the word for a card. */
export const cardWord: RegExp = wordPattern(cardWords)

/** Whether the name of a file or an account names a card. */
export function isCardName(text: string): boolean {
  const name = foldText(text.replace(/\.[a-z\d]{2,5}$/i, '').replace(/[_.-]+/g, ' '))
  return cardWord.test(name) || holdsCardName(name)
}

/** Whether what stands above a table says that it is of a credit card, or has the number of a card. */
export function isCardHeading(heading: string): boolean {
  // A "card" alone can be one of an account.
  return holdsCardName(foldText(heading)) || holdsMaskedCard(heading)
}

function holdsCardName(folded: string): boolean {
  return cardNameParts.some((part) => folded.includes(part))
}

/** Whether the account column speaks of cards. */
export function accountColumnNamesCard(rows: readonly string[][], mapping: ColumnMapping): boolean {
  return mostly(filledCells(sampleRows(rows), mapping.account), 0.5, isCardName)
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
