import { fork } from 'node:child_process'
import os from 'node:os'
import path from 'node:path'
import { createCallChannel, type Remote } from '../bridge/call-channel.ts'
import type { ModelProcess } from './model-process.ts'

/** What runs the models, in a process of its own. */
export type ModelRuntime = Remote<ModelProcess> & {
  /** Calls back once, when the process has gone: all models with it. */
  onExit(listener: () => void): void
  end(): void
}

/** The longest that a model takes to load from a slow disk. */
const patienceMs = 600_000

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
    {},
    (text) => child.send(text, () => {}),
    () => patienceMs,
  )
  child.on('message', (text: string) => channel.receive(text))
  child.on('error', (error) => {
    console.error('[models] the process could not be started', error)
    channel.dropCalls()
  })
  child.on('exit', channel.dropCalls)
  return {
    loadEmbeddingModel: channel.remote.loadEmbeddingModel,
    embed: channel.remote.embed,
    onExit: (listener) => void child.once('exit', listener),
    end: () => void child.kill('SIGKILL'),
  }
}
