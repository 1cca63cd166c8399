import type { PageTab } from './page-tabs.ts'

/** Where the person is: a screen, and what it was opened for. */
export type Place = {
  tab: PageTab
  /** Transactions shows the rows of this category alone. */
  focusCategory: { id: number; name: string } | null
  /** Counts how often the rows that need review were asked for since Transactions was chosen otherwise. */
  reviewRequest: number
}

export const firstPlace: Place = { tab: 'spending', focusCategory: null, reviewRequest: 0 }

/** What can be done to get to a screen: pick it, open a category's rows or those of all, ask for what needs review. */
export type Way = PageTab | { categoryId: number; name: string } | 'allRows' | 'review'

/** The place that a way leads to. */
export function nextPlace(from: Place, way: Way): Place {
  if (way === 'review') {
    return { tab: 'transactions', focusCategory: null, reviewRequest: from.reviewRequest + 1 }
  }
  if (way === 'allRows') return { tab: 'transactions', focusCategory: null, reviewRequest: 0 }
  if (typeof way === 'object') {
    return { tab: 'transactions', focusCategory: { id: way.categoryId, name: way.name }, reviewRequest: 0 }
  }
  const staysInRows = way === 'transactions' && from.tab === 'transactions'
  return { tab: way, focusCategory: staysInRows ? from.focusCategory : null, reviewRequest: 0 }
}
