import { type MonthBriefing, monthBriefing } from '../budget/figures/briefing.ts'
import { briefingNotices } from '../budget/figures/briefing-notices.ts'
import { ledgerMonths } from '../budget/ledger/row-operations.ts'
import { todayIso } from '../budget/money/today.ts'
import { interfaceLanguage } from '../state/language.ts'
import { lastViewedMonth } from './fragments.ts'

/**
 * What happened in a month, by default the one looked at last, set against `compareTo` or the month before. Null for a
 * month that the ledger does not hold.
 */
export function briefing(asked?: string | null, compareTo?: string | null): MonthBriefing | null {
  const month = asked ?? lastViewedMonth()
  return ledgerMonths().includes(month) ? monthBriefing(month, compareTo ?? null) : null
}

/** The same as the window shows it, its notices in the language of the window. The chat answers in English. */
export function shownBriefing(asked?: string | null, compareTo?: string | null): MonthBriefing | null {
  const found = briefing(asked, compareTo)
  return found && { ...found, notices: briefingNotices(found, todayIso(), interfaceLanguage()) }
}
