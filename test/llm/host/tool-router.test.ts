/*
 * Checks which tools are offered for a question, first from given sums per tool and then from
 * phrases that the bank already holds.
 */
import { deepEqual } from 'node:assert/strict'
import { test } from 'node:test'
import { pickRoutedTools, routeTools } from '../../../src/llm/host/tool-router.ts'

test('only the tools that a question needs are offered', () => {
  // When none leads by 0.5 nothing is offered; at 1.99 against 1.5 the tool is. Tools far behind
  // the best are left out, as 0.8 against 1.7. At most three are offered, and calculate joins them
  // unasked only where there is room.
  for (const [sums, tools] of [
    [{}, []],
    [{ none: 4 }, []],
    [{ none: 2, getNetWorth: 1.5 }, []],
    [{ none: 1.99, getNetWorth: 1.5 }, ['getNetWorth', 'calculate']],
    [{ none: 1.9, getSpendingByCategory: 1.6, calculate: 0.8 }, ['getSpendingByCategory', 'calculate']],
    [{ calculate: 3.4, none: 0.8 }, ['calculate']],
    [{ getNetWorth: 0.8, searchTransactions: 1.7, calculate: 1.7 }, ['searchTransactions', 'calculate']],
    [
      { searchTransactions: 1.6, getNetWorth: 1.5, getLedgerSummary: 1.4, calculate: 1.3 },
      ['searchTransactions', 'getNetWorth', 'getLedgerSummary'],
    ],
  ] as [Record<string, number>, string[]][]) {
    deepEqual(pickRoutedTools(new Map(Object.entries(sums))), tools, JSON.stringify(sums))
  }
})

test('a phrase of the bank is routed without a model', async () => {
  deepEqual(await routeTools('Which payments repeat every month?'), ['listRecurringCharges', 'calculate'])
  deepEqual(await routeTools('How does compound interest work?'), [])
})
