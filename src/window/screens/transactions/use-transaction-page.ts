import { useCallback, useEffect, useReducer, useRef, useState } from 'react'
import type { TransactionFilter } from '../../../budget/ledger/transaction-list.ts'
import { callLedger, useDataRevision } from '../../ledger-query.ts'
import { errorText } from '../../texts/error-text.ts'
import { type FetchedTransactions, fetchTransactionPages, keepUnchangedRows } from './transaction-pages.ts'

/**
 * The first `limit` rows that match a filter, read again after every change of the ledger. Until the answer to a new
 * filter has come, the rows of the one before stay.
 */
export function useTransactionPage(filter: TransactionFilter, limit: number) {
  const revision = useDataRevision()
  const [reloads, reload] = useReducer((count: number) => count + 1, 0)
  const [page, setPage] = useState<FetchedTransactions | null>(null)
  const [error, setError] = useState<string | null>(null)
  const lastRead = useRef(Promise.resolve())
  const foreseen = useRef(0)
  const key = JSON.stringify(filter)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of the ledger and "Try again" read anew.
  useEffect(() => {
    let isWanted = true
    async function read() {
      if (!isWanted) return
      const foreseenBefore = foreseen.current
      try {
        const next = await fetchTransactionPages(JSON.parse(key), limit, (chunk) =>
          callLedger('transactions', chunk),
        )
        // It left before a row was changed here, and would put the old one back. The write brings another read.
        if (!isWanted || foreseenBefore !== foreseen.current) return
        setPage((before) => keepUnchangedRows(before, next))
        setError(null)
      } catch (failure) {
        if (!isWanted) return
        setPage(null)
        setError(errorText(failure))
      }
    }
    // One read at a time: of what is typed meanwhile, only the last is looked for.
    lastRead.current = lastRead.current.then(read)
    return () => {
      isWanted = false
    }
  }, [key, limit, revision, reloads])

  /** Shows at once what a write is about to change. When the write fails, `reload` puts everything right. */
  const foresee = useCallback((change: (page: FetchedTransactions) => FetchedTransactions) => {
    foreseen.current += 1
    setPage((before) => before && change(before))
  }, [])
  return { page, error, reload, foresee }
}
