import { monthStart, newestMonth } from '../bridge/days.ts'
import { moneyStyleForCurrency, otherCurrencyStyles } from '../budget/ledger/account-currencies.ts'
import { type LeftOutCurrency, otherCurrencyFlows } from '../budget/ledger/other-currency-rows.ts'
import { ledgerMonths } from '../budget/ledger/row-operations.ts'
import { getSetting, setSetting } from '../budget/ledger/settings.ts'
import type { CurrencyStyle } from '../budget/money/money-style.ts'
import { currentMonth, monthEndOrToday } from '../budget/money/today.ts'
import { stalePendingRows } from '../connected/pending-rows.ts'

// Pieces that payloads are put together from. One that has nothing to say is an empty record, so that its field is
// missing from the payload.

const lastMonthKey = 'ui.lastMonth'

/** Keeps the month that the person looks at, for the next start. */
export function rememberMonth(month: string): void {
  setSetting(lastMonthKey, month)
}

/**
 * The month to open on: the one looked at last while it can be opened, else the newest with rows that has come. A row
 * dated ahead must not open the page on a month that holds nothing else.
 */
export function lastViewedMonth(): string {
  const remembered = getSetting(lastMonthKey)
  if (remembered !== null && canBeOpened(remembered)) return remembered
  const current = currentMonth()
  const months = ledgerMonths()
  return newestMonth(current, months) ?? months[0] ?? current
}

/** Whether a month holds rows, or is the running one of a ledger that does: it can be planned before it has any. */
export function canBeOpened(month: string): boolean {
  const months = ledgerMonths()
  return months.includes(month) || (months.length > 0 && month === currentMonth())
}

/** The money styles of the other currencies that accounts are kept in, by code. */
export function otherCurrenciesEntry(): { otherCurrencies?: Record<string, CurrencyStyle> } {
  const otherCurrencies = otherCurrencyStyles()
  return Object.keys(otherCurrencies).length > 0 ? { otherCurrencies } : {}
}

/** What a payload leaves out because it is in another currency, with the way that money is written. */
export type LeftOutEntry = LeftOutCurrency & { style: CurrencyStyle }

/** The money in other currencies between two days, both included. */
export function leftOutCurrenciesEntry(firstDay: string, lastDay: string): { leftOut?: LeftOutEntry[] } {
  const leftOut = otherCurrencyFlows(firstDay, lastDay).map((flows) => ({
    ...flows,
    style: moneyStyleForCurrency(flows.currency),
  }))
  return leftOut.length > 0 ? { leftOut } : {}
}

/** The charges of a month that have been pending for long, out of the `pendingCount` that are pending at all. */
export function pendingStaleEntry(
  month: string,
  pendingCount: number,
): { pendingStale?: { count: number; days: number } } {
  if (pendingCount === 0) return {}
  const stale = stalePendingRows(monthStart(month), monthEndOrToday(month))
  return stale ? { pendingStale: { count: Math.min(stale.count, pendingCount), days: stale.days } } : {}
}
