// The thread in which models read messages, and answers beside them, started by `reader-host.ts`.
import { parentPort } from 'node:worker_threads'
import { createCallChannel } from '../../bridge/call-channel.ts'
import { loadAnswerReader, type ReadAnswers } from './answer-reader.ts'
import { loadMessageReader, type ReadMessage } from './message-reader.ts'

/** What this thread offers, from when the models are loaded. */
export type ReaderThread = { isLoaded(): boolean; readMessage: ReadMessage; readAnswers: ReadAnswers }

const [readMessage, readAnswers] = await Promise.all([loadMessageReader(), loadAnswerReader()])
const served: ReaderThread = { isLoaded: () => true, readMessage, readAnswers }
const { receive } = createCallChannel(
  served,
  (text) => parentPort!.postMessage(text),
  () => 0,
)
parentPort!.on('message', receive)
