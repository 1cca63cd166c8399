// The thread in which questions are answered, started by `answering.ts`. Whatever a question takes, the window goes on.
import path from 'node:path'
import { setImmediate } from 'node:timers/promises'
import { type MessagePort, parentPort, receiveMessageOnPort, workerData } from 'node:worker_threads'
import { createCallChannel, noLimitMs } from '../../bridge/call-channel.ts'
import { readRowsAhead } from '../../budget/figures/ledger-rows.ts'
import { followLedger, ledgerMoment } from '../../budget/ledger/kept-answers.ts'
import { type LedgerOpenState, openLedgerBeside } from '../../budget/ledger/ledger-file.ts'
import { setCurrentRegion } from '../../budget/money/regions.ts'
import { followTimeZone } from '../../budget/money/today.ts'
import { createPieceReader, type WriterListener } from '../../platform/written-pieces.ts'
import { keptRecords, setDataFolder } from '../../state/data-folder.ts'
import type { ApplicationNow, ModelCalls } from '../host/answering.ts'
import { setEmbeddingRuntime } from '../host/embedding.ts'
import { loadedModels } from '../host/loaded-models.ts'
import { turnContext } from '../host/turn-context.ts'
import { answerChatTurn } from './answer-turn.ts'
import { askAhead } from './ask-ahead.ts'
import type { ChatAnswer, ChatTurn } from './turn-records.ts'

/** What this thread offers. */
export type AnsweringThread = WriterListener & {
  /** Brings it to where the application stands, with all rows read: that may take long, and is no part of an answer. */
  follow(now: ApplicationNow): void
  /** Does beforehand what else a first question would wait for. Gives false when a change broke it off. */
  readAhead(): Promise<boolean>
  answer(history: readonly ChatTurn[], question: string, edit: unknown): Promise<GivenAnswer>
  /** The person does not want the answer any more. */
  stop(): void
}

/** An answer without what only its checks needed. */
export type GivenAnswer = Omit<ChatAnswer, 'results' | 'claims'>

export type ThreadStart = {
  ledger: LedgerOpenState
  /** Where a month's plan is asked for, and where the answer to that is waited for. */
  plans: MessagePort
  isCarried: Int32Array
}

const { ledger, plans, isCarried } = workerData as ThreadStart
setDataFolder(path.dirname(ledger.file))
openLedgerBeside(ledger)

let stopControl = new AbortController()
let lastAnswer: Promise<unknown> = Promise.resolve()
/** The `ledgerMoment` up to which all is read ahead. */
let readMoment: string | null = null

const served: AnsweringThread = {
  follow(now) {
    goTo(now)
    for (const _ of readRowsAhead()) {
      // Only until all are read.
    }
  },

  async readAhead() {
    const moment = ledgerMoment()
    if (moment === readMoment) return true
    for await (const _ of askAhead(turnContext(carryPlans))) {
      await setImmediate()
      // What it takes would count as the question's.
      await lastAnswer
      // It is asked for again after a change.
      if (ledgerMoment() !== moment) return false
    }
    readMoment = moment
    return true
  },

  answer(history, question, edit) {
    stopControl = new AbortController()
    const context = { ...turnContext(carryPlans), signal: stopControl.signal }
    const given = answerChatTurn(context, history, question, edit ?? undefined)
    lastAnswer = given.catch(() => {})
    return given.then(({ results, claims, ...answer }) => answer)
  },

  stop: () => stopControl.abort(),
  wrote: (id, piece) => reader.wrote(id, piece),
}

const channel = createCallChannel<ModelCalls>(
  served,
  (text) => parentPort!.postMessage(text),
  () => noLimitMs,
)
const { remote } = channel
const reader = createPieceReader(remote)
parentPort!.on('message', channel.receive)

function goTo({ changes, region, records, embedding, model, hasReader }: ApplicationNow): void {
  followTimeZone()
  followLedger(changes)
  setCurrentRegion(region)
  for (const [name, fields] of records) keptRecords.set(name, fields)
  setEmbeddingRuntime(embedding === 'loaded' ? { embed: remote.embed } : null, embedding)
  loadedModels.model = model && { ...model, countTokens: remote.countTokens, write: reader.write }
  loadedModels.readMessage = hasReader ? unlessStopped(remote.readMessage) : null
  loadedModels.readAnswers = unlessStopped(remote.readAnswers)
}

/** An answer that was stopped while a model read for it takes no more of the next one's time. */
function unlessStopped<Texts extends unknown[], Read>(read: (...texts: Texts) => Promise<Read>) {
  return async (...texts: Texts): Promise<Read> => {
    const { signal } = stopControl
    const said = await read(...texts)
    signal.throwIfAborted()
    return said
  }
}

/** Only the main thread writes the ledger. An answer's figures are read in one go, so this thread waits. */
function carryPlans(month: string): void {
  Atomics.store(isCarried, 0, 0)
  plans.postMessage(month)
  Atomics.wait(isCarried, 0, 0)
  const { changes, error } = receiveMessageOnPort(plans)!.message
  if (error !== undefined) throw new Error(error)
  followLedger(changes)
}
