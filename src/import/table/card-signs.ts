import type { DecimalMark } from '../../budget/money/number-text.ts'
import { bankPhrases } from '../../budget/names/bank-words.ts'
import { generalMerchantKey, merchantIdentity } from '../../budget/names/merchant-identity.ts'
import { isCardName, isCardSection } from './card-names.ts'
import { parseAmount, writtenSide } from './cell-amounts.ts'
import { isDateLike } from './cell-dates.ts'
import { cellAt, countWhere, filledCells, moneyColumns, mostly, sampleRows } from './column-cells.ts'
import { foldText, normalizeHeader } from './fold-text.ts'
import {
  isCalledPurchase,
  isCalledReceived,
  isCalledRefund,
  isFromShop,
  isPaidBack,
  isPaymentReceived,
  saysItCameIn,
  saysItWentOut,
  speaksOfIncome,
  speaksOfWages,
} from './said-in-row.ts'
import { balanceColumn, isTextAmongTexts } from './spare-columns.ts'
import type { ColumnMapping, MoneyTable, SignReason } from './table-records.ts'
import { wordPattern } from './word-pattern.ts'

/** A table of one amount column, as the clues see it. */
type SignedTable = MoneyTable & {
  /** The file, its account or what stands above the table names a card. */
  cardNamed: boolean
  /** Whether the last file of the account wrote purchases positive, where that is known. */
  last?: boolean | undefined
  /** The person said so. */
  isChosen?: boolean | undefined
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
  [byChoice],
  [byMark],
  [byHeaders, byThanks, byEarnings, byLastFile, byBalanceAlone],
  [byShops, byWordsForPurchases, byRefunds, byMovesOut, byBalance],
  [byLastAccount],
  [byCard],
  [byPayees],
  [bySameAccount],
]

/** A row with an amount, by the cells that say something. */
type Entry = { cells: readonly string[]; name: string; payee: string; amount: number; isMarked: boolean }
type Sides = { positives: readonly Entry[]; negatives: readonly Entry[] }

/** Nobody earns wages on a card. */
function byWages({ positives }: Sides): Vote | null {
  return isMostlyEarned(positives, speaksOfWages) ? 'asWritten' : null
}

/** What misled the reading once does so again. */
function byChoice(sides: Sides, table: SignedTable): Vote | null {
  if (!table.isChosen) return null
  return table.last ? bySameAccount(sides, table) : 'asWritten'
}

/** "45.00 CR" and "+45.00" came in, whatever for. */
function byMark({ positives }: Sides): Vote | null {
  return mostly(positives, 1, ({ isMarked }) => isMarked) ? 'asWritten' : null
}

function byHeaders(_: Sides, { headers }: SignedTable): Vote | null {
  return headers.some((header) => boughtHeader.test(normalizeHeader(header))) ? 'cardColumns' : null
}

/** Who thanks for a payment has received it. What else has its sign was given back, and is less than what was bought. */
function byThanks({ positives, negatives }: Sides): Vote | null {
  const isPaid = (side: readonly Entry[], other: readonly Entry[]) => {
    const thanked = countWhere(side, ({ name, cells }) => (name ? [name] : cells).some(isPaymentReceived))
    return thanked > 0 && side.length - thanked <= other.length
  }
  const [comesIn, goesOut] = [isPaid(positives, negatives), isPaid(negatives, positives)]
  if (comesIn === goesOut) return null
  return goesOut ? 'thanks' : 'asWritten'
}

function byEarnings({ positives }: Sides): Vote | null {
  const isEarned = (cells: readonly string[]) => speaksOfIncome(cells) || saysItCameIn(cells)
  return isMostlyEarned(positives, isEarned) ? 'asWritten' : null
}

function byLastFile({ negatives }: Sides, { last }: SignedTable): Vote | null {
  return last && negatives.length === 0 ? 'lastFile' : null
}

/** Where no amount has a sign, the running balance of an account tells each row by itself. */
function byBalanceAlone(sides: Sides, table: SignedTable): Vote | null {
  return sides.negatives.length === 0 ? byBalance(sides, table) : null
}

/** One buys in many shops. A single one could be who employs the person. */
function byShops({ positives, negatives }: Sides): Vote | null {
  const [bought, sold] = [positives, negatives].map(
    (side) => payeesOf(side.filter(({ cells }) => isFromShop(cells))).size,
  )
  return Math.max(bought, sold) < fewestPayees ? null : sideWithMore(bought, sold, purchasesOn)
}

function byWordsForPurchases(sides: Sides): Vote | null {
  return sideThatSays(sides, isCalledPurchase, purchasesOn)
}

function byRefunds(sides: Sides): Vote | null {
  return sideThatSays(sides, isCalledRefund, { positive: 'asWritten', negative: 'refunds' })
}

/** Nobody moves money from a card to an account. */
function byMovesOut({ negatives }: Sides): Vote | null {
  return negatives.some(({ cells }) => saysItWentOut(cells)) ? 'asWritten' : null
}

/** An account that mostly takes money in and pays a card looks like one. Only such accounts come with their balance. */
function byBalance(_: Sides, { headers, rows, mapping }: SignedTable): Vote | null {
  const isFilled = () => filledCells(sampleRows(rows), balanceColumn(headers, mapping)).length > 0
  return holdsOwnMoney(headers, mapping) && isFilled() ? 'asWritten' : null
}

/** The files of an account and a card of one bank can be called the same: what was bought tells them apart. */
function byLastAccount({ negatives }: Sides, { last }: SignedTable): Vote | null {
  return last === false && negatives.length === 0 ? 'asWritten' : null
}

/** On a card most rows are purchases, whichever sign they have. */
function byCard({ positives, negatives }: Sides, table: SignedTable): Vote | null {
  const { headers, rows, cardNamed } = table
  const isOfCard = cardNamed || headers.some(isCardName) || sampleRows(rows).some(isCardSection)
  return isOfCard
    ? sideWithMore(positives.length, negatives.length, { ...purchasesOn, positive: 'card' })
    : null
}

/** Nobody is paid by many and pays none of them, but for what was given back. */
function byPayees({ positives, negatives }: Sides): Vote | null {
  const payees = payeesOf(positives)
  const isBack = ({ payee, cells }: Entry) =>
    payees.has(payee) || isCalledRefund(cells) || saysItCameIn(cells)
  const isPaid = payees.size >= fewestPayees && negatives.every(isBack)
  return isPaid && !positives.some(({ cells }) => isCalledReceived(cells)) ? 'purchases' : null
}

/**
 * A few days can hold a purchase and a refund, and nothing that tells which is which. The file of another account can have
 * the same name and columns.
 */
function bySameAccount({ positives, negatives }: Sides, { last }: SignedTable): Vote | null {
  return last && positives.length >= negatives.length ? 'lastFile' : null
}

const purchasesOn = { positive: 'purchases', negative: 'asWritten' } as const

function sideThatSays(
  { positives, negatives }: Sides,
  says: (cells: readonly string[]) => boolean,
  votes: { positive: Vote; negative: Vote },
): Vote | null {
  const [above, below] = [positives, negatives].map((side) => countWhere(side, ({ cells }) => says(cells)))
  return sideWithMore(above, below, votes)
}

function sideWithMore(positive: number, negative: number, votes: { positive: Vote; negative: Vote }) {
  if (positive === negative) return null
  return positive > negative ? votes.positive : votes.negative
}

// Two can be those who pay the person.
const fewestPayees = 3

/** Whether most of this money was earned, as its rows say. A single shop can be called alike. */
function isMostlyEarned(entries: readonly Entry[], isEarned: (cells: readonly string[]) => boolean): boolean {
  let balance = 0
  for (const { cells, amount } of entries) balance += isEarned(cells) ? Math.abs(amount) : -Math.abs(amount)
  return balance > 0
}

function payeesOf(entries: readonly Entry[]): Set<string> {
  return new Set(entries.map(({ payee }) => payee))
}

function sidesOf({ rows, mapping, decimal }: SignedTable): Sides {
  const { negatives, positives } = rowsBySign(rows, mapping.amount, decimal)
  const entries = (side: readonly string[][]) =>
    side.slice(0, rowsLookedAt).map((row) => {
      const cells = textsOf(row, mapping)
      const name = cellAt(row, mapping.merchant) || cellAt(row, mapping.description)
      const amount = cellAt(row, mapping.amount)
      const { key } = merchantIdentity(name || cells.join(' '))
      return {
        cells,
        name,
        // A shop can give back in another town than it sold in.
        payee: generalMerchantKey(key) ?? key ?? name,
        amount: parseAmount(amount, decimal) ?? 0,
        isMarked: amount.startsWith('+') || writtenSide(amount) === 'in',
      }
    })
  return { positives: entries(positives), negatives: entries(negatives) }
}

// What the amounts of a side are for shows in a part of them.
const rowsLookedAt = 1000

/**
 * Whether a table without column names lists what a card paid: each row names the card beside the shop. Purchases are
 * positive then, in whichever column they stand, and what was paid back is negative, or alone in a column whose words
 * say so.
 */
export function listsCardPurchases({ rows, mapping, decimal }: MoneyTable): boolean {
  const transactions = sampleRows(rows).filter((row) => row.some(isDateLike))
  if (!mostly(transactions, 1, namesCard)) return false
  const isBack = (row: readonly string[]) => isPaidBack(textsOf(row, mapping))
  const sides = moneyColumns(mapping).map((col) => rowsBySign(rows, col, decimal))
  if (sides.length > 1 && sides.some((side) => mostly(side.positives, 1, isBack))) return false
  const negatives = sides.flatMap((side) => side.negatives)
  const positives = sides.flatMap((side) => side.positives)
  if (negatives.length !== positives.length) return negatives.length < positives.length
  return sides.length > 1 || negatives.every(isBack)
}

function namesCard(row: readonly string[]): boolean {
  const texts = row.filter(isTextAmongTexts)
  const cards = countWhere(texts, (text) => text.length <= longestCardCell && isCardName(text))
  return cards > 0 && cards < texts.length
}

// "Mastercard Platinum 1234". What is longer describes a purchase.
const longestCardCell = 30

/** Whether a table has a running balance of money that one has, not of what one owes. */
export function holdsOwnMoney(headers: readonly string[], mapping: ColumnMapping): boolean {
  const col = balanceColumn(headers, mapping)
  return col >= 0 && !isOwedBalance(headers[col])
}

/** Whether the header of a balance says that it is owed, as on a card. */
export function isOwedBalance(header: string): boolean {
  return owedWord.test(foldText(header)) || isCardName(header)
}

/** Headers that stand over what was bought, written without a minus. */
const boughtHeader = wordPattern(bankPhrases('t-bought').map(foldText))
const owedWord = wordPattern(bankPhrases('t-owed').map(foldText))

function rowsBySign(rows: readonly string[][], amountCol: number, decimal: DecimalMark | null) {
  const negatives: string[][] = []
  const positives: string[][] = []
  for (const row of rows.slice(1)) {
    const amount = parseAmount(cellAt(row, amountCol), decimal)
    if (amount) (amount < 0 ? negatives : positives).push(row)
  }
  return { negatives, positives }
}

/** The cells of a row in which words can stand. */
function textsOf(row: readonly string[], { amount, date, account }: ColumnMapping): string[] {
  return row.filter((cell, col) => col !== amount && col !== date && col !== account && /\p{L}/u.test(cell))
}
