import { useEffect, useReducer, useState } from 'react'
import { saysTimeout } from '../bridge/rpc-messages.ts'
import type { LedgerMethods } from '../main/ledger-methods.ts'
import { appState, type PageState } from './app-state.ts'
import { keepUnchanged } from './keep-unchanged.ts'
import { mainRpc } from './main-rpc.ts'
import { createStore, useStore } from './store.ts'
import { errorText } from './texts/error-text.ts'

type MethodName = keyof LedgerMethods & string
type Arguments<Name extends MethodName> = Parameters<LedgerMethods[Name]>
type Answer<Name extends MethodName> = Awaited<ReturnType<LedgerMethods[Name]>>

type LedgerQueryState<Value> = {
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
 * Reads from the ledger, and again whenever that or the arguments change. What must stay as it was first read, under
 * what a person is typing, is read with `useAnswer`.
 */
export function useLedgerQuery<Name extends MethodName>(
  name: Name,
  args: Arguments<Name>,
): LedgerQueryState<Answer<Name>> {
  const key = JSON.stringify([name, ...args])
  const revision = useDataRevision()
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
        setFailure({ key, value: errorText(error) })
        setReading(false)
      },
    )
    return () => {
      isWanted = false
    }
  }, [key, revision, reloads])

  const hasAnswer = answer?.key === key
  const hasFailed = failure?.key === key
  return {
    data: hasAnswer ? answer.value : null,
    error: hasFailed ? failure.value : null,
    loading: isReading || !(hasAnswer || hasFailed),
    reload,
  }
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
  try {
    const answer = await callLedger(name, ...args)
    bumpDataRevision()
    return answer
  } catch (error) {
    if (isTimeout(error)) readAnewOnceAnswered()
    throw error
  }
}

/** A change that was given up goes on. The ledger does one thing after the other, so its next answer comes after it. */
function readAnewOnceAnswered(): void {
  callLedger('status').then(bumpDataRevision, (error) => isTimeout(error) && readAnewOnceAnswered())
}

const isTimeout = (error: unknown) => error instanceof Error && saysTimeout(error.message)

/** Counts the changes of the ledger that this page knows of. */
const dataRevision = createStore(0)

/** Lets every open screen read anew. */
export function bumpDataRevision(): void {
  dataRevision.replace(dataRevision.read() + 1)
}

/** Another number after each change of the ledger, for what reads from it in its own way. */
export function useDataRevision(): number {
  return useStore(dataRevision, (revision) => revision)
}

/**
 * Lets the screens read anew when the ledger changed without this page, on a new day, and in another language. For the
 * root alone.
 */
export function useLedgerRevisionWatch(): void {
  useEffect(() => {
    let last = appState.read()
    return appState.onChange((state) => {
      if (stateMovedOn(last, state)) bumpDataRevision()
      last = state
    })
  }, [])
}

/** Whether the ledger may answer otherwise than at the earlier moment. It words some answers itself. */
function stateMovedOn(earlier: PageState, later: PageState): boolean {
  // A state without them says nothing of the day and the language.
  const isOther = (before?: string, after?: string) => Boolean(before && after && before !== after)
  return (
    (earlier.ledgerRevision ?? 0) !== (later.ledgerRevision ?? 0) ||
    isOther(earlier.today, later.today) ||
    isOther(earlier.uiLanguage, later.uiLanguage)
  )
}
