import type { ImportRow } from './import-records.ts'
import { meaningOfRow, type PaymentRow } from './row-meanings.ts'
import { paymentWords } from './table/bank-thanks.ts'
import { wordPattern } from './table/word-pattern.ts'

/** Whether a row pays off a credit card: seen from the card, or from the account that pays it. */
export function isCardPayment(row: PaymentRow, isOnCard: boolean): boolean {
  return ['card-bill', 'card-thanks'].includes(meaningOfRow(row, isOnCard) ?? '')
}

/** Whether money that came in is a payment that the bank thanks for, as it does only where one owes it money. */
export function isThankedPayment(row: PaymentRow): boolean {
  return row.amount > 0 && meaningOfRow(row, false) === 'card-thanks'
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
