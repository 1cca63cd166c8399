import { useEffect, useState } from 'react'

/** Most answers are there before this, in milliseconds; a longer wait has to be told. */
const patience = 300

/**
 * An answer, or the one before it while the next is on its way. From month to month the screen then neither flickers
 * nor loses its place. Null when that takes long.
 */
export function useSteadyAnswer<Answer>(answer: Answer | null): Answer | null {
  const [last, setLast] = useState(answer)
  if (answer !== null && answer !== last) setLast(answer)
  const isWaiting = answer === null
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setLast(null), patience)
    return () => clearTimeout(timer)
  }, [isWaiting])
  return answer ?? last
}
