/*
 * Feeds hand-made results to `tellToolResult` and checks the sentence and the table it writes from
 * them.
 */
import { equal, match } from 'node:assert/strict'
import { test } from 'node:test'
import { tellToolResult } from '../../../src/llm/written/tool-results.ts'

test('of a long search the newest rows are listed, and all are counted', () => {
  const row = { date: '2026-05-12', merchant: 'Amazon', category: 'Other Shopping', account: 'Visa' }
  // `count` is larger than the two rows given, so the text has to take 86 from `count` and 2 from
  // the rows. The signs differ on purpose: -18.32 is shown as a plain $18.32, 27.35 with a plus.
  const found = { query: 'amazon', count: 86, matches: [-18.32, 27.35].map((amount) => ({ ...row, amount })) }
  const { text, table } = tellToolResult('searchTransactions', found, '')!
  equal(text, '86 transactions match "amazon". These are the newest 2.')
  // What came back is no purchase.
  match(table, /\| \$18\.32 \|.*\| \+\$27\.35 \|/s)
})

test('what is owed does not stand among the accounts as money', () => {
  const accounts = [
    { name: 'Checking', kind: 'checking', balance: 5219 },
    { name: 'Visa', kind: 'credit', balance: 2118 },
  ]
  // The net worth is 5,219 - 2,118 = 3,101, while the debt itself is shown as a positive amount
  // marked "owed".
  match(
    tellToolResult('getNetWorth', { accounts, cash: 5219, investments: 0, debts: 2118, netWorth: 3101 }, '')!
      .table,
    /\$5,219 \|.*\$2,118 owed \|.*\$3,101 \|/s,
  )
})
