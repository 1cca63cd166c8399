import type { TransactionFilter } from '../../../budget/ledger/transaction-list.ts'

export const transactionViews = ['all', 'review', 'internal', 'hidden'] as const
export type TransactionView = (typeof transactionViews)[number]

/** What a person has narrowed the list to. */
export type ListChoice = {
  view: TransactionView
  search: string
  /** Empty for every account. */
  account: string
  period: 'month' | 'all'
  /** How the rows under review are sorted. */
  order: 'merchant' | 'date'
}

export const firstChoice: ListChoice = {
  view: 'all',
  search: '',
  account: '',
  period: 'month',
  order: 'merchant',
}

/** What the ledger is asked for. Rows under review and those of one category are listed whatever their month. */
export function transactionFilter(
  { view, search, account, period, order }: ListChoice,
  month: string,
  categoryId?: number,
): TransactionFilter {
  const isReview = view === 'review'
  return {
    ...(period === 'month' && categoryId === undefined && !isReview && { month }),
    ...(categoryId !== undefined && { categoryId }),
    ...(search.trim() && { searchTerm: search.trim() }),
    ...(account && { account }),
    // The count that leads here takes in moves between own accounts.
    excludeInternal: view === 'all',
    ...(isReview && { needsReview: true, order }),
    ...(view === 'internal' && { onlyInternal: true }),
    ...(view === 'hidden' && { onlyDeleted: true }),
    ...(view === 'all' && { includeDropped: true }),
  }
}
