import { useEffect, useState } from 'react'
import type { RuleRequest } from '../../../categories/rule-draft.ts'
import type { RulePreviewResult } from '../../../categories/rule-preview.ts'
import { callLedger, useDataRevision } from '../../ledger-query.ts'

/** Typing must not ask at every letter: a preview looks at every row of the ledger. */
const pause = 200

/** An answer, under the text of the request it was made for. */
type Answered = { key: string; result: RulePreviewResult }

/**
 * What the rule of a request would do, and with `withWider` also what it would do for every name that starts with the
 * same words. The last answers stay until the next ones come.
 */
export function useRulePreview(request: RuleRequest | null, withWider: boolean) {
  const revision = useDataRevision()
  const key = request && JSON.stringify(request)
  const [exact, setExact] = useState<Answered | null>(null)
  const [wider, setWider] = useState<Answered | null>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: a change of the ledger asks again.
  useEffect(() => {
    if (key === null) {
      setExact(null)
      return
    }
    let isWanted = true
    const ask = (wanted: RuleRequest, keep: (answer: Answered) => void) =>
      callLedger('previewRule', wanted).then(
        (result) => isWanted && keep({ key, result }),
        // The preview stays as it was.
        () => {},
      )
    const timer = setTimeout(() => {
      const wanted: RuleRequest = JSON.parse(key)
      ask(wanted, setExact)
      if (withWider) ask({ ...wanted, general: true }, setWider)
    }, pause)
    return () => {
      isWanted = false
      clearTimeout(timer)
    }
  }, [key, withWider, revision])

  return {
    exact: key === null ? null : (exact?.result ?? null),
    // The two come one after the other, and figures of an older request must not stand under a new name.
    wider: withWider && wider?.key === exact?.key ? (wider?.result ?? null) : null,
  }
}
