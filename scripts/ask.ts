// Asks the sample ledger, and prints each answer with the way that it took:
// npm run ask -- "How much did I spend on groceries last month?" "Am I over my plan?"
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { openLedger } from '../src/budget/ledger/ledger-file.ts'
import { importSample } from '../src/import/sample.ts'
import { historyWindow } from '../src/llm/host/history-window.ts'
import { turnContext } from '../src/llm/host/turn-context.ts'
import { answerChatTurn } from '../src/llm/turn/answer-turn.ts'
import type { ChatTurn } from '../src/llm/turn/turn-records.ts'

const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'orvel-ask-'))
process.on('exit', () => fs.rmSync(folder, { recursive: true, force: true }))
openLedger(folder)
importSample()

let history: ChatTurn[] = []
for (const question of process.argv.slice(2)) {
  const start = performance.now()
  const { path, text, tables, newTurns, trail } = await answerChatTurn(turnContext(), history, question)
  const time = (performance.now() - start).toFixed(0)
  console.log(`\n> ${question}\n${text}${tables}\n  ${path}, ${time} ms: ${trail.join('; ')}`)
  history = historyWindow([...history, { role: 'user', text: question }, ...newTurns])
}
