// Runs in a thread of its own: what the application reads ahead after its start, then the first question.
import { parentPort, workerData } from 'node:worker_threads'
import { ledgerDb, openLedger } from '../src/budget/ledger/ledger-file.ts'
import { turnContext } from '../src/llm/host/turn-context.ts'
import { askAhead } from '../src/llm/turn/ask-ahead.ts'
import { readings } from '../src/main/read-ahead.ts'
import { timeOf } from './measuring.ts'
import { askLedger } from './questions.ts'

const { folder, question } = workerData
openLedger(folder)
for (const each of [readings(), askAhead(turnContext())]) {
  for await (const _ of each) {
    // Only until all is read.
  }
}
let missed: string | undefined
const time = await timeOf(async () => {
  missed = (await askLedger(question)).missed
})
parentPort!.postMessage({ time, missed })
ledgerDb().close()
