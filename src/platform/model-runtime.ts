import { fork } from 'node:child_process'
import os from 'node:os'
import path from 'node:path'
import { createCallChannel, type Remote } from '../bridge/call-channel.ts'
import type { ModelListener, ModelProcess } from './model-process.ts'

/** A model that writes what comes next. */
export type WritingModel = {
  /** The name of its file. */
  name: string
  countTokens(prompt: string): Promise<number>
  /** Gives whole characters, a piece for each token; a piece is empty while a character is half done. */
  write(prompt: string, options: WritingOptions): AsyncGenerator<string>
}

export type WritingOptions = { maxTokens: number; temperature: number; signal?: AbortSignal }

/** A model that fills a JSON schema; the examples are earlier messages with what it wrote. */
export type CheckingModel = {
  read(request: ReadingRequest): Promise<string>
}

export type ReadingRequest = {
  systemPrompt: string
  message: string
  schema: object
  examples?: { question: string; json: string }[]
}

/** What runs the models, in a process of its own. */
export type ModelRuntime = Pick<
  Remote<ModelProcess>,
  'loadEmbeddingModel' | 'embed' | 'unloadCheckingModel'
> & {
  /** The model that was loaded before makes room. */
  loadWritingModel(file: string, contextSize: number): Promise<WritingModel>
  loadCheckingModel(file: string, contextSize: number): Promise<CheckingModel>
  /** Calls back once, when the process has gone: all models with it. */
  onExit(listener: () => void): void
  end(): void
}

/** The longest that a model takes to load from a slow disk, or to write an answer. */
const patienceMs = 600_000
/** A question waits for its meaning, and is then answered without it. */
const embeddingPatienceMs = 15_000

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
  /** Who hears the pieces of a text that is being written. */
  const listeners = new Map<number, (piece: string) => void>()
  let lastId = 0
  const channel = createCallChannel<ModelProcess>(
    { wrote: (id, piece) => listeners.get(id)?.(piece) } satisfies ModelListener,
    // What is not sent to a process that has gone gets no answer.
    (text) => child.send(text, (error) => error && channel.dropCalls()),
    (method) => (method === 'embed' ? embeddingPatienceMs : patienceMs),
  )
  const { remote } = channel
  child.on('message', (text: string) => channel.receive(text))
  child.on('error', (error) => {
    console.error('[models] the process could not be started', error)
    channel.dropCalls()
  })
  child.on('exit', channel.dropCalls)

  async function* write(prompt: string, { maxTokens, temperature, signal }: WritingOptions) {
    const id = ++lastId
    const pieces: string[] = []
    let hear = Promise.withResolvers<void>()
    listeners.set(id, (piece) => {
      pieces.push(piece)
      hear.resolve()
    })
    const stop = () => remote.stopWriting(id).catch(() => {})
    signal?.addEventListener('abort', stop, { once: true })
    let hasEnded = false
    const ended = remote.write(id, prompt, maxTokens, temperature).finally(() => {
      hasEnded = true
      hear.resolve()
    })
    // Whoever reads the pieces meets the failure below.
    ended.catch(() => {})
    try {
      if (signal?.aborted) stop()
      while (pieces.length > 0 || !hasEnded) {
        if (pieces.length === 0) await hear.promise
        hear = Promise.withResolvers()
        yield* pieces.splice(0)
      }
      await ended
    } finally {
      // Nobody reads any more. A text begun before the model has stopped would be cut off with this one.
      if (!hasEnded) await Promise.allSettled([stop(), ended])
      listeners.delete(id)
      signal?.removeEventListener('abort', stop)
    }
  }

  return {
    loadEmbeddingModel: remote.loadEmbeddingModel,
    embed: remote.embed,
    unloadCheckingModel: remote.unloadCheckingModel,
    async loadWritingModel(file, contextSize) {
      const name = await remote.loadWritingModel(file, contextSize)
      return { name, countTokens: remote.countTokens, write }
    },
    async loadCheckingModel(file, contextSize) {
      await remote.loadCheckingModel(file, contextSize)
      return { read: remote.read }
    },
    onExit: (listener) => void child.once('exit', listener),
    end: () => void child.kill('SIGKILL'),
  }
}
