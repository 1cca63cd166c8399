import { fork } from 'node:child_process'
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { createCallChannel, type Remote } from '../bridge/call-channel.ts'
import { saysTimeout } from '../bridge/rpc-messages.ts'
import { toldError } from '../bridge/told-error.ts'
import type { ModelProcess } from './model-process.ts'
import { createPieceReader, type WriterListener } from './written-pieces.ts'

/** A model that writes what comes next, always the likeliest. */
export type WritingModel = {
  /** The name of its file, and its size. */
  name: string
  bytes?: number
  countTokens(prompt: string): Promise<number>
  /** Gives whole characters, a piece for each token; a piece is empty while a character is half done. */
  write(prompt: string, options: WritingOptions): AsyncGenerator<string>
}

export type WritingOptions = { maxTokens: number; signal?: AbortSignal }

/** What runs the models, in a process of its own. */
export type ModelRuntime = Pick<Remote<ModelProcess>, 'loadEmbeddingModel' | 'embed'> & {
  /** The model that was loaded before makes room. */
  loadWritingModel(file: string, contextSize: number): Promise<WritingModel>
  /** Calls back once, when the process has gone: all models with it. */
  onExit(listener: () => void): void
  end(): void
}

/** The longest that a model takes to load from a slow disk, or to write an answer. */
const patienceMs = 600_000
/** A question waits for its meaning, and is then answered without it. */
const embeddingPatienceMs = 15_000
/** What takes no time, unless the process stands still. */
const promptMs = 30_000
const timeLimits: Record<string, number> = {
  embed: embeddingPatienceMs,
  countTokens: promptMs,
  stopWriting: promptMs,
}

/**
 * Starts the process of the models. In this one a loading model would hold the window for half a second, and a crash or
 * a full memory would end the application.
 */
export function startModelRuntime(): ModelRuntime {
  const program = path.join(import.meta.dirname, 'model-process.ts')
  const child = fork(program, { execArgv: [] })
  // The window comes first. A system that forbids this runs the models as well.
  try {
    os.setPriority(child.pid!, 10)
  } catch {}
  const channel = createCallChannel<ModelProcess>(
    { wrote: (id, piece) => reader.wrote(id, piece) } satisfies WriterListener,
    // What is not sent to a process that has gone gets no answer.
    (text) => child.send(text, (error) => error && channel.dropCalls()),
    (method) => timeLimits[method] ?? patienceMs,
  )
  const { remote } = channel
  const end = () => void child.kill('SIGKILL')
  /** All later texts would wait for a process that stands still. */
  const orEnd = async <Result>(answer: Promise<Result>) => {
    answer.catch((error: Error) => saysTimeout(error.message) && end())
    return answer
  }
  const countTokens = (prompt: string) => orEnd(remote.countTokens(prompt))
  let lastText: Promise<unknown> = Promise.resolve()
  const reader = createPieceReader({
    // The chat and the notes on months ask from two threads, and the model holds one text.
    write(...text) {
      const written = lastText.then(() => remote.write(...text))
      lastText = written.catch(() => {})
      return written
    },
    stopWriting: (id) => orEnd(remote.stopWriting(id)),
  })
  child.on('message', (text: string) => channel.receive(text))
  child.on('error', (error) => {
    console.error('[models] the process could not be started', error)
    channel.dropCalls()
  })
  child.on('exit', channel.dropCalls)

  return {
    loadEmbeddingModel: (file) => orUnusable(file, remote.loadEmbeddingModel(file)),
    embed: remote.embed,
    async loadWritingModel(file, contextSize) {
      const name = await orUnusable(file, remote.loadWritingModel(file, contextSize))
      return { name, bytes: fs.statSync(file).size, countTokens, write: reader.write }
    },
    onExit: (listener) => void child.once('exit', listener),
    end,
  }
}

async function orUnusable<Result>(file: string, loading: Promise<Result>): Promise<Result> {
  return loading.catch((error) => {
    if (error.name !== 'UnusableModel') throw error
    const name = path.basename(file)
    throw toldError({
      en: `“${name}” is damaged, or no language model that Orvel Local can use.`,
      ja: `「${name}」は壊れているか、Orvel Localで使える言語モデルではありません。`,
    })
  })
}
