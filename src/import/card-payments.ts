import { daysBetween } from '../bridge/days.ts'
import { plainKana } from '../budget/names/wide-letters.ts'
import { categoryWordMap } from '../categories/category-words.ts'
import { foldWord } from '../categories/word-folding.ts'
import type { ImportRow } from './import-records.ts'
import { wordsOf } from './row-words.ts'
import { isFriendsThanks, paymentWords, thanks } from './table/bank-thanks.ts'
import { wordPattern } from './table/word-pattern.ts'

// A statement line is far shorter; a hostile one costs no more than this.
const longestText = 500

const payers = wordPattern(['from', 'von'])
const refundWords = wordPattern([
  ...['refund', 'refunds', 'return', 'returns', 'reversal', 'chargeback', 'cashback', 'cash back'],
  ...['credit voucher', 'erstattung', 'rückerstattung', 'remboursement', 'reembolso', 'rimborso'],
  ...['terugbetaling', 'återbetalning', 'refusjon', 'zwrot', '返金', '返品', '取消'],
])

const cardNames = wordPattern([
  ...['credit card', 'creditcard', 'credit crd', 'card ending', 'american express', 'amex', 'discover'],
  ...['capital one', 'citi card', 'citicard', 'applecard', 'apple card', 'barclaycard', 'kreditkarte*'],
  ...[
    'visa abrechnung',
    'mastercard abrechnung',
    'american exp',
    'mbna',
    'vanquis',
    'newday',
    'mc pymt',
    'mc pmt',
    'visa pymt',
    'visa pmt',
  ],
  ...['jcb', 'カード', 'クレディセゾン', 'ジェーシービー', 'アメリカンエキスプレス'].map(plainKana),
])
const collectingWords = ['direct debit', 'directdebit', 'dd', 'ddr', 'd/d']
const collected = wordPattern(collectingWords, ['lastschrift'])
/** The makers of cards have savings accounts too. */
const movedToCard = /\btransfer\b.*\bcard\b/i
const payingWords = wordPattern(
  [
    ...['payment', 'payments', 'pmt', 'pymt', 'autopay', 'auto pay', 'auto-pay', 'crcardpmt', 'epayment'],
    ...[...collectingWords, 'epay', 'e-pay', '振替', '引落', '引き落とし'],
  ],
  ['abrechnung', 'lastschrift'],
)
/** What one also pays to the maker of a card, or with a card. */
const otherDebts = wordPattern(
  [
    ...['fee', 'fees', 'loan', 'loans', 'mortgage', 'finance', 'purchase', 'refund', 'insurance'],
    ...['protection', 'interest', 'charge', 'zinsen'],
    ...['ローン', '保険', '年会費', '手数料'],
  ],
  ['gebühr', 'gebuehr', 'entgelt', 'versicherung'],
)

/** What tells a payment. */
export type PaymentRow = Pick<ImportRow, 'name' | 'merchant' | 'amount' | 'rawType' | 'rawCategory'>

/** Whether a row pays off a credit card: seen from the card, or from the account that pays it. */
export function isCardPayment(row: PaymentRow, isOnCard: boolean): boolean {
  if (row.amount > 0) return isOnCard ? isCalledPayment(row) : isThankedPayment(row)
  const text = plainKana(wordsOf(row).slice(0, longestText))
  if (!cardNames.test(text) || otherDebts.test(text)) return false
  return (
    payingWords.test(text) || movedToCard.test(text) || collected.test(`${row.rawType} ${row.rawCategory}`)
  )
}

// The bank's own cards are told by kind and number.
const kindOrNumber = /\b(?:visa|master ?card|amex|maestro)\b|\S*\d\S*/gi

// Bills are a month apart, but for weekends and the end of February.
const fewestDaysBetweenBills = 25

/**
 * The rows of a file that say nothing but that a credit card was paid. What comes more often than a bill tells only how
 * one paid.
 */
export function findCardBills(
  rows: readonly ImportRow[],
  cardAccounts: ReadonlySet<string>,
): ReadonlySet<ImportRow> {
  const bills = rows.filter(
    ({ name, merchant, amount, account }) =>
      amount < 0 && !cardAccounts.has(account) && [name, merchant].every(saysOnlyCardBill),
  )
  const alike = Map.groupBy(bills, ({ account, name }) => JSON.stringify([account, name]))
  return new Set([...alike.values()].filter(areMonthly).flat())
}

function areMonthly(rows: readonly ImportRow[]): boolean {
  const days = rows.map(({ date }) => date).sort()
  return days.every((day, at) => at === 0 || daysBetween(days[at - 1], day) >= fewestDaysBetweenBills)
}

/** Whether a text names nobody and says in some language what files call the bill of a credit card. */
function saysOnlyCardBill(text: string): boolean {
  const words = foldWord(text.slice(0, longestText).replace(kindOrNumber, ' '))
  return categoryWordMap().get(words) === 'Credit Card Payment'
}

/** Whether money that came in is a payment that the bank thanks for, as it does only where one owes it money. */
export function isThankedPayment(row: PaymentRow): boolean {
  if (row.amount <= 0) return false
  const text = wordsOf(row).slice(0, longestText)
  if (!paymentWords.test(text) || !thanks.test(text) || payers.test(text)) return false
  // The merchant is another where a column names who paid.
  const merchant = row.merchant.slice(0, longestText)
  const isThanks = paymentWords.test(merchant) || thanks.test(merchant)
  return isThanks && !isFriendsThanks(merchant) && !isRefund(row)
}

/** Whether money that came in was spent before, as the row says itself. */
export function isRefund(row: PaymentRow): boolean {
  return row.amount > 0 && refundWords.test(`${row.rawType} ${wordsOf(row)}`.slice(0, longestText))
}

/** On a card the column for the kind of transaction can be all that tells a payment. */
function isCalledPayment(row: PaymentRow): boolean {
  const text = `${row.rawType} ${row.rawCategory} ${wordsOf(row)}`.slice(0, longestText)
  return (paymentWords.test(text) || thanks.test(text)) && !isRefund(row)
}

const saleWords = wordPattern(['sale', 'purchase'])
/** "Payment/Credit": only a card has one label for all that brings down the debt. */
const paymentsAndCredits = /^\s*payments?\s*(?:\/|&|and)\s*credits?\s*$/i

/** Whether a column calls some of the rows purchases, and money that came in a payment, but never money out. */
export function listsSalesAndPayments(rows: readonly ImportRow[]): boolean {
  return (['rawType', 'rawCategory'] as const).some((column) => {
    const payments = rows.filter((row) => paymentWords.test(row[column]))
    return (
      payments.length > 0 &&
      payments.every((row) => row.amount > 0) &&
      (payments.some((row) => paymentsAndCredits.test(row[column])) ||
        rows.some((row) => row.amount < 0 && saleWords.test(row[column])))
    )
  })
}
