import { addMonths, monthOf, newestMonth } from '../bridge/days.ts'

/** The month that the main page shows, and the one it follows: none once a person has picked another. */
export type MonthFollow = { shown: string; followed: string | null }

/**
 * Where the page stands now that the day or the ledger's months (newest first) may have changed. It moves on to a
 * newer month when that month has its first rows, but never beyond the current one.
 */
export function advanceShownMonth(
  shown: string,
  followed: string | null,
  today: string,
  months: readonly string[],
): MonthFollow {
  const current = monthOf(today)
  if (shown === current) return { shown, followed: current }
  if (followed !== shown) return { shown, followed }
  const newest = newestMonth(current, months)
  return newest && newest > shown ? { shown: newest, followed: newest } : { shown, followed }
}

/** What the page follows when it opens: the current month, or the last one while the current has no rows yet. */
export function initialMonthFollow(shown: string, today: string, months: readonly string[]): string | null {
  const current = monthOf(today)
  const isWaiting = shown === addMonths(current, -1) && newestMonth(current, months) === shown
  return shown === current || isWaiting ? shown : null
}

/** What the page follows after a person has picked a month: only the current one. */
export function followAfterPick(picked: string, today: string): string | null {
  return picked === monthOf(today) ? picked : null
}
