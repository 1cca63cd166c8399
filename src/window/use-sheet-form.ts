import type { FormEvent } from 'react'
import { useSingleFlight } from './use-single-flight.ts'

/** For a sheet that closes once its change is written. When that fails, it stays open, and `error` says why. */
export function useSheetForm(onClose: () => void) {
  const { busy, error, run } = useSingleFlight()
  async function closeAfter(write: () => Promise<unknown>) {
    if (await run(write)) onClose()
  }
  return {
    busy,
    error,
    closeAfter,
    /** What the form does when it is submitted. */
    submit: (write: () => Promise<unknown>) => (event: FormEvent) => {
      event.preventDefault()
      closeAfter(write)
    },
  }
}
