import { monthOf } from '../bridge/days.ts'

/**
 * The month to show once the ledger or the day has changed. Who looked at the newest month with rows goes on to the one
 * that is newest now.
 */
export function followNewest(shown: string, newestBefore: string, newest: string): string {
  return shown >= newestBefore && newest > shown ? newest : shown
}

/**
 * The months that can be opened, newest first: those with rows, the running one, which can be planned before it has any,
 * and the one on screen, which may have lost its last.
 */
export function monthChoices(months: readonly string[], today: string, shown: string): string[] {
  return [...new Set([monthOf(today), shown, ...months])].sort().reverse()
}
