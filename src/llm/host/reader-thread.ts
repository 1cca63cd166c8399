// The thread in which a model reads messages, started by `reader-host.ts`.
import { parentPort } from 'node:worker_threads'
import { createCallChannel } from '../../bridge/call-channel.ts'
import { loadMessageReader, type ReadMessage } from './message-reader.ts'

/** What this thread offers, from when the model is loaded. */
export type ReaderThread = { isLoaded(): boolean; read: ReadMessage }

const served: ReaderThread = { isLoaded: () => true, read: await loadMessageReader() }
const { receive } = createCallChannel(
  served,
  (text) => parentPort!.postMessage(text),
  () => 0,
)
parentPort!.on('message', receive)
