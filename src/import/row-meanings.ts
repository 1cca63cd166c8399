import { daysBetween } from '../bridge/days.ts'
import { currentRegion } from '../budget/money/regions.ts'
import { holdsWord, longestBankText } from '../budget/names/bank-words.ts'
import { cardNamedIn, namesCardMaker, namesOnlyCard } from '../budget/names/card-words.ts'
import { merchantIdentity } from '../budget/names/merchant-identity.ts'
import { namesIn, namesNobody } from '../budget/names/name-pieces.ts'
import { paymentService } from '../budget/names/payment-services.ts'
import { paysOthers, type RowMeaning, rowMeaning } from '../budget/names/row-meaning.ts'
import { isSideOfTable, saysOnlyWays } from '../budget/names/ways-of-paying.ts'
import { shopFinder } from '../categories/shop-words.ts'
import type { ImportRow } from './import-records.ts'

/** What the rows of a file are: no more can come back from a shop than was paid there, and then no word need tell it. */
export function readMeanings(
  rows: readonly ImportRow[],
  cardAccounts: ReadonlySet<string>,
): ReadonlyMap<ImportRow, RowMeaning | null> {
  const dearest = new Map<string, number>()
  const keyOf = ({ name, merchant, entity }: ImportRow) => merchantIdentity(name, merchant, entity).key ?? ''
  for (const row of rows) {
    if (row.amount > 0) continue
    for (const key of [keyOf(row), row.account])
      dearest.set(key, Math.max(dearest.get(key) ?? 0, -row.amount))
  }
  const meanings = new Map(rows.map((row) => [row, meaningOf(row)]))
  for (const row of paidWithCard(rows, meanings)) meanings.set(row, 'purchase')
  return meanings

  function meaningOf(row: ImportRow): RowMeaning | null {
    const isOnCard = cardAccounts.has(row.account)
    const meaning = meaningOfRow(row, isOnCard)
    const isPayment = meaning === null && row.amount < 0
    if ((meaning === 'transfer' || isPayment) && isToNobody(row, isPayment)) return 'own-account'
    // What comes in on a card and is no payment was spent there before, and a shop sends back what it was paid.
    const isUnexplained = meaning === null || (meaning === 'transfer' && holdsWord(row.merchant, 'shop'))
    const most = dearest.get(isOnCard ? row.account : keyOf(row)) ?? 0
    return row.amount > 0 && isUnexplained && row.amount <= most ? 'refund' : meaning
  }
}

/** The rows that name a card alone, or beside ever others, and come more often than its bill: with it one paid. */
function paidWithCard(
  rows: readonly ImportRow[],
  meanings: ReadonlyMap<ImportRow, RowMeaning | null>,
): ImportRow[] {
  const bills = rows.filter((row) => meanings.get(row) === 'card-bill')
  const alike = Map.groupBy(bills, (row) => {
    const isBare = namesOnlyCard(row.name)
    return isBare || namesStranger(row)
      ? JSON.stringify([row.account, isBare, cardNamedIn([row.rawType, ...(row.texts ?? []), row.name])])
      : null
  })
  alike.delete(null)
  return [...alike.values()]
    .filter((some) => !areMonthly(some) && (namesOnlyCard(some[0].name) || areMany(some)))
    .flat()
}

/** Whether a row names somebody who is no bank. */
function namesStranger({ name, merchant }: ImportRow): boolean {
  return !namesNobody(merchant) && ![name, merchant].some(namesCardMaker)
}

/** Whether rows name more than one has cards. */
function areMany(rows: readonly ImportRow[]): boolean {
  return new Set(rows.map(({ merchant }) => merchant)).size > 2
}

function areMonthly(rows: readonly ImportRow[]): boolean {
  const days = rows.map(({ date }) => date).sort()
  return days.every((day, at) => at === 0 || daysBetween(days[at - 1], day) >= fewestDaysBetweenBills)
}

// Bills are a month apart, but for weekends and the end of February.
const fewestDaysBetweenBills = 25

/**
 * Where a transfer names nobody, it is between the person's own accounts. Codes are nobody, and so is the beginning of a
 * word that has no room behind the bank's name.
 */
function isToNobody({ name, texts = [] }: ImportRow, ofBank: boolean): boolean {
  if (paymentService(name) !== null || (ofBank && !holdsWord(name, 'bank'))) return false
  if ([name, ...texts].some(paysOthers)) return false
  return [name, ...texts].every((whole) => {
    const text = whole.slice(0, longestBankText)
    const names = namesIn(text.replace(/(?<!\p{L})(?:\p{L}{1,5}|X+)\d{3,}/gu, ' '))
    // A short line has room, and names "Kim".
    const isFull = text.length >= shortestFullLine
    const isCutOff =
      isFull && names.length === 1 && names[0].length < 4 && text.toLowerCase().endsWith(names[0])
    return names.length === 0 || (isCutOff && holdsWord(text, 'bank'))
  })
}

const shortestFullLine = 16

/** What tells what a row is. */
export type PaymentRow = Pick<
  ImportRow,
  'name' | 'merchant' | 'amount' | 'rawType' | 'rawCategory' | 'texts' | 'meaning'
>

/** What the words of a row say that it is. */
export function meaningOfRow(row: PaymentRow, isOnCard: boolean): RowMeaning | null {
  if (!isOnCard && row.meaning !== undefined) return row.meaning
  const { merchant, name, rawType, rawCategory, texts = [], amount } = row
  const all = [rawType, rawCategory, ...texts, merchant, name]
  const meaning = rowMeaning(all, amount, isOnCard)
  if (meaning === 'card-bill' && all.some(isAtShop) && !all.some(namesCardMaker)) return 'purchase'
  if (meaning !== 'cash' && meaning !== 'cash-in' && meaning !== 'fee') return meaning
  // Some banks write "withdrawal" beside all that went out, and "deposit" or "counter credit" beside wages.
  const telling = all.filter((text) => !isSideOfTable(text) && !saysOnlyWays(text))
  return telling.every(namesNobody) ? meaning : rowMeaning(telling, amount, isOnCard)
}

/** Whether a text names a kind of shop: "card payment" is how one paid at the baker's. */
function isAtShop(text: string): boolean {
  return !namesNobody(text) && shopFinder(currentRegion().code)(text) !== undefined
}

/** Whether money that came in was spent before, as the row says itself. */
export function isRefund(row: PaymentRow): boolean {
  return row.amount > 0 && meaningOfRow(row, false) === 'refund'
}

/** Whether money that came in is a payment that the bank thanks for, as it does only where one owes it money. */
export function isThankedPayment(row: PaymentRow): boolean {
  return row.amount > 0 && meaningOfRow(row, false) === 'card-thanks'
}
