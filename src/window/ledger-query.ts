import { useEffect, useReducer, useState } from 'react'
import { errorMessage } from '../bridge/error-message.ts'
import type { LedgerMethods } from '../main/ledger-methods.ts'
import { appState, type PageState } from './app-state.ts'
import { keepUnchanged } from './keep-unchanged.ts'
import { mainRpc } from './main-rpc.ts'
import { createStore, useStore } from './store.ts'

type MethodName = keyof LedgerMethods & string
type Arguments<Name extends MethodName> = Parameters<LedgerMethods[Name]>
type Answer<Name extends MethodName> = Awaited<ReturnType<LedgerMethods[Name]>>

export type LedgerQueryState<Value> = {
  /** The answer to the present arguments. Null is an answer too, so `loading` tells whether one has come. */
  data: Value | null
  /** Why the last read failed. The answer before it stays. */
  error: string | null
  loading: boolean
  reload: () => void
}

/** What came of a read, under the key of the arguments it was made with. */
type Keyed<Value> = { key: string; value: Value }

/**
 * Reads from the ledger, and again whenever the arguments or one of the `dependencies` change. Give it
 * `useDataRevision()` there, and it follows every change of the ledger.
 */
export function useLedgerQuery<Name extends MethodName>(
  name: Name,
  args: Arguments<Name>,
  dependencies: readonly unknown[] = [],
): LedgerQueryState<Answer<Name>> {
  const key = queryKey(name, args)
  const [answer, setAnswer] = useState<Keyed<Answer<Name>> | null>(null)
  const [failure, setFailure] = useState<Keyed<string> | null>(null)
  const [isReading, setReading] = useState(true)
  const [reloads, reload] = useReducer((count: number) => count + 1, 0)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the name and the arguments.
  useEffect(() => {
    // A slow answer must not take the place of what was asked for after it.
    let isWanted = true
    setReading(true)
    callLedger(name, ...args).then(
      (value) => {
        if (!isWanted) return
        setAnswer((last) => ({ key, value: keepUnchanged(last?.value, value) }))
        setFailure(null)
        setReading(false)
      },
      (error) => {
        if (!isWanted) return
        setFailure({ key, value: errorMessage(error) })
        setReading(false)
      },
    )
    return () => {
      isWanted = false
    }
  }, [key, reloads, ...dependencies])

  const hasAnswer = answer?.key === key
  const hasFailed = failure?.key === key
  return {
    data: hasAnswer ? answer.value : null,
    error: hasFailed ? failure.value : null,
    loading: isReading || !(hasAnswer || hasFailed),
    reload,
  }
}

/** The text that tells one read from another. */
export function queryKey(name: string, args: readonly unknown[]): string {
  return `${name}:${JSON.stringify(args)}`
}

/** Asks the ledger for something that changes nothing. What changes it goes through `writeLedger`. */
export function callLedger<Name extends MethodName>(
  name: Name,
  ...args: Arguments<Name>
): Promise<Answer<Name>> {
  return mainRpc.budget(name, ...args) as Promise<Answer<Name>>
}

/** Changes the ledger, then lets every open screen read anew. */
export async function writeLedger<Name extends MethodName>(
  name: Name,
  ...args: Arguments<Name>
): Promise<Answer<Name>> {
  const answer = await callLedger(name, ...args)
  bumpDataRevision()
  return answer
}

/** Counts the changes of the ledger that this page knows of. */
const dataRevision = createStore(0)

/** Lets every open screen read anew. */
export function bumpDataRevision(): void {
  dataRevision.replace(dataRevision.read() + 1)
}

/** Another number after each change of the ledger: one of the dependencies of whatever reads from it. */
export function useDataRevision(): number {
  return useStore(dataRevision, (revision) => revision)
}

/** Lets the screens read anew when the ledger changed without this page, and on a new day. For the root alone. */
export function useLedgerRevisionWatch(): void {
  useEffect(() => {
    let last = appState.read()
    return appState.onChange((state) => {
      const hasMovedOn = stateMovedOn(last, state)
      last = state
      if (hasMovedOn) bumpDataRevision()
    })
  }, [])
}

type LedgerMoment = Pick<PageState, 'ledgerRevision' | 'today'>

/** Whether the ledger, or the day, is another than it was at the earlier moment. */
export function stateMovedOn(earlier: LedgerMoment | null, later: LedgerMoment): boolean {
  if (!earlier) return false
  if ((earlier.ledgerRevision ?? 0) !== (later.ledgerRevision ?? 0)) return true
  return Boolean(earlier.today && later.today && earlier.today !== later.today)
}
