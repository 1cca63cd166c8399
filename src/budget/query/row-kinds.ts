import type { LedgerRow, Rows } from '../figures/ledger-rows.ts'
import { sum } from '../figures/spending.ts'
import { roundMoney } from '../money/money-format.ts'
import { joinWithAnd } from '../names/joined-names.ts'
import { formatReceiptMoney } from './claims.ts'
import type { ClaimMetric } from './query-records.ts'
import { counted } from './sentence-words.ts'
import { isMoneyIn, type Metric } from './worksheet.ts'

/** What a row is to the person: `payment` is one of a card or a loan. */
export type RowKind = 'purchase' | 'refund' | 'income' | 'transfer' | 'payment'

export function rowKind({ type, amount, category, is_internal }: LedgerRow): RowKind {
  if (type === 'income' && amount > 0) return 'income'
  // It moves money between the person's own accounts, but nobody calls it a transfer.
  if (category?.kind === 'cardPayment') return 'payment'
  if (type === 'transfer' || is_internal === 1) return 'transfer'
  if (category?.excludedFromSpend) return amount > 0 ? 'income' : 'payment'
  return amount > 0 ? 'refund' : 'purchase'
}

/** What the figures of a kind are claimed as. */
export const kindMetric: Readonly<Record<RowKind, ClaimMetric>> = {
  purchase: 'purchases',
  refund: 'refunds',
  income: 'income',
  transfer: 'rows',
  payment: 'payments',
}

/** What answers call one row of a kind, and several. */
export const kindWords: Readonly<Record<RowKind, { one: string; several: string }>> = {
  purchase: { one: 'charge', several: 'charges' },
  refund: { one: 'refund', several: 'refunds' },
  income: { one: 'deposit', several: 'deposits' },
  transfer: { one: 'transfer', several: 'transfers' },
  payment: { one: 'card or loan payment', several: 'card or loan payments' },
}

const kindsInOrder = ['purchase', 'refund', 'income', 'transfer', 'payment'] as const

/** "3 charges totalling $36 and 1 refund of $12", each sum claimed. */
export function rowKindsSentence(rows: Rows): string {
  const parts = kindsInOrder.flatMap((kind) => {
    const ofKind = rows.filter((row) => rowKind(row) === kind)
    if (ofKind.length === 0) return []
    const { one, several } = kindWords[kind]
    const size = formatReceiptMoney(sizeOfRows(ofKind), kindMetric[kind], { label: 'kind sum' })
    return `${counted(ofKind.length, one, several)} ${ofKind.length === 1 ? 'of' : 'totalling'} ${size}`
  })
  return joinWithAnd(parts)
}

/** The rows with one half of each move between two accounts: the money moved once. */
export function movesOnce(rows: Rows): Rows {
  const left = new Set(rows.filter(({ amount }) => amount < 0).map((row) => row.transfer_group_id))
  left.delete(null)
  return left.size === 0 ? rows : rows.filter((row) => row.amount < 0 || !left.has(row.transfer_group_id))
}

/** The amounts of rows added up without their signs. */
export function sizeOfRows(rows: readonly { amount: number }[]): number {
  return roundMoney(sum(rows.map(({ amount }) => Math.abs(amount))))
}

/** Why rows of a kind are in no figure of the metric, as the end of a sentence with its comma; empty without a reason. */
export function rowKindReason(kind: RowKind, metric: Metric): string {
  switch (kind) {
    case 'transfer':
      return ', which no spending or cash-flow total counts'
    case 'payment':
      if (isMoneyIn({ metric })) return ''
      return ', and the purchases were counted when they were made'
    case 'income':
      return metric === 'income' ? '' : ', which is money in, not spending'
    case 'refund':
      return metric === 'income'
        ? ', which is not income'
        : ', which counts against purchases in its category'
    case 'purchase':
      return ''
  }
}
