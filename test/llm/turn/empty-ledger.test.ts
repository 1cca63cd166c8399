/*
 * Checks that a ledger without rows gives the same kind of notice to a full question and to a bare
 * word, each asked in a new conversation.
 */
import { match } from 'node:assert/strict'
import { test } from 'node:test'
import { openFreshLedger } from '../../budget/fresh-ledger.ts'
import { converse } from './conversation.ts'

openFreshLedger()

test('an empty ledger is told of, whatever was asked', async () => {
  for (const question of [
    'How much a day is left?',
    'How much did I spend in May?',
    'groceries',
    'balance',
  ]) {
    const [{ text }] = await converse(question)
    match(text, /nothing to look up/, question)
  }
})
