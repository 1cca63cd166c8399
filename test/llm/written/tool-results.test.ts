import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { toolResultSentence } from '../../../src/llm/written/tool-sentences.ts'
import { toolResultTable } from '../../../src/llm/written/tool-tables.ts'

test('of a long search the newest rows are listed, and all are counted', () => {
  const row = { date: '2026-05-12', merchant: 'Amazon', category: 'Other Shopping', account: 'Visa' }
  const found = { query: 'amazon', count: 86, matches: [-18.32, 27.35].map((amount) => ({ ...row, amount })) }
  equal(
    toolResultSentence('searchTransactions', found, ''),
    '86 transactions match "amazon". These are the newest 2.',
  )
  // What came back is no purchase.
  match(toolResultTable('searchTransactions', found), /\| \$18\.32 \|.*\| \+\$27\.35 \|/s)
})

test('what is owed does not stand among the accounts as money', () => {
  const accounts = [
    { name: 'Checking', kind: 'checking', balance: 5219 },
    { name: 'Visa', kind: 'credit', balance: 2118 },
  ]
  match(
    toolResultTable('getNetWorth', { accounts, netWorth: 3101 }),
    /\$5,219 \|.*\$2,118 owed \|.*\$3,101 \|/s,
  )
})
