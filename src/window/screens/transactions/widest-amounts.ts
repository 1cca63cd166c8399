import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'
import { formatMoney } from '../../texts/money.ts'

/** The amounts of a list that can take the most room: the largest in each currency, as they are written. */
export function widestAmounts(rows: readonly Pick<TransactionRecord, 'amount' | 'currency'>[]): string[] {
  const largest = new Map<string | undefined, number>()
  for (const { amount, currency } of rows) {
    largest.set(currency, Math.max(Math.abs(amount), largest.get(currency) ?? 0))
  }
  return Array.from(largest, ([currency, amount]) =>
    formatMoney(amount, { currency, cents: true, sign: true }),
  )
}
