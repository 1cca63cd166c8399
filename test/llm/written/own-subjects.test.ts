/*
 * Compares just the `figure` of what `notInExport` returns, so `undefined` passes both for no
 * result at all and for a result without a figure.
 */
import { equal } from 'node:assert/strict'
import { test } from 'node:test'
import { notInExport } from '../../../src/llm/written/own-subjects.ts'

test('a figure that no export has is told without the shop, the account and the time beside it', () => {
  for (const [asked, figure] of [
    ['cost basis on Vanguard', 'cost basis'],
    ["Chase Sapphire card's interest rate right now", 'interest rate'],
    ['marginal tax rate for 2025 so far', 'marginal tax rate'],
    ['AT&T bill', undefined],
  ] as const)
    equal(notInExport(asked)?.figure, figure)
})
