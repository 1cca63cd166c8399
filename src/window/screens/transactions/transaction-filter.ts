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

/**
 * The choice in another view. What waits for review is listed whatever its month, as it is counted, until the person
 * picks the month; leaving it leads back there.
 */
export function choiceInView(choice: ListChoice, view: TransactionView): ListChoice {
  if (view === 'review') return { ...choice, view, period: 'all' }
  return { ...choice, view, period: choice.view === 'review' ? 'month' : choice.period }
}

/** What the ledger is asked for. */
export function transactionFilter(
  { view, search, account, period, order }: ListChoice,
  month: string,
  categoryId?: number,
): TransactionFilter {
  const isReview = view === 'review'
  return {
    ...(period === 'month' && { month }),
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
