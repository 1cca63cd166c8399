/*
 * Checks whether a question asks for money in another currency than the ledger's, which follows
 * the current region. That region is shared module state, so the test sets it before each run
 * through the same questions.
 */
import { deepEqual } from 'node:assert/strict'
import { after, test } from 'node:test'
import { setCurrentRegion } from '../../../src/budget/money/regions.ts'
import { asksOtherCurrency } from '../../../src/llm/reader/asked-currency.ts'

// The loop leaves the region on DE, so it is put back to US.
after(() => setCurrentRegion('US'))

test('a figure in another currency than that of the ledger', () => {
  const asked = [
    'in dollars?',
    'how much is that in US dollars',
    'in Canadian dollars',
    'convert it to euros',
    'what is $20 in euros',
    '20 euros in dollars',
    'euro equivalent',
    'in another currency',
    'as Hong Kong dollars',
    'and euros?',
    'convert it',
  ]
  // Each list runs parallel to `asked`. Under DE "convert it to euros" is false, but "what is $20
  // in euros" is true because its amount is in dollars.
  for (const [region, others] of [
    ['US', [false, false, true, true, true, true, true, true, true, true, true]],
    ['CA', [false, true, false, true, true, true, true, true, true, true, true]],
    ['DE', [true, true, true, false, true, true, false, true, true, false, true]],
  ] as const) {
    setCurrentRegion(region)
    deepEqual(asked.map(asksOtherCurrency), others, region)
    for (const plain of [
      'spending in all',
      'over 50 euros',
      'how much in May',
      'convert it to percent',
      'pens?',
    ])
      deepEqual(asksOtherCurrency(plain), false, plain)
  }
})
