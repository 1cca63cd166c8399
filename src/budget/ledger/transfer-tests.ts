import { addDays, daysBetween } from '../../bridge/days.ts'
import type { CategoryKind } from '../names/taxonomy.ts'

/** A row as the tests for transfers between a person's own accounts read it. */
export type TransferCandidate = {
  id: string
  amount: number
  date: string
  accountId: string | null
  pfcPrimary: string | null
  pfcDetailed: string | null
  counterpartyType?: string | null
  /** Cash taken from a machine, or money back for something bought: neither says that it came from another account. */
  isCashOrRefund?: boolean
  /** It stands on the account of a loan. */
  isOnLoan?: boolean
  /** The service for payments between people that its text names. */
  service?: string | null
  /**
   * Of the money that a wallet took from a bank for a payment: the service that the wallet belongs to, null where its name
   * does not tell. The payment itself is spent.
   */
  wallet?: { service: string | null }
}

/** The most days that may lie between the two halves of a transfer. */
export const transferMaxDays = 5

/** How far from 0 the two amounts of a transfer may add up, in major units. */
export const transferAmountTolerance = 0.01

const cardPaymentCode = 'LOAN_PAYMENTS_CREDIT_CARD_PAYMENT'

/** Whether the row's own feed codes say that it is a transfer or a card payment. */
export function isFeedTransfer(row: Pick<TransferCandidate, 'pfcPrimary' | 'pfcDetailed'>): boolean {
  const primary = row.pfcPrimary?.toUpperCase()
  return (
    primary === 'TRANSFER_IN' ||
    primary === 'TRANSFER_OUT' ||
    row.pfcDetailed?.toUpperCase() === cardPaymentCode
  )
}

/** Whether the row can be half of a transfer: by its feed codes, or because a bank stands on the other side. */
export function looksLikeTransfer(
  row: Pick<TransferCandidate, 'pfcPrimary' | 'pfcDetailed' | 'counterpartyType'>,
): boolean {
  return isFeedTransfer(row) || row.counterpartyType?.toLowerCase() === 'financial_institution'
}

/** The days between two dates, in either order. Infinite when one cannot be read, so that such a row never pairs. */
export function daysApart(first: string, second: string): number {
  const days = Math.abs(daysBetween(first, second))
  return Number.isNaN(days) ? Number.POSITIVE_INFINITY : days
}

/** The day `count` days later, but never one after the year 9999, as text the last. Null for an unreadable date. */
export function laterDay(day: string, count: number): string | null {
  if (Number.isNaN(Date.parse(day))) return null
  const later = addDays(day, count)
  return later > day ? later : '9999-12-31'
}

/** The feed codes that a row's category stands for, so that rows filed by hand pair like those of a bank feed. */
export function transferCodesForCategory(
  kind: CategoryKind | undefined,
  amount: number,
): Pick<TransferCandidate, 'pfcPrimary' | 'pfcDetailed'> {
  if (kind === 'cardPayment') return { pfcPrimary: null, pfcDetailed: cardPaymentCode }
  if (kind === 'transfer') {
    return { pfcPrimary: amount < 0 ? 'TRANSFER_OUT' : 'TRANSFER_IN', pfcDetailed: null }
  }
  return { pfcPrimary: null, pfcDetailed: null }
}
