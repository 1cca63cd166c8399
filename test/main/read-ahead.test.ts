/*
 * Runs through all that is read ahead on the sample data and compares the ledger's revision after
 * every step.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { ledgerRevision } from '../../src/budget/ledger/kept-answers.ts'
import { turnContext } from '../../src/llm/host/turn-context.ts'
import { askAhead } from '../../src/llm/turn/ask-ahead.ts'
import { ledgerMethods } from '../../src/main/ledger-methods.ts'
import { readings } from '../../src/main/read-ahead.ts'
import { openFreshLedger } from '../budget/fresh-ledger.ts'

test('what is read ahead changes nothing', async () => {
  process.env.ORVEL_TODAY = '2026-06-10'
  openFreshLedger()
  ledgerMethods.importSample()
  // Taken after the import, so that a change can only come from the readings. They must be
  // consumed to the end to be tested in full.
  const before = ledgerRevision()
  for await (const _ of readings()) equal(ledgerRevision(), before)
  for await (const _ of askAhead(turnContext())) equal(ledgerRevision(), before)
})
