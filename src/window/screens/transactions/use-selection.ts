import { useCallback, useState } from 'react'
import type { TransactionRecord } from '../../../budget/ledger/transaction-row.ts'

const nothing: ReadonlySet<number> = new Set()

/** The ticked rows of a list. One that leaves the list is ticked no more, and does not come back so. */
export function useSelection(rows: readonly TransactionRecord[]) {
  const [selection, setSelection] = useState(nothing)
  const ticked = rows.filter(({ id }) => selection.has(id))
  if (ticked.length < selection.size) setSelection(new Set(ticked.map(({ id }) => id)))

  const toggle = useCallback((id: number) => {
    setSelection((before) => {
      const after = new Set(before)
      if (!after.delete(id)) after.add(id)
      return after
    })
  }, [])
  const toggleAll = useCallback(() => {
    setSelection((before) => (before.size === rows.length ? nothing : new Set(rows.map(({ id }) => id))))
  }, [rows])
  const clear = useCallback(() => setSelection(nothing), [])
  return { selection, ticked, toggle, toggleAll, clear }
}
