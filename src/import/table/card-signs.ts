import type { DecimalMark } from '../../budget/money/number-text.ts'
import { takesOnlyRefunds, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { classifyByKeywords } from '../../categories/keywords.ts'
import { isFriendsThanks } from './bank-thanks.ts'
import {
  cardCreditTexts,
  cardNameParts,
  cardStatementHeaders,
  cardWords,
  depositWords,
  incomeWords,
  owedWords,
  paymentReceivedWords,
  purchaseWords,
} from './card-words.ts'
import { parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { cellAt, countWhere, filledCells, moneyColumns, mostly, sampleRows } from './column-cells.ts'
import { foldText, normalizeHeader } from './fold-text.ts'
import { balanceColumn, isTextAmongTexts } from './spare-columns.ts'
import type { ColumnMapping } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

/** Finds the words of card payments and credits. */
export const cardCreditWords = wordPattern(cardCreditTexts)

const cardWord = wordPattern(cardWords)
const depositWord = wordPattern(depositWords)
/** Finds in a folded text what only comes into a bank account. */
const incomeWord = wordPattern(incomeWords)
const owedWord = wordPattern(owedWords)
const purchaseWord = wordPattern(purchaseWords)
const paymentReceivedWord = wordPattern(paymentReceivedWords)
// Nobody moves money from a card to an account.
const movedOut = wordPattern([
  'withdrawal',
  'transfer to',
  'trsf to',
  'tfr to',
  'xfer to',
  'cash out',
  'cashout',
])
const paidOrMovedIn = wordPattern([
  ...[...paymentReceivedWords, 'transfer from', 'trsf from', 'tfr from', 'xfer from'],
])

/** Whether the name of a file or an account names a card. */
export function isCardName(text: string): boolean {
  const name = foldText(text.replace(/\.[a-z\d]{2,5}$/i, '').replace(/[_.-]+/g, ' '))
  return cardWord.test(name) || cardNameParts.some((part) => name.includes(part))
}

/** Whether the account column speaks of cards. */
export function accountColumnNamesCard(rows: readonly string[][], mapping: ColumnMapping): boolean {
  return mostly(filledCells(sampleRows(rows), mapping.account), 0.5, isCardName)
}

/**
 * Whether a table without column names lists what a card paid: each row names the card beside the shop. Purchases are
 * positive then, in whichever column they stand, and what was paid back is negative, or alone in a column whose words
 * say so.
 */
export function listsCardPurchases(
  rows: readonly string[][],
  mapping: ColumnMapping,
  decimal: DecimalMark | null,
): boolean {
  const transactions = sampleRows(rows).filter((row) => row.some(isDateLike))
  if (!mostly(transactions, 1, namesCard)) return false
  const textOf = textReader(mapping)
  const isPaidBack = (row: readonly string[]) => cardCreditWords.test(textOf(row))
  const sides = moneyColumns(mapping).map((col) => rowsBySign(rows, col, decimal))
  if (sides.length > 1 && sides.some((side) => mostly(side.positives, 1, isPaidBack))) return false
  const negatives = sides.flatMap((side) => side.negatives)
  const positives = sides.flatMap((side) => side.positives)
  if (negatives.length !== positives.length) return negatives.length < positives.length
  return sides.length > 1 || negatives.every(isPaidBack)
}

function namesCard(row: readonly string[]): boolean {
  const texts = row.filter(isTextAmongTexts)
  const cards = countWhere(texts, (text) => text.length <= longestCardCell && isCardName(text))
  return cards > 0 && cards < texts.length
}

// "Mastercard Platinum 1234". What is longer describes a purchase.
const longestCardCell = 30

/**
 * Whether a table writes purchases positive and payments negative, as card statements do. `last` tells it of the last
 * file of the account, where that is known.
 */
export function isCardSigned(
  headers: readonly string[],
  rows: readonly string[][],
  mapping: ColumnMapping,
  decimal: DecimalMark | null,
  heading: string,
  cardNamed: boolean,
  last?: boolean,
): boolean {
  if (mapping.amount < 0) return false
  if (headers.some((header) => cardHeaders.test(normalizeHeader(header)))) return true
  const { negatives, positives } = rowsBySign(rows, mapping.amount, decimal)
  const textOf = textReader(mapping)
  const speaksOf = (words: RegExp) => (row: readonly string[]) => words.test(textOf(row))
  // What the positive amounts are for shows in a part of them.
  const spent = positives.slice(0, 1000)
  const isPurchases = mostly(spent, 0.5, speaksOf(purchaseWord)) && !spent.some(speaksOf(incomeWord))
  if (isPurchases && !negatives.some(speaksOf(purchaseWord))) return true

  const ofCard =
    cardNamed || headers.some((header) => cardWord.test(foldText(header))) || holdsMaskedCard(heading)
  const isEarned = mostly(spent, 0.2, speaksOf(incomeWord))
  if (negatives.length === 0 && last !== undefined) return last && !isEarned
  // An account that mostly takes money in and pays a card looks the same. Only such accounts come with their balance.
  const ofAccount = holdsOwnMoney(headers, mapping)
  const comesIn = isEarned || mostly(spent, 0.2, speaksOf(depositWord)) || negatives.some(speaksOf(movedOut))
  const takenBack = () => countWhere(negatives, (row) => !paidOrMovedIn.test(textOf(row)))
  if (!ofAccount && !comesIn && takenBack() < positives.length / 2 && nameShops(spent.map(textOf)))
    return true
  if (negatives.length === 0) {
    if (!ofCard && !sampleRows(rows).some(isCardSection)) return false
    return (
      positives.length > 0 &&
      !positives.some((row) => speaksOf(incomeWord)(row) || speaksOf(depositWord)(row))
    )
  }
  if (!ofCard && ofAccount) return false
  const all = negatives.length + positives.length
  if (isEarned) return false
  const thanked = countWhere(
    negatives,
    (row) => speaksOf(paymentReceivedWord)(row) && !isFriendsThanks(cellAt(row, mapping.description)),
  )
  // A month in which hardly anything was bought.
  if (thanked === negatives.length) return true
  if (negatives.length > all / 2) return false

  const labelOf = (row: readonly string[]) =>
    foldText(`${cellAt(row, mapping.category)} ${cellAt(row, mapping.categoryGroup)}`)
  const isCredit = (row: readonly string[]) =>
    speaksOf(cardCreditWords)(row) || cardCreditWords.test(labelOf(row))
  const isPaidBack = thanked > 0 || negatives.every(isCredit)
  if (all < 5) return isPaidBack && (ofCard || thanked > 0)
  if (negatives.length > all / (cardNamed ? 3 : 4)) return isPaidBack && ofCard
  // What was bought and given back often stands there under the name of its shop alone.
  const isCardAlone = cardNamed || (ofCard && !ofAccount)
  return isPaidBack || (isCardAlone && !comesIn)
}

/** Whether most of these texts name what people buy, and not one seller alone: that could be who employs them. */
function nameShops(texts: readonly string[]): boolean {
  const shops = texts.filter(namesPurchase)
  return shops.length >= texts.length / 2 && new Set(shops.map((text) => text.replace(/\d+/g, ''))).size >= 3
}

/** Whether a text names what people buy, or where. */
export function namesPurchase(text: string): boolean {
  const name = classifyByKeywords(text, -1)
  return takesOnlyRefunds({ name, parentName: taxonomyParentOf(name) })
}

/** Whether a row speaks of wages or the like. */
export function speaksOfIncome(row: readonly string[]): boolean {
  return incomeWord.test(foldText(row.join(' ').slice(0, longestText)).replace(paidInterest, ''))
}

/** What a card or a loan costs. */
const paidInterest =
  /\b(?:purchases?|advances?|debit|loan|overdraft) interest\b|\binterest (?:charge[sd]?|on)\b/g

/** Whether a table has a running balance of money that one has, not of what one owes. */
export function holdsOwnMoney(headers: readonly string[], mapping: ColumnMapping): boolean {
  const col = balanceColumn(headers, mapping)
  return col >= 0 && !owedWord.test(headers[col])
}

const cardHeaders = wordPattern(cardStatementHeaders)

function rowsBySign(rows: readonly string[][], amountCol: number, decimal: DecimalMark | null) {
  const negatives: string[][] = []
  const positives: string[][] = []
  for (const row of rows.slice(1)) {
    const amount = parseAmount(cellAt(row, amountCol), decimal)
    if (amount) (amount < 0 ? negatives : positives).push(row)
  }
  return { negatives, positives }
}

/** Reads what a row says in words. */
function textReader({ amount, date, account, category, categoryGroup }: ColumnMapping) {
  const wordless = new Set([amount, date, account, category, categoryGroup])
  return (row: readonly string[]) =>
    foldText(
      row
        .filter((_, col) => !wordless.has(col))
        .join(' ')
        .slice(0, longestText),
    )
}

// A statement line is far shorter; a hostile one costs no more than this.
const longestText = 2000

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
