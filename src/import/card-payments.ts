import { plainKana } from '../bridge/plain-letters.ts'
import type { ImportRow } from './import-records.ts'
import { longestText, wordsOf } from './row-words.ts'
import { isFriendsThanks, paymentWords, thanks } from './table/bank-thanks.ts'
import { cardRefunds } from './table/card-words.ts'
import { wordPattern } from './table/word-pattern.ts'

const payers = wordPattern(['from', 'von'])
const moneyBackWords = wordPattern([
  ...['refund', 'refunds', 'return', 'returns', 'reversal', 'chargeback', 'cashback', 'cash back'],
  ...[...cardRefunds, 'erstattung', 'rückerstattung', 'remboursement', 'reembolso', 'rimborso'],
  ...['terugbetaling', 'återbetalning', 'refusjon', 'zwrot', '返金', '返品', '取消'],
])

const cardNames = wordPattern([
  ...['credit card', 'creditcard', 'credit crd', 'card ending', 'american express', 'amex', 'discover'],
  ...['capital one', 'citi card', 'citicard', 'applecard', 'apple card', 'barclaycard', 'kreditkarte*'],
  ...['american exp', 'mbna', 'vanquis', 'newday', 'mc pymt', 'mc pmt', 'visa pymt', 'visa pmt'],
  ...['visa preauth', 'visa abrechnung', 'mastercard abrechnung', 'citi autopay'],
  ...['jcb', 'カード', 'クレディセゾン', 'ジェーシービー', 'アメリカンエキスプレス'].map(plainKana),
])
/** Their makers, whom one pays for nothing else: some banks write only that name. */
const cardMakers = wordPattern(
  [
    ...['楽天カード', 'ラクテンカード', '三井住友カード', 'ミツイスミトモカード', 'イオンカード'],
    ...['エポスカード', 'ライフカード', 'セゾンカード', 'クレディセゾン', 'オリコカード', 'ビューカード'],
    ...['ポケットカード', 'paypayカード', 'ペイペイカード', 'ジェーシービー', 'アメリカンエキスプレス'],
  ].map(plainKana),
)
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
    [payingWords, movedToCard, cardMakers].some((words) => words.test(text)) ||
    collected.test(`${row.rawType} ${row.rawCategory}`)
  )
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
  return row.amount > 0 && moneyBackWords.test(`${row.rawType} ${wordsOf(row)}`.slice(0, longestText))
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
