// Runs in a thread of its own: what the application reads ahead after its start, then the first question.
import { parentPort, workerData } from 'node:worker_threads'
import { ledgerDb, openLedger } from '../src/budget/ledger/ledger-file.ts'
import { readings } from '../src/main/read-ahead.ts'
import { timeOf } from './measuring.ts'
import { askLedger } from './questions.ts'

const { folder, question } = workerData
openLedger(folder)
for await (const _ of readings()) {
  // Only until all is read.
}
parentPort!.postMessage(await timeOf(() => askLedger(question)))
ledgerDb().close()
