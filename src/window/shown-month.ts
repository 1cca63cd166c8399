import { useCallback, useEffect, useRef, useState } from 'react'
import type { LedgerStatus } from '../payloads/ledger-status.ts'
import { useAppState } from './app-state.ts'
import { callLedger } from './ledger-query.ts'
import { advanceShownMonth, followAfterPick, initialMonthFollow } from './month-follow.ts'

/**
 * The month that every screen shows. It moves on with the calendar, once the new month has rows; a month that the
 * person picked in the past stays.
 */
export function useShownMonth(status: LedgerStatus | null) {
  const today = useAppState((state) => state.today)
  const [chosen, setChosen] = useState<string | null>(null)
  // Null follows nothing; undefined is not settled yet.
  const followed = useRef<string | null>(undefined)
  const month = chosen ?? status?.lastViewedMonth ?? null

  const show = useCallback((next: string) => {
    setChosen(next)
    // It comes back as the last viewed month at the next start. A ledger that is only read can't keep it.
    callLedger('rememberMonth', next).catch(() => {})
  }, [])

  useEffect(() => {
    if (!today || !status || !month) return
    if (followed.current === undefined) {
      followed.current = initialMonthFollow(month, today, status.months)
    }
    const next = advanceShownMonth(month, followed.current, today, status.months)
    followed.current = next.followed
    if (next.shown !== month) show(next.shown)
  }, [today, status, month, show])

  return {
    month,
    pick(next: string) {
      if (today) followed.current = followAfterPick(next, today)
      show(next)
    },
    /** Begins anew, as after a start. */
    reset() {
      followed.current = undefined
      setChosen(null)
    },
  }
}
