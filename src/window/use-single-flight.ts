import { useState } from 'react'
import { singleFlight } from './single-flight.ts'
import { errorText } from './texts/error-text.ts'

/**
 * A runner of one action at a time for as long as a view is there: `busy` while it runs, and in `error` why the last
 * one failed, until the next begins.
 */
export function useSingleFlight() {
  const [busy, setBusy] = useState(false)
  const [error, setError] = useState<string | null>(null)
  const [{ run }] = useState(() =>
    singleFlight({
      onBusy(isBusy) {
        setBusy(isBusy)
        if (isBusy) setError(null)
      },
      onError: (failure) => setError(errorText(failure)),
    }),
  )
  return { busy, error, run, clearError: () => setError(null) }
}
