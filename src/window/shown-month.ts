import { useCallback, useEffect, useRef, useState } from 'react'
import { monthOf, newestMonth } from '../bridge/days.ts'
import type { ImportResult } from '../import/import-records.ts'
import type { LedgerStatus } from '../payloads/ledger-status.ts'
import { useAppState } from './app-state.ts'
import { callLedger } from './ledger-query.ts'
import { followNewest } from './month-follow.ts'

/**
 * The month that every screen shows. It goes along with the ledger and the calendar, but for a month that the person
 * has turned back to.
 */
export function useShownMonth(status: LedgerStatus | null) {
  const today = useAppState((state) => state.today)
  /** Where the page has gone since it was opened. */
  const [gone, setGone] = useState<{ to: string; isPicked: boolean } | null>(null)
  /** The newest month with rows at the last look; empty without any. */
  const newest = useRef<string>(undefined)
  const month = gone?.to ?? status?.lastViewedMonth ?? null

  useEffect(() => {
    // The chat answers about it, and the next start opens on it. A ledger that is only read can't keep it.
    if (gone) callLedger('rememberMonth', gone.to).catch(() => {})
  }, [gone])

  useEffect(() => {
    if (!today || !status || !month) return
    const before = newest.current
    newest.current = newestMonth(monthOf(today), status.months) ?? ''
    const next = before === undefined ? month : followNewest(month, before, newest.current)
    if (next !== month) setGone({ to: next, isPicked: false })
  }, [today, status, month])

  return {
    month,
    pick: useCallback((to: string) => setGone({ to, isPicked: true }), []),
    /**
     * Goes where an import brought the newest rows, unless the person has turned back to another month. From the running
     * one that may be back, as long as it holds nothing but cash that was noted.
     */
    follow({ month: to, sampleRemoved }: ImportResult) {
      if (!to || !status || !month) return
      const before = status.newestFromBank ?? ''
      const isTurnedBack = gone?.isPicked && gone.to < before
      const hasNewest = to >= before && (to > month || month > before)
      // The month that was looked at may have held nothing but the sample.
      if (sampleRemoved || (hasNewest && !isTurnedBack)) setGone({ to, isPicked: false })
    },
    /** Begins anew, as after a start. */
    reset() {
      newest.current = undefined
      setGone(null)
    },
  }
}
