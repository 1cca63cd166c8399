import path from 'node:path'
import { Worker } from 'node:worker_threads'
import { createCallChannel } from '../../bridge/call-channel.ts'
import { llmState, type ReaderStatus } from '../../state/llm-state.ts'
import { isReaderEnabled } from '../../state/reader-switch.ts'
import { loadedModels } from './loaded-models.ts'
import type { ReaderThread } from './reader-thread.ts'

/** A message is read in a moment; longer than this takes only a thread that has no memory left. */
const patienceMs = 60_000

let running: Worker | null = null

/**
 * Loads the model that reads messages, or frees it, as the person's switch stands now. It has a thread of its own, so that no
 * question waits while it loads, and its memory goes with the thread. Until it is there, the rules answer alone.
 */
export function followReaderSwitch(): void {
  if (isReaderEnabled()) {
    running ??= startReader()
    return
  }
  running?.terminate()
  running = null
  delete loadedModels.readMessage
  delete loadedModels.readAnswers
  show('off')
}

function startReader(): Worker {
  show('loading')
  const worker = new Worker(path.join(import.meta.dirname, 'reader-thread.ts'), { execArgv: [] })
  const { remote, receive, dropCalls } = createCallChannel<ReaderThread>(
    {},
    (text) => worker.postMessage(text),
    () => patienceMs,
  )
  worker.on('message', receive)
  worker.on('error', (error) => console.error('[reader] the model that reads messages has failed', error))
  worker.on('exit', () => {
    dropCalls()
    // It can have been switched off, and on again.
    if (running !== worker) return
    running = null
    delete loadedModels.readMessage
    delete loadedModels.readAnswers
    show('error')
  })
  // It keeps no application running.
  worker.unref()

  remote.damagedFiles().then(
    (damaged) => {
      if (running !== worker) return
      if (damaged.length > 0) {
        console.error(`[reader] these files are missing, or not as they were shipped: ${damaged.join(', ')}`)
        running = null
        worker.terminate()
        return show('damaged')
      }
      loadedModels.readMessage = remote.readMessage
      loadedModels.readAnswers = remote.readAnswers
      show('ready')
    },
    () => worker.terminate(),
  )
  return worker
}

function show(status: ReaderStatus['status']) {
  llmState.change({ rewriter: { enabled: isReaderEnabled(), status } })
}
