import { useState } from 'react'
import { singleFlight } from './single-flight.ts'

/** A runner of one action at a time for as long as a view is there; `busy` while it runs. Keeps the first `onError`. */
export function useSingleFlight(onError: (error: unknown) => void) {
  const [busy, setBusy] = useState(false)
  const [{ run }] = useState(() => singleFlight({ onBusy: setBusy, onError }))
  return { busy, run }
}
