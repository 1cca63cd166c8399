import type { PageTab } from '../page-tabs.ts'
import { createStore } from '../store.ts'

/** What the person is looking at, as far as the chat goes by it. */
export type ScreenContext = {
  tab: PageTab
  month: string
  /** Whether the month holds rows: the running one may still wait for its first. */
  hasMonthRows: boolean
  hasRows: boolean
  /** How many rows need review. */
  needsReview: number
}

/** Null until the ledger is known. */
export const screenContext = createStore<ScreenContext | null>(null)
