import { type FocusEvent, type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'

/**
 * Keeps one row of a long list in the tab order, the one last used, so that Tab leads past all the others. When what
 * had the focus has gone, a filed row or the bar of the ticked ones, the list takes it: at the same place, and in the
 * category picker when it was there.
 */
export function useRowFocus(
  list: RefObject<HTMLElement | null>,
  rows: readonly TransactionRecord[],
  selection: ReadonlySet<number>,
) {
  const [last, setLast] = useState({ id: 0, isPicker: false })
  const lastPlace = useRef(0)
  const found = rows.findIndex(({ id }) => id === last.id)
  const place = found >= 0 ? found : Math.min(lastPlace.current, rows.length - 1)
  const element = () => list.current?.querySelector<HTMLElement>('tr[tabindex="0"]')

  // biome-ignore lint/correctness/useExhaustiveDependencies: these are the changes that can take the focus away.
  useLayoutEffect(() => {
    lastPlace.current = place
    if (last.id === 0 || document.activeElement !== document.body) return
    const picker = last.isPicker ? element()?.querySelector<HTMLElement>('[role="combobox"]') : null
    ;(picker ?? element())?.focus({ preventScroll: true })
  }, [rows, selection])

  return {
    /** Where the row is that Tab leads to. */
    place,
    /** Told that the focus is now in a row. */
    onFocus(row: TransactionRecord, { target }: FocusEvent) {
      const isPicker = target.matches('[role="combobox"]')
      if (row.id !== last.id || isPicker !== last.isPicker) setLast({ id: row.id, isPicker })
    },
    /** Goes so many rows down, or up. */
    move(steps: number) {
      const row = rows[place + steps]
      if (!row) return
      flushSync(() => setLast({ id: row.id, isPicker: false }))
      element()?.focus()
    },
  }
}
