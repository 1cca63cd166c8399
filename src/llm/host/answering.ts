import path from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { MessageChannel, SHARE_ENV, Worker } from 'node:worker_threads'
import { createCallChannel, noLimitMs, type Remote } from '../../bridge/call-channel.ts'
import { errorMessage } from '../../bridge/error-message.ts'
import { carryPlans } from '../../budget/figures/plan-carry.ts'
import { type LedgerChanges, ledgerChanges } from '../../budget/ledger/kept-answers.ts'
import { ledgerOpenState } from '../../budget/ledger/ledger-file.ts'
import { currentRegion } from '../../budget/money/regions.ts'
import type { WritingModel } from '../../platform/model-runtime.ts'
import type { Writer } from '../../platform/written-pieces.ts'
import { keptRecords } from '../../state/data-folder.ts'
import { llmState } from '../../state/llm-state.ts'
import type { AnsweringThread, ThreadStart } from '../turn/answering-thread.ts'
import type { ReadAnswers } from './answer-reader.ts'
import type { AnswerChatTurn } from './chat-session.ts'
import { type EmbeddingStatus, embedByModel, embeddingStatus } from './embedding.ts'
import { loadedModels } from './loaded-models.ts'
import type { ReadMessage } from './message-reader.ts'

// Questions are answered in a thread of their own: what a person types, or pastes, can take any time to read, and the
// window must go on meanwhile. That thread reads the ledger; plans are written, and models reached, from here.

/** What the thread goes by that is kept in memory here. */
export type ApplicationNow = {
  changes: LedgerChanges
  region: string
  /** The small files beside the ledger, as they hold now. */
  records: [name: string, fields: Record<string, unknown>][]
  embedding: EmbeddingStatus
  model?: Pick<WritingModel, 'name' | 'bytes'>
  hasReader: boolean
}

/** What the thread calls here: the models. */
export type ModelCalls = Writer &
  Pick<WritingModel, 'countTokens'> & {
    embed: typeof embedByModel
    readMessage: ReadMessage
    readAnswers: ReadAnswers
  }

const lookEveryMs = 100
const usualRows = 100_000

type Thread = ReturnType<typeof startThread>

let running: Thread | null = null
/** Settles once no stopped answer takes the thread's time any more. */
let stopHeard: Promise<unknown> = Promise.resolve()

/** Brings the thread up, so that the first question need not wait for it. */
export function startAnswering(): void {
  runningThread()
  readAnswersAhead()
}

function runningThread(): Thread {
  running ??= startThread()
  return running
}

/** Has the thread do what the next question would wait for. Call it after a change of the ledger. */
export async function readAnswersAhead(): Promise<void> {
  const thread = running
  if (!thread) return
  try {
    await thread.remote.follow(applicationNow())
    if (await thread.remote.readAhead()) thread.isWarm = true
  } catch {
    // The thread has ended, or the ledger cannot be read just now. The next question tells.
  }
}

/** Ends the thread, which then no longer holds the ledger's file. */
export async function endAnswering(): Promise<void> {
  await running?.end()
}

/**
 * Answers questions in the thread, and gives null for one that takes more processor time than it may. It may take more in a
 * new thread, which compiles on the way what it needs, and where there are more rows to go through than most people have.
 */
export function answerWithin(mostComputingMs: number): AnswerChatTurn {
  return async ({ signal }, history, question, edit) => {
    await stopHeard
    const thread = runningThread()
    let isOver = false
    let isTooMuch = false
    const end = () => {
      isOver = true
    }
    // The thread hears it between two stages. A new one would take seconds until it answers.
    const stop = () => {
      stopHeard = thread.remote.stop().then(end, end)
    }
    signal.addEventListener('abort', stop)

    async function endWhenTooMuch() {
      const rows = llmState.read().ledger?.transactions ?? 0
      const usual = mostComputingMs * Math.max(1, rows / usualRows)
      let last = (await thread.computedMs()) + usual * (thread.isWarm ? 1 : 5)
      while (!isOver) {
        await setTimeout(lookEveryMs)
        const computed = await thread.computedMs()
        // The person wants to go on.
        if (signal.aborted) last = Math.min(last, computed + usual)
        if (isOver || computed < last) continue
        isTooMuch = true
        return restart(thread)
      }
    }

    try {
      await thread.remote.follow(applicationNow())
      signal.throwIfAborted()
      // Its time cannot be told any more where the thread has ended, and the answer with it.
      endWhenTooMuch().catch(() => {})
      return await thread.remote.answer(history, question, edit)
    } catch (error) {
      if (isTooMuch) return null
      throw error
    } finally {
      // One that was stopped may still be computing.
      if (!signal.aborted) end()
      signal.removeEventListener('abort', stop)
    }
  }
}

function restart(thread: Thread): void {
  thread.end()
  startAnswering()
}

function applicationNow(): ApplicationNow {
  const { model, readMessage } = loadedModels
  return {
    changes: ledgerChanges(),
    region: currentRegion().code,
    records: [...keptRecords],
    embedding: embeddingStatus(),
    ...(model && { model: { name: model.name, bytes: model.bytes } }),
    hasReader: readMessage !== undefined,
  }
}

function startThread() {
  const { port1: plans, port2: plansThere } = new MessageChannel()
  const isCarried = new Int32Array(new SharedArrayBuffer(4))
  const worker = new Worker(path.join(import.meta.dirname, '../turn/answering-thread.ts'), {
    workerData: { ledger: ledgerOpenState()!, plans: plansThere, isCarried } satisfies ThreadStart,
    transferList: [plansThere],
    env: SHARE_ENV,
    execArgv: [],
  })
  plans.on('message', (month: string) => {
    plans.postMessage(carried(month))
    Atomics.store(isCarried, 0, 1)
    Atomics.notify(isCarried, 0)
  })

  const writings = new Map<number, AbortController>()
  const models: ModelCalls = {
    embed: embedByModel,
    countTokens: async (prompt) => loadedModels.model!.countTokens(prompt),
    readMessage: async (...texts) => loadedModels.readMessage!(...texts),
    readAnswers: async (...texts) => loadedModels.readAnswers!(...texts),
    async write(id, prompt, maxTokens) {
      const control = new AbortController()
      writings.set(id, control)
      try {
        const { signal } = control
        for await (const piece of loadedModels.model!.write(prompt, { maxTokens, signal })) {
          remote.wrote(id, piece).catch(() => {})
        }
      } finally {
        writings.delete(id)
      }
    },
    stopWriting: (id) => writings.get(id)?.abort(),
  }
  const channel = createCallChannel<AnsweringThread>(
    models,
    (text) => worker.postMessage(text),
    () => noLimitMs,
  )
  const remote: Remote<AnsweringThread> = channel.remote
  worker.on('message', channel.receive)
  worker.on('error', (error) => console.error('[chat] the thread that answers has failed', error))
  worker.on('exit', forget)
  // What it does ahead keeps no application running.
  worker.unref()
  plans.unref()

  function forget() {
    if (running === thread) running = null
    for (const control of writings.values()) control.abort()
    channel.dropCalls()
  }

  const thread = {
    remote,
    /** Whether it has read ahead. */
    isWarm: false,
    async computedMs(): Promise<number> {
      const { user, system } = await worker.cpuUsage()
      return (user + system) / 1000
    },
    end() {
      forget()
      return worker.terminate()
    },
  }
  return thread
}

/** Readies the plan of a month that a question is about. */
function carried(month: string): { changes: LedgerChanges; error?: string } {
  try {
    carryPlans(month)
    return { changes: ledgerChanges() }
  } catch (error) {
    return { changes: ledgerChanges(), error: errorMessage(error) }
  }
}
