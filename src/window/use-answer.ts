import { useEffect, useEffectEvent, useState } from 'react'

/**
 * What the main process answers to a call that is made once, when the view is first drawn. Null until then, and when the
 * call fails. What follows the ledger is read with `useLedgerQuery`.
 */
export function useAnswer<Answer>(call: () => Promise<Answer>): Answer | null {
  const [answer, setAnswer] = useState<Answer | null>(null)
  const ask = useEffectEvent(call)
  useEffect(() => {
    // React drops an answer that comes after the view has gone.
    ask().then(setAnswer, () => {})
  }, [])
  return answer
}
