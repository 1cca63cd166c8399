// The thread in which models read messages, and answers beside them, started by `reader-host.ts`.
import { parentPort } from 'node:worker_threads'
import { createCallChannel } from '../../bridge/call-channel.ts'
import { loadAnswerReader, type ReadAnswers } from './answer-reader.ts'
import { loadMessageReader, type ReadMessage } from './message-reader.ts'
import { damagedReaderFiles } from './reader-files.ts'

/** What this thread offers, from when the models are loaded. Where one of their files is damaged, it reads nothing. */
export type ReaderThread = { damagedFiles(): string[]; readMessage: ReadMessage; readAnswers: ReadAnswers }

const damaged = await damagedReaderFiles()
const served: Partial<ReaderThread> = { damagedFiles: () => damaged }
if (damaged.length === 0) {
  const [readMessage, readAnswers] = await Promise.all([loadMessageReader(), loadAnswerReader()])
  Object.assign(served, { readMessage, readAnswers })
}
const { receive } = createCallChannel(
  served,
  (text) => parentPort!.postMessage(text),
  () => 0,
)
parentPort!.on('message', receive)
