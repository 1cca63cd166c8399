import type { PageTab } from './page-tabs.ts'

/** Where the person is: a screen, and what it was opened for. */
export type Place = {
  tab: PageTab
  /** Transactions shows the rows of this category alone. */
  focusCategory: { id: number; name: string } | null
  /** Counts how often the rows that need review were asked for since Transactions was chosen otherwise. */
  reviewRequest: number
  /** Help stands over the screen, which waits under it as it is. */
  isHelpOpen: boolean
}

export const firstPlace: Place = {
  tab: 'spending',
  focusCategory: null,
  reviewRequest: 0,
  isHelpOpen: false,
}

/**
 * What can be done to get somewhere: pick a screen, open a category's rows or those of all, ask for what needs review,
 * open Help.
 */
export type Way = PageTab | { categoryId: number; name: string } | 'allRows' | 'review' | 'help'

/** The place that a way leads to. */
export function nextPlace(from: Place, way: Way): Place {
  if (way === 'help') return { ...from, isHelpOpen: true }
  const rows: Place = { ...firstPlace, tab: 'transactions' }
  if (way === 'review') return { ...rows, reviewRequest: from.reviewRequest + 1 }
  if (way === 'allRows') return rows
  if (typeof way === 'object') return { ...rows, focusCategory: { id: way.categoryId, name: way.name } }
  const staysInRows = way === 'transactions' && from.tab === 'transactions'
  return { ...firstPlace, tab: way, focusCategory: staysInRows ? from.focusCategory : null }
}
