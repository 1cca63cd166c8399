import { monthOf } from '../../bridge/days.ts'
import { keptForLedger } from '../ledger/kept-answers.ts'
import { firstLedgerMonth } from '../ledger/row-operations.ts'
import { spendRows } from './ledger-rows.ts'

/**
 * The day since when each merchant is known, by the name that its rows are shown under. One that only ever paid the person
 * is none.
 */
export const firstSeenByMerchant = keptForLedger((): ReadonlyMap<string, string> => {
  const seen = new Map<string, string>()
  for (const { display, date } of spendRows('0000-01-01', '9999-12-31')) {
    if (!seen.has(display)) seen.set(display, date)
  }
  return seen
})

/** Whether a day lies in the ledger's first month or before it: nothing earlier shows who is new there. */
export function inFirstLedgerMonth(day: string): boolean {
  const first = firstLedgerMonth()
  return first !== null && monthOf(day) <= first
}
