import type { DecimalMark } from '../../budget/money/number-text.ts'
import { takesOnlyRefunds, taxonomyParentOf } from '../../budget/names/taxonomy.ts'
import { classifyByKeywords } from '../../categories/keywords.ts'
import { isFriendsThanks } from './bank-thanks.ts'
import { cardWord, isCardName, isCardSection } from './card-names.ts'
import {
  cardCreditTexts,
  cardStatementHeaders,
  incomeWords,
  owedWords,
  paymentReceivedWords,
  purchaseWords,
  refundWords,
  wages,
} from './card-words.ts'
import { parseAmount } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { cellAt, countWhere, filledCells, moneyColumns, mostly, sampleRows } from './column-cells.ts'
import { foldText, normalizeHeader } from './fold-text.ts'
import { balanceColumn, isTextAmongTexts } from './spare-columns.ts'
import type { ColumnMapping, SignReason } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

/** A table of one amount column, as the clues see it. */
type SignedTable = {
  headers: readonly string[]
  /** Of which the first is the header. */
  rows: readonly string[][]
  mapping: ColumnMapping
  decimal: DecimalMark | null
  /** The file, its account or what stands above the table names a card. */
  cardNamed: boolean
  /** Whether the last file of the account wrote purchases positive, where that is known. */
  last?: boolean | undefined
}

/**
 * What tells that a table writes purchases positive and payments negative, as card statements do; null for one that
 * writes money out negative, and where nothing tells. The clues of a rank decide by their number, and the next rank is
 * asked where they are silent or even.
 */
export function cardSignReason(table: SignedTable): SignReason | null {
  if (table.mapping.amount < 0) return null
  const sides = sidesOf(table)
  for (const rank of clues) {
    const votes = rank.flatMap((clue) => clue(sides, table) ?? [])
    const reasons = votes.filter((vote) => vote !== 'asWritten')
    const against = votes.length - reasons.length
    if (reasons.length !== against) return reasons.length > against ? reasons[0] : null
  }
  return null
}

/** What a clue says: why purchases are positive, or that the signs are those of an account. */
type Vote = SignReason | 'asWritten'
type Clue = (sides: Sides, table: SignedTable) => Vote | null

const clues: readonly (readonly Clue[])[] = [
  [byWages],
  [byHeaders, byThanks, byEarnings, byLastFile, byBalanceAlone],
  [byShops, byWordsForPurchases, byRefunds, byMovesOut, byBalance],
  [byCard],
  [byPayees],
  [bySameAccount],
]

/** A row with an amount: what its words say, and its category. */
type Entry = { row: readonly string[]; text: string; label: string; amount: number }
type Sides = { positives: readonly Entry[]; negatives: readonly Entry[] }

/** Nobody earns wages on a card. */
function byWages({ positives }: Sides): Vote | null {
  return isMostlyEarned(positives, wageWord) ? 'asWritten' : null
}

function byHeaders(_: Sides, { headers }: SignedTable): Vote | null {
  return headers.some((header) => cardHeaders.test(normalizeHeader(header))) ? 'cardColumns' : null
}

/** Who thanks for a payment has received it. What else has its sign was given back, and is less than what was bought. */
function byThanks({ positives, negatives }: Sides, { mapping }: SignedTable): Vote | null {
  const isThanked = ({ row, text }: Entry) =>
    paymentReceivedWord.test(text) && !isFriendsThanks(cellAt(row, mapping.description))
  const isPaid = (side: readonly Entry[], other: readonly Entry[]) => {
    const thanked = countWhere(side, isThanked)
    return thanked > 0 && side.length - thanked < other.length
  }
  const [comesIn, goesOut] = [isPaid(positives, negatives), isPaid(negatives, positives)]
  if (comesIn === goesOut) return null
  return goesOut ? 'thanks' : 'asWritten'
}

function byEarnings({ positives }: Sides): Vote | null {
  return isMostlyEarned(positives, incomeWord) ? 'asWritten' : null
}

function byLastFile({ negatives }: Sides, { last }: SignedTable): Vote | null {
  if (last === undefined || negatives.length > 0) return null
  return last ? 'lastFile' : 'asWritten'
}

/** Where no amount has a sign, the running balance of an account tells each row by itself. */
function byBalanceAlone(sides: Sides, table: SignedTable): Vote | null {
  return sides.negatives.length === 0 ? byBalance(sides, table) : null
}

/** One buys in many shops. A single one could be who employs the person. */
function byShops({ positives, negatives }: Sides): Vote | null {
  const [bought, sold] = [positives, negatives].map((side) => payeesOf(side.filter(isFromShop)).size)
  return Math.max(bought, sold) < fewestPayees ? null : sideWithMore(bought, sold, purchasesOn)
}

function byWordsForPurchases({ positives, negatives }: Sides): Vote | null {
  const isCalledPurchase = ({ text }: Entry) => purchaseWord.test(text)
  return sideWithMore(
    countWhere(positives, isCalledPurchase),
    countWhere(negatives, isCalledPurchase),
    purchasesOn,
  )
}

function byRefunds({ positives, negatives }: Sides): Vote | null {
  const isRefund = ({ text }: Entry) => refundWord.test(text)
  return sideWithMore(countWhere(positives, isRefund), countWhere(negatives, isRefund), {
    positive: 'asWritten',
    negative: 'refunds',
  })
}

/** Nobody moves money from a card to an account. */
function byMovesOut({ negatives }: Sides): Vote | null {
  return negatives.some(({ text }) => movedOut.test(text)) ? 'asWritten' : null
}

/** An account that mostly takes money in and pays a card looks like one. Only such accounts come with their balance. */
function byBalance(_: Sides, { headers, rows, mapping }: SignedTable): Vote | null {
  const isFilled = () => filledCells(sampleRows(rows), balanceColumn(headers, mapping)).length > 0
  return holdsOwnMoney(headers, mapping) && isFilled() ? 'asWritten' : null
}

/** On a card most rows are purchases, whichever sign they have. */
function byCard({ positives, negatives }: Sides, table: SignedTable): Vote | null {
  const { headers, rows, cardNamed } = table
  const isOfCard =
    cardNamed ||
    headers.some((header) => cardWord.test(foldText(header))) ||
    sampleRows(rows).some(isCardSection)
  return isOfCard
    ? sideWithMore(positives.length, negatives.length, { ...purchasesOn, positive: 'card' })
    : null
}

/** Nobody is paid by many and pays none of them, but for what was given back. */
function byPayees({ positives, negatives }: Sides): Vote | null {
  const payees = payeesOf(positives)
  const isBack = (entry: Entry) => payees.has(payeeOf(entry)) || refundWord.test(entry.text)
  const isPaid = payees.size >= fewestPayees && negatives.every(isBack)
  return isPaid && !positives.some(({ text }) => incomeWord.test(text)) ? 'purchases' : null
}

/** A few days can hold a purchase and a refund, and nothing that tells which is which. */
function bySameAccount({ positives, negatives }: Sides, { last }: SignedTable): Vote | null {
  return last && positives.length >= negatives.length ? 'lastFile' : null
}

const purchasesOn = { positive: 'purchases', negative: 'asWritten' } as const

function sideWithMore(positive: number, negative: number, votes: { positive: Vote; negative: Vote }) {
  if (positive === negative) return null
  return positive > negative ? votes.positive : votes.negative
}

// Two can be those who pay the person.
const fewestPayees = 3

/** Whether most of this money was earned, by these words. A single shop can be called alike. */
function isMostlyEarned(entries: readonly Entry[], words: RegExp): boolean {
  let balance = 0
  for (const { text, label, amount } of entries) {
    balance += words.test(text) || words.test(label) ? Math.abs(amount) : -Math.abs(amount)
  }
  return balance > 0
}

function isFromShop({ text }: Entry): boolean {
  return namesPurchase(text) && !refundWord.test(text) && !incomeWord.test(text)
}

function payeesOf(entries: readonly Entry[]): Set<string> {
  return new Set(entries.map(payeeOf))
}

/** What a row says without its days and numbers. */
function payeeOf({ text }: Entry): string {
  return text.replace(/\d+/g, '')
}

function sidesOf({ rows, mapping, decimal }: SignedTable): Sides {
  const { negatives, positives } = rowsBySign(rows, mapping.amount, decimal)
  const textOf = textReader(mapping)
  const entries = (side: readonly string[][]) =>
    side.slice(0, rowsLookedAt).map((row) => ({
      row,
      text: textOf(row).replace(paidInterest, ''),
      label: foldText(`${cellAt(row, mapping.category)} ${cellAt(row, mapping.categoryGroup)}`),
      amount: parseAmount(cellAt(row, mapping.amount), decimal) ?? 0,
    }))
  return { positives: entries(positives), negatives: entries(negatives) }
}

// What the amounts of a side are for shows in a part of them.
const rowsLookedAt = 1000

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

/** Whether a text names what people buy, or where. */
function namesPurchase(text: string): boolean {
  const name = classifyByKeywords(text, -1)
  return takesOnlyRefunds({ name, parentName: taxonomyParentOf(name) })
}

/** Whether a row says that something was bought, and not given back. */
export function isPurchaseRow(row: readonly string[]): boolean {
  return (
    row.some(namesPurchase) &&
    !speaksOfIncome(row) &&
    !row.some((cell) => cardCreditWords.test(foldText(cell)))
  )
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

/** Finds the words of card payments and credits. */
export const cardCreditWords = wordPattern(cardCreditTexts)

const cardHeaders = wordPattern(cardStatementHeaders)
const wageWord = wordPattern(wages)
/** Finds in a folded text what only comes into a bank account. */
const incomeWord = wordPattern(incomeWords)
const owedWord = wordPattern(owedWords)
const purchaseWord = wordPattern(purchaseWords)
const refundWord = wordPattern(refundWords)
const paymentReceivedWord = wordPattern(paymentReceivedWords)
const movedOut = wordPattern([
  'withdrawal',
  'transfer to',
  'trsf to',
  'tfr to',
  'xfer to',
  'cash out',
  'cashout',
])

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
